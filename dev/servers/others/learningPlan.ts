/*
 * Builds the pages of a learning plan whose visible text is drawn in a shadow root under an
 * aria-hidden element, while a second, transparent tree of flt-semantics elements carries the
 * labels. The plan travels as JSON in the #plan element; the inline script reads it, clones the
 * #drawing template into the shadow root and, after 500 ms, adds a placeholder button. Clicking
 * that removes it and, about 300 ms later, builds the tree, whose join button posts to the page's
 * own path. The script stands at the end of the body because it looks up #plan, #drawing and
 * flt-glass-pane as soon as it runs.
 */
import { html, Html, pageResponse } from '../html';
import type { PlanBehaviour } from '../life/learningPlans';

/**
 * The whole object is serialized into the page, so its fields must survive JSON; each < is escaped
 * there, or a title containing a closing script tag would end the element early. A true joined
 * hides the drawn button and leaves the join node out of the tree. In behaviour, button 'late'
 * ignores clicks for 1000 ms after the node is made, 'stays' posts but changes nothing, and
 * 'refuses' posts and then replaces the tree. A truthy built moves the placeholder into the shadow
 * root and labels buttons by aria-label; only 'oldest' moves the tree there too.
 */
interface Plan {
  readonly title: string;
  readonly joined: boolean;
  readonly behaviour: PlanBehaviour;
}

/** Draws the page, and builds the tree that says what is on it once somebody asks for one. */
const script = `
  const { title, joined, behaviour: { button, built, restless } } = JSON.parse(document.querySelector('#plan').textContent);
  const lessons = Array.from({ length: 40 }, (_, at) => 'Lektion ' + (at + 1));
  const pane = document.querySelector('flt-glass-pane').attachShadow({ mode: 'open' });
  const drawing = document.querySelector('#drawing').content.cloneNode(true);
  drawing.querySelector('h1').textContent = title;
  drawing.querySelector('ul').append(...lessons.slice(0, 12).map((lesson) => Object.assign(document.createElement('li'), { textContent: lesson })));
  const drawnButton = drawing.querySelector('strong');
  drawnButton.hidden = joined;
  pane.append(drawing);

  let count = 0;
  const node = (label, isButton) => {
    const made = document.createElement('flt-semantics');
    made.id = 'flt-semantic-node-' + count++;
    if (isButton) {
      made.setAttribute('role', 'button');
      made.tabIndex = 0;
    }
    if (isButton && built) made.setAttribute('aria-label', label);
    else if (label) made.append(Object.assign(document.createElement('span'), { textContent: label }));
    return made;
  };
  const nextFrame = (work) => requestAnimationFrame(work);

  const host = document.createElement('flt-semantics-host');
  (built === 'oldest' ? pane : document.querySelector('flutter-view')).append(host);
  const showTree = () => {
    const root = node('');
    root.append(node(title), ...lessons.map((lesson) => node(lesson)));
    if (!joined) root.append(joinButton());
    host.append(root);
    // The rest of the page comes a little later.
    setTimeout(() => nextFrame(() => root.append(node('Quiz'), node('Karteikarten'))), 200);
    if (restless) setInterval(() => nextFrame(() => root.append(node('Tipp'))), 300);
  };
  const joinButton = () => {
    const join = node('Lernplan beitreten', true);
    if (button === 'late') {
      join.setAttribute('aria-disabled', 'true');
      setTimeout(() => nextFrame(() => join.removeAttribute('aria-disabled')), 1000);
    }
    join.addEventListener('click', async () => {
      if (join.getAttribute('aria-disabled') === 'true') return;
      await fetch(location.pathname, { method: 'POST' });
      nextFrame(() => {
        if (button === 'stays') return;
        if (button === 'refuses') {
          host.replaceChildren(node('Mehr Lernpläne gibt es nur mit einem anderen Zugang.'), node('Schließen', true));
          return;
        }
        join.remove();
        drawnButton.hidden = true;
      });
    });
    return join;
  };

  setTimeout(() => {
    const placeholder = document.createElement('flt-semantics-placeholder');
    placeholder.setAttribute('role', 'button');
    placeholder.setAttribute('aria-label', 'Bedienungshilfen aktivieren');
    placeholder.addEventListener('click', () => {
      placeholder.remove();
      setTimeout(() => nextFrame(showTree), 300);
    });
    (built ? pane : document.body).prepend(placeholder);
  }, 500);`;

/** A learning plan, drawn by the page itself: only the tree for screen readers says what is on it. */
export const learningPlanPage = (plan: Plan): Response =>
  pageResponse(
    html`<!DOCTYPE html>
      <html lang="de">
        <head>
          <meta charset="utf-8" />
          <title>simpleclub</title>
          <style>
            body {
              margin: 0;
              background: #121e26;
            }
            flt-semantics {
              position: absolute;
              opacity: 0;
            }
          </style>
          <script id="plan" type="application/json">
            ${new Html(JSON.stringify(plan).replaceAll('<', '\\u003c'))}
          </script>
          <template id="drawing">
            <style>
              main {
                padding: 24px 32px;
                color: #e8eef2;
                font: 16px/1.5 system-ui;
              }
              ul {
                padding: 0;
                columns: 3;
                list-style: none;
              }
              li {
                margin-bottom: 12px;
                padding: 16px;
                border-radius: 12px;
                background: #1f323f;
              }
              strong:not([hidden]) {
                display: inline-block;
                padding: 12px 24px;
                border-radius: 24px;
                background: #6fd6b8;
                color: #121e26;
              }
            </style>
            <main aria-hidden="true">
              <h1></h1>
              <strong>Lernplan beitreten</strong>
              <ul></ul>
            </main>
          </template>
        </head>
        <body>
          <flutter-view><flt-glass-pane></flt-glass-pane></flutter-view>
          ${plan.behaviour.counts && html`<script async src="/visitors.js"></script>`}
          <script>
            ${new Html(script)};
          </script>
        </body>
      </html>`,
  );

/** Whoever is not signed in is led away, without a new page. */
export const planWithoutSignIn = (): Response =>
  pageResponse(
    html`<!DOCTYPE html>
      <body style="background: #121e26; color: #fff">
        <p><a style="color: inherit" href="/login">Bei simpleclub anmelden</a></p>
        <script>
          setTimeout(() => history.replaceState(null, '', '/login'), 200);
        </script>
      </body>`,
  );
