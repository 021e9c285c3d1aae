import { useMemo } from 'react';
import { useTexts } from '../kit/texts/texts';
import { ArticleRow } from './ArticleRow';
import { articles, type HelpArticle } from './articles';
import { areaSpec } from './helpAreas';
import styles from './HelpPanel.module.css';
import { searchArticles } from './searchArticles';
import { useSay } from './useSay';

interface HelpResultsProps {
  readonly query: string;
  readonly onOpen: (article: HelpArticle) => void;
}

export function HelpResults({ query, onOpen }: HelpResultsProps) {
  const t = useTexts();
  const say = useSay();
  const found = useMemo(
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
  return (
    <section>
      <p className={styles.label} role="status">
        {found.length === 0 ? t('help.noResults') : t('help.results', { count: found.length })}
      </p>
      {found.length === 0 ? (
        <p className={styles.lead}>{t('help.noResultsHint')}</p>
      ) : (
        <ul>
          {found.map((article) => (
            <ArticleRow key={article.id} article={article} area={t(areaSpec(article.area).label)} onOpen={onOpen} />
          ))}
        </ul>
      )}
    </section>
  );
}
