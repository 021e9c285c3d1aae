import { html, redirect, type Html } from '../html';
import { isRight, pointsFor, type Answer, type Attempt, type Question, type TestSettings } from '../life/exams';
import { fullName } from '../life/people';
import { platformDate } from './dates';
import { evaluation, testPage, testVisitOf, type TestVisit } from './exams';
import type { Pages } from './visit';

const image = (name: string, text: string): Html =>
  html`<img src="https://zudirav.test/templates/default/images/${name}" alt="${text}" title="${text}" />`;
const box = (kind: 'radiobutton' | 'checkbox', ticked: boolean): Html =>
  image(`${kind}_${ticked ? 'checked' : 'unchecked'}.png`, ticked ? 'Ausgewählt' : 'Nicht ausgewählt');
const verdict = (right: boolean): Html =>
  right ? image('icon_ok.svg', 'Ihre Lösung ist korrekt.') : image('icon_not_ok.svg', 'Ihre Lösung ist falsch.');

const option = (mark: Html, text: string, judged: Html | false): Html =>
  html`<div class="ilc_qanswer_Answer">
    <div style="float:left;">${mark}</div>
    <div><span class="answertext">${text}</span> ${judged}</div>
  </div>`;

/** A small picture with the way to the large one below it, or a plain text. */
const definitionOf = (text: string, picture: string | undefined): Html =>
  picture === undefined
    ? html`<div class="ilc_qanswer_Answer solutionbox">${text}</div>`
    : html`<table class="ilc_media_cont_MediaContainer">
        <tbody>
          <tr>
            <td class="ilc_Mob">
              <img class="ilc_qimg_QuestionImage" src="./data/zuz50/mobs/thumb.${picture}" alt="${text}" />
            </td>
          </tr>
          <tr>
            <td>
              <div class="ilc_media_caption_MediaCaption">
                <a class="ilc_qimgd_ImageDetailsLink" href="./data/zuz50/mobs/${picture}">
                  ${text} <img src="https://zudirav.test/templates/default/images/enlarge.svg" />
                </a>
              </div>
            </td>
          </tr>
        </tbody>
      </table>`;

/** What the platform calls the kinds of questions. */
export const typeNames = {
  single: 'SingleChoice',
  multiple: 'MultipleChoice',
  matching: 'MatchingQuestion',
  ordering: 'OrderingQuestion',
  cloze: 'ClozeTest',
} as const satisfies Readonly<Record<Question['kind'], string>>;

interface Shown extends Pick<TestSettings, 'answersOnly' | 'marksEveryOption'> {
  readonly judged: boolean;
  /** The best solution comes without the text. */
  readonly hasText?: boolean;
}

/** The answer as the platform draws it, judged or only shown. */
function answerOf(question: Question, answer: Answer, { judged, marksEveryOption }: Shown): Html {
  const { solution } = question;
  const mark = (at: number): Html | false => judged && verdict(isRight(question, answer, at));
  switch (question.kind) {
    case 'single':
      return html`<div class="ilc_answers answers answer-table ilClearFloat">
        ${question.options.map((text, at) => {
          const chosen = answer[0] === String(at);
          // Whoever chose nothing finds every option marked as wrong. Without points, every choice is right.
          const isMarked = judged && (chosen || !answer[0] || marksEveryOption === true);
          const isFine = question.points === 0 || chosen === (solution[0] === String(at));
          return option(box('radiobutton', chosen), text, isMarked && verdict(Boolean(answer[0]) && isFine));
        })}
      </div>`;
    case 'multiple':
      return html`<div class="ilc_answers answers answer-table ilClearFloat">
        ${question.options.map((text, at) => option(box('checkbox', answer[at] === '1'), text, mark(at)))}
      </div>`;
    case 'matching':
      return html`<div class="ilc_answers answers">
        <table class="solutiontable ilClearFloat">
          <tbody>
            ${question.definitions.map((definition, at) => {
              const term = question.terms[Number(answer[at] || NaN)];
              return (
                term !== undefined &&
                html`<tr>
                  <td class="matching">${definitionOf(definition, question.pictures?.[at])}</td>
                  <td><span>passt zu</span></td>
                  <td class="matching"><div class="ilc_qanswer_Answer solutionbox">${term}</div></td>
                  <td>${mark(at)}</td>
                </tr>`
              );
            })}
          </tbody>
        </table>
      </div>`;
    case 'ordering':
      return html`<div class="ilc_answers answers ilClearFloat">
        <ul class="dd-list ilc_qordul_OrderList">
          ${answer.map(
            (thing) =>
              html`<li class="dd-item ilc_qordli_OrderListItem">
                <div class="dd-handle ilc_qanswer_Answer"><span>${question.things[Number(thing)]}</span></div>
              </li>`,
          )}
        </ul>
      </div>`;
    case 'cloze':
      return html`<div class="ilc_qanswer_Answer ilc_answers answers ilAssClozeTest ilClearFloat">
        <p>
          ${question.cloze
            .split('{}')
            .map((text, at) => [
              text,
              at < solution.length &&
                html`<span class="ilc_qinput_TextInput solutionbox">${answer[at] ?? ''}</span> ${mark(at)}`,
            ])}
        </p>
      </div>`;
  }
}

