/*
 * Serves one person's account page, which lists absences and has a form to report another. A
 * request is matched to a person by the ticket in its address first and by its existing sign-in
 * second; with neither it gets a 403 page that offers no sign-in. A report goes into
 * world.absences and ends in a redirect, after which the table is drawn from that same store.
 */
import { fieldOf, html, pageResponse, redirect } from '../html';
import { fullName, type Person } from '../life/people';
import type { Site } from '../sites';
import type { World } from '../world';
import { personOn, welcomeTo } from './siteSignIn';

/**
 * Reverses the parts of a date: '2000-01-31' splits into 2000, 01, 31 and comes out as
 * '31.01.2000'. An empty string stays empty.
 */
const day = (date: string): string => date.split('-').reverse().join('.');

const account = (person: Person, { absences }: World): Response =>
  pageResponse(
    html`<!DOCTYPE html>
      <html lang="de">
        <head>
          <meta charset="utf-8" />
          <title>Lernzeitkonto</title>
          <style>
            body {
              max-width: 860px;
              margin: 0;
              padding: 24px 32px;
              background: #fff;
              color: #222;
              font: 16px/1.5 system-ui;
            }
            td,
            th {
              padding: 8px 24px 8px 0;
              border-bottom: 1px solid #ddd;
              text-align: left;
            }
            label {
              display: inline-block;
              margin: 0 16px 12px 0;
            }
          </style>
        </head>
        <body>
          <h1>Lernzeitkonto</h1>
          <p id="person">${fullName(person)}</p>
          <h2>Abwesenheit melden</h2>
          <form method="post" action="/abwesenheiten" enctype="multipart/form-data">
            <label>Von <input type="date" name="from" required /></label>
            <label>Bis <input type="date" name="to" required /></label>
            <label>Grund <input name="reason" required /></label>
            <label>Nachweis <input type="file" name="proof" /></label>
            <button>Melden</button>
          </form>
          <h2>Bisherige Abwesenheiten</h2>
          <table id="absences">
            <tr>
              <th>Von</th>
              <th>Bis</th>
              <th>Grund</th>
              <th>Nachweis</th>
            </tr>
            ${absences.of(person.id).map(
              ({ from, to, reason, proof }) =>
                html`<tr>
                  <td>${day(from)}</td>
                  <td>${day(to)}</td>
                  <td>${reason}</td>
                  <td>${proof || 'fehlt'}</td>
                </tr>`,
            )}
          </table>
        </body>
      </html>`,
  );

/** The account of what trainees learned and when they were away. Only zUdirav signs people in. */
export const lernzeitkonto: Site = async (request, world) => {
  const site = {
    name: 'Lernzeitkonto',
    domain: 'lernzeitkonto.test',
    cookie: 'lzk',
    signIns: world.siteSignIns.lernzeitkonto,
  };
  const { pathname, searchParams } = new URL(request.url);
  // A missing ticket is looked up as an empty string. The ticket comes before the cookie, so
  // whoever it belongs to is welcomed even if the browser is already signed in as somebody else.
  const sent = world.passes.use(searchParams.get('ticket') ?? '');
  // This answers with the account page whatever the path or method, so a report posted together
  // with a valid ticket is not recorded.
  if (sent) return welcomeTo(site, sent, account(sent, world));
  const person = personOn(request, site);
  if (!person)
    return pageResponse(
      html`<!DOCTYPE html>
        <body style="background: #fff">
          <p>Bitte öffne das Lernzeitkonto über zUdirav.</p>
        </body>`,
      403,
    );
  if (pathname !== '/abwesenheiten' || request.method !== 'POST') return account(person, world);
  const form = await request.formData();
  // Only the file's name is kept, not its content. A form sent without a chosen file still carries
  // a File with an empty name, which the table then shows as 'fehlt'.
  const proof = form.get('proof');
  world.absences.report(person.id, {
    from: fieldOf(form, 'from'),
    to: fieldOf(form, 'to'),
    reason: fieldOf(form, 'reason'),
    proof: proof instanceof File ? proof.name : '',
  });
  return redirect('/');
};
