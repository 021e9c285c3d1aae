import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { IpcResult } from '../../../bridge';
import type { ExamRecord } from '../../../bridge/exams';
import type { PracticeRecord } from '../../../bridge/practice';
import { useIpcResource } from '../../kit/session/useIpcResource';
import { useUnsavedWork } from '../../unsaved/useUnsavedWork';
import { isHeld, type AttemptDetails } from '../review/AttemptDetails';
import { timeTone } from '../questionPage/timeTone';
import { useClock } from '../questionPage/useClock';
import {
  answeredCount,
  endRun,
  goTo,
  remainingMs,
  runWithin,
  startRun,
  timeUp,
  type PracticeMode,
  type PracticeRun,
} from './practiceRun';
import { scoreRun, type RunScore } from './practiceScore';

interface Scored {
  readonly run: PracticeRun;
  readonly result: RunScore;
}

/** How far the practice has come once its questions are there. */
type Stage =
  | { readonly kind: 'setup' }
  | { readonly kind: 'run'; readonly run: PracticeRun }
  | ({ readonly kind: 'results' } & Scored)
  | ({ readonly kind: 'review'; readonly index: number } & Scored);

/** The same stage in a practice whose right answers may be others, and which may take fewer questions. */
function within(practice: PracticeRecord, stage: Stage): Stage {
  if (stage.kind === 'setup') return stage;
  const run = runWithin(practice, stage.run);
  if (run.order.length === 0) return { kind: 'setup' };
  if (stage.kind === 'run') return { kind: 'run', run };
  const result = scoreRun(practice, run);
  return stage.kind === 'results'
    ? { ...stage, run, result }
    : { ...stage, run, result, index: goTo(run, stage.index).current };
}

export interface PracticeChoices {
  readonly mode: PracticeMode;
  readonly shuffle: boolean;
  readonly timed: boolean;
}

interface Options {
  readonly exam: ExamRecord;
  readonly active: boolean;
  /** A new one says that a trainer may have corrected what is right. */
  readonly evaluation: AttemptDetails['evaluation'];
  readonly lastMistakes: readonly string[];
  /** Gets the questions that were not answered correctly. */
  readonly onFinished: (mistakes: readonly string[]) => void;
}

const nameOf = ({ moduleName, title }: ExamRecord): string => moduleName ?? title;

/** One exam as it is practised. All of it lives in this window, and goes with it. */
export function usePractice({ exam, active, evaluation, lastMistakes, onFinished }: Options) {
  const { result: opened, reload, set } = useIpcResource(() => window.api.openPractice(exam.refId));
  const practice = opened?.ok ? opened.data : undefined;
  const [stage, setStage] = useState<Stage>({ kind: 'setup' });
  const [choices, setChoices] = useState<PracticeChoices>({ mode: 'full', shuffle: false, timed: false });
  const run = stage.kind === 'run' ? stage.run : undefined;
  const answered = run ? answeredCount(run) : 0;
  const title = practice?.title || nameOf(exam);

  // Nobody may go on with an answer that is no longer right, not even in the middle of a run.
  const correct = useEffectEvent((answer: IpcResult<PracticeRecord>) => {
    if (!practice || !answer.ok) return;
    set(answer);
    setStage((last) => within(answer.data, last));
  });
  const lastEvaluation = useRef(evaluation);
  useEffect(() => {
    if (lastEvaluation.current === evaluation || !isHeld(evaluation)) return;
    lastEvaluation.current = evaluation;
    void window.api.openPractice(exam.refId).then((answer) => correct(answer));
  }, [evaluation, exam.refId]);

  const begin = (wanted: Partial<PracticeChoices>, mistakes = lastMistakes) => {
    if (!practice) return;
    const options = { ...choices, ...wanted, lastMistakes: mistakes };
    setStage({ kind: 'run', run: startRun(practice, options, performance.now()) });
  };
  /** Changes the run as it is by then; a step that changes nothing draws nothing. */
  const change = (step: (practice: PracticeRecord, run: PracticeRun, now: number) => PracticeRun) => {
    const now = performance.now();
    setStage((last) => {
      if (!practice || last.kind !== 'run') return last;
      const next = step(practice, last.run, now);
      return next === last.run ? last : { kind: 'run', run: next };
    });
  };
  const finish = () => {
    if (!practice || !run) return;
    const now = performance.now();
    const ended = endRun(run, now, timeUp(run, now) ? 'time' : 'student');
    const result = scoreRun(practice, ended);
    setStage({ kind: 'results', run: ended, result });
    onFinished(result.mistakes);
  };
  const move = (index: number) => {
    if (stage.kind === 'review') setStage({ ...stage, index: goTo(stage.run, index).current });
    else change((_, last) => goTo(last, index));
  };

  const tone = useClock(active && run?.deadline !== undefined, (now) => timeTone(run && remainingMs(run, now)));
  const endInTime = useEffectEvent(finish);
  useEffect(() => {
    if (tone !== 'up') return;
    const timer = setTimeout(() => endInTime());
    return () => clearTimeout(timer);
  }, [tone]);

  useUnsavedWork(
    'practice',
    () => ({
      state: answered > 0 ? 'unsaved' : 'clean',
      autosave: false,
      canSave: false,
      label: title,
      changes: answered || undefined,
    }),
    () => Promise.resolve(false),
  );

  return {
    title,
    practice,
    failure: opened?.ok === false ? opened : undefined,
    open: reload,
    stage,
    choices,
    choose: (chosen: Partial<PracticeChoices>) => setChoices((last) => ({ ...last, ...chosen })),
    /** How many answers a way out would lose. */
    answered,
    tone,
    begin,
    change,
    finish,
    move,
    review: () => {
      if (stage.kind === 'results') setStage({ ...stage, kind: 'review', index: 0 });
    },
    toResults: () => {
      if (stage.kind === 'review') setStage({ kind: 'results', run: stage.run, result: stage.result });
    },
  };
}
