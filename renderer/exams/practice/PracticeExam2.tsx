/*
 * Takes the trainee through a practice, from the setup over the run to the results and the review.
 * The stage and every change to the run live in usePractice; this component picks the view for the
 * current stage and turns its events into calls on the session. Its own state covers only the
 * dialogs and the drawer. A failure is shown ahead of everything else, then the wait for the
 * practice, and only after that does the stage count.
 */
import { useImperativeHandle, useLayoutEffect, useRef, useState, type Ref, type RefObject } from 'react';
import type { ExamRecord } from '../../../bridge/exams';
import type { Translate } from '../../../texts';
import { FailedState } from '../../kit/FailedState';
import { Icon } from '../../kit/Icon';
import { useNarrow } from '../../kit/page/useNarrow';
import { SaidOnce } from '../../kit/SaidOnce';
import { Spinner } from '../../kit/Spinner';
import { percentText } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import type { AttemptDetails } from '../review/AttemptDetails';
import { QuestionDrawer } from '../questionPage/QuestionDrawer';
import { QuestionPage, QuestionPagePanel } from '../questionPage/QuestionPage';
import { TimeLeft } from '../questionPage/TimeLeft';
import styles from './Practice.module.css';
import { FinishPracticeDialog, LeavePracticeDialog } from './PracticeDialogs';
import { PracticeNavigator } from './PracticeNavigator';
import { PracticeResults } from './PracticeResults';
import { PracticeReview } from './PracticeReview';
import { assignMatch, chooseAnswer, remainingMs, tickOptions } from './practiceRun';
import { PracticeRunLayout } from './PracticeRunLayout';
import type { RunScore } from './practiceScore';
import { PracticeSetup } from './PracticeSetup';
import { usePractice } from './usePractice';

export interface PracticeHandle {
  /** Leaves; where that loses answers, only once the trainee has agreed. */
  readonly requestLeave: (proceed: () => void) => void;
}

interface PracticeExamProps {
  readonly exam: ExamRecord;
  /** The exams are on screen. */
  readonly active: boolean;
  /** What the exam brought, as it is known by now. */
  readonly evaluation: AttemptDetails['evaluation'];
  /**
   * Goes to the page's title. The heading inside the current stage has a ref of its own, which is
   * the one that receives the focus after a step.
   */
  readonly titleRef: RefObject<HTMLHeadingElement | null>;
  /** The questions that the last practice of this exam left wrong or open. */
  readonly lastMistakes: readonly string[];
  readonly onFinished: (mistakes: readonly string[]) => void;
  readonly onClose: () => void;
  readonly ref: Ref<PracticeHandle>;
}

/**
 * The sentence handed to SaidOnce as soon as there is a result.
 */
const resultSaid = ({ correct, total, percent }: RunScore, t: Translate): string =>
  t('practice.results.said', { correct, total, percent: percentText(percent) });

