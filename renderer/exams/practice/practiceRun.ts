import { isUsable, type Match, type PracticeRecord, type UsableQuestion } from '../../../bridge/practice';

export type PracticeMode = 'full' | 'original-mistakes' | 'last-mistakes';

export interface MatchingAnswer {
  readonly kind: 'matching';
  readonly assignments: readonly Match[];
}

/** The key of the chosen option, the keys of those that are ticked, or the pairs that were made. */
export type PracticeAnswer = string | readonly string[] | MatchingAnswer;

/** One pass through a practice. Every time in it is one of the window's monotonic clock. */
export interface PracticeRun {
  readonly mode: PracticeMode;
  /** The questions' ids, in the order in which they are asked. */
  readonly order: readonly string[];
  /** By question; what is missing is not answered. */
  readonly answers: Readonly<Record<string, PracticeAnswer>>;
  /** The place of the question on screen. */
  readonly current: number;
  readonly startedAt: number;
  readonly deadline?: number;
  readonly ended?: { readonly at: number; readonly by: 'student' | 'time' };
}

interface RunOptions {
  readonly mode: PracticeMode;
  readonly shuffle: boolean;
  readonly timed: boolean;
  readonly lastMistakes?: readonly string[];
}

export const practiceQuestions = ({ questions }: PracticeRecord): readonly UsableQuestion[] =>
  questions.filter(isUsable);

/** The questions that a mode asks, in the exam's order. */
export function modeQuestions(
  record: PracticeRecord,
  mode: PracticeMode,
  lastMistakes: readonly string[] = [],
): readonly UsableQuestion[] {
  const questions = practiceQuestions(record);
  switch (mode) {
    case 'full':
      return questions;
    case 'original-mistakes':
      return questions.filter(({ original }) => original.result !== 'full');
    case 'last-mistakes':
      return questions.filter(({ id }) => lastMistakes.includes(id));
  }
}

/** The modes that have anything to ask. */
export const availableModes = (
  record: PracticeRecord,
  lastMistakes?: readonly string[],
): readonly { readonly mode: PracticeMode; readonly count: number }[] =>
  (['full', 'original-mistakes', 'last-mistakes'] as const)
    .map((mode) => ({ mode, count: modeQuestions(record, mode, lastMistakes).length }))
    .filter(({ count }) => count > 0);

export function questionOf(record: PracticeRecord, id: string | undefined): UsableQuestion {
  const question = practiceQuestions(record).find((each) => each.id === id);
  if (!question) throw new Error('The run names a question the practice does not take.');
  return question;
}

export const currentQuestion = (record: PracticeRecord, { order, current }: PracticeRun): UsableQuestion =>
  questionOf(record, order[current]);

/** A copy in which every order is as likely as any other; `random` gives numbers from 0 up to 1. */
export function shuffled<Item>(list: readonly Item[], random: () => number): readonly Item[] {
  return list.reduceRight<readonly Item[]>((mixed, _, last) => {
    const draw = random();
    const at = Math.min(Math.max(Number.isFinite(draw) ? Math.floor(draw * (last + 1)) : 0, 0), last);
    const [one, other] = [mixed[last], mixed[at]];
    return one === undefined || other === undefined ? mixed : mixed.with(last, other).with(at, one);
  }, list);
}

export function startRun(
  record: PracticeRecord,
  { mode, shuffle, timed, lastMistakes }: RunOptions,
  now: number,
  random: () => number = Math.random,
): PracticeRun {
  const ids = modeQuestions(record, mode, lastMistakes).map(({ id }) => id);
  if (ids.length === 0) throw new Error('A practice run needs at least one question.');
  const seconds = (timed && record.originalDurationSeconds) || 0;
  return {
    mode,
    order: shuffle ? shuffled(ids, random) : ids,
    answers: {},
    current: 0,
    startedAt: now,
    ...(seconds > 0 && { deadline: now + seconds * 1000 }),
  };
}

/** The milliseconds left; a run without a limit has none. */
export function remainingMs({ deadline, ended, startedAt }: PracticeRun, now: number): number | undefined {
  return deadline === undefined ? undefined : Math.max(0, deadline - (ended?.at ?? Math.max(now, startedAt)));
}

export const timeUp = (run: PracticeRun, now: number): boolean => remainingMs(run, now) === 0;

export const isOpen = (run: PracticeRun, now: number): boolean => !run.ended && !timeUp(run, now);

// Whatever changes nothing gives back the same run: the screen draws only what is new.

