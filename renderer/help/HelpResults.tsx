/*
 * Lists the articles a search found under a line with their number, or shows a hint when there are
 * none.
 */
import { useTexts } from '../kit/texts/texts';
import { ArticleRow } from './ArticleRow';
import type { HelpArticle } from './articles';
import { areaSpec } from './helpAreas';
import styles from './HelpPanel.module.css';

interface HelpResultsProps {
  readonly found: readonly HelpArticle[];
  /** How many there are, in words. */
  readonly count: string;
  readonly onOpen: (article: HelpArticle) => void;
}

/**
 * Hits can come from different areas, so each row is given the name of its article's area, which
 * the home page leaves out.
 */
export function HelpResults({ found, count, onOpen }: HelpResultsProps) {
  const t = useTexts();
  return (
    <section>
      <p className={styles.label}>{count}</p>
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
