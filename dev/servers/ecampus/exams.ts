import { randomBytes } from 'node:crypto';
import { Html, html, pageResponse, redirect } from '../html';
import type { Attempt, Offer, TestSettings } from '../life/exams';
import { fullName } from '../life/people';
import type { RepositoryObject } from '../life/repository';
import { startPage } from './dashboard';
import { platformDate, platformPeriod } from './dates';
import { framed, type Tab } from './frame';
import { addressOf, viewAddress } from './repository';
import type { Pages, Visit } from './visit';

/** One visit to a page of a test. */
export interface TestVisit extends Visit {
  readonly object: RepositoryObject;
  readonly refId: string;
  readonly test: TestSettings;
}

/** The controllers that lead to a test. */
export const tests = ['ilRepositoryGUI', 'ilObjTestGUI'] as const;
const results = [...tests, 'ilTestResultsGUI'] as const;
/** The controllers that lead to somebody's results, once there are any. */
export const evaluation = [...results, 'ilMyTestResultsGUI', 'ilTestEvaluationGUI'] as const;
export const player = [...tests, 'ilTestPlayerFixedQuestionSetGUI'] as const;

export const resultsAddress = ({ world, refId, person }: TestVisit): string =>
  world.controls.address(world.exams.shownAttempts(refId, person) ? evaluation : results, { ref_id: refId });

function tabsOf(visit: TestVisit, tab: 'info' | 'results'): readonly Tab[] {
  const { object, test } = visit;
  const info = { id: 'tab_info_short', title: 'Info', href: addressOf(visit, object), active: tab === 'info' };
  if (test.results === 'never') return [info];
  return [info, { id: 'tab_results', title: 'Ergebnisse', href: resultsAddress(visit), active: tab === 'results' }];
}

interface TestPage {
  /** Without one there are no tabs: somebody is taking the test. */
  readonly tab?: 'info' | 'results';
  readonly above?: Html | false;
  readonly center: Html;
}

/** A page inside a test: its tabs, and what stands above the page's own content. */
export function testPage(visit: TestVisit, { tab, above, center }: TestPage): Response {
  const { object, world } = visit;
  return framed(visit, {
    title: object.title,
    icon: 'tst',
    target: `tst_${object.refId}`,
    breadcrumbs: world.repository
      .pathOf(object)
      .map((each) => ({ title: each.title, href: each === object ? addressOf(visit, each) : viewAddress(each.refId) })),
    ...(tab ? { tabs: tabsOf(visit, tab) } : {}),
    ...(above ? { above } : {}),
    center,
  });
}

const headings = {
  info: 'Informationsmeldung',
  success: 'Bestätigungsmeldung',
  danger: 'Fehlermeldung',
  warning: 'Frage',
} as const;

/** A notice as the platform puts it above its pages. */
export const notice = (tone: keyof typeof headings, text: Html): Html =>
  html`<div class="ilAdminRow">
    <div class="alert alert-${tone}" role="alert">
      <h5 class="ilAccHeadingHidden"><a id="il_message_focus">${headings[tone]}</a></h5>
      ${text}
    </div>
  </div>`;

/** Why the info page offers no attempt. */
function reasonText({ test, world, person }: TestVisit, offer: Offer & { readonly kind: 'none' }): string {
  const at = (date: Date | undefined): string => (date ? platformDate(date) : '');
  if (offer.reason === 'ended' && world.exams.habits(person).readsEnglish) return 'The test is now over.';
  const notAgain = 'Der Test kann nicht noch einmal gestartet werden.';
  switch (offer.reason) {
    case 'offline':
      return 'Der Test ist offline.';
    case 'not-yet':
      return `Der Test kann noch nicht bearbeitet werden. Eine Bearbeitung ist frühestens ab ${at(test.start)} Uhr möglich.`;
    case 'ended':
      return `Sie haben die längstmögliche Bearbeitungsdauer des Tests überschritten. Der Test konnte nur bis ${at(test.end)} Uhr bearbeitet werden.`;
    case 'passed':
      return `Sie haben den Test bestanden. ${notAgain}`;
    case 'no-attempt-left':
      return `Sie haben die maximale Anzahl von Testdurchläufen für diesen Test ausgeschöpft. ${notAgain}`;
    case 'waiting':
      return `Erneuter Durchlauf möglich ab folgendem Zeitpunkt: ${at(offer.until)}`;
    case 'time-up':
      return 'Sie haben die maximale Bearbeitungsdauer des Tests überschritten. Sie dürfen den Test nicht weiter bearbeiten!';
  }
}

