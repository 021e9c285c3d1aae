/*
 * Serves a mailbox page and a small draft page to people who are signed in. Two sites work
 * together here through the settings of rulesOf: outlook reads the person from the request and
 * hands strangers to toSignIn, while outlookSignIn passes its requests to signInHost. A path
 * outside /mail/ is redirected before anyone asks who is there.
 */
import { html, pageResponse, redirect } from '../html';
import { fullName, type Person } from '../life/people';
import type { Site } from '../sites';
import type { World } from '../world';
import { personOn, signInHost, toSignIn } from './siteSignIn';

/**
 * Both sites below must get the same cookie name, domain and sign-ins, or one would not recognise
 * what the other set up. Hence one function, called with the world of each request.
 */
const rulesOf = ({ siteSignIns }: World) => ({
  name: 'Outlook',
  domain: 'outlook.test',
  cookie: 'OpenIdConnect.token',
  signIns: siteSignIns.outlook,
});

const mails = [
  ['ZUZ Personal', 'Deine Unterlagen zum Ausbildungsjahr', '08:12'],
  ['Katrin Brandt', 'Termin für das Gespräch zur Halbzeit', 'Mo'],
  ['IT-Service', 'Wartung der Anmeldung am Wochenende', 'Fr'],
] as const;

/**
 * Only the name depends on the person; the mails are the same for everybody. The three links cover
 * three ways out: a new window on a host under the same domain, a new window on another site, and
 * another site in this window.
 */
const inbox = (person: Person): Response =>
  pageResponse(
    html`<!DOCTYPE html>
      <html lang="de">
        <head>
          <meta charset="utf-8" />
          <title>E-Mail – ${fullName(person)} – Outlook</title>
          <style>
            body {
              display: grid;
              grid-template: auto 1fr / 320px 1fr;
              min-height: 100vh;
              margin: 0;
              background: #fff;
              color: #222;
              font: 15px/1.5 system-ui;
            }
            header {
              display: flex;
              grid-column: 1 / 3;
              justify-content: space-between;
              padding: 8px 16px;
              background: #0f5a9c;
              color: #fff;
            }
            ul {
              margin: 0;
              padding: 0;
              border-right: 1px solid #ddd;
              list-style: none;
            }
            li {
              padding: 12px 16px;
              border-bottom: 1px solid #eee;
            }
            small {
              float: right;
            }
            article {
              padding: 16px 24px;
            }
          </style>
        </head>
        <body>
          <header><strong>Outlook</strong><span id="person">${fullName(person)}</span></header>
          <ul>
            ${mails.map(
              ([from, subject, time]) => html`<li><strong>${from}</strong><small>${time}</small><br />${subject}</li>`,
            )}
          </ul>
          <article>
            <h1>Deine Unterlagen zum Ausbildungsjahr</h1>
            <p>Hallo, alles Wichtige liegt für dich bereit.</p>
            <p>
              <a id="own" href="https://office.outlook.test/mail/entwurf" target="_blank">Antwort in neuem Fenster</a>
            </p>
            <p><a id="foreign" href="https://tovilo.test/unterlagen" target="_blank">Zu den Unterlagen</a></p>
            <p><a id="away" href="https://tovilo.test/unterlagen">Unterlagen hier öffnen</a></p>
          </article>
        </body>
      </html>`,
  );

/** Outlook on the web, with the mailbox that every trainee has there too. */
export const outlook: Site = (request, world) => {
  const site = rulesOf(world);
  const { pathname } = new URL(request.url);
  // '/mail' without its closing slash is redirected too, and a query is dropped on the way.
  if (!pathname.startsWith('/mail/')) return redirect('/mail/');
  const person = personOn(request, site);
  if (!person) return toSignIn(request, site);
  // Any other path below /mail/ shows the inbox as well, so there is no 404 here.
  if (pathname !== '/mail/entwurf') return inbox(person);
  return pageResponse(
    html`<!DOCTYPE html>
      <body style="background: #fff">
        <h1>Entwurf</h1>
        <p id="person">${fullName(person)}</p>
      </body>`,
  );
};

export const outlookSignIn: Site = (request, world) => signInHost(request, world, rulesOf(world));
