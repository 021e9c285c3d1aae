import type { Element } from 'domhandler';
import type { SolutionOption } from '../../../bridge/review';
import { inlineHtml } from '../../html/inlineHtml';
import { childrenOf, hasClass, textOf } from '../questions/pageRules';
import type { Page } from '../page';
import { isTickedIcon, optionNodes, questionTypeName, verdictsIn } from '../questions/answerMarks';

/** What the platform puts between both answers without any meaning for them. */
const isFiller = (element: Element): boolean =>
  element.name === 'script' ||
  (element.name === 'a' && element.attribs['id'] === 'ilPageShowAdvContent') ||
  (element.name === 'h1' && hasClass(element, 'ilc_page_title_PageTitle') && textOf(element) === '') ||
  (element.name === 'div' &&
    (hasClass(element, 'il-copg-mob-fullscreen-modal') ||
      (childrenOf(element).length === 0 && /(?:^|;)\s*clear\s*:\s*both\b/i.test(element.attribs['style'] ?? ''))));

/** Whether nothing but a line and one heading parts the answer from the best one. */
function standTogether(first: Element, second: Element): boolean {
  const siblings = first.parent && first.parent === second.parent ? childrenOf(first.parent as Element) : [];
  const between = siblings.slice(siblings.indexOf(first) + 1, siblings.indexOf(second));
  const names = between.filter((element) => !isFiller(element)).map(({ name }) => name);
  return names.join() === 'hr,h2';
}

/**
 * Which option of a single choice is right. People learn from this answer: where the page leaves the least doubt, there
 * is none.
 */
export function bestSingleChoice(
  page: Page,
  pageElement: Element,
  block: Element,
  options: readonly SolutionOption[],
): readonly boolean[] | undefined {
  const [first, second, ...more] = page.all('.ilc_question_Standard', pageElement);
  if (first !== block || !second || more.length > 0 || !standTogether(first, second)) return undefined;
  const [question, ...others] = childrenOf(second);
  if (others.length > 0 || questionTypeName(question?.attribs['class']) !== 'SingleChoice') return undefined;

  const answers = page.all('.ilc_qanswer_Answer', second);
  if (answers.length !== options.length) return undefined;
  const flags: boolean[] = [];
  for (const [at, answer] of answers.entries()) {
    const images = page.all('img', answer);
    const marks = [
      ...images.flatMap((image) => isTickedIcon(image) ?? []),
      ...page
        .all('input', answer)
        .filter(({ attribs }) => attribs['type']?.toLowerCase() === 'radio')
        .map(({ attribs }) => attribs['checked'] !== undefined),
    ];
    const [mark, ...otherMarks] = marks;
    if (verdictsIn(images).length > 0 || mark === undefined || otherMarks.length > 0) return undefined;
    if (inlineHtml(optionNodes(page, answer)).html !== options[at]?.html) return undefined;
    flags.push(mark);
  }
  return flags.filter(Boolean).length === 1 ? flags : undefined;
}
