/*
 * Reads the right option of a single choice from the second of two question blocks on an answer
 * page. The blocks must first prove to be the same question, by their place and by what stands
 * beside them. Then each answer of the second block has to give one clear mark and match the
 * option at the same index. Any mismatch ends in undefined, never in a partial result.
 */
import type { ChildNode, Element } from 'domhandler';
import type { SolutionOption } from '../../../bridge/review';
import { inlineHtml } from '../../html/inlineHtml';
import type { Page } from '../page';
import { isTickedIcon, optionNodes, questionTypeName, verdictsIn } from '../questions/answerMarks';
import { childrenOf } from '../questions/pageRules';
import { besideQuestion, standTogether, type QuestionBlocks } from './questionBlocks';

const looksAlike = (nodes: readonly ChildNode[], others: readonly ChildNode[]): boolean =>
  inlineHtml(nodes).html === inlineHtml(others).html;

/** Whether the same texts and pictures stand beside both questions. */
function areAskedAlike(page: Page, first: Element, second: Element): boolean {
  // Before and after are compared separately, so a text that moved from above the question to
  // below it counts as a difference.
  const [own, best] = [besideQuestion(page, first), besideQuestion(page, second)];
  return looksAlike(own.before, best.before) && looksAlike(own.after, best.after);
}

/**
 * Which option of a single choice is right. People learn from this answer: where the page leaves the least doubt, there
 * is none.
 */
export function bestSingleChoice(
  page: Page,
  { blocks, answersOnly }: QuestionBlocks,
  options: readonly SolutionOption[],
): readonly boolean[] | undefined {
  const [first, second, ...more] = blocks;
  if (!first || !second || more.length > 0) return undefined;
  if (!standTogether(page, first, second) || !areAskedAlike(page, first, second)) return undefined;
  // With answersOnly the block itself is the question; otherwise the question must be the only
  // child of the block.
  const [question, ...others] = answersOnly ? [second] : childrenOf(second);
  if (others.length > 0 || questionTypeName(question?.attribs['class']) !== 'SingleChoice') return undefined;

  const answers = page.all('.ilc_qanswer_Answer', second);
  if (answers.length !== options.length) return undefined;
  const flags: boolean[] = [];
  for (const [at, answer] of answers.entries()) {
    const images = page.all('img', answer);
    // An image that is no tick icon gives undefined and drops out, while an unticked one gives
    // false and stays.
    const marks = [
      ...images.flatMap((image) => isTickedIcon(image) ?? []),
      ...page
        .all('input', answer)
        .filter(({ attribs }) => attribs['type']?.toLowerCase() === 'radio')
        .map(({ attribs }) => attribs['checked'] !== undefined),
    ];
    const [mark, ...otherMarks] = marks;
    // An answer with no mark, with two marks or with a verdict icon makes the whole question
    // undecided.
    if (verdictsIn(images).length > 0 || mark === undefined || otherMarks.length > 0) return undefined;
    if (inlineHtml(optionNodes(page, answer)).html !== options[at]?.html) return undefined;
    flags.push(mark);
  }
  // Flags such as [false, true, false] are returned; none or two ticked options give undefined.
  return flags.filter(Boolean).length === 1 ? flags : undefined;
}
