import type { ChildNode, Element } from 'domhandler';
import type { RichContent } from '../../../../bridge/player';
import { inlineHtml, plainText } from '../../../html/inlineHtml';
import type { Page } from '../../page';
import { onlyInEcampus } from '../../questions/answerMarks';
import { childrenOf, hasClass } from '../../questions/pageRules';
import type { PlayerOption, QuestionAdapter } from './questionAdapters';
import { isRefusal, refuse, type Refusal } from './refusal';

const answerField = 'multiple_choice_result';

/** Whatever shows or does more than a text and its choices. */
const foreign =
  'picture, map, form, select, textarea, button, script, style, noscript, template, link, meta, ' +
  onlyInEcampus.join();

/** A text of the question as the window draws it, unless something in it would be lost. */
function content(nodes: readonly ChildNode[], what: string): RichContent | Refusal {
  const { html, images } = inlineHtml(nodes);
  if (/<span data-(?:choice|verdict)=/.test(html)) return refuse(`${what} holds a control`);
  if (html.includes('<span data-image="">')) return refuse(`${what} shows an image without a source Tovilo can draw`);
  if (images.length > 0) return { html, images };
  return plainText(nodes) === '' ? refuse(`${what} is empty`) : { html };
}

interface OptionRow extends PlayerOption {
  readonly input: Element;
}

function readOption(page: Page, row: Element): OptionRow | Refusal {
  if (!hasClass(row, 'ilc_qanswer_Answer')) return refuse('an answer row is not an option');
  const [input, ...moreInputs] = page.all('input', row);
  if (!input || moreInputs.length > 0) return refuse('an option has more or fewer than one control');
  const { type = '', name, value = '', id, disabled } = input.attribs;
  if (type.toLowerCase() !== 'radio' || name !== answerField) {
    return refuse('an option is no radio of the answer field');
  }
  if (!/^\d{1,4}$/.test(value) || id !== `answer_${value}`) return refuse('an option’s value is not an answer index');
  if (disabled !== undefined) return refuse('an option is locked');
  const [label, ...moreLabels] = page.all('label', row);
  if (!label || moreLabels.length > 0 || label.attribs['for'] !== id) {
    return refuse('an option has no single label of its own');
  }
  // The platform puts an option's picture beside its label.
  const pictures = page.all('img', row).filter((picture) => !page.contains(label, picture));
  const text = content([...pictures, ...label.children], 'an option');
  return isRefusal(text) ? text : { id: value, content: text, input };
}

function readOptions(page: Page, answers: Element): readonly OptionRow[] | Refusal {
  const options: OptionRow[] = [];
  for (const row of childrenOf(answers)) {
    const option = readOption(page, row);
    if (isRefusal(option)) return option;
    if (options.some(({ id }) => id === option.id)) return refuse('two options share a value');
    options.push(option);
  }
  return options;
}

/** One choice among several. Anything that is not laid out exactly as known is left to the platform's own page. */
export const singleChoice: QuestionAdapter = {
  readLive(page, block, controls) {
    if (page.first(foreign, block)) return refuse('the question holds media, a script or another control');
    const parts = childrenOf(block);
    const [title, ...moreTitles] = parts.filter((part) => hasClass(part, 'ilc_qtitle_Title'));
    const [answers, ...moreAnswers] = parts.filter((part) => hasClass(part, 'ilc_answers'));
    if (!title || !answers || title === answers || moreTitles.length + moreAnswers.length > 0) {
      return refuse('the question is not laid out as known');
    }
    if (parts.length > 2) return refuse('the question has more parts than known');
    if (childrenOf(answers).length < 2) return refuse('fewer than two options');

    const prompt = content(title.children, 'the question text');
    if (isRefusal(prompt)) return prompt;
    const options = readOptions(page, answers);
    if (isRefusal(options)) return options;
    const [shown, ...moreShown] = options.filter(({ input }) => input.attribs['checked'] !== undefined);
    if (moreShown.length > 0) return refuse('two options are checked');

    const fields = controls.filter(({ name }) => name === answerField).map(({ element }) => element);
    if (fields.length !== options.length || options.some(({ input }) => !fields.includes(input))) {
      return refuse('the answer field appears elsewhere in the form');
    }
    return {
      question: {
        kind: 'single-choice',
        prompt,
        options: options.map(({ id, content: text }) => ({ id, content: text })),
      },
      ...(shown && { shown: shown.id }),
      fieldNames: new Set([answerField]),
    };
  },

  validate: ({ options }, optionId) => optionId === undefined || options.some(({ id }) => id === optionId),

  serializeLiveAnswer(question, optionId) {
    if (!singleChoice.validate(question, optionId)) throw new Error('The question has no such option.');
    return optionId === undefined ? [] : [[answerField, optionId]];
  },

  toView: ({ prompt, options }, keyOf) => ({
    kind: 'single-choice',
    prompt,
    options: options.map(({ id, content: text }) => ({ key: keyOf(id), content: text })),
  }),
};
