import styles from './Caption.module.css';

interface CaptionProps {
  readonly title: string;
  readonly count: number;
}

/** The name of a part of the list, and how much it holds. */
export const Caption = ({ title, count }: CaptionProps) => (
  <h2 className={styles.caption}>
    {title} <span>{count}</span>
  </h2>
);