/**
 * The lock of the form that begins an attempt; who was sent back because it was used finds that one again. The platform
 * gives all pages of a second the same: here each has its own, so that nothing depends on how fast a test is.
 */
const lockOf = ({ url }: TestVisit): string => url.searchParams.get('lock') ?? randomBytes(16).toString('hex');

/**
 * The button that begins an attempt or goes on with it. Its form is opened here and closed below the page's sections, so
 * that it holds what stands in them.
 */
function toolbar(visit: TestVisit, offer: Exclude<Offer, { kind: 'none' }>): Html {
  const { world, refId, person } = visit;
  const [command, label] =
    offer.kind === 'resume'
      ? ['resumePlayer', 'Test fortsetzen']
      : ['startPlayer', offer.again ? 'Neuen Testdurchlauf starten' : 'Test starten'];
  const action = world.controls.address(player, {
    ref_id: refId,
    lock: lockOf(visit),
    sequence: offer.kind === 'resume' ? String(world.exams.participation(refId, person).lastQuestion) : '0',
    cmd: 'post',
    rtoken: world.signIns.tokenOf(person),
  });
  const buttons = html`<h3 class="ilAccHeadingHidden">Funktionen</h3>
    <nav class="ilToolbar navbar navbar-default">
      <ul class="ilToolbarStickyItems nav navbar-nav">
        <li class="ilToolbarStickyItem">
          <input class="btn btn-default btn-primary" type="submit" name="cmd[${command}]" value="${label}" />
        </li>
      </ul>
    </nav>`;
  const opened = new Html(`<form id="ilToolbar" class="ilForm" method="post" action="${html`${action}`.text}">`);
  return html`<div class="container-fluid ilToolbarContainer">${opened}${buttons}</div>`;
}

const property = (label: string, value: string | Html): Html =>
  html`<div class="form-group">
    <div class="il_InfoScreenProperty control-label col-xs-3">${label}</div>
    <div class="il_InfoScreenPropertyValue col-xs-9">${value}</div>
  </div>`;

const section = (title: string, properties: readonly (Html | false)[]): Html =>
  html`<div class="ilInfoScreenSec form-horizontal">
    <h2 class="ilHeader">${title}</h2>
    ${properties}
  </div>`;

/** Ends a form that was opened in another part of the page. */
const formEnd = new Html('</form>');

const twoDigits = (value: number): string => String(value).padStart(2, '0');
const clockText = (minutes: number): string =>
  [minutes / 60, minutes % 60, (minutes * 60) % 60].map((part) => twoDigits(Math.floor(part))).join(':');

/** What stands in its place for people who have set the platform to English. */
const english: ReadonlyMap<string, string> = new Map([
  ['Bearbeitungsdauer begrenzen', 'Limit Duration of Test'],
  ['Start', 'Starting Time'],
  ['Ende', 'Finishing Time'],
  ['Gestern', 'Yesterday'],
  ['Heute', 'Today'],
  ['Morgen', 'Tomorrow'],
  ['Mär', 'Mar'],
  ['Mai', 'May'],
  ['Okt', 'Oct'],
  ['Dez', 'Dec'],
]);

/** A property that has to do with time, in the language of whoever looks at it. */
function timeProperty({ world, person }: TestVisit, label: string, value: string): Html {
  if (!world.exams.habits(person).readsEnglish) return property(label, value);
  return property(
    english.get(label) ?? label,
    value.replace(/\p{L}+/gu, (word) => english.get(word) ?? word),
  );
}

