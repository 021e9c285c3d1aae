/*
 * Feeds the help's articles to the search in the words that the person reads, so a query in one
 * language is not matched against the other.
 */
import { useMemo } from 'react';
import { useTexts } from '../kit/texts/texts';
import { articles, type HelpArticle } from './articles';
import { areaSpec } from './helpAreas';
import { searchArticles } from './searchArticles';
import { useSay } from './useSay';

/** The articles that hold every word of the query, in the window's language. */
export function useFoundArticles(query: string): readonly HelpArticle[] {
  const t = useTexts();
  const say = useSay();
  // A search folds all five texts of each article, so the result is kept while query and language
  // stay the same. `say` is a constant function per language and does not upset the memo.
  return useMemo(
    () =>
      searchArticles(query, articles, (article) => ({
        title: say(article.title),
        keywords: say(article.keywords),
        area: t(areaSpec(article.area).label),
        summary: say(article.summary),
        body: say(article.body),
      })),
    [query, say, t],
  );
}
