import { Html, html, pageResponse } from '../html';
import type { Answer, Attempt, Question } from '../life/exams';
import { fullName } from '../life/people';
import { block, onItsPage } from './evaluation';
import { notice, player, resultsAddress, testPage, tests, type TestVisit } from './exams';
import { platformDate } from './dates';
import { document } from './frame';
import { openQuestion } from './playerQuestion';

// The pages that somebody sees who takes a test. What they say and post is for player.ts to judge.

/** The address of a step in the player. */
export function stepAddress(
  { world, refId, person }: TestVisit,
  cmd: string,
  sequence: number,
  more: Readonly<Record<string, string>> = {},
): string {
  const { activeId } = world.exams.participation(refId, person);
  return world.controls.address(player, {
    ref_id: refId,
    sequence: String(sequence),
    active_id: activeId,
    ...more,
    cmd,
  });
}

const editing = { pmode: 'edit' };

const formAddress = (visit: TestVisit, fallbackCmd: string, sequence: number): string =>
  stepAddress(visit, 'post', sequence, {
    ...editing,
    fallbackCmd,
    rtoken: visit.world.signIns.tokenOf(visit.person),
  });

/** What leads on from a question; the page's own script saves a changed answer on the way. */
const leading = (visit: TestVisit, cmd: string, sequence: number, label: string | Html, more = html``): Html =>
  html`<a
    ${more}
    class="ilTstNavElem btn btn-default"
    href="${stepAddress(visit, cmd, sequence, editing)}"
    data-nextcmd="${cmd}"
    >${label}</a
  >`;

const berlin = new Intl.DateTimeFormat('en-CA', {
  timeZone: 'Europe/Berlin',
  dateStyle: 'short',
  timeStyle: 'medium',
  hourCycle: 'h23',
});

/** A moment as the page's scripts have it: Berlin's clock, and the month counted from 0. */
function scriptDate(date: Date): string {
  const [year, month, ...rest] = berlin.format(date).match(/\d+/g)?.map(Number) ?? [];
  return `(new Date(${[year, Number(month) - 1, ...rest].join(', ')})).getTime() / 1000`;
}

interface Clock {
  readonly shown: Html;
  readonly script: string;
}

/** The working time as a page shows it and counts it down; without a limit there is none. */
function clockOf({ world, refId, person, test }: TestVisit, redirectUrl = ''): Clock | undefined {
  const { workingMinutes, end } = test;
  const deadline = world.exams.deadline(refId, person);
  if (workingMinutes === undefined || !deadline) return undefined;
  const startedAt = new Date(deadline.getTime() - workingMinutes * 60_000);
  const now = world.exams.now();
  const left = Math.max(0, Math.floor((deadline.getTime() - now.getTime()) / 60_000));
  const seconds = Math.round(workingMinutes * 60);
  const declared = [
    'var test_end = -1',
    `server_date = ${scriptDate(now)}`,
    `test_start = ${scriptDate(startedAt)}`,
    `test_time_min = ${Math.floor(seconds / 60)}`,
    `test_time_sec = ${seconds % 60}`,
    `redirectUrl = ${JSON.stringify(redirectUrl)}`,
  ].join(',\n  ');
  return {
    shown: html`<div class="ilTstWorkingFormBlock_WorkingTime">
      <span class="ilTstWorkingFormInfo_UserWorkingTime">
        Sie haben den Test gestartet: ${platformDate(startedAt)}. Ihre maximale Bearbeitungsdauer beträgt
        ${workingMinutes} Minuten.
      </span>
      <span id="timeleft" class="ilTstWorkingFormInfo_ProcessTimeLeft">Es verbleiben Ihnen noch ${left} Minuten</span>
    </div>`,
    script: `${declared};${end ? `\ntest_end = ${scriptDate(end)};` : ''}`,
  };
}

/** Scripts hold their text as it is: nothing in it is escaped. */
const script = (text: string): Html => new Html(`<script type="text/javascript">\n${text}\n</script>`);

