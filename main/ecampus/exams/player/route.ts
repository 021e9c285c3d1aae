import { absolutize, originOf } from '../../urls';

/** The class of the pages on which a test is taken, and of those that speak of it. */
const playerClass = 'iltestplayerfixedquestionsetgui';
const testClass = 'ilobjtestgui';

/** What an address of the platform asks for, as far as taking a test is concerned. */
export interface ExamRoute {
  /** Compared as it is written; empty where there is none. */
  readonly cmd: string;
  /** In lower case; empty where there is none. */
  readonly cmdClass: string;
  readonly refId: string | undefined;
  /** The attempt's number. */
  readonly activeId: string | undefined;
  /** The platform's number of a question in the attempt. */
  readonly sequence: string | undefined;
  readonly fallbackCmd: string | undefined;
  /** The address carries the token without which the platform takes no form. */
  readonly hasRtoken: boolean;
}

const withoutSlash = (baseUrl: string): string => baseUrl.replace(/\/$/, '');

/** An address of a page in full. */
export const resolve = (address: string, baseUrl: string): string => absolutize(`${withoutSlash(baseUrl)}/`, address);

const isNumber = (value: string | undefined): boolean => value === undefined || /^\d+$/.test(value);
const names = ['cmd', 'cmdClass', 'ref_id', 'active_id', 'sequence', 'fallbackCmd'] as const;

/** Nothing for an address that leads elsewhere, or says two things at once. */
export function routeOf(address: string, baseUrl: string): ExamRoute | undefined {
  const url = resolve(address, baseUrl);
  if (!URL.canParse(url) || originOf(url) !== originOf(baseUrl)) return undefined;
  const { pathname, searchParams } = new URL(url);
  if (pathname.toLowerCase() !== '/ilias.php') return undefined;
  if (names.some((name) => new Set(searchParams.getAll(name)).size > 1)) return undefined;

  const [cmd = '', cmdClass = '', refId, activeId, sequence, fallbackCmd] = names.map(
    (name) => searchParams.get(name) ?? undefined,
  );
  if (![refId, activeId, sequence].every(isNumber)) return undefined;
  const hasRtoken = /^[\da-f]{32}$/i.test(searchParams.get('rtoken') ?? '');
  return { cmd, cmdClass: cmdClass.toLowerCase(), refId, activeId, sequence, fallbackCmd, hasRtoken };
}

export const isPlayer = ({ cmdClass }: ExamRoute): boolean => cmdClass === playerClass;
export const isTest = ({ cmdClass }: ExamRoute): boolean => cmdClass === testClass;

/** The route of an address on which this test is taken. */
export function playerRoute(address: string | undefined, baseUrl: string, refId: string): ExamRoute | undefined {
  const route = address ? routeOf(address, baseUrl) : undefined;
  return route && isPlayer(route) && route.refId === refId ? route : undefined;
}

/** Where the platform sends somebody on who takes a test. */
export type HopKind =
  | { readonly kind: 'player'; readonly cmd: string }
  /** Handed in. */
  | { readonly kind: 'finished' }
  /** Something is wanted before the test is handed in. */
  | { readonly kind: 'unsupported-finish' }
  /** The test's info page. */
  | { readonly kind: 'overview' }
  | { readonly kind: 'results' }
  /** Away from the test: to the error page, for example, or to the top of the repository. */
  | { readonly kind: 'away' }
  /** The same, since the attempt is over. */
  | { readonly kind: 'closed' }
  | { readonly kind: 'other' };

const wantedBeforeEnd: ReadonlySet<string> = new Set([
  'outQuestionSummaryWithObligationsInfo',
  'outObligationsOnlySummary',
]);
const overviewCommands: ReadonlySet<string> = new Set(['infoScreen', 'redirectToInfoScreen', 'showSummary', '']);
const resultClasses: ReadonlySet<string> = new Set([
  'iltestevaluationgui',
  'iltestresultsgui',
  'ilmytestresultsgui',
  'iltestevalobjectiveorientedgui',
]);

export function hopKindOf(address: string, baseUrl: string, refId: string): HopKind {
  const route = routeOf(address, baseUrl);
  if (route?.refId !== refId) return { kind: 'away' };
  const { cmd, cmdClass } = route;
  if (isPlayer(route)) {
    if (cmd === 'afterTestPassFinished') return { kind: 'finished' };
    return wantedBeforeEnd.has(cmd) ? { kind: 'unsupported-finish' } : { kind: 'player', cmd };
  }
  if (cmdClass === 'iltestsubmissionreviewgui') return { kind: 'unsupported-finish' };
  if (isTest(route) && overviewCommands.has(cmd)) return { kind: 'overview' };
  return { kind: resultClasses.has(cmdClass) ? 'results' : 'other' };
}
