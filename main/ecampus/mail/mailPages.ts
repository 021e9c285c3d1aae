import { hasChildren, isTag, isText, type AnyNode, type Element } from 'domhandler';
import { drawableText, untilTurnedOften } from '../../../bridge/drawableText';
import type { MailDetail } from '../../../bridge/mail';
import { parseIliasDateTime, todayInBerlin } from '../berlin';
import type { Page } from '../page';
import { around, lineOf } from '../pageText';
import { displayTitle } from '../values';
import { splitSenderLabel } from './mailTable';

const labels = {
  from: /^(?:von|from):?$/i,
  to: /^(?:an|to):?$/i,
  cc: /^(?:cc|kopie):?$/i,
  bcc: /^(?:bcc|bc|blindkopie):?$/i,
  subject: /^(?:betreff|subject):?$/i,
  date: /^(?:datum|date):?$/i,
  message: /^(?:nachricht|message):?$/i,
} as const;
type FieldName = keyof typeof labels;

type Asked = Pick<MailDetail, 'id' | 'folderId'>;

/** Reads a mail from the page that the platform prints it on. */
export function parsePrintMail(page: Page, asked: Asked, today = todayInBerlin()): MailDetail | undefined {
  const titles = page.all('td strong').flatMap((title) => around('td', title) ?? []);
  const fieldOf = (name: FieldName): Element | undefined => {
    const marked = page.first(`td[headers="header-${name}"]`);
    if (marked) return marked;
    const title = titles.find((cell) => labels[name].test(lineOf(cell)));
    return title && (nextElement(title) ?? firstCell(nextElement(around('tr', title))));
  };
  if (!fieldOf('subject') && !fieldOf('message')) return undefined;
  return detailOf(asked, fieldOf, today);
}

/**
 * Reads a mail from its own page, which also knows its files. Opening that page marks the mail as read. For a mail that
 * is gone there is a page too, without a subject and a date.
 */
export function parseMailPage(page: Page, asked: Asked, today = todayInBerlin()): MailDetail | undefined {
  const fields = page.all('.form-group').flatMap((group) => {
    const [title, value] = group.children.filter(isTag);
    return title && value ? [{ title: lineOf(title), value }] : [];
  });
  const fieldOf = (name: FieldName): Element | undefined => fields.find(({ title }) => labels[name].test(title))?.value;
  const hasAttachments = page.first('input[type="radio"][name="filename"]') !== undefined;
  const detail = detailOf(asked, fieldOf, today);
  if (detail.subject === '' && detail.date === undefined) return undefined;
  // The page indents the text; blanks can be the writer's own.
  return { ...detail, body: detail.body.replace(/^\t+/, ''), hasAttachments };
}

function detailOf(asked: Asked, fieldOf: (name: FieldName) => Element | undefined, today: string): MailDetail {
  const people = (name: FieldName): string => displayTitle(withAddresses(fieldOf(name)));
  const [cc, bcc] = [people('cc'), people('bcc')];
  const dateLabel = lineOf(fieldOf('date'));
  const date = dateLabel === '' ? undefined : parseIliasDateTime(dateLabel, today)?.instant;
  const message = fieldOf('message');
  return {
    ...asked,
    ...splitSenderLabel(lineOf(fieldOf('from'))),
    to: people('to'),
    ...(cc ? { cc } : {}),
    ...(bcc ? { bcc } : {}),
    subject: lineOf(fieldOf('subject')),
    dateLabel,
    ...(date === undefined ? {} : { date }),
    body: message ? plainText(message) : '',
  };
}

function nextElement(element: Element | undefined): Element | undefined {
  let next = element?.nextSibling;
  while (next && !isTag(next)) next = next.nextSibling;
  return next ?? undefined;
}

const firstCell = (row: Element | undefined): Element | undefined =>
  row?.children.filter(isTag).find(({ name }) => name === 'td');

/** The platform writes "Lena <lena@example.org>" as it is, and the parser takes the address for an element. */
function withAddresses(node: AnyNode | undefined): string {
  if (!node) return '';
  if (isText(node)) return node.data;
  const inside = hasChildren(node) ? node.children.map(withAddresses).join('') : '';
  return isTag(node) && node.name.includes('@') ? `<${node.name}>${inside}` : inside;
}

/** An element's text with its line breaks. */
export function plainText(element: Element): string {
  // Also where what looks like an element parts the marks of a letter.
  const lines = untilTurnedOften(drawableText(textWithBreaks(element)))
    .replace(/\r\n?/g, '\n')
    .split('\n')
    .map((line) => line.trimEnd());
  const first = lines.findIndex((line) => line !== '');
  const last = lines.findLastIndex((line) => line !== '');
  return lines.slice(Math.max(first, 0), last + 1).join('\n');
}

function textWithBreaks(node: AnyNode): string {
  if (isTag(node) && node.name === 'br') return '\n';
  if (isText(node)) {
    // The page's own line end behind a break is the same break.
    const isBehindBreak = node.prev && isTag(node.prev) && node.prev.name === 'br';
    return isBehindBreak ? node.data.replace(/^\r?\n/, '') : node.data;
  }
  return hasChildren(node) ? node.children.map(textWithBreaks).join('') : '';
}
