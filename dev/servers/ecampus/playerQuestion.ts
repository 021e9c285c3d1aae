import { fieldOf, html, type Html } from '../html';
import type { Answer, Question } from '../life/exams';
import { pictured, typeNames } from './evaluation';

const single = 'multiple_choice_result';

function fieldsOf(question: Question, answer: Answer | undefined): Html {
  const choice = (at: number, name: string, type: 'radio' | 'checkbox', text: string, isChosen: boolean): Html =>
    html`<div class="ilc_qanswer_Answer">
      <div style="float:left;">
        <input type="${type}" name="${name}" id="answer_${at}" value="${at}" ${isChosen && html`checked="checked"`} />
      </div>
      <div><label class="answertext" for="answer_${at}">${text}</label></div>
    </div>`;
  switch (question.kind) {
    case 'single':
      return html`<div class="ilc_answers answers answer-table ilClearFloat">
        ${question.options.map((text, at) => choice(at, single, 'radio', text, answer?.[0] === String(at)))}
      </div>`;
    case 'multiple':
      return html`<div class="ilc_answers answers answer-table ilClearFloat">
        ${question.options.map((text, at) => choice(at, `${single}_${at}`, 'checkbox', text, answer?.[at] === '1'))}
      </div>`;
    case 'matching':
      // Terms are dragged onto definitions; only then there are fields.
      return html`<div
        id="ilMatchingQuestionContainer_${question.id}"
        class="ilc_answers answers ilClearFloat row"
        data-type="ilMatchingQuestion"
      >
        <div id="targetArea" class="col-md-8">
          ${question.definitions.map(
            (text, at) =>
              html`<div id="definition_${at}" class="row droparea" data-type="definition">
                <div class="ilMatchingQuestionDefinition"><div class="ilc_qanswer_Answer">${text}</div></div>
                <div class="ilMatchingQuestionTerm">
                  ${answer?.[at] && html`<input type="hidden" name="matching[${at}]" value="${answer[at]}" />`}
                </div>
              </div>`,
          )}
        </div>
        <div id="sourceArea" class="col-md-4">
          ${question.terms.map(
            (text, at) =>
              html`<div id="term_${at}" class="draggable row" data-type="term">
                <div class="ilc_qanswer_Answer">${text}</div>
              </div>`,
          )}
        </div>
      </div>`;
    case 'ordering':
      return html`<div class="ilc_answers answers ilClearFloat">
        <ul class="dd-list ilc_qordul_OrderList">
          ${(answer ?? [...question.things.keys()].map(String)).map((thing) => {
            const text = question.things[Number(thing)];
            return html`<li class="dd-item ilc_qordli_OrderListItem" data-id="IDENTIFIER~${thing}">
              <div class="dd-handle ilc_qanswer_Answer">
                <span>${text}</span>
                <input type="hidden" name="order_elems[content][IDENTIFIER~${thing}]" value="${text}" />
              </div>
            </li>`;
          })}
        </ul>
      </div>`;
    case 'cloze': {
      const gap = (at: number): Html => {
        const choices = question.choices?.[at];
        if (!choices) {
          return html`<input
            class="ilc_qinput_TextInput"
            type="text"
            name="gap_${at}"
            value="${answer?.[at] ?? ''}"
          />`;
        }
        return html`<select class="ilc_qinput_ClozeGapSelect" name="gap_${at}">
          <option value="-1">---- bitte auswählen ----</option>
          ${choices.map(
            (text, value) =>
              html`<option value="${value}" ${answer?.[at] === text && html`selected="selected"`}>${text}</option>`,
          )}
        </select>`;
      };
      const parts = question.cloze.split('{}');
      return html`<div class="ilc_qanswer_Answer ilc_answers answers ilAssClozeTest ilClearFloat">
        <p>${parts.map((text, at) => [text, at < parts.length - 1 && gap(at)])}</p>
      </div>`;
    }
  }
}

/** A question that can be answered, with what is chosen now. */
export const openQuestion = (question: Question, answer: Answer | undefined): Html =>
  html`<div class="ilc_question_${typeNames[question.kind]}">
    <div class="ilc_qtitle_Title">${pictured(question)}</div>
    ${fieldsOf(question, answer)}
  </div>`;

/** The answer that a posted form holds; nothing when it holds none. */
export function postedAnswer(question: Question, form: FormData): Answer | undefined {
  const parts = ((): Answer => {
    switch (question.kind) {
      case 'single':
        return [fieldOf(form, single)];
      case 'multiple':
        return question.options.map((_, at) => (form.has(`${single}_${at}`) ? '1' : ''));
      case 'matching':
        return question.definitions.map((_, at) => fieldOf(form, `matching[${at}]`));
      case 'ordering':
        return [...form.keys()].flatMap((name) => /^order_elems\[content\]\[IDENTIFIER~(\d+)\]$/.exec(name)?.[1] ?? []);
      case 'cloze':
        return question.solution.map((_, at) => {
          const written = fieldOf(form, `gap_${at}`);
          const choices = question.choices?.[at];
          return choices ? (choices[Number(written || -1)] ?? '') : written;
        });
    }
  })();
  return parts.some((part) => part !== '') ? parts : undefined;
}
