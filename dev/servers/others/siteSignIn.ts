import { cookieOf } from '../ecampus/signIn';
import { fieldOf, pageResponse, redirect } from '../html';
import type { Person } from '../life/people';
import type { SignIns } from '../life/signIns';
import type { World } from '../world';
import { accountForm } from './accountForm';

/** How a site knows its people again. */
interface SignInRules {
  readonly name: string;
  /** The site's domain: its hosts share the sign-in. */
  readonly domain: string;
  readonly cookie: string;
  readonly signIns: SignIns;
}

const year = 31_536_000;

export const personOn = (request: Request, { cookie, signIns }: SignInRules): Person | undefined =>
  signIns.personOf(cookieOf(request, cookie));

/** Hands a browser the site's sign-in, which outlives a restart. */
export function welcomeTo(site: SignInRules, person: Person, response: Response): Response {
  const mark = `${site.cookie}=${site.signIns.start(person)}; Domain=${site.domain}; Path=/; Max-Age=${year}`;
  response.headers.append('Set-Cookie', `${mark}; Secure; HttpOnly; SameSite=Lax`);
  return response;
}

/** The site's sign-in host: a form of its own, which remembers the account that was used last. */
export async function signInHost(request: Request, world: World, site: SignInRules): Promise<Response> {
  const known = { title: `${site.name} – Anmeldung`, heading: `Bei ${site.name} anmelden` };
  if (request.method !== 'POST') {
    const back = new URL(request.url).searchParams.get('back') ?? '';
    return pageResponse(accountForm({ ...known, back, account: cookieOf(request, 'account') }));
  }
  const answers = await request.formData();
  const back = fieldOf(answers, 'back');
  const person = world.people.signingIn(fieldOf(answers, 'account'), fieldOf(answers, 'password'));
  if (!person) return pageResponse(accountForm({ ...known, back, message: 'Konto oder Passwort stimmen nicht.' }));
  const { hostname } = new URL(back, `https://${site.domain}`);
  if (hostname !== site.domain && !hostname.endsWith(`.${site.domain}`))
    return new Response('Unknown site', { status: 400 });
  const response = welcomeTo(site, person, redirect(back));
  response.headers.append('Set-Cookie', `account=${person.login}; Path=/; Max-Age=${year}; Secure; SameSite=Lax`);
  return response;
}

/** Where somebody goes who is not signed in yet, and comes back from. */
export const toSignIn = (request: Request, { domain }: SignInRules): Response =>
  redirect(`https://login.${domain}/?back=${encodeURIComponent(request.url)}`);
