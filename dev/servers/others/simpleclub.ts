/*
 * Serves a learning site with a library, lessons, class plans, a sound and a PDF, all behind a
 * sign-in. simpleclub looks up the person and the class plan before anything else, because a plan
 * answers strangers differently from the other paths. Library and lessons share the frame of
 * document, while class plans are drawn by learningPlanPage. Two things outlast a page:
 * world.learningPlans, which the plan page and the library both read, and the browser's
 * localStorage, where a lesson leaves its heading for the library.
 */
import type { PlanLink } from '../../../main/services/content/feed/planLinks';
import { pdfOf } from '../../files/pdf';
import { wavOf } from '../../files/wav';
import { html, pageResponse, type Html } from '../html';
import { fullName, type Person } from '../life/people';
import type { Site } from '../sites';
import type { World } from '../world';
import { learningPlanPage, planWithoutSignIn } from './learningPlan';
import { personOn, signInHost, toSignIn } from './siteSignIn';

/**
 * Shared by the site and its sign-in host, so that both work with the same cookie, domain and
 * sign-ins.
 */
const rulesOf = ({ siteSignIns }: World) => ({
  name: 'simpleclub',
  domain: 'simpleclub.test',
  cookie: 'session',
  signIns: siteSignIns.simpleclub,
});

/**
 * topic is the last part of the lesson's path, so it must be unique: the first match wins. done
 * counts against a maximum of 100, so 60 fills three fifths of the bar.
 */
const plans = [
  { topic: 'subnetze', title: 'Subnetze berechnen', subject: 'Netzwerktechnik', done: 60 },
  { topic: 'vlan', title: 'VLANs verstehen', subject: 'Netzwerktechnik', done: 25 },
  { topic: 'klassen', title: 'Klassen und Objekte', subject: 'Programmieren', done: 80 },
  { topic: 'sql', title: 'Daten abfragen mit SQL', subject: 'Datenbanken', done: 0 },
  { topic: 'bedarf', title: 'Bedarf und Markt', subject: 'Wirtschaft', done: 45 },
  { topic: 'vertrag', title: 'Kaufvertrag', subject: 'Wirtschaft', done: 10 },
] as const;

/**
 * Within this module the name hides the browser's own document; the scripts inside the templates
 * are mere text here and still mean the browser's. The title also becomes the h1, whose text a
 * lesson stores as the last one learned, so changing the heading changes what the library shows.
 */
const document = (title: string, person: Person, body: Html): Response =>
  pageResponse(
    html`<!DOCTYPE html>
      <html lang="de">
        <head>
          <meta charset="utf-8" />
          <title>${title} – simpleclub</title>
          <style>
            body {
              margin: 0;
              background: #121e26;
              color: #e8eef2;
              font: 16px/1.5 system-ui;
            }
            header {
              display: flex;
              gap: 24px;
              padding: 16px 32px;
              background: #1a2a35;
            }
            header p {
              margin: 0 0 0 auto;
            }
            main {
              max-width: 960px;
              padding: 24px 32px;
            }
            a,
            button {
              color: #6fd6b8;
            }
            .plans {
              display: grid;
              grid-template-columns: repeat(auto-fill, minmax(240px, 1fr));
              gap: 16px;
              padding: 0;
              list-style: none;
            }
            .plans li,
            .lesson {
              padding: 20px;
              border-radius: 12px;
              background: #1f323f;
            }
            .plans a {
              display: block;
              font-weight: 600;
            }
            progress {
              width: 100%;
              accent-color: #6fd6b8;
            }
            button,
            textarea {
              padding: 8px 16px;
              border: 1px solid #6fd6b8;
              border-radius: 8px;
              background: none;
              font: inherit;
            }
            textarea {
              box-sizing: border-box;
              width: 100%;
              color: inherit;
            }
          </style>
        </head>
        <body>
          <header>
            <strong>simpleclub</strong><a href="/">Bibliothek</a>
            <p id="person">${fullName(person)}</p>
          </header>
          <main>
            <h1>${title}</h1>
            ${body}
          </main>
        </body>
      </html>`,
  );

/**
 * Class plans are listed only if this person has joined them, and without planLinks the list is
 * simply empty. The server doesn't know the last lesson, so the paragraph stays blank until the
 * script fills it from localStorage; on a first visit it remains blank.
 */
