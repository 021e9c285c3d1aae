import { isTag, type Element } from 'domhandler';
import type { Page } from '../page';
import { contentParts, questionTypeName } from '../questions/answerMarks';
import { childrenOf, hasClass, textOf } from '../questions/pageRules';

// An answer page holds a question twice at most: with what was answered, and behind it with the best solution.

/** The elements that hold one question each, in the page's order. */
export interface QuestionBlocks {
  readonly blocks: readonly Element[];
  /** The test shows the answers alone, without the pages on which their questions stand. */
  readonly answersOnly: boolean;
}

const typeOf = ({ attribs }: Element): string | undefined => questionTypeName(attribs['class']);

export function questionBlocks(page: Page, within: Element): QuestionBlocks {
  const blocks = page.all('.ilc_question_Standard', within);
  if (blocks.length > 0) return { blocks, answersOnly: false };
  return { blocks: page.all('[class*="ilc_question_"]', within).filter(typeOf), answersOnly: true };
}

/** The question itself, in its block or the block's own element. */
export const questionIn = (page: Page, block: Element): Element | undefined =>
  [block, ...page.all('[class*="ilc_question_"]', block)].find(typeOf);

const siblingsOf = ({ parent }: Element): readonly Element[] => (parent && isTag(parent) ? childrenOf(parent) : []);

const isFullScreen = (element: Element): boolean => hasClass(element, 'il-copg-mob-fullscreen-modal');

/** What the platform puts around a question without any meaning for it. */
const isFiller = (element: Element): boolean =>
  element.name === 'script' ||
  (element.name === 'a' && element.attribs['id'] === 'ilPageShowAdvContent') ||
  (element.name === 'h1' && hasClass(element, 'ilc_page_title_PageTitle') && textOf(element) === '') ||
  (element.name === 'div' &&
    (isFullScreen(element) ||
      (childrenOf(element).length === 0 && /(?:^|;)\s*clear\s*:\s*both\b/i.test(element.attribs['style'] ?? ''))));

/** Where the question's page begins or ends on the answer page; headings that people wrote have a class of their own. */
const isBoundary = (page: Page, element: Element): boolean =>
  element.name === 'hr' ||
  (element.name === 'h2' && !/\bilc_heading/.test(element.attribs['class'] ?? '')) ||
  isFullScreen(element) ||
  element.attribs['id'] === 'ilPageShowAdvContent' ||
  page.first('#ilPageShowAdvContent', element) !== undefined;

export interface BesideQuestion {
  readonly before: readonly Element[];
  readonly after: readonly Element[];
}

/** The texts, tables and pictures that people have put on a question's page, before and behind the question. */
export function besideQuestion(page: Page, block: Element): BesideQuestion {
  if (!hasClass(block, 'ilc_question_Standard')) return { before: [], after: [] };
  const all = siblingsOf(block);
  const at = all.indexOf(block);
  const start = all.findLastIndex((element, place) => place < at && isBoundary(page, element));
  const end = all.findIndex((element, place) => place > at && isBoundary(page, element));
  const isContent = (element: Element): boolean => !isFiller(element) && !hasClass(element, 'ilc_page_title_PageTitle');
  return {
    before: start < 0 ? [] : all.slice(start + 1, at).filter(isContent),
    after: end < 0 ? [] : all.slice(at + 1, end).filter(isContent),
  };
}

/** A file to download, or another page. */
const leadsElsewhere = (page: Page, element: Element): boolean =>
  page.all('a[href]', element).some(({ attribs }) => !attribs['href']?.startsWith('#'));

/**
 * Whether all that people have put on the questions' pages stands beside the questions. In columns, sections and tables
 * around a question nobody can tell here what belongs to it.
 */
export function isAllBeside(page: Page, within: Element, blocks: readonly Element[]): boolean {
  const beside = blocks
    .map((block) => besideQuestion(page, block))
    .flatMap(({ before, after }) => [...before, ...after]);
  return (
    !beside.some((element) => leadsElsewhere(page, element)) &&
    contentParts(page, within).every(
      (part) =>
        blocks.some((block) => page.contains(block, part) || page.contains(part, block)) ||
        beside.some((element) => page.contains(element, part)),
    )
  );
}

/** Whether nothing but a line and one heading parts two questions' pages. */
export function standTogether(page: Page, first: Element, second: Element): boolean {
  const siblings = first.parent === second.parent ? siblingsOf(first) : [];
  const beside = new Set([...besideQuestion(page, first).after, ...besideQuestion(page, second).before]);
  const between = siblings.slice(siblings.indexOf(first) + 1, siblings.indexOf(second));
  const names = between.filter((element) => !isFiller(element) && !beside.has(element)).map(({ name }) => name);
  return names.join() === 'hr,h2';
}