/** What the answer field shows: a change that was not saved, the saved answer, or that of an earlier attempt. */
function shownAnswer({ world, refId, person }: TestVisit, attempt: Attempt, { id }: Question) {
  const isChanged = attempt.changes.has(id);
  const own = isChanged ? attempt.changes.get(id) : attempt.answers.get(id);
  const earlier: Answer | undefined =
    own || isChanged || !world.exams.habits(person).showsEarlierAnswers
      ? undefined
      : world.exams
          .participation(refId, person)
          .attempts.findLast((each) => each !== attempt && each.answers.has(id))
          ?.answers.get(id);
  return { answer: own ?? earlier, isEarlier: earlier !== undefined, isChanged };
}

function editControl(visit: TestVisit, attempt: Attempt, question: Question, sequence: number): string {
  const { test } = visit;
  const step = (cmd: string): string => `${stepAddress(visit, cmd, sequence, editing)}&cmdMode=asynch`;
  const settings = {
    isAnswered: attempt.answers.has(question.id),
    isAnswerChanged: attempt.changes.has(question.id),
    saveOnTimeReachedUrl: formAddress(visit, 'autosaveOnTimeLimit', sequence),
    autosaveUrl: test.savesInBackground ? step('autosave') : '',
    autosaveInterval: test.savesInBackground ? 30_000 : 0,
    withFormChangeDetection: true,
    withBackgroundChangeDetection: false,
    backgroundDetectorUrl: step('detectChanges'),
    forcedInstantFeedback: test.feedback === 'forced',
    nextQuestionLocks: false,
  };
  return `try {\n  il.TestPlayerQuestionEditControl.init(${JSON.stringify(settings)});\n} catch (e) {\n  console.log(e);\n}`;
}

const questionList = (visit: TestVisit, attempt: Attempt, shown: number): Html =>
  html`<div class="panel panel-default">
    <div class="panel-heading ilHeader clearfix"><h2 class="ilHeader">Fragenliste</h2></div>
    <div class="panel-body">
      <ul class="shortlist">
        ${visit.test.questions.map(({ id, title }, at) => {
          const status = attempt.answers.has(id) ? 'answered' : 'unanswered';
          const href = stepAddress(visit, 'showQuestion', at + 1);
          return html`<li class="listEntry ${status} ${at + 1 === shown && 'active'}">
            <a class="ilTstNavElem" href="${href}" data-nextcmd="showQuestion" data-nextseq="${at + 1}"
              ><h3>${title}</h3></a
            >
          </li>`;
        })}
      </ul>
    </div>
  </div>`;

const pointsText = (points: number): string => `${points} ${points === 1 ? 'Punkt' : 'Punkte'}`;

/** What stands around a question: where it is, whether it was answered, and what can be taken back. */
function questionHead(visit: TestVisit, question: Question, sequence: number, isAnswered: boolean): Html {
  const { questions } = visit.test;
  const revert = stepAddress(visit, 'revertChanges', sequence, editing);
  return html`<h2>
      <a id="ilPageShowAdvContent" class="small" href="#"><span>Vertiefungswissen anzeigen</span></a>
    </h2>
    <h1 class="ilc_page_title_PageTitle">${question.title}</h1>
    <div class="ilTestQuestionSubtitleBlocks clearfix">
      <div class="pull-left">
        <div class="small text-muted">Frage ${sequence} von ${questions.length} (${pointsText(question.points)})</div>
        ${
          question.obligatory &&
          html`<div class="small text-muted">Diese Frage muss beantwortet werden, um den Test beenden zu können.</div>`
        }
        <div id="ilTestQuestionHeaderAnswerStatus" class="small text-muted">
          <span class="ilTestAnswerStatusAnswered ${!isAnswered && 'hidden'}">Beantwortet</span>
          <span class="ilTestAnswerStatusNotAnswered ${isAnswered && 'hidden'}">Nicht beantwortet</span>
          <span class="ilTestAnswerStatusEditing hidden">(in Bearbeitung)</span>
        </div>
      </div>
      <div class="pull-right">
        <ul class="dropdown-menu pull-right" role="menu">
          <li class="ilTestQuestionAction ilTestRevertChangesAction">
            <a id="tst_revert_changes_action" href="${revert}" target="_top">Bearbeitung zurücknehmen</a>
          </li>
        </ul>
      </div>
    </div>`;
}