const library = (person: Person, { content, learningPlans }: World): Response =>
  document(
    'Deine Bibliothek',
    person,
    html`<p id="last"></p>
      <ul class="plans">
        ${plans.map(
          ({ topic, title, subject, done }) =>
            html`<li>
              <small>${subject}</small>
              <a href="/lernen/${topic}">${title}</a>
              <progress max="100" value="${done}" aria-label="Fortschritt"></progress>
            </li>`,
        )}
      </ul>
      <h2>Lernpläne deiner Klasse</h2>
      <ul class="plans" id="joined">
        ${(content.planLinks?.plans ?? [])
          .filter(({ id }) => learningPlans.of(person.id).has(id))
          .map(({ id, title }) => html`<li><a href="/learn/plan/${id}">${title}</a></li>`)}
      </ul>
      <script>
        const last = localStorage.getItem('last');
        if (last) document.getElementById('last').textContent = 'Zuletzt gelernt: ' + last;
      </script>`,
  );

/** A lesson with all that a page may want of the app: sound, the whole screen, a file, other windows, an objection. */
const lesson = (person: Person, title: string): Response =>
  document(
    title,
    person,
    html`<section class="lesson" id="lesson">
        <audio src="/ton.wav" loop></audio>
        <button id="play">Abspielen</button>
        <button id="full">Vollbild</button>
      </section>
      <p><a id="summary" href="/zusammenfassung.pdf">Zusammenfassung herunterladen</a></p>
      <p><a id="elsewhere" href="https://tovilo.test/subnetz" target="_blank">Mehr dazu im Netz</a></p>
      <p>
        <a id="ecampus" href="https://zudirav.test/ilias.php?baseClass=ilMailGUI" target="_blank">Frag in zUdirav</a>
      </p>
      <form id="exercise">
        <p>
          <label>Deine Lösung<textarea name="solution" rows="3"></textarea></label>
        </p>
        <button>Abgeben</button>
      </form>
      <script>
        localStorage.setItem('last', document.querySelector('h1').textContent);
        const sound = document.querySelector('audio');
        document.getElementById('play').onclick = () => (sound.paused ? sound.play() : sound.pause());
        document.getElementById('full').onclick = () => document.getElementById('lesson').requestFullscreen();
        const exercise = document.getElementById('exercise');
        addEventListener('beforeunload', (event) => {
          if (exercise.solution.value) event.preventDefault();
        });
        exercise.onsubmit = (event) => {
          event.preventDefault();
          exercise.reset();
        };
      </script>`,
  );

/**
 * The page posts to its own address when its join button is clicked, which is why one path handles
 * both methods. The script ignores the answer's body, so 204 is enough, and what the button does
 * next is decided in the page by behaviour.button.
 */
function classPlanPage(request: Request, person: Person, { id, title }: PlanLink, { learningPlans }: World): Response {
  if (request.method === 'POST') {
    learningPlans.press(person.id, id);
    return new Response(null, { status: 204 });
  }
  const joined = learningPlans.of(person.id).has(id);
  // A plan with no entry gets an empty object, which the script can still destructure: the button
  // works at once, the placeholder goes into the body and no 'Tipp' nodes keep arriving.
  return learningPlanPage({ title, joined, behaviour: learningPlans.behaviour.get(id) ?? {} });
}

/** The learning platform of another maker, where trainees sign in themselves. */
export const simpleclub: Site = (request, world) => {
  const site = rulesOf(world);
  const { pathname } = new URL(request.url);
  const person = personOn(request, site);
  // The whole path must match: for the id 7, '/learn/plan/7' does and '/learn/plan/7/' doesn't. An
  // unknown plan, or a world without planLinks, gives undefined, and a signed-in person then ends
  // up in the library.
  const classPlan = world.content.planLinks?.plans.find(({ id }) => pathname === `/learn/plan/${id}`);
  // This has to stand before the general check, which would otherwise send the visitor to the
  // sign-in by toSignIn. Here the page loads first and then changes its own address.
  if (classPlan && !person) return planWithoutSignIn();
  if (!person) return toSignIn(request, site);
  if (classPlan) return classPlanPage(request, person, classPlan, world);
  if (pathname === '/ton.wav') return new Response(wavOf(2), { headers: { 'Content-Type': 'audio/wav' } });
  // 'attachment' makes the browser save the file as Subnetze.pdf rather than display it. Every
  // lesson links to this same file, whatever its topic.
  if (pathname === '/zusammenfassung.pdf') {
    const headers = { 'Content-Type': 'application/pdf', 'Content-Disposition': 'attachment; filename="Subnetze.pdf"' };
    return new Response(pdfOf({ pages: [['Subnetze berechnen', 'Die Maske trennt Netz und Rechner.']] }), { headers });
  }
  // '/lernen/sql' finds the topic 'sql' and opens 'Daten abfragen mit SQL'. Every path not handled
  // by now, a misspelt topic included, shows the library with no error.
  const plan = plans.find(({ topic }) => pathname === `/lernen/${topic}`);
  return plan ? lesson(person, plan.title) : library(person, world);
};

export const simpleclubSignIn: Site = (request, world) => signInHost(request, world, rulesOf(world));