/** What a question asks, with its picture. */
export const pictured = ({ picture, text }: Question): Html =>
  picture === undefined
    ? html`${text}`
    : html`<p>${text}</p>
        <p>
          <img src="${picture.startsWith('data:') ? '' : './data/zuz50/mobs/'}${picture}" alt="Abbildung zur Frage" />
        </p>`;

/** A question's block with what trainers have put around it. */
export function onItsPage({ beside = {} }: Question, content: Html): Html {
  const { picture, text, file, layout } = beside;
  const parts = [
    picture !== undefined &&
      html`<div>
        <figure class="ilc_media_cont_MediaContainer">
          <div class="ilc_Mob"><img src="./data/zuz50/mobs/${picture}" /></div>
        </figure>
      </div>`,
    html`<div class="ilc_question_Standard">${content}</div>`,
    text !== undefined && html`<div class="ilc_Paragraph ilc_text_block_Standard">${text}</div>`,
    file !== undefined &&
      html`<div class="ilc_flist_cont_FileListContainer">
        <ul class="ilc_flist_FileList">
          <li class="ilc_flist_li_FileListItem">
            <a class="ilc_flist_a_FileListItemLink" href="ilias.php?cmd=downloadFile&file_id=il__file_1">${file}</a>
          </li>
        </ul>
      </div>`,
  ].filter((part) => part !== false);
  switch (layout) {
    case 'section':
      return html`<div class="ilc_section_Block">${parts}</div>`;
    case 'columns':
      return html`<div class="row">${parts.map((part) => html`<div class="col-md-6">${part}</div>`)}</div>`;
    case 'table':
      return html`<table class="ilc_table_StandardTable">
        <tbody>
          <tr>
            ${parts.map((part) => html`<td>${part}</td>`)}
          </tr>
        </tbody>
      </table>`;
    default:
      return html`${parts}`;
  }
}

/** A question with an answer, and what the platform puts around both. */
export function block(question: Question, answer: Answer, shown: Shown): Html {
  const { hasText = true, answersOnly } = shown;
  const content = html`<div class="ilc_question_${typeNames[question.kind]}">
    <div class="ilc_qtitle_Title">${hasText && pictured(question)}</div>
    ${answerOf(question, answer, shown)}
  </div>`;
  if (answersOnly) return content;
  return html`<a id="ilPageShowAdvContent" class="small" href="#"><span>Vertiefungswissen anzeigen</span></a>
    <h1 class="ilc_page_title_PageTitle"></h1>
    ${onItsPage(question, content)}
    <div style="clear:both;"></div>
    <div class="il-copg-mob-fullscreen-modal"><iframe id="il-copg-mob-fullscreen-qpl-${question.id}"></iframe></div>`;
}

const heading = (attempt: Attempt): Html =>
  html`<div>Testdurchlauf beendet am: ${platformDate(attempt.finishedAt ?? attempt.startedAt)}</div>`;

interface Row {
  readonly question: Question;
  readonly answer: Answer;
  readonly reached: number;
  readonly percent: string;
}

function rowsOf({ test }: TestVisit, attempt: Attempt): readonly Row[] {
  return test.questions.map((question) => {
    const answer = attempt.answers.get(question.id);
    const reached = pointsFor(question, answer);
    return { question, answer: answer ?? [], reached, percent: ((reached / (question.points || 1)) * 100).toFixed(2) };
  });
}

const columns = [
  'Reihenfolge',
  'Fragen-ID',
  'Fragentitel',
  'Maximale Punktezahl',
  'Erreichte Punkte',
  'Prozent gelöst',
];

