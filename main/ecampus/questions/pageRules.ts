import { hasChildren, isTag, isText, type AnyNode, type Element } from 'domhandler';
import type { Page } from '../page';
import { rawTextOf } from '../pageText';

// How the platform's test pages are read; all their readers share these rules.

const inOneLine = (text: string): string => text.replace(/\s+/g, ' ').trim().normalize('NFC');

/** An element's text in one line: labels and headers are compared with it. */
export const textOf = (node: AnyNode | undefined): string => (node ? inOneLine(rawTextOf(node)) : '');

const number = String.raw`-?\d+(?:[.,]\d+)?`;
const leadingNumber = new RegExp(`^${number}`);
const pairOfNumbers = new RegExp(String.raw`(${number})\s*(?:von|of|/)\s*(${number})`, 'i');

const valueOf = (digits: string): number => Number(digits.replace(',', '.'));

/** The number that a text begins with, as "33.33%" or "1,5 Std.". */
export function parseNumber(text: string): number | undefined {
  const [digits] = leadingNumber.exec(text.trim()) ?? [];
  return digits === undefined ? undefined : valueOf(digits);
}

/** "2 von 5" as both numbers; a single number is the first. */
export function parseOutOf(text: string): readonly [first?: number, second?: number] {
  const [, first, second] = pairOfNumbers.exec(text) ?? [];
  if (first !== undefined && second !== undefined) return [valueOf(first), valueOf(second)];
  const single = parseNumber(text);
  return single === undefined ? [] : [single];
}

/** The text without the headings that the platform hides for screen readers. */
function shownText(node: AnyNode): string {
  if (isText(node)) return node.data;
  if (isTag(node) && hasClass(node, 'ilAccHeadingHidden')) return '';
  return hasChildren(node) ? node.children.map(shownText).join('') : '';
}

/** What the platform says above the page. */
export const firstMessage = (page: Page): string | undefined =>
  page
    .all('.alert')
    .map((alert) => inOneLine(shownText(alert)))
    .find((text) => text !== '');

export function pageTitle(page: Page): string {
  const heading = page.first('#il_mhead_t_focus') ?? page.first('h1.media-heading, h1.ilHeader');
  if (heading) return textOf(heading);
  const title = textOf(page.first('title'));
  return title.includes(':') ? title.slice(title.indexOf(':') + 1).trim() : title;
}

/** "01:30:00", "90 Minuten" or "1,5 Std." in minutes. */
export function parseDurationMinutes(text: string): number | undefined {
  const [, hours, minutes, seconds = '0'] = /(?<!\d)(\d+):(\d{2})(?::(\d{2}))?/.exec(text) ?? [];
  if (hours !== undefined) return Number(hours) * 60 + Number(minutes) + (Number(seconds) >= 30 ? 1 : 0);
  const [, inMinutes] = /(?<!\d)(\d+(?:[.,]\d+)?)\s*min/i.exec(text) ?? [];
  if (inMinutes !== undefined) return valueOf(inMinutes);
  const [, inHours] = /(?<!\d)(\d+(?:[.,]\d+)?)\s*(?:std|h(?!\w)|hours?)/i.exec(text) ?? [];
  return inHours === undefined ? undefined : Math.round(valueOf(inHours) * 60);
}

/** The record without some of its fields. */
export const without = <Record extends object, Name extends keyof Record>(
  record: Record,
  ...names: readonly Name[]
): Omit<Record, Name> =>
  Object.fromEntries(Object.entries(record).filter(([name]) => !(names as readonly string[]).includes(name))) as never;

/** The fields that have a value: an absent one is left out of a record. */
export function present<Fields extends object>(
  fields: Fields,
): {
  [Name in keyof Fields]?: Exclude<Fields[Name], undefined>;
} {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as never;
}

export const hasClass = ({ attribs }: Element, name: string): boolean =>
  attribs['class']?.split(/\s+/).includes(name) ?? false;

/** The elements right inside another one, where wanted only those of one name. */
export const childrenOf = (element: Element, name?: string): readonly Element[] =>
  element.children.filter((child): child is Element => isTag(child) && (name === undefined || child.name === name));

/** Which cell of a table's rows holds what, by its headers; the first header of a kind counts. */
export function columnsOf<Column>(
  page: Page,
  table: Element,
  headers: readonly (readonly [Column, RegExp])[],
): ReadonlyMap<Column, number> {
  const columns = new Map<Column, number>();
  page.all('thead th', table).forEach((header, at) => {
    const text = textOf(header);
    const [column] = headers.find(([, form]) => form.test(text)) ?? [];
    if (column !== undefined && !columns.has(column)) columns.set(column, at);
  });
  return columns;
}
