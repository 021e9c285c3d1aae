import { fieldOf, html, pageResponse, redirect, type Html } from '../html';
import type { World } from '../world';
import { document } from './frame';

const sessionCookie = 'PHPSESSID';

export function cookieOf(request: Request, name: string): string | undefined {
  const pairs = (request.headers.get('Cookie') ?? '').split(/;\s*/).map((pair) => pair.split('='));
  return pairs.find(([key]) => key === name)?.[1];
}

const signInForm = (message?: string): Html =>
  document(
    'Anmeldung - zUdirav',
    html`<main class="il-layout-page-content">
      <h1 class="ilHeader">Bei zUdirav anmelden</h1>
      ${message !== undefined && html`<div class="alert alert-danger" role="alert">${message}</div>`}
      <p><a class="btn btn-default btn-primary" id="zuz_account" href="openidconnect.php">Mit ZUZ-Konto anmelden</a></p>
      <form
        id="form_"
        role="form"
        class="form-horizontal"
        action="ilias.php?lang=de&amp;client_id=zuz50&amp;cmd=post&amp;cmdClass=ilstartupgui&amp;cmdNode=zq&amp;baseClass=ilStartUpGUI&amp;rtoken="
        method="post"
      >
        <div class="form-group">
          <label for="username">Benutzername</label>
          <input class="form-control" type="text" id="username" name="username" maxlength="255" />
        </div>
        <div class="form-group">
          <label for="password">Passwort</label>
          <input class="form-control" type="password" id="password" name="password" autocomplete="off" />
        </div>
        <input class="btn btn-default btn-sm" type="submit" name="cmd[doStandardAuthentication]" value="Anmelden" />
      </form>
    </main>`,
  );

/** The answer to somebody who is not signed in, or no longer. */
export const signedOut = ({ platform }: World): Response =>
  platform.signedOut === 'form'
    ? pageResponse(signInForm())
    : redirect('/login.php?target=&client_id=zuz50&cmd=force_login&lang=de');

function welcome(cookie: string): Response {
  const response = redirect('/ilias.php?baseClass=ilDashboardGUI&cmd=show');
  response.headers.append('Set-Cookie', `${sessionCookie}=${cookie}; path=/; secure; HttpOnly; SameSite=Lax`);
  response.headers.append('Set-Cookie', 'ilClientId=zuz50; path=/; secure; HttpOnly; SameSite=Lax');
  return response;
}

export const personOf = (world: World, request: Request) => world.signIns.personOf(cookieOf(request, sessionCookie));

/** Signing in and out: the pages that need no sign-in. */
export async function startPages(world: World, request: Request): Promise<Response | undefined> {
  const url = new URL(request.url);
  if (url.pathname === '/login.php') return pageResponse(signInForm());
  if (url.pathname === '/logout.php') {
    world.signIns.end(cookieOf(request, sessionCookie) ?? '');
    return redirect('/login.php?client_id=zuz50&cmd=force_login&lang=de');
  }
  if (url.pathname === '/openidconnect.php') {
    const code = url.searchParams.get('code');
    if (code === null)
      return redirect(`https://login.test/authorize?back=${encodeURIComponent(`${url.origin}/openidconnect.php`)}`);
    const person = world.passes.use(code);
    return person ? welcome(world.signIns.start(person)) : signedOut(world);
  }
  if (url.searchParams.get('baseClass')?.toLowerCase() !== 'ilstartupgui') return undefined;
  if (request.method !== 'POST') return pageResponse(signInForm());
  const form = await request.formData();
  const person = world.people.signingIn(fieldOf(form, 'username'), fieldOf(form, 'password'));
  return person
    ? welcome(world.signIns.start(person))
    : pageResponse(signInForm('Anmeldung fehlgeschlagen: Benutzername oder Passwort stimmen nicht.'));
}
