import { useLayoutEffect, useRef, type MouseEvent, type ReactNode, type Ref } from 'react';
import { PageHeader } from '../../kit/PageHeader';
import { useNarrow } from '../../kit/page/useNarrow';
import styles from './QuestionPage.module.css';

interface QuestionPageProps {
  /** What kind of work this is. */
  readonly eyebrow: string;
  readonly title: string;
  readonly headingRef: Ref<HTMLHeadingElement>;
  /** Stands at the head's end, as the time does. */
  readonly aside?: ReactNode;
  readonly children: ReactNode;
}

/** The second click of a double click was meant for the question that the first one has left. */
function dropSecondClick(event: MouseEvent): void {
  if (event.detail !== 2) return;
  event.preventDefault();
  event.stopPropagation();
}

/** A page on which questions are answered, one after the other. It fills the sheet. */
export const QuestionPage = ({ eyebrow, title, headingRef, aside, children }: QuestionPageProps) => (
  <div className={styles.page} onClickCapture={dropSecondClick}>
    <PageHeader className={styles.head} title={title} headingRef={headingRef} actions={aside}>
      <p className={styles.eyebrow}>{eyebrow}</p>
    </PageHeader>
    {children}
  </div>
);

/** What stands on the page in place of questions: one column, which scrolls. */
export const QuestionPagePanel = ({ children }: { readonly children: ReactNode }) => (
  <div className={styles.panel} data-scrolls-area>
    {children}
  </div>
);

interface QuestionColumnsProps {
  /** The list of questions; a narrow window has no room for it. */
  readonly list: ReactNode;
  /** What concerns all questions. */
  readonly actions: ReactNode;
  readonly question: ReactNode;
  /** Names the question: each one begins at its top. */
  readonly questionKey: string | undefined;
  /** The ways to the next question and the last; they keep their place however long the question is. */
  readonly steps: ReactNode;
  readonly busy?: boolean;
}

/** The list at the left, the question beside it. */
export function QuestionColumns({ list, actions, question, questionKey, steps, busy = false }: QuestionColumnsProps) {
  const narrow = useNarrow();
  const column = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    column.current?.scrollTo({ top: 0 });
  }, [questionKey]);
  return (
    <div className={styles.columns}>
      <div className={styles.list}>{list}</div>
      <section className={styles.main} aria-busy={busy}>
        <div ref={column} className={styles.question} data-scrolls-area>
          {question}
        </div>
        <div className={styles.steps} data-lifts-toasts>
          {steps}
        </div>
      </section>
      <footer className={styles.actions} data-lifts-toasts={narrow || undefined}>
        {actions}
      </footer>
    </div>
  );
}

/** How far one is, beside the actions. `listed` says that the list of questions, where it stands, says the same. */
export const QuestionProgress = ({ listed, children }: { readonly listed: boolean; readonly children: ReactNode }) => (
  <p className={styles.progress} data-listed={listed}>
    {children}
  </p>
);