const discarding = html`<div id="tst_discard_solution_modal" class="modal fade" role="dialog">
  <div class="tstModalConfirmationText">Soll Ihre Antwort endgültig gelöscht werden?</div>
  <input class="btn btn-default" type="submit" name="cmd[discardSolution]" value="Antwort löschen" />
</div>`;

const takeOver = html`<div id="ilQuestionForceFormDiffInput">
  <hr />
  <input id="tst_force_form_diff_input" type="checkbox" name="tst_force_form_diff_input" value="1" />
  <label for="tst_force_form_diff_input"><span>Verwende vorherige Lösung</span></label>
</div>`;

const earlierNotice = notice(
  'info',
  html`Die angezeigte Lösung wurde vormals von Ihnen abgegeben. Sie müssen die Übernahme dieser Lösung unterhalb der
  Frage bestätigen, falls Sie die Lösung ohne Änderungen übernehmen wollen.`,
);

const feedback = html`<ul class="ilAssQuestionRelatedNavigationContainer nav navbar-nav">
  <li>
    <input
      class="ilc_qsubmit_Submit btn btn-default"
      type="submit"
      name="cmd[showInstantResponse]"
      value="Antwort speichern und Rückmeldung anfordern"
    />
  </li>
</ul>`;

/** Somebody who takes a test in the exam view sees the platform's frame around it, but no menu and no way out. */
const examView = (visit: TestVisit, center: Html): Response =>
  pageResponse(
    document(
      ':',
      html`<div class="il-layout-page">
        <main class="il-layout-page-content">
          <div class="media il_HeaderInner"><div class="media-body"></div></div>
          <div id="il_center_col" class="col-sm-12">
            ${
              visit.test.examView === 'titled' &&
              html`<div id="kioskOptions">
                <div id="kioskTestTitle">${visit.object.title}</div>
                <div id="kioskParticipant">${fullName(visit.person)}</div>
              </div>`
            }
            ${center}
          </div>
        </main>
      </div>`,
    ),
  );

const playerPage = (visit: TestVisit, center: Html, above?: Html): Response =>
  visit.test.examView ? examView(visit, html`${above}${center}`) : testPage(visit, { center, ...(above && { above }) });

/** Asks for the password without which the test does not open. */
export function passwordPage(visit: TestVisit, controls: readonly string[]): Response {
  const { world, refId, person, url } = visit;
  const kept = Object.fromEntries(['lock', 'nextCommand'].map((name) => [name, url.searchParams.get(name) ?? '']));
  const place = { ref_id: refId, ...kept, sequence: '0', rtoken: world.signIns.tokenOf(person) };
  return testPage(visit, {
    center: html`<form method="post" action="${world.controls.address(controls, { ...place, cmd: 'post' })}">
      <label for="password">Passwort</label> <input id="password" type="password" name="password" />
      <input type="submit" name="cmd[saveEnteredPassword]" value="Absenden" />
      <input type="submit" name="cmd[backToInfoScreen]" value="Abbrechen" />
    </form>`,
  });
}