/** A finished exam as it is practised, as often as one likes. Nothing of it leaves this computer. */
export function PracticeExam2({ titleRef, onClose, ref, ...options }: PracticeExamProps) {
  const t = useTexts();
  const narrow = useNarrow();
  // Receives all props but titleRef, onClose and ref, which concern only the page.
  const session = usePractice(options);
  const { practice, stage, answered, tone } = session;
  const [finishing, setFinishing] = useState(false);
  const [drawer, setDrawer] = useState(false);
  // The callback is wrapped in an object because a state setter would call a bare function as an
  // updater instead of storing it.
  const [leaving, setLeaving] = useState<{ readonly proceed: () => void } | null>(null);
  const heading = useRef<HTMLHeadingElement>(null);
  // Present in each stage after the setup, so the drawer can list the questions of a scored run as
  // well.
  const run = stage.kind === 'setup' ? undefined : stage.run;
  const result = stage.kind === 'results' || stage.kind === 'review' ? stage.result : null;
  // The review keeps its own place in the stage. Otherwise the run's current question counts, and
  // 0 while there is no run.
  const index = stage.kind === 'review' ? stage.index : (run?.current ?? 0);

  // Whoever took a step goes on reading where it led.
  const place = practice && `${stage.kind} ${run?.startedAt ?? ''} ${index}`;
  // Runs whenever the stage, the run or the question changes, for example from 'run 5000 0' to
  // 'run 5000 1'. An answer leaves the string as it is, so the focus stays on the control in use.
  // Until the practice is loaded the place is undefined and nothing is focused. Scrolling is left
  // out on purpose with preventScroll.
  useLayoutEffect(() => {
    if (place !== undefined) heading.current?.focus({ preventScroll: true });
  }, [place]);

  useImperativeHandle(ref, () => ({
    // The handle has no dependency list and is made anew on each render, so it sees the current
    // number of answers.
    requestLeave: (proceed) => {
      // With at least one answer the callback waits in the state until the dialog is confirmed.
      // With none, it is called at once.
      if (answered > 0) setLeaving({ proceed });
      else proceed();
    },
  }));

  const begin = (...wanted: Parameters<typeof session.begin>) => {
    // The dialog is merely hidden when the stage is no longer 'run', and its flag can still be set
    // by then. Without this reset the next run would begin with the question whether to finish it.
    setFinishing(false);
    session.begin(...wanted);
  };
  const move = (to: number) => {
    // The drawer covers the question list on narrow pages and has to give way to the question that
    // was picked in it.
    setDrawer(false);
    session.move(to);
  };
  // What the run and the review share: both page through questions and put their heading into the
  // same ref, so the focus effect works for either.
  const page = { headingRef: heading, onMove: move, onOpenDrawer: () => setDrawer(true) };
  const isRunning = stage.kind === 'run';

  return (
    <QuestionPage
      eyebrow={t('practice.eyebrow')}
      title={session.title}
      headingRef={titleRef}
      aside={
        <div className={styles.aside}>
          <p className={styles.local} title={t('practice.badgeHint')}>
            <Icon name="lock" size={14} />
            {t('practice.badge')}
          </p>
          {isRunning && stage.run.deadline !== undefined && (
            <TimeLeft
              label={t('practice.run.timeLeft')}
              spoken={(time) => t('practice.run.timeLeftLabel', { time })}
              runs={options.active}
              tone={tone}
              remainingAt={(now) => remainingMs(stage.run, now) ?? 0}
            />
          )}
        </div>
      }
    >
      {session.failure ? (
        <FailedState failure={session.failure} what={t('practice.openFailed')} onRetry={session.open} />
      ) : !practice ? (
        <QuestionPagePanel>
          <p className={styles.waiting} role="status" aria-busy>
            <Spinner />
            {t('practice.opening')}
          </p>
        </QuestionPagePanel>
      ) : stage.kind === 'setup' ? (
        <PracticeSetup
          practice={practice}
          lastMistakes={options.lastMistakes}
          choices={session.choices}
          headingRef={heading}
          onChange={session.choose}
          onStart={(mode) => begin({ mode })}
          onBack={onClose}
        />
      ) : stage.kind === 'run' ? (
        <PracticeRunLayout
          {...page}
          practice={practice}
          run={stage.run}
          locked={tone === 'up'}
          onChoose={(id, key) => session.change((record, last, now) => chooseAnswer(record, last, id, key, now))}
          onTick={(id, keys) => session.change((record, last, now) => tickOptions(record, last, id, keys, now))}
          onAssign={(id, source, target) =>
            session.change((record, last, now) => assignMatch(record, last, id, source, target, now))
          }
          onFinish={() => setFinishing(true)}
        />
      ) : stage.kind === 'results' ? (
        <PracticeResults
          result={stage.result}
          headingRef={heading}
          onRepeatMistakes={() => begin({ mode: 'last-mistakes', timed: false }, stage.result.mistakes)}
          onRestart={() => begin({ mode: 'full' })}
          onReview={session.review}
          onBack={onClose}
        />
      ) : (
        <PracticeReview {...page} {...stage} practice={practice} onBack={session.toResults} />
      )}
      <SaidOnce sentence={result && resultSaid(result, t)} />
      <QuestionDrawer
        open={drawer && narrow && (isRunning || stage.kind === 'review')}
        title={t('practice.run.questions')}
        closeLabel={t('common.close')}
        onClose={() => setDrawer(false)}
      >
        {run && (
          <PracticeNavigator
            run={run}
            current={index}
            verdicts={stage.kind === 'review' ? stage.result.verdicts : undefined}
            onMove={move}
          />
        )}
      </QuestionDrawer>
      <FinishPracticeDialog
        open={finishing && isRunning}
        answered={answered}
        total={run?.order.length ?? 0}
        onConfirm={() => {
          setFinishing(false);
          session.finish();
        }}
        onCancel={() => setFinishing(false)}
      />
      <LeavePracticeDialog
        // Once the time is up, nothing is lost any more.
        open={leaving !== null && answered > 0}
        onConfirm={() => {
          // The setter doesn't change the variable of this render, so leaving still holds the
          // callback in the next line.
          setLeaving(null);
          leaving?.proceed();
        }}
        onCancel={() => setLeaving(null)}
      />
    </QuestionPage>
  );
}
