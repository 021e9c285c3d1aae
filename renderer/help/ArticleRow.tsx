import { Icon } from '../kit/Icon';
import type { HelpArticle } from './articles';
import styles from './HelpPanel.module.css';
import { useSay } from './useSay';

interface ArticleRowProps {
  readonly article: HelpArticle;
  /** Stands before the summary. */
  readonly area?: string;
  readonly onOpen: (article: HelpArticle) => void;
}

/** Opens an article. The row is known by the article's id, so that the focus finds back to it. */
export function ArticleRow({ article, area, onOpen }: ArticleRowProps) {
  const say = useSay();
  const summary = say(article.summary);
  return (
    <li>
      <button type="button" className={styles.row} data-article={article.id} onClick={() => onOpen(article)}>
        <span>
          <strong>{say(article.title)}</strong>
          <span>{area === undefined ? summary : `${area} · ${summary}`}</span>
        </span>
        <Icon name="chevron" />
      </button>
    </li>
  );
}
