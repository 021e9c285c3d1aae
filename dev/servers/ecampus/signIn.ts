/*
 * Handles people who are not signed in: the sign-in form, the sign-in through another service,
 * signing out, and the public catalogue. `startPages` answers the addresses that need no session
 * and returns undefined for others, while `signedOut` answers a request for a page that does need
 * one. Both ways of signing in end in `welcome`, which hands out the session cookie that
 * `personOf` later looks up in `world.signIns`. The same cookie name also carries a fixed visitor
 * value, by which the sign-in page tells guests of the public area.
 */
import { fieldOf, html, pageResponse, redirect, type Html } from '../html';
import type { World } from '../world';
import { document } from './frame';

const sessionCookie = 'PHPSESSID';

/**
 * For `a=1; PHPSESSID=x` the pairs are `a`,`1` and `PHPSESSID`,`x`, so the session name gives `x`.
 * The first pair with the name wins, and a missing header or name gives undefined.
 */
export function cookieOf(request: Request, name: string): string | undefined {
  const pairs = (request.headers.get('Cookie') ?? '').split(/;\s*/).map((pair) => pair.split('='));
  return pairs.find(([key]) => key === name)?.[1];
}

/**
 * The form posts to an address with the base class `ilStartUpGUI`, by which `startPages`
 * recognises it. The field names have to match those that are read there.
 */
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

/**
 * It has to carry `ref_id=1`: `signedOut` redirects other ids to this address, so a different one
 * would send the visitor round in circles.
 */
const catalogue = '/ilias.php?baseClass=ilrepositorygui&reloadpublic=1&cmd=frameset&ref_id=1';

/** What is open to everybody. Nothing on it says that a sign-in has ended, but the way to sign in is in the bar. */
const cataloguePage = (): Html =>
  document(
    'Magazin - zUdirav',
    html`<ul class="il-maincontrols-metabar">
        <li><a class="il-link" href="login.php?client_id=zuz50&amp;cmd=force_login&amp;lang=de">Anmelden</a></li>
      </ul>
      <main class="il-layout-page-content">
        <h1 class="ilHeader"><a id="il_mhead_t_focus">Magazin</a></h1>
        <div id="il_center_col">
          <div class="ilContainerListItemOuter" data-list-item-id="lg_div_77_pref_1">
            <h3 class="il_ContainerItemTitle">
              <a href="ilias.php?baseClass=ilRepositoryGUI&amp;ref_id=77&amp;cmd=view">Tag der offenen Tür</a>
            </h3>
          </div>
        </div>
      </main>`,
  );

/** The public area makes a visitor of whoever asks for a page without being signed in. */
function asVisitor(response: Response): Response {
  // The header is added to the response itself, so its headers must be changeable; those of a
  // response made by `Response.redirect` are not.
  response.headers.append('Set-Cookie', `${sessionCookie}=${visitorCookie}; path=/; secure; HttpOnly; SameSite=Lax`);
  return response;
}
/**
 * Declared below the function that uses it, which works because `asVisitor` is not called until
 * the module has been loaded.
 */
const visitorCookie = 'visitor';

/** The answer to somebody who is not signed in, or no longer. */
export function signedOut({ platform }: World, request: Request): Response {
  const { pathname, searchParams } = new URL(request.url);
  if (platform.publicArea && pathname === '/ilias.php') {
    if (searchParams.get('ref_id') !== '1') return asVisitor(redirect(catalogue));
    // The tree is one step further, and its address no longer tells.
    const isTree = platform.publicArea === 'tree' && searchParams.has('reloadpublic');
    const tree = '/ilias.php?ref_id=1&cmdClass=ilrepositorygui&cmdNode=wh&baseClass=ilrepositorygui';
    return asVisitor(isTree ? redirect(tree) : pageResponse(cataloguePage()));
  }
  // The form appears at the address that was asked for; the redirect instead goes to `/login.php`,
  // where `force_login` brings up the form.
  return platform.signedOut === 'form'
    ? pageResponse(signInForm())
    : redirect('/login.php?target=&client_id=zuz50&cmd=force_login&lang=de');
}

/** The sign-in page, for whoever the platform does not know yet or who insists on it. */
function signInPage(world: World, request: Request): Response {
  const cookie = cookieOf(request, sessionCookie);
  // Checked before anything else, as a person with a session or a visitor would otherwise be
  // redirected and not see the form. The old session ends here, even if nobody signs in
  // afterwards.
  if (new URL(request.url).searchParams.get('cmd') === 'force_login') {
    world.signIns.end(cookie ?? '');
    return pageResponse(signInForm());
  }
  if (personOf(world, request)) return redirect('/ilias.php?baseClass=ilDashboardGUI&cmd=jumpToSelectedItems');
  return world.platform.publicArea && cookie === visitorCookie ? redirect(catalogue) : pageResponse(signInForm());
}

/**
 * The two cookies need `append`, because `set` would replace the first with the second.
 */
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
  if (url.pathname === '/login.php') return signInPage(world, request);
  // Signing out ends the session in the world and leaves the browser's cookie as it is.
  if (url.pathname === '/logout.php') {
    world.signIns.end(cookieOf(request, sessionCookie) ?? '');
    return redirect('/login.php?client_id=zuz50&cmd=force_login&lang=de');
  }
  if (url.pathname === '/openidconnect.php') {
    const code = url.searchParams.get('code');
    // The first call has no code and is sent off with this same address as the way back; the
    // second brings the code.
    if (code === null)
      return redirect(`https://login.test/authorize?back=${encodeURIComponent(`${url.origin}/openidconnect.php`)}`);
    const person = world.passes.use(code);
    // A code that yields nobody is treated like any request without a session. The path is not
    // `/ilias.php`, so the public area plays no part.
    return person ? welcome(world.signIns.start(person)) : signedOut(world, request);
  }
  // Compared in lower case, as the form writes `ilStartUpGUI`. Returning before the body is read
  // leaves it for whoever answers the request instead.
  if (url.searchParams.get('baseClass')?.toLowerCase() !== 'ilstartupgui') return undefined;
  if (request.method !== 'POST') return pageResponse(signInForm());
  const form = await request.formData();
  const person = world.people.signingIn(fieldOf(form, 'username'), fieldOf(form, 'password'));
  return person
    ? welcome(world.signIns.start(person))
    : pageResponse(signInForm('Anmeldung fehlgeschlagen: Benutzername oder Passwort stimmen nicht.'));
}
