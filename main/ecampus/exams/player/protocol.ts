import { AppError } from '../../../errors';
import { isPlayer, isTest, playerRoute, routeOf, type ExamRoute } from './route';

/** A request, or the platform's answer, is none that taking a test consists of. Nothing is tried again after it. */
export class ExamProtocolError extends AppError {
  override readonly name = 'ExamProtocolError';
  constructor(detail: string) {
    super('forbidden', `Exam player: ${detail}`);
  }
}

/** A request as the exam player makes it. */
export interface ExamRequest {
  readonly method: 'GET' | 'POST';
  /** Absolute. */
  readonly url: string;
  /** The form that is posted. */
  readonly body?: string | undefined;
  /** The page that it comes from. */
  readonly referer?: string | undefined;
}

export type ExamOperation =
  | 'test-read'
  /** Begins an attempt and its time. */
  | 'start'
  | 'resume'
  /** The platform notes which question was shown last. */
  | 'question-read'
  /** To the question before or after, without saving. */
  | 'navigate'
  /** Saves, then moves on. */
  | 'answer-save'
  /** Ends the attempt, unless the platform wants a confirmation. */
  | 'finish-request'
  | 'finish-confirm'
  | 'finish-cancel'
  /** A step on the way of one of the others. */
  | 'redirect';

const mutating: ReadonlySet<ExamOperation> = new Set([
  'start',
  'resume',
  'answer-save',
  'finish-request',
  'finish-confirm',
]);

/** Whether the platform may have changed something when the answer was lost. */
export const isMutating = (operation: ExamOperation): boolean => mutating.has(operation);

const asked: ReadonlyMap<string, ExamOperation> = new Map([
  ['showQuestion', 'question-read'],
  ['nextQuestion', 'navigate'],
  ['previousQuestion', 'navigate'],
  ['finishTest', 'finish-request'],
  ['initTest', 'redirect'],
  ['startTest', 'redirect'],
  ['outQuestionSummary', 'redirect'],
]);

interface Button {
  readonly operation: ExamOperation;
  /** What the address of the button's form must carry. */
  readonly fallbackCmd?: string;
}

const pressed: ReadonlyMap<string, Button> = new Map<string, Button>([
  ['startPlayer', { operation: 'start' }],
  ['resumePlayer', { operation: 'resume' }],
  ['showQuestion', { operation: 'question-read', fallbackCmd: 'showQuestion' }],
  ['submitSolution', { operation: 'answer-save', fallbackCmd: 'submitIntermediateSolution' }],
  ['confirmFinish', { operation: 'finish-confirm', fallbackCmd: 'confirmFinish' }],
  ['backFromFinishing', { operation: 'finish-cancel', fallbackCmd: 'confirmFinish' }],
]);

/** The field that tells the platform where to go once it has saved. */
export const navigationField = 'test_player_navigation_url';

const savesOnTheWay: ReadonlySet<ExamOperation> = new Set(['question-read', 'navigate', 'finish-request']);

/** Where a save may lead: to a question, to the end, or to the list that some tests show before it. */
function isWayOn({ cmd, hasRtoken }: ExamRoute): boolean {
  const operation = asked.get(cmd);
  if (hasRtoken || !operation) return false;
  return savesOnTheWay.has(operation) || cmd === 'outQuestionSummary';
}

/** The one button that a form's body presses. */
export function pressedCommand(body: string): string | undefined {
  const commands = [...new URLSearchParams(body).keys()].flatMap((name) => /^cmd\[([a-z]+)\]$/i.exec(name)?.[1] ?? []);
  return commands.length === 1 ? commands[0] : undefined;
}

interface Attempt {
  readonly refId: string;
  /** Once it is known. */
  readonly activeId: string | undefined;
}

function assertProtocol(holds: boolean, detail: string): asserts holds {
  if (!holds) throw new ExamProtocolError(detail);
}

/** What a request does; fails for one that the player does not make. */
export function classifyExamRequest(
  { method, url, body }: ExamRequest,
  baseUrl: string,
  { refId, activeId }: Attempt,
): ExamOperation {
  const route = routeOf(url, baseUrl);
  assertProtocol(route !== undefined, 'the request does not go to zUdirav.');
  assertProtocol(route.refId === refId, 'the request names another test.');
  const isSameAttempt = (other: ExamRoute): boolean =>
    activeId === undefined || other.activeId === undefined || other.activeId === activeId;
  assertProtocol(isSameAttempt(route), 'the request names another attempt.');

  if (method === 'GET') {
    assertProtocol(body === undefined, 'a GET carries no body.');
    if (isTest(route) && route.cmd === 'infoScreen') return 'test-read';
    assertProtocol(isPlayer(route), 'the request goes to another page than the player.');
    assertProtocol(!route.hasRtoken && route.fallbackCmd === undefined, 'a GET of the player carries a form token.');
    const operation = asked.get(route.cmd);
    assertProtocol(operation !== undefined, `the player command "${route.cmd}" is not one Tovilo makes.`);
    return operation;
  }

  assertProtocol(
    isPlayer(route) && route.cmd === 'post' && route.hasRtoken,
    'a POST goes to a player form with its request token only.',
  );
  const command = pressedCommand(body ?? '') ?? '';
  const button = pressed.get(command);
  assertProtocol(button !== undefined, 'the POST presses no button Tovilo presses.');
  assertProtocol(route.fallbackCmd === button.fallbackCmd, `the POST of cmd[${command}] goes to another form.`);
  if (button.operation === 'answer-save') {
    const [link, ...more] = new URLSearchParams(body).getAll(navigationField);
    assertProtocol(link !== undefined && more.length === 0, 'a save names exactly one navigation link.');
    const way = playerRoute(link, baseUrl, refId);
    assertProtocol(
      way !== undefined && isWayOn(way) && isSameAttempt(way),
      'a save names a navigation link the player does not offer.',
    );
  }
  return button.operation;
}
