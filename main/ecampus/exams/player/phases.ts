import { createHmac } from 'node:crypto';
import type {
  ExamPlayerState,
  ExamQuestion,
  ExamTimeLeft,
  FallbackReason,
  QuestionNotice,
  QuestionState,
} from '../../../../bridge/player';
import type { PlayerPage } from './questionPage';
import type { FinishConfirmation } from './testPages';

/** A question as the platform showed it. */
export interface QuestionPhase {
  readonly kind: 'question';
  readonly page: PlayerPage;
  /** Names this showing of the question. */
  readonly token: string;
  /** When the request left that brought the page. */
  readonly anchor: number;
  /** What the platform's own clock said then. */
  readonly servedAt: number;
  /** The address that answered. */
  readonly url: string;
  readonly notice?: QuestionNotice;
}

export interface ConfirmPhase {
  readonly kind: 'finish-confirm';
  readonly confirmation: FinishConfirmation;
  readonly url: string;
  /** The question from which the end was asked for. */
  readonly last: QuestionPhase;
}

/** The attempt goes on in a window of the platform, or is over. */
export interface FallbackPhase {
  readonly kind: 'fallback';
  readonly reason: FallbackReason;
  /** Where to go on. */
  readonly url: string;
  readonly last: QuestionPhase | undefined;
}

export type Phase = QuestionPhase | ConfirmPhase | FallbackPhase | { readonly kind: 'finished' };

/** The question that was on screen last. */
export function lastQuestion(phase: Phase): QuestionPhase | undefined {
  if (phase.kind === 'question') return phase;
  return phase.kind === 'finished' ? undefined : phase.last;
}

/** What the window calls an option: it never sees the platform's own values. */
export function optionKey({ refId, activeId, sequence }: PlayerPage, option: string, secret: string): string {
  const named = [refId, activeId, sequence, option].join('|');
  return `o${createHmac('sha256', secret).update(named).digest('hex').slice(0, 20)}`;
}

interface Shown {
  readonly attemptId: string;
  readonly generation: number;
  /** The title of the last page that had one. */
  readonly lastTitle: string;
  readonly keySecret: string;
  readonly timeLeft: (question: QuestionPhase) => ExamTimeLeft | undefined;
  readonly endMoved: boolean;
}

function questionOf({ page, token }: QuestionPhase, secret: string): ExamQuestion {
  const { question, questionTitle, editControl, list } = page;
  const keyOf = (option: string): string => optionKey(page, option, secret);
  const shown = question.kind === 'supported' ? question.live.shown : undefined;
  return {
    token,
    ...(questionTitle !== undefined && { title: questionTitle }),
    view:
      question.kind === 'supported'
        ? question.adapter.toView(question.live.question, keyOf)
        : { kind: 'unsupported', ...(question.detectedType !== undefined && { detectedType: question.detectedType }) },
    answered: editControl?.isAnswered ?? list?.find(({ active }) => active)?.answered ?? false,
    ...(shown !== undefined && { selectedKey: keyOf(shown) }),
    changePending: editControl?.isAnswerChanged ?? false,
  };
}

function placesOf({ list }: PlayerPage): Pick<QuestionState, 'navigation'> {
  if (!list) return {};
  return {
    navigation: list.map(({ position, answered, active, href }) => ({
      position,
      status: answered ? 'answered' : 'unanswered',
      active,
      navigable: href !== undefined,
    })),
  };
}

/** What the window is told of a phase. */
export function stateOf(phase: Phase, shown: Shown): ExamPlayerState {
  const { attemptId, generation, lastTitle, keySecret, timeLeft, endMoved } = shown;
  const attempt = { attemptId, generation };
  const testTitle = lastQuestion(phase)?.page.testTitle ?? lastTitle;
  const timing = (question: QuestionPhase): Pick<QuestionState, 'timing'> => {
    const left = timeLeft(question);
    return left ? { timing: left } : {};
  };
  switch (phase.kind) {
    case 'question': {
      const { page, notice } = phase;
      const { previous, next, finish, summary } = page.links;
      return {
        kind: 'question',
        ...attempt,
        testTitle,
        position: page.position,
        total: page.total,
        ...placesOf(page),
        question: questionOf(phase, keySecret),
        canPrevious: previous !== undefined,
        canNext: next !== undefined,
        // Some tests show their list of questions in place of the end.
        canFinish: (finish ?? summary) !== undefined,
        ...timing(phase),
        ...(endMoved && { endMoved }),
        ...(notice && { notice }),
      };
    }
    case 'finish-confirm': {
      const { notice } = phase.confirmation;
      return {
        kind: 'finish-confirm',
        ...attempt,
        testTitle,
        ...(notice !== undefined && { ecampusNotice: notice }),
        ...timing(phase.last),
      };
    }
    case 'finished':
      return { kind: 'finished', ...attempt, testTitle };
    case 'fallback':
      return { kind: 'fallback', ...attempt, testTitle, reason: phase.reason };
  }
}