const earlierAnswers = ({ world, person, test }: TestVisit): string | Html =>
  test.earlierAnswers
    ? html`<input
          id="chb_use_previous_answers1"
          type="checkbox"
          name="chb_use_previous_answers"
          value="1"
          ${world.exams.habits(person).showsEarlierAnswers && html`checked="checked"`}
        />
        <label for="chb_use_previous_answers1">
          Meine Lösungen aus einem vorherigen Testdurchlauf als vorgegebene Werte verwenden
        </label>`
    : 'Ihre vorherigen Antworten werden in zukünftigen Testdurchläufen nicht als vorgegebene Werte verwendet';

const tags = html`<div class="input-group">
  <input class="form-control" type="text" name="il_tags" value="" />
  <span class="input-group-btn">
    <input class="btn btn-default" type="submit" name="cmd[saveTags]" value="Speichern" />
  </span>
</div>`;

const obligatoryNotice = notice(
  'info',
  html`Um diesen Test beenden zu können, müssen Sie alle verpflichtenden Fragen (*) beantworten.`,
);

function infoPage(visit: TestVisit): Response {
  const { world, object, refId, person, test } = visit;
  const offer = world.exams.offer(refId, person);
  const done = world.exams.participation(refId, person).attempts.filter(({ finishedAt }) => finishedAt).length;
  const { access, start, end, workingMinutes, allowedAttempts } = test;
  const isObligatory = test.questions.some(({ obligatory }) => obligatory);
  return testPage(visit, {
    tab: 'info',
    above:
      offer.kind === 'none'
        ? notice('info', html`${reasonText(visit, offer)}`)
        : html`${isObligatory && obligatoryNotice}${toolbar(visit, offer)}`,
    center: html`${section('Einstellungen des Tests', [
      property('Autor', 'Prüfungsbüro'),
      property('Titel', object.title),
      property('Verwendung vorheriger Lösungen', earlierAnswers(visit)),
    ])}
    ${section('Ergebnisausgabe', [
      property('Ergebnisausgabe', 'Testergebnisse erst nach Abschluss eines Testdurchlaufs anbieten'),
    ])}
    ${section('Durchführung', [
      property('Maximale Anzahl von Testdurchläufen', String(allowedAttempts ?? 'unbegrenzt')),
      // Of a single attempt the page doesn't say whether it was made.
      allowedAttempts !== 1 && property('Bereits durchgeführte Testdurchläufe', String(done || 'keine')),
      workingMinutes !== undefined && timeProperty(visit, 'Bearbeitungsdauer begrenzen', clockText(workingMinutes)),
      start !== undefined && timeProperty(visit, 'Start', platformDate(start)),
      end !== undefined && timeProperty(visit, 'Ende', platformDate(end)),
    ])}
    ${access && section('Verfügbarkeit', [property('Zugriff', platformPeriod(access.from, access.until))])}
    ${section('Tags', [property('Meine Tags', tags)])}
    ${section('Zusätzliche Informationen', [
      property('Erzeugt', platformDate(object.updatedAt)),
      property('Besitzer', 'Prüfungsbüro'),
    ])}
    ${offer.kind !== 'none' && formEnd}`,
  });
}

/** What the results page says in place of results. */
function noResultsText({ results: when }: TestSettings): string {
  if (when instanceof Date)
    return `Die Testergebnisse werden Ihnen hier zu folgendem Datum präsentiert: ${platformDate(when)}`;
  return when === 'after-passing'
    ? 'Wenn Sie den Test bestanden haben werden Ihnen hier die Testergebnisse präsentiert.'
    : 'Wenn Sie einen Testdurchlauf beendet haben werden Ihnen hier die Testergebnisse präsentiert.';
}

function resultRow(visit: TestVisit, attempt: Attempt): Html {
  const { world, refId, person, test } = visit;
  const { answered, questions, points, maxPoints, percent } = world.exams.score(refId, attempt);
  const { activeId } = world.exams.participation(refId, person);
  const counts = world.exams.scored(refId, person)?.attempt === attempt;
  const details = world.controls.address(evaluation, {
    ref_id: refId,
    active_id: activeId,
    pass: String(attempt.number - 1),
    cmd: 'outUserPassDetails',
  });
  return html`<tr class="tblrow1">
    <td class="std"><strong>${counts && '⊗'}</strong></td>
    <td class="std">${attempt.number}</td>
    <td class="std">${platformDate(attempt.finishedAt ?? attempt.startedAt)}</td>
    <td class="std">${answered} von ${questions}</td>
    <td class="std">${points} von ${maxPoints}</td>
    <td class="std">${percent.toFixed(2)}%</td>
    <td class="std">${test.details && html`<a href="${details}">Detaillierte Ergebnisse</a>`}</td>
  </tr>`;
}

