/*
 * Checks the markup of a question element by element and answers with a plain yes or no. Both
 * exported functions first take the answers block from answersOf and then demand that every row
 * passes its own check, one for multiple choice and one for matching. Anything additional, such as
 * another child, form field or verdict, makes the answer no.
 */
import { isText, type Element } from 'domhandler';
import { childrenOf, hasClass, textOf } from '../questions/pageRules';
import type { Page } from '../page';
import { isTickedIcon, verdictsIn } from '../questions/answerMarks';

// Whether an answer has exactly the layout in which each verdict belongs to its row. Practice takes what is right from
// these rows: a page that is only nearly as expected does not count.

const fields = 'input, select, textarea, button';

/** The question's answers, where nothing stands beside them but its text. */
function answersOf(question: Element): Element | undefined {
  const [title, answers, ...more] = childrenOf(question);
  // Exactly two children are allowed, in this order: the title, then the answers.
  const isPlain = title && answers && more.length === 0 && hasClass(title, 'ilc_qtitle_Title');
  return isPlain && hasClass(answers, 'ilc_answers') ? answers : undefined;
}

const isVerdict = (element: Element): boolean => element.name === 'img' && verdictsIn([element]).length > 0;

function isExactChoice(page: Page, row: Element): boolean {
  const [left, right, ...more] = childrenOf(row);
  const [box, ...besideBox] = left ? childrenOf(left) : [];
  if (!right || !box || more.length > 0 || besideBox.length > 0 || !hasClass(row, 'ilc_qanswer_Answer')) return false;
  // An icon counts whether it is ticked or not; only undefined, for an image that is no such icon,
  // fails.
  const isBox =
    box.name === 'img'
      ? isTickedIcon(box) !== undefined
      : box.name === 'input' && box.attribs['type']?.toLowerCase() === 'checkbox';
  const parts = childrenOf(right);
  // Gives -1 where no text is found; the check for text >= 0 below then refuses the row.
  const text = parts.findIndex((part) => hasClass(part, 'answertext'));
  const behind = parts.slice(text + 1);
  // In order: media, the text, then only emphasised parts and at most one verdict. The box is the
  // only form field allowed, so a row with an icon may hold none.
  return (
    isBox &&
    text >= 0 &&
    parts.slice(0, text).every((part) => hasClass(part, 'ilc_media_cont_MediaContainer')) &&
    behind.every((part) => !hasClass(part, 'answertext') && (part.name === 'em' || isVerdict(part))) &&
    behind.filter(isVerdict).length <= 1 &&
    page.all(fields, row).every((field) => field === box)
  );
}

export function exactMultipleChoiceRows(page: Page, question: Element): boolean {
  const answers = answersOf(question);
  const rows = answers ? childrenOf(answers) : [];
  // The check for length is needed, because every() is true for an empty list.
  return rows.length > 0 && rows.every((row) => isExactChoice(page, row));
}

/**
 * Blank text between tags does not count.
 */
const hasOwnText = (element: Element): boolean =>
  element.children.some((child) => isText(child) && child.data.trim() !== '');

/** The only element in a cell that holds nothing else. */
function onlyChild(cell: Element): Element | undefined {
  const [child, ...more] = childrenOf(cell);
  return more.length === 0 && !hasOwnText(cell) ? child : undefined;
}

function isExactPair(page: Page, row: Element): boolean {
  const cells = childrenOf(row);
  const [definition, link, term, mark, ...more] = cells;
  if (row.name !== 'tr' || !definition || !link || !term || !mark || more.length > 0) return false;
  const isSide = (cell: Element): boolean => {
    const box = onlyChild(cell);
    return box?.name === 'div' && hasClass(box, 'ilc_qanswer_Answer') && hasClass(box, 'solutionbox');
  };
  const words = onlyChild(link);
  const [verdict, ...otherMarks] = childrenOf(mark);
  // Cells 0 and 2 are the two sides and must have the class "matching"; cells 1 and 3, the linking
  // words and the mark, must not. A missing verdict is accepted, a partial one is not.
  return (
    cells.every((cell, at) => cell.name === 'td' && hasClass(cell, 'matching') === (at % 2 === 0)) &&
    isSide(definition) &&
    isSide(term) &&
    words?.name === 'span' &&
    childrenOf(words).length === 0 &&
    textOf(words) !== '' &&
    !hasOwnText(mark) &&
    otherMarks.length === 0 &&
    (!verdict || (isVerdict(verdict) && !verdictsIn([verdict]).includes('partial'))) &&
    page.all(fields, row).length === 0
  );
}

export function exactMatchingRows(page: Page, question: Element, pairs: number): boolean {
  const answers = answersOf(question);
  const table = answers && onlyElement(answers, 'table');
  const body = table && hasClass(table, 'solutiontable') ? onlyElement(table, 'tbody') : undefined;
  const rows = body ? childrenOf(body) : [];
  // The number of rows must equal the pairs the caller expects, so a missing or additional row
  // fails the whole question.
  return rows.length > 0 && rows.length === pairs && rows.every((row) => isExactPair(page, row));
}

/**
 * Unlike onlyChild, this does not look at text beside the element.
 */
function onlyElement(element: Element, name: string): Element | undefined {
  const [child, ...more] = childrenOf(element);
  return child?.name === name && more.length === 0 ? child : undefined;
}
