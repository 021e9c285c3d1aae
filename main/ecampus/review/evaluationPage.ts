/*
 * Turns a page of detailed results into one record with a row for each question.
 * parseEvaluationTable is the way in: it reads the table layout itself and hands a page with
 * unfolding rows to parsePresentationEvaluation. Both send their rows through allRead, so a single
 * unreadable row voids the evaluation, and both use finished for the end of the attempt. A row
 * also carries its answer, either as an address to fetch or as HTML taken from the page.
 */
import type { Element } from 'domhandler';
import type { EvaluationRow } from '../../../bridge/review';
import { escapeHtml } from '../../html/inlineHtml';
import { parseIliasDateTime, todayInBerlin } from '../berlin';
import { childrenOf, columnsOf, parseNumber, present, textOf } from '../questions/pageRules';
import type { Page } from '../page';
import { absolutize, lastQueryParam, queryParam } from '../urls';

/** A question's row with where its answer is: on a page of its own, or in this one. Neither leaves this process. */
export interface RowAsRead extends EvaluationRow {
  /**
   * Set only for a row of the table that links to an answer page; such a row has no solutionHtml.
   */
  readonly solutionUrl?: string;
  readonly solutionHtml?: string;
}

/** What a page of detailed results says; not every kind names the attempt it belongs to. */
export interface EvaluationAsRead {
  readonly refId?: string;
  readonly activeId?: string;
  /**
   * Counted from 0: messages show pass + 1.
   */
  readonly pass?: number;
  readonly finishedLabel?: string;
  readonly finishedAt?: string;
  readonly rows: readonly RowAsRead[];
}

interface Options {
  /** The platform's origin. */
  readonly origin: string;
  /**
   * The day against which the end of the attempt is read.
   */
  readonly today?: string | undefined;
}

type Column = 'position' | 'questionId' | 'title' | 'maxPoints' | 'reachedPoints' | 'percent';

/**
 * The patterns cover the whole heading, in German or English. Only the two columns of points are
 * required; the others have a fallback or may stay empty.
 */
const headers: readonly (readonly [Column, RegExp])[] = [
  ['position', /^(?:reihenfolge|nr\.?|order|question no\.?)$/i],
  ['questionId', /^(?:fragen-?id|question id)$/i],
  ['title', /^(?:fragentitel|question title|titel|title)$/i],
  ['maxPoints', /^(?:maximale punkte(?:zahl)?|max\.? points|maximum points)$/i],
  ['reachedPoints', /^(?:erreichte punkte|reached points|points reached)$/i],
  ['percent', /^(?:prozent gelöst|percent solved|prozent|percent)$/i],
];

/**
 * For "pass_details_tbl_row_act_12_qst_84" the groups are the attempt's id 12 and the question's
 * id 84.
 */
const rowId = /^pass_details_tbl_row_act_(\d+)_qst_(\d+)$/;
const isNumber = /^\d+$/;
/** With or without the block in which a question stands on its page. */
const anyQuestion = '[class*="ilc_question_"]';

/**
 * Rounds to two decimals: 1 of 3 gives 3333.33, rounded to 3333, then 33.33. A question worth
 * nothing gives 0 instead of a division by zero.
 */
const percentOf = (reached: number, max: number): number =>
  max === 0 ? 0 : Math.round((reached / max) * 10_000) / 100;

/** All rows, or nothing as soon as one cannot be read: a question that is missing would go unnoticed. */
function allRead<Item, Read>(
  items: readonly Item[],
  read: (item: Item, at: number) => Read | undefined,
): Read[] | undefined {
  const all: Read[] = [];
  for (const [at, item] of items.entries()) {
    const one = read(item, at);
    // Only undefined means unreadable. An empty list of items gives an empty array, which callers
    // must tell apart from a failure.
    if (one === undefined) return undefined;
    all.push(one);
  }
  return all;
}