/** One question, counted from 1, with what the attempt holds of it. */
export function questionPage(visit: TestVisit, attempt: Attempt, question: Question, sequence: number): Response {
  const { world, refId, person, test } = visit;
  const { list, questions } = test;
  const { showsList = list !== 'hidden' } = world.exams.participation(refId, person);
  const { answer, isEarlier } = shownAnswer(visit, attempt, question);
  const clock = clockOf(visit);
  const timestamp = Math.floor(world.exams.now().getTime() / 1000);
  const formTime = html`<input type="hidden" name="formtimestamp" value="${timestamp}" />`;
  const lead = (cmd: string, label: string): Html => leading(visit, cmd, sequence, label);
  const center = html`<div id="tst_output">
      <form
        id="taForm"
        class="form-horizontal preventDoubleSubmission"
        name="test_output"
        method="post"
        enctype="application/x-www-form-urlencoded"
        action="${formAddress(visit, 'submitIntermediateSolution', sequence)}"
      >
        <div id="tst_left">${list !== 'none' && showsList && questionList(visit, attempt, sequence)}</div>
        <div id="tst_right">
          ${clock?.shown} ${formTime}
          <nav class="ilToolbar navbar navbar-default">
            ${
              list !== 'none' && [
                lead('toggleSideList', showsList ? 'Fragenliste aus' : 'Fragenliste an'),
                lead('outQuestionSummary', 'Bearbeitungsstand'),
              ]
            }
            ${lead('suspendTest', 'Test unterbrechen')}
            ${lead(list === 'before-end' ? 'outQuestionSummary' : 'finishTest', 'Test beenden')}
          </nav>
          <table class="fullwidth">
            <tbody>
              <tr>
                <td class="submit">
                  ${sequence > 1 && leading(visit, 'previousQuestion', sequence, 'Zurück', html`id="bottomprevbutton"`)}
                </td>
                <td class="submit">
                  ${
                    sequence < questions.length &&
                    leading(visit, 'nextQuestion', sequence, 'Weiter', html`id="bottomnextbutton"`)
                  }
                </td>
              </tr>
            </tbody>
          </table>
          <div id="ilc_Page" class="ilc_Page">
            ${questionHead(visit, question, sequence, attempt.answers.has(question.id))}
            ${onItsPage(
              question,
              html`${openQuestion(question, answer)} ${isEarlier && takeOver}
              ${test.feedback === 'on-request' && feedback}`,
            )}
            <div class="il-copg-mob-fullscreen-modal">
              <iframe id="il-copg-mob-fullscreen-qpl-${question.id}" class="il-copg-mob-fullscreen"></iframe>
            </div>
            ${discarding}
          </div>
          ${formTime}
        </div>
      </form>
      <div id="autosavemessage" class="ilHighlighted tstAutosaveMsg"></div>
    </div>
    <style>
      .hidden {
        display: none !important;
      }
    </style>
    <script src="./Modules/Test/js/player.js"></script>
    ${script(`${clock?.script ?? ''}\n${editControl(visit, attempt, question, sequence)}`)}`;
  return playerPage(visit, center, isEarlier ? earlierNotice : undefined);
}

const obligatoryText = html`Sie müssen alle verpflichtenden Fragen beantworten, bevor Sie den Test abschließen können.`;

/** All questions, or only those that must be answered, and whether they were; with a way to the end unless one is open. */
export function listPage(
  visit: TestVisit,
  attempt: Attempt,
  sequence: number,
  show: 'all' | 'all-with-open-ones' | 'obligatory' = 'all',
): Response {
  const { questions } = visit.test;
  const clock = clockOf(visit, formAddress(visit, 'redirectAfterDashboard', sequence));
  const buttons = html`<div class="ilRight">
    <input class="btn btn-default" type="submit" name="cmd[showQuestion]" value="Test fortsetzen" />
    ${
      show === 'all' &&
      html`<input class="btn btn-default" type="submit" name="cmd[finishTest]" value="Test beenden" />`
    }
  </div>`;
  const rows = questions.map(
    ({ id, title, points, obligatory }, at) =>
      (show !== 'obligatory' || obligatory) &&
      html`<tr class="tblrow1">
        <td class="std">${at + 1}</td>
        <td class="std"><a href="${stepAddress(visit, 'showQuestion', at + 1)}">${title}</a></td>
        <td class="std">${obligatory && html`<span class="glyphicon glyphicon-exclamation-sign ilAlert"></span>`}</td>
        <td class="std">${points} Pt.</td>
        <td class="std">${attempt.answers.has(id) && 'Ja'}</td>
      </tr>`,
  );
  const center = html`${clock?.shown}
    <form
      id="listofquestions"
      class="form-inline preventDoubleSubmission"
      name="listofquestions"
      method="post"
      action="${formAddress(visit, 'showQuestion', sequence)}"
    >
      <h2 class="ilHeader ilTableHeaderTitle">
        <a id="il_table_top">${show === 'obligatory' ? 'Übersicht verpflichtender Fragen' : 'Stand der Bearbeitung'}</a>
      </h2>
      ${buttons}
      <table class="table table-striped fullwidth">
        <tbody>
          ${rows}
        </tbody>
      </table>
      ${buttons}
    </form>
    ${clock && script(clock.script)}`;
  return playerPage(visit, center, show === 'all' ? undefined : notice('danger', obligatoryText));
}

