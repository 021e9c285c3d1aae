import { useId, type ReactNode } from 'react';
import styles from './Answers.module.css';

/** What was answered, under its heading. */
export function AnswerSection({ title, children }: { readonly title: string; readonly children: ReactNode }) {
  const id = useId();
  return (
    <section className={styles.answer} aria-labelledby={id}>
      <h3 id={id}>{title}</h3>
      {children}
    </section>
  );
}