/** What a page of detailed results says, in a table or as a list to unfold; nothing where it is not whole. */
export function parseEvaluationTable(
  page: Page,
  { origin, today = todayInBerlin() }: Options,
): EvaluationAsRead | undefined {
  const rows = page.all('tr[id^="pass_details_tbl_row_act_"]');
  if (rows.length === 0 && page.first('.il-table-presentation-row')) return parsePresentationEvaluation(page, today);
  // Without rows the table can only be recognised by its own id; it then yields an evaluation with
  // no rows.
  const table = rows[0] ? nearest('table', rows[0]) : page.first('table[id^="tst_pdo_"]');
  if (!table) return undefined;

  const columns = columnsOf(page, table, headers);
  const answersBelow = new Map(
    page.all('[id^="detailed_answer_block_act_"]').map((block) => [block.attribs['id'], block]),
  );
  const read = allRead(rows, (row, at) => {
    // Row and answer block share the end of their ids: "pass_details_tbl_row_act_12_qst_84"
    // belongs to "detailed_answer_block_act_12_qst_84".
    const answer = answersBelow.get(row.attribs['id']?.replace('pass_details_tbl_row', 'detailed_answer_block'));
    return rowOfTable(page, row, { at, columns, origin, answer });
  });
  if (!read) return undefined;
  const links = read.flatMap(({ solutionUrl }) => solutionUrl ?? []);
  // The form around the table names the attempt; failing that, the first answer link does. With
  // neither, refId and pass stay out.
  const named = nearest('form', table)?.attribs['action'] ?? links[0] ?? '';
  const [refId = '', pass = ''] = [lastQueryParam(named, 'ref_id'), queryParam(named, 'pass')];
  // What the page does not name stays undefined, and readEvaluation compares only the named parts
  // with the attempt it asked for.
  return {
    ...present({
      activeId: rowId.exec(rows[0]?.attribs['id'] ?? '')?.[1],
      refId: isNumber.test(refId) ? refId : undefined,
      pass: isNumber.test(pass) ? Number(pass) : undefined,
    }),
    ...finished(endInTable(page), today),
    rows: read,
  };
}

interface PlaceInTable {
  readonly at: number;
  readonly columns: ReadonlyMap<Column, number>;
  readonly origin: string;
  /** What the page shows of this question below the table. */
  readonly answer: Element | undefined;
}

function rowOfTable(page: Page, row: Element, { at, columns, origin, answer }: PlaceInTable): RowAsRead | undefined {
  const cells = childrenOf(row, 'td');
  // A column that the table lacks leads to index -1 and so to no cell, which reads as empty text.
  const textIn = (column: Column): string => textOf(cells[columns.get(column) ?? -1]);
  const [, activeId, questionId] = rowId.exec(row.attribs['id'] ?? '') ?? [];
  const [maxPoints, reachedPoints] = [parseNumber(textIn('maxPoints')), parseNumber(textIn('reachedPoints'))];
  if (activeId === undefined || questionId === undefined) return undefined;
  if (maxPoints === undefined || reachedPoints === undefined) return undefined;
  const link = page
    .all('a', row)
    .map(({ attribs }) => attribs['href'] ?? '')
    .find((href) => href.includes('cmd=outCorrectSolution'));
  // Without answer pages, the answers may stand below the table.
  const below = link === undefined && answer && page.first(anyQuestion, answer) ? answer : undefined;
  // The position falls back to the row's place also when it reads as 0, while a stated percentage
  // of 0 is kept.
  return {
    position: parseNumber(textIn('position')) || at + 1,
    questionId,
    title: textIn('title'),
    maxPoints,
    reachedPoints,
    percent: parseNumber(textIn('percent')) ?? percentOf(reachedPoints, maxPoints),
    hasSolution: link !== undefined || below !== undefined,
    ...present({
      solutionUrl: link === undefined ? undefined : absolutize(`${origin}/`, link),
      solutionHtml: below && innerHtml(page, below),
    }),
  };
}

const ended = /(?:beendet am|abgeschlossen am|finished on|finished at)\s*:?/i;

/** When the attempt ended, from the first line of text that says so. */
function endInTable(page: Page): string | undefined {
  const center = page.first('#il_center_col');
  // Only a div or p without child elements is a line; an outer one would bring the text of
  // everything inside it.
  const lines = center ? page.all('div, p', center).filter((line) => childrenOf(line).length === 0) : [];
  const line = lines.map(textOf).find((text) => ended.test(text));
  // Cuts off what stands before the phrase and then the phrase: "Testdurchlauf beendet am:
  // 12.03.2024 10:15" leaves "12.03.2024 10:15".
  return line?.slice(line.search(ended)).replace(ended, '').trim();
}

/**
 * The label is kept even where no date can be read from it; an empty label counts as none.
 */
