import { originOf, placeOf } from './urls';

/** What tells a page from a sign-in page. */
export interface AnswerHead {
  /** The absolute address that was asked for. */
  readonly requestUrl: string;
  /** The absolute address that answered, after redirects. */
  readonly responseUrl: string;
  readonly status: number;
  readonly location?: string | undefined;
  readonly text?: string | undefined;
}

export type AnswerVerdict =
  | { readonly kind: 'page' }
  | { readonly kind: 'sign-in'; readonly detail: string }
  | { readonly kind: 'elsewhere'; readonly detail: string }
  | { readonly kind: 'maintenance'; readonly detail: string };

/** Where trainees sign in with their account of the firm. */
const signInHosts: ReadonlySet<string> = new Set([
  'login.microsoftonline.com',
  'login.microsoft.com',
  'login.windows.net',
  'sts.windows.net',
  'login.live.com',
  'autologon.microsoftazuread-sso.com',
]);

/** The address the answer leads to. */
export function answerTarget({ requestUrl, responseUrl, status, location }: AnswerHead): string {
  const answered = responseUrl || requestUrl;
  if (location === undefined || status < 300 || status > 399) return answered;
  return URL.canParse(location, answered) ? new URL(location, answered).href : location;
}

/**
 * Where the platform has a public area, it sends a visitor whose sign-in has ended on to its catalogue, which looks like
 * any other page. Nobody who is signed in is ever sent there.
 */
export const isPublicCatalogue = (url: string): boolean =>
  URL.canParse(url) && new URL(url).searchParams.get('reloadpublic') === '1';

/** Only visitors who are not signed in are offered this in the bar at the top. */
export const visitorLinkSelector = '.il-maincontrols-metabar a[href*="cmd=force_login"]';

/** The platform's page for what it cannot do, and for whatever else went wrong there. */
export const isErrorPage = ({ url }: { readonly url: string }): boolean =>
  URL.canParse(url) && new URL(url).pathname.endsWith('/error.php');

/** During maintenance the platform answers every request with one bare sentence, or sends on to a page of the school's. */
export const isWholePage = (text: string): boolean => /<html\b/i.test(text);
export const isMaintenancePage = (url: string): boolean =>
  URL.canParse(url) && /\/maintenance\.html$/i.test(new URL(url).pathname);

export function isSignInUrl(url: string, baseUrl: string): boolean {
  if (!URL.canParse(url)) return false;
  const { hostname, origin, pathname, searchParams } = new URL(url);
  if (signInHosts.has(hostname.toLowerCase())) return true;
  if (origin !== originOf(baseUrl)) return false;
  return (
    pathname.toLowerCase().endsWith('/login.php') ||
    searchParams.get('baseClass')?.toLowerCase() === 'ilstartupgui' ||
    searchParams.get('cmd') === 'showLoginPage' ||
    isPublicCatalogue(url)
  );
}

const signInButton = /<(?:input|button)\b[^>]*?[\s"'/]name\s*=\s*(["'])cmd\[doStandardAuthentication\]\1/i;

/** Whether the page holds the platform's own sign-in button. */
export const hasSignInForm = (html: string): boolean => signInButton.test(html);

/** The platform has no answer for an ended session: it sends its sign-in page instead. */
export function classifyAnswer(answer: AnswerHead, baseUrl: string): AnswerVerdict {
  const target = answerTarget(answer);
  if (isSignInUrl(target, baseUrl)) {
    return { kind: 'sign-in', detail: `zUdirav sent the sign-in page (${placeOf(target)}) instead of an answer.` };
  }
  if (answer.text !== undefined && hasSignInForm(answer.text)) {
    return { kind: 'sign-in', detail: 'zUdirav answered with its sign-in form instead of the page.' };
  }
  if (isMaintenancePage(target)) {
    return { kind: 'maintenance', detail: 'zUdirav is closed for maintenance.' };
  }
  if (originOf(target) !== originOf(baseUrl)) {
    return { kind: 'elsewhere', detail: `zUdirav sent the request on to another site (${placeOf(target)}).` };
  }
  return { kind: 'page' };
}