const resultColumns = [
  'Bewerteter Durchlauf',
  'Durchlauf',
  'Datum',
  'Beantwortete Fragen',
  'Erreichte Punkte',
  'Prozent gelöst',
  'Aktionen',
];

function resultsPage(visit: TestVisit): Response {
  const { world, refId, person, test } = visit;
  const attempts = world.exams.shownAttempts(refId, person);
  const scored = world.exams.scored(refId, person);
  if (!attempts || !scored) {
    return testPage(visit, { tab: 'results', above: notice('info', html`${noResultsText(test)}`), center: html`` });
  }
  const { mark } = scored.score;
  const verdict = mark.passed
    ? notice(
        'success',
        html`Herzlichen Glückwunsch! Sie haben den Test <b>bestanden</b>. Sie haben die Note '${mark.name}' erzielt.`,
      )
    : notice(
        'danger',
        html`Schade, leider haben Sie den Test <b>nicht bestanden</b>. Sie haben die Note '${mark.name}' erzielt.`,
      );
  return testPage(visit, {
    tab: 'results',
    above: verdict,
    center: html`<h1>Testergebnisse für ${fullName(person)}</h1>
      <h2 class="ilHeader ilTableHeaderTitle"><a id="il_table_top">Übersicht der Testdurchläufe</a></h2>
      <div class="ilTableNav">
        <table>
          <tbody>
            <tr>
              <td>(1 - ${attempts.length} von ${attempts.length})</td>
            </tr>
          </tbody>
        </table>
      </div>
      <div class="table-responsive">
        <table id="tst_pass_overview_${refId}" class="table table-striped fullwidth">
          <thead>
            <tr>
              ${resultColumns.map((title) => html`<th><span>${title}</span></th>`)}
            </tr>
          </thead>
          <tbody>
            ${attempts.map((attempt) => resultRow(visit, attempt))}
          </tbody>
        </table>
      </div>`,
  });
}

const failed = (): Response =>
  pageResponse(
    html`<!DOCTYPE html>
      <html>
        <body>
          <h1>Internal Server Error</h1>
        </body>
      </html>`,
    500,
  );

/** Where the platform sends whoever asks for a page of a test outside the period for which it is open. */
const repositoryTop = '/ilias.php?ref_id=1&cmdClass=ilrepositorygui&cmdNode=wh&baseClass=ilRepositoryGUI';

/** The visit to a test that the address names; the answer where there is nothing to see. */
export function testVisitOf(visit: Visit): TestVisit | Response | undefined {
  if (visit.url.pathname !== '/ilias.php' || visit.base !== 'ilrepositorygui') return undefined;
  const refId = visit.url.searchParams.get('ref_id') ?? '';
  const object = visit.world.repository.get(refId);
  if (object && object.kind !== 'tst') return undefined;
  if (!object) return startPage(visit);
  if (!visit.world.repository.isOpenTo(visit.person, object)) return redirect('/error.php');
  if (!visit.world.exams.isAccessible(refId)) return redirect(new URL(repositoryTop, visit.url.origin).href);
  const test = visit.world.exams.test(refId);
  return test.broken ? failed() : { ...visit, object, refId, test };
}

export const examPages: Pages = (visit) => {
  const isInfo = visit.control === 'ilobjtestgui' && ['', 'infoscreen', 'redirecttoinfoscreen'].includes(visit.command);
  const isResults =
    ['iltestresultsgui', 'iltestevaluationgui'].includes(visit.control) &&
    ['', 'outuserresultsoverview'].includes(visit.command);
  if (!isInfo && !isResults) return undefined;
  const found = testVisitOf(visit);
  if (!found || found instanceof Response) return found;
  return isInfo ? infoPage(found) : resultsPage(found);
};
