/*
 * Gives tests the question states of an attempt and an api whose steps they answer by hand. Each
 * call of a step is noted in `sent` with its arguments and the function that settles its promise,
 * so a test decides when and in which order answers arrive. Closing the player is answered at once
 * and noted in `closed`.
 */
import type { Api, IpcResult } from '../../../bridge';
import type { QuestionNotice, QuestionState } from '../../../bridge/player';
import type { PlayerRequests } from '../../../bridge/requests/player';

/**
 * Partial on both levels, so a test can change one field of the question without repeating its
 * view.
 */
type Change = Partial<Omit<QuestionState, 'question'>> & {
  readonly question?: Partial<QuestionState['question']>;
};

/** The question at this place of an attempt at four, of which the first has an answer. */
export function questionAt(position: number, { question, ...change }: Change = {}): QuestionState {
  // Changes to the question are merged into its defaults, all others are spread over the whole
  // state at the end. Place 1 comes answered with '1A' and has no previous question; place 4 has
  // no next one.
  return {
    kind: 'question',
    attemptId: 'attempt-1',
    generation: 1,
    testTitle: 'Grundlagen der IT-Sicherheit',
    position,
    total: 4,
    navigation: [1, 2, 3, 4].map((place) => ({
      position: place,
      status: place === 1 ? 'answered' : 'unanswered',
      active: place === position,
      navigable: true,
    })),
    question: {
      token: `question-${position}`,
      title: `Titel ${position}`,
      view: {
        kind: 'single-choice',
        prompt: { html: `<p>Text ${position}</p>` },
        options: ['A', 'B', 'C'].map((option) => ({
          key: `${position}${option}`,
          content: { html: `Antwort ${option}` },
        })),
      },
      answered: position === 1,
      changePending: false,
      ...(position === 1 && { selectedKey: '1A' }),
      ...question,
    },
    canPrevious: position > 1,
    canNext: position < 4,
    canFinish: true,
    timing: { remainingMs: 45 * 60_000 },
    ...change,
  };
}

/** The same question, shown again because of what became of the step. */
export const shownAgain = (state: QuestionState, notice: QuestionNotice, selectedKey?: string): QuestionState => ({
  ...state,
  notice,
  question: { ...state.question, token: `${state.question.token}-again`, ...(selectedKey && { selectedKey }) },
});

interface Sent {
  readonly name: string;
  readonly args: readonly unknown[];
  readonly answer: (answer: IpcResult<unknown>) => void;
}

/**
 * Only these steps and `closeExamPlayer` are in the api; a test that needs more has to add it.
 */
const steps: readonly (keyof PlayerRequests)[] = [
  'openExamPlayer',
  'startExamAttempt',
  'navigateExam',
  'requestExamFinish',
  'confirmExamFinish',
  'cancelExamFinish',
  'getExamPlayerState',
  'continueExamInEcampus',
];

/** A main process that leaves each step of an attempt unanswered until the test answers it. */
export function attemptApi() {
  const sent: Sent[] = [];
  const closed: string[] = [];
  // The promises never reject by themselves: a failed step is an answer with `ok: false`.
  const held = steps.map((name) => [
    name,
    (...args: readonly unknown[]) => new Promise((answer) => sent.push({ name, args, answer })),
  ]);
  const api: Partial<Api> = {
    ...(Object.fromEntries(held) as Partial<Api>),
    closeExamPlayer: (attemptId) => {
      closed.push(attemptId);
      return Promise.resolve({ ok: true, data: null });
    },
  };
  // These are the arrays that the calls write to, so later calls appear in them too.
  return { api, sent, closed };
}
