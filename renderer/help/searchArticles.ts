/** What the search reads of an article, in the window's language. */
export interface ArticleWords {
  readonly title: string;
  readonly keywords: string;
  readonly area: string;
  readonly summary: string;
  readonly body: string;
}

/** How much a hit counts for, by where it is. */
const weights: Readonly<Record<keyof ArticleWords, number>> = { title: 5, keywords: 4, area: 3, summary: 2, body: 1 };
const wordStart = 3;

export const longestQuery = 80;

/** A text as the search reads it: "Große Prüfung!" is "grosse prufung". */
export const searchable = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLocaleLowerCase('de')
    .replaceAll('ß', 'ss')
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();

/** The articles that hold every word of the query, the best first. */
export function searchArticles<Article>(
  query: string,
  articles: readonly Article[],
  textOf: (article: Article) => ArticleWords,
): readonly Article[] {
  const words = searchable(query.slice(0, longestQuery)).split(' ').filter(Boolean);
  if (words.length === 0) return [];
  return articles
    .map((article) => ({ article, score: score(words, textOf(article)) }))
    .filter((found) => found.score > 0)
    .sort((one, other) => other.score - one.score)
    .map(({ article }) => article);
}

/** 0 when a word is nowhere in the article. */
function score(words: readonly string[], text: ArticleWords): number {
  const fields = (Object.keys(weights) as (keyof ArticleWords)[]).map((field) => ({
    text: searchable(text[field]),
    weight: weights[field],
  }));
  const title = ` ${searchable(text.title)}`;
  const scores = words.map((word) => {
    const best = Math.max(0, ...fields.filter((field) => field.text.includes(word)).map(({ weight }) => weight));
    return best > 0 && title.includes(` ${word}`) ? best + wordStart : best;
  });
  return scores.includes(0) ? 0 : scores.reduce((sum, one) => sum + one, 0);
}
