/*
 * Lays out one question of a run: the list of all questions, the head, the answer area given as
 * children, and the steps to the neighbouring questions. It serves the run and the review alike,
 * which differ in the verdicts, status and actions they pass in. Nothing is stored here; list and
 * steps both report the wanted place through onMove, and the caller answers with a new index and
 * question.
 */
import type { ReactNode, Ref } from 'react';
import type { UsableQuestion } from '../../../bridge/practice';
import { useTexts } from '../../kit/texts/texts';
import { QuestionHead } from '../questionPage/QuestionHead';
import { QuestionAside } from '../questionPage/QuestionList';
import { QuestionColumns } from '../questionPage/QuestionPage';
import { QuestionSteps } from '../questionPage/QuestionSteps';
import styles from './Practice.module.css';
import { PracticeNavigator } from './PracticeNavigator';
import type { PracticeRun } from './practiceRun';
import type { RunScore } from './practiceScore';

export interface PracticePageProps {
  readonly run: PracticeRun;
  /** The place of the question on screen. */
  readonly index: number;
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly onMove: (index: number) => void;
  readonly onOpenDrawer: () => void;
}

interface Props extends PracticePageProps {
  /**
   * Has to be the question at index in the run's order. The page doesn't look it up, so a mismatch
   * would put one question under the number of another.
   */
  readonly question: UsableQuestion;
  /**
   * Left out while the run goes on; the list then shows which questions are answered.
   */
  readonly verdicts?: RunScore['verdicts'];
  /** How the answer stands. */
  readonly status: ReactNode;
  /** What concerns the whole run. */
  readonly actions: ReactNode;
  readonly children: ReactNode;
}

/** One question of a run with the list of all, while it is answered or afterwards. */
export function PracticePage(props: Props) {
  const { run, index, question, verdicts, status, actions, headingRef, onMove, onOpenDrawer, children } = props;
  const t = useTexts();
  const total = run.order.length;
  // Counts from 1 for the texts, while index counts from 0. In a run of 5 the last question has
  // index 4 and position 5, which is where the next step is disabled.
  const position = index + 1;
  // The place is mentioned only if it differs from the one in this run. A question that was number
  // 7 and comes first here gets the note, one that was first already doesn't.
  const { originalPosition } = question;
  return (
    <QuestionColumns
      questionKey={question.id}
      list={
        <QuestionAside title={t('practice.run.questions')}>
          <PracticeNavigator run={run} current={index} verdicts={verdicts} onMove={onMove} />
        </QuestionAside>
      }
      question={
        <>
          <QuestionHead
            heading={t('practice.run.position', { current: position, total })}
            listLabel={t('practice.run.questionsShort', { position, total })}
            title={question.title}
            status={status}
            aside={
              originalPosition !== position && (
                <span className={styles.original}>{t('practice.run.original', { position: originalPosition })}</span>
              )
            }
            headingRef={headingRef}
            onOpenDrawer={onOpenDrawer}
          />
          {children}
        </>
      }
      steps={
        <QuestionSteps
          previous={{
            label: t('practice.run.previous'),
            disabled: index === 0,
            // There is no check of the range here. The disabled state at index 0 keeps the place
            // from going below the first question, as its counterpart does at the end.
            onClick: () => onMove(index - 1),
          }}
          next={{
            label: t('practice.run.next'),
            disabled: position === total,
            onClick: () => onMove(index + 1),
          }}
        />
      }
      actions={actions}
    />
  );
}