/** Every answer once more, before the end. */
export function reviewPage(visit: TestVisit, attempt: Attempt, sequence: number): Response {
  const onwards = stepAddress(visit, 'finishTest', sequence, { ...editing, reviewed: '1' });
  const back = stepAddress(visit, 'backFromFinishing', sequence, editing);
  return playerPage(
    visit,
    html`<nav id="review_nav_top" class="ilToolbar navbar navbar-default">
        <a class="btn btn-default btn-primary" href="${onwards}">Weiter</a>
        <a class="btn btn-default" href="${back}">Zurück</a>
      </nav>
      <h2>Detaillierte Testergebnisse für Testdurchlauf ${attempt.number}</h2>
      ${visit.test.questions.map(
        (question, at) =>
          html`<div class="questionPrintview clearfix">
            <p class="questionTitle">${at + 1}. ${question.title} [ID: ${question.id}]</p>
            ${block(question, attempt.answers.get(question.id) ?? [], { judged: false })}
          </div>`,
      )}`,
  );
}

/** Asks whether the last allowed attempt is to end. */
export const confirmationPage = (visit: TestVisit, sequence: number): Response =>
  playerPage(
    visit,
    html`<form
      id="ilToolbar"
      class="ilForm preventDoubleSubmission"
      method="post"
      action="${formAddress(visit, 'confirmFinish', sequence)}"
    >
      <h3 class="ilAccHeadingHidden">Funktionen</h3>
      <input class="btn btn-default" type="submit" name="cmd[confirmFinish]" value="Ja, ich will den Test beenden" />
      <input
        class="btn btn-default"
        type="submit"
        name="cmd[backFromFinishing]"
        value="Nein, ich will zur letzten Antwort zurückgehen"
      />
    </form>`,
    notice(
      'warning',
      html`Sie sind dabei, diesen Test zu beenden und die maximale Anzahl erlaubter Testdurchläufe zu erreichen. Danach
      werden Sie nicht mehr in der Lage sein, den Test erneut aufzurufen, um Ihre Antworten zu ändern. Wollen Sie den
      Test wirklich beenden?`,
    ),
  );

/** The address after an attempt: its results, or the info page where nobody may see them yet. */
export const afterwards = (visit: TestVisit): string =>
  visit.world.exams.shownAttempts(visit.refId, visit.person) ? resultsAddress(visit) : infoAddress(visit);

/** The info page, for who is sent back there. */
export const infoAddress = ({ world, refId }: TestVisit, more: Readonly<Record<string, string>> = {}): string =>
  world.controls.address(tests, { ref_id: refId, ...more, cmd: 'redirectToInfoScreen' });

/** The time was up while a page was open, which has sent what it showed. */
export const timeUpPage = (visit: TestVisit): Response =>
  playerPage(
    visit,
    html`<div class="centermessage">
        Die maximale Bearbeitungszeit für diesen Test wurde erreicht. Ihre letzte bearbeitete Frage wurde automatisch
        beim Erreichen der Bearbeitungszeit gespeichert. In wenigen Sekunden werden Sie weitergeleitet...
      </div>
      ${script(`setTimeout(() => location.assign(${JSON.stringify(afterwards(visit))}), 4000);`)}`,
  );