const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

function withAnswer(run: PracticeRun, id: string, answer: PracticeAnswer | undefined): PracticeRun {
  if (isSame(run.answers[id], answer)) return run;
  const others = Object.entries(run.answers).filter(([each]) => each !== id);
  return { ...run, answers: Object.fromEntries(answer === undefined ? others : [...others, [id, answer]]) };
}

/** The question, while it can be answered. */
function openQuestion(record: PracticeRecord, run: PracticeRun, id: string, now: number): UsableQuestion | undefined {
  return isOpen(run, now) && run.order.includes(id) ? questionOf(record, id) : undefined;
}

export function chooseAnswer(
  record: PracticeRecord,
  run: PracticeRun,
  id: string,
  key: string,
  now: number,
): PracticeRun {
  const question = openQuestion(record, run, id, now);
  const isOffered = question?.kind === 'single-choice' && question.view.options.some((option) => option.key === key);
  return isOffered ? withAnswer(run, id, key) : run;
}

export function tickOptions(
  record: PracticeRecord,
  run: PracticeRun,
  id: string,
  keys: readonly string[],
  now: number,
): PracticeRun {
  const question = openQuestion(record, run, id, now);
  if (question?.kind !== 'multiple-choice') return run;
  const offered = question.view.options.map(({ key }) => key);
  if (!keys.every((key) => offered.includes(key))) return run;
  const ticked = offered.filter((key) => keys.includes(key));
  return withAnswer(run, id, ticked.length > 0 ? ticked : undefined);
}

/** Matches a source with a target, or takes its match back. */
export function assignMatch(
  record: PracticeRecord,
  run: PracticeRun,
  id: string,
  sourceKey: string,
  targetKey: string | undefined,
  now: number,
): PracticeRun {
  const question = openQuestion(record, run, id, now);
  if (question?.kind !== 'matching') return run;
  const { sources, targets } = question.view;
  const isOffered = targetKey === undefined || targets.some(({ key }) => key === targetKey);
  if (!isOffered || !sources.some(({ key }) => key === sourceKey)) return run;
  const made = new Map<string, string | undefined>(
    matchesOf(run, id).map((match) => [match.sourceKey, match.targetKey]),
  ).set(sourceKey, targetKey);
  const assignments = sources.flatMap(({ key }): readonly Match[] => {
    const target = made.get(key);
    return target === undefined ? [] : [{ sourceKey: key, targetKey: target }];
  });
  return withAnswer(run, id, assignments.length > 0 ? { kind: 'matching', assignments } : undefined);
}

export const isMatchingAnswer = (answer: PracticeAnswer | undefined): answer is MatchingAnswer =>
  typeof answer === 'object' && 'kind' in answer;

export function chosenOf({ answers }: PracticeRun, id: string): string | undefined {
  const answer = answers[id];
  return typeof answer === 'string' ? answer : undefined;
}

export function tickedOf({ answers }: PracticeRun, id: string): readonly string[] {
  const answer = answers[id];
  return typeof answer === 'object' && !isMatchingAnswer(answer) ? answer : [];
}

export function matchesOf({ answers }: PracticeRun, id: string): readonly Match[] {
  const answer = answers[id];
  return isMatchingAnswer(answer) ? answer.assignments : [];
}

export function goTo(run: PracticeRun, index: number): PracticeRun {
  const current = Math.min(Math.max(Math.trunc(index), 0), run.order.length - 1);
  return current === run.current ? run : { ...run, current };
}

export const answeredCount = ({ order, answers }: PracticeRun): number =>
  order.filter((id) => answers[id] !== undefined).length;

/** The run without the questions that the practice takes no more. */
export function runWithin(record: PracticeRecord, run: PracticeRun): PracticeRun {
  const taken = new Set(practiceQuestions(record).map(({ id }) => id));
  const order = run.order.filter((id) => taken.has(id));
  if (order.length === run.order.length) return run;
  const before = run.order.slice(0, run.current).filter((id) => taken.has(id)).length;
  return { ...run, order, current: Math.max(0, Math.min(before, order.length - 1)) };
}

/** A run that the time has ended was over at its deadline, whenever that is noticed. */
export function endRun(run: PracticeRun, now: number, by: 'student' | 'time'): PracticeRun {
  if (run.ended) return run;
  const { deadline, startedAt } = run;
  const at = by === 'time' && deadline !== undefined ? Math.min(Math.max(now, startedAt), deadline) : now;
  return { ...run, ended: { at, by } };
}