/** The results of each question in a table, with links to the answers or with these below. */
function resultsTable(visit: TestVisit, attempt: Attempt): Html {
  const { world, refId, person, test } = visit;
  const { activeId } = world.exams.participation(refId, person);
  const place = { ref_id: refId, active_id: activeId, pass: String(attempt.number - 1) };
  const { answers = 'pages' } = test;
  const rows = rowsOf(visit, attempt);
  const titleOf = ({ id, title, answerHidden }: Question): Html => {
    const link =
      answers === 'below'
        ? `#detailed_answer_block_act_${activeId}_qst_${id}`
        : world.controls.address(evaluation, { ...place, evaluation: id, cmd: 'outCorrectSolution' });
    return answers === 'none' || answerHidden ? html`${title}` : html`<a href="${link}">${title}</a>`;
  };
  return html`<form
      id="tst_pass_details_overview"
      method="post"
      action="${world.controls.address(evaluation, { ...place, cmd: 'post', fallbackCmd: 'outUserPassDetails' })}"
    >
      <div class="table-responsive">
        <table id="tst_pdo_${attempt.number}" class="table table-striped fullwidth">
          <thead>
            <tr>
              ${columns.map((title) => html`<th><span>${title}</span></th>`)}
            </tr>
          </thead>
          <tbody>
            ${rows.map(
              ({ question, reached, percent }, at) =>
                html`<tr id="pass_details_tbl_row_act_${activeId}_qst_${question.id}" class="tblrow1">
                  <td class="std">${at + 1}</td>
                  <td class="std">${question.id}</td>
                  <td class="std">${titleOf(question)}</td>
                  <td class="std">${question.points}</td>
                  <td class="std">${reached}</td>
                  <td class="std">${percent} %</td>
                </tr>`,
            )}
          </tbody>
        </table>
      </div>
    </form>
    ${
      answers === 'below' &&
      rows.map(
        ({ question, answer }, at) =>
          html`<div id="detailed_answer_block_act_${activeId}_qst_${question.id}" class="questionPrintview clearfix">
            <p class="questionTitle">${at + 1}. ${question.title} [ID: ${question.id}]</p>
            ${block(question, answer, { ...visit.test, judged: false })}
          </div>`,
      )
    }`;
}

/** The same as rows that unfold and hold the answers. */
const resultsRows = (visit: TestVisit, attempt: Attempt): Html =>
  html`<div class="il-table-presentation">
    <div class="il-table-presentation-data">
      ${rowsOf(visit, attempt).map(
        ({ question, answer, reached, percent }, at) =>
          html`<div class="il-table-presentation-row row collapsed">
            <h4 class="il-table-presentation-row-header-headline">${question.title}</h4>
            <div class="il-table-presentation-row-header-fields">
              <dl>
                <dt>Reihenfolge</dt>
                <dd>${at + 1}</dd>
                <dt>Fragen-ID</dt>
                <dd>${question.id}</dd>
                <dt>Punkte</dt>
                <dd>${reached} / ${question.points} (${percent} %)</dd>
              </dl>
            </div>
            <div class="il-table-presentation-row-expanded">
              <dl>
                <dt>Antwort</dt>
                <dd>${block(question, answer, { ...visit.test, judged: true })}</dd>
              </dl>
            </div>
          </div>`,
      )}
    </div>
  </div>`;

const detailsPage = (visit: TestVisit, attempt: Attempt): Response =>
  testPage(visit, {
    tab: 'results',
    center: html`<h1>Ergebnisse von Testdurchlauf ${attempt.number} für ${fullName(visit.person)}</h1>
      ${heading(attempt)} ${visit.test.answers === 'rows' ? resultsRows(visit, attempt) : resultsTable(visit, attempt)}`,
  });

/** Of terms that may be swapped, the platform takes the first wherever one of them fits. */
function bestAnswer(question: Question): Answer {
  const { interchangeable = [] } = question.kind === 'matching' ? question : {};
  return question.solution.map((part) => (interchangeable.includes(part) ? (interchangeable[0] ?? part) : part));
}

/** What was answered to one question, and where the test shows it, what would have been best. */
export function answerContent(question: Question, answer: Answer, test: Omit<TestSettings, 'questions'>): Html {
  const points = `(${String(question.points).replace('.', ',')} ${question.points === 1 ? 'Punkt' : 'Punkte'})`;
  return html`<div id="ilc_Page" class="ilc_Page">
    <h2 class="ilc_PageTitle">${question.title} ${points}</h2>
    <h2>Sie haben die folgende Antwort gegeben:</h2>
    ${block(question, answer, { ...test, judged: true })}
    <hr />
    ${
      test.bestSolution &&
      html`<h2>Die bestmögliche Lösung lautet:</h2>
        ${block(question, bestAnswer(question), { ...test, judged: false, hasText: false })}
        <hr />`
    }
  </div>`;
}

function answerPage(visit: TestVisit, attempt: Attempt): Response {
  const row = rowsOf(visit, attempt).find(({ question }) => question.id === visit.url.searchParams.get('evaluation'));
  if (!row || row.question.answerHidden || (visit.test.answers ?? 'pages') !== 'pages') return redirect('/error.php');
  return testPage(visit, { tab: 'results', center: answerContent(row.question, row.answer, visit.test) });
}

export const evaluationPages: Pages = (visit) => {
  const isDetails = visit.command === 'outuserpassdetails';
  if (visit.control !== 'iltestevaluationgui' || !(isDetails || visit.command === 'outcorrectsolution'))
    return undefined;
  const found = testVisitOf(visit);
  if (!found || found instanceof Response) return found;
  const pass = visit.url.searchParams.get('pass');
  const attempt = visit.world.exams
    .shownAttempts(found.refId, found.person)
    ?.find(({ number }) => String(number - 1) === pass);
  if (!attempt || !found.test.details) return redirect('/error.php');
  return isDetails ? detailsPage(found, attempt) : answerPage(found, attempt);
};