function finished(label: string | undefined, today: string): Pick<EvaluationAsRead, 'finishedLabel' | 'finishedAt'> {
  return present({
    finishedLabel: label || undefined,
    finishedAt: label ? parseIliasDateTime(label, today)?.instant : undefined,
  });
}

const labels = {
  position: /^(?:position|reihenfolge)$/i,
  questionId: /^(?:fragen-?id|question id)$/i,
  points: /^(?:punkte|points)$/i,
};

const number = String.raw`\d+(?:[.,]\d+)?`;
/**
 * "1,5 / 2 (74 %)" gives 1,5 and 2 and 74. The percentage may be missing, and only the reached
 * points may be negative.
 */
const pointsOfRow = new RegExp(String.raw`^(-?${number})\s*/\s*(${number})(?:\s*\(\s*(${number})\s*%\s*\))?`);
/**
 * The label ends with the time, so that text following it on the page, such as "Uhr", stays out.
 */
const endOfPresentation =
  /(?:beendet am|abgeschlossen am|finished on|finished at)\s*:?\s*(\d{1,2}\.\s*[^\d\s]+?\.?\s+\d{4},?\s+\d{1,2}:\d{2})/i;

/** The same results as a list whose rows unfold and hold the answers themselves. */
export function parsePresentationEvaluation(page: Page, today: string): EvaluationAsRead | undefined {
  const rows = page.all('.il-table-presentation-row');
  const read = allRead(rows, (row, at) => rowOfPresentation(page, row, at));
  // Unlike an empty table, a list without rows is no evaluation.
  if (!read || read.length === 0) return undefined;
  const around = page.first('.il-table-presentation')?.parent;
  const textAround = textOf(around ?? undefined);
  // The text around the list is searched first, the whole body only when no end is found there.
  const [, label] = endOfPresentation.exec(textAround) ?? endOfPresentation.exec(textOf(page.first('body'))) ?? [];
  return { ...finished(label?.trim(), today), rows: read };
}

function rowOfPresentation(page: Page, row: Element, at: number): RowAsRead | undefined {
  const fields = page.first('.il-table-presentation-row-header-fields', row);
  const terms = fields ? page.all('dt', fields) : [];
  const valueOf = (label: RegExp): string => {
    const term = terms.find((each) => label.test(textOf(each)));
    const siblings = term?.parent && 'name' in term.parent ? childrenOf(term.parent) : [];
    // The value must directly follow its term. A term without one gives empty text instead of the
    // value of a later term.
    const value = term && siblings[siblings.indexOf(term) + 1];
    return value?.name === 'dd' ? textOf(value) : '';
  };
  const questionId = valueOf(labels.questionId);
  // Where the pattern does not match, both numbers end up undefined and the row counts as
  // unreadable.
  const [, reached, max, percent] = pointsOfRow.exec(valueOf(labels.points)) ?? [];
  const [reachedPoints, maxPoints] = [parseNumber(reached ?? ''), parseNumber(max ?? '')];
  if (!isNumber.test(questionId) || reachedPoints === undefined || maxPoints === undefined) return undefined;
  const unfolded = page.first('.il-table-presentation-row-expanded', row);
  const answer = unfolded && page.all('dd', unfolded).find((each) => page.first(anyQuestion, each));
  return {
    position: parseNumber(valueOf(labels.position)) || at + 1,
    questionId,
    title: textOf(page.first('.il-table-presentation-row-header-headline', row)),
    maxPoints,
    reachedPoints,
    percent: parseNumber(percent ?? '') ?? percentOf(reachedPoints, maxPoints),
    hasSolution: answer !== undefined,
    ...present({ solutionHtml: answer && innerHtml(page, answer) }),
  };
}

/** An answer page, as the platform has them for the table, from the answer that a row held. */
export const presentationSolutionPage = (title: string, maxPoints: number, solutionHtml: string): string =>
  `<div id="ilc_Page"><h2 class="ilc_PageTitle">${escapeHtml(title)} (${String(maxPoints).replace('.', ',')} Punkte)</h2>${solutionHtml}</div>`;

/**
 * The content only, without the tag of the element itself.
 */
const innerHtml = (page: Page, element: Element): string => page.$(element).html() ?? '';

/**
 * The search starts at the parent, so the element itself is never the result. The root of the
 * document has no name, hence the check.
 */
function nearest(name: string, element: Element): Element | undefined {
  for (let node = element.parent; node; node = node.parent) if ('name' in node && node.name === name) return node;
  return undefined;
}
