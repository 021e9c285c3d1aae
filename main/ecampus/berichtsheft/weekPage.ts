/*
 * Turns the page of an opened week into a report, and keeps the form it came from beside it. The
 * form is chosen first; its fields are then sorted into days by the date at the front of their
 * names, and what is left of the report is looked up by exact field name. Values and length limits
 * come from the parsed form fields, while the page's elements are needed only for headings. The
 * two are joined by control name, so a change to how day fields are named touches both.
 */
import { isTag, type Element } from 'domhandler';
import type { BerichtsheftDay, BerichtsheftReport } from '../../../bridge/berichtsheft';
import type { Page } from '../page';
import { lineOf } from '../pageText';
import { groupAround, isTextField, readForm, type IliasForm, type IliasFormField } from '../forms/labelledForm';

/** A field of a day: one of its lines, or its hours. */
export function dayFieldOf(name: string): { readonly date: string; readonly line?: number } | undefined {
  const [, date, line] = /^(\d{4}-\d{2}-\d{2})_(?:text(\d+)|hours)$/.exec(name) ?? [];
  return date === undefined ? undefined : { date, ...(line === undefined ? {} : { line: Number(line) }) };
}

interface WeekForm {
  readonly element: Element;
  readonly form: IliasForm;
}

function findBerichtsheftForm(page: Page, baseUrl: string): WeekForm | undefined {
  const forms = page.all('form').flatMap((element): readonly WeekForm[] => {
    const form = readForm(page, element, baseUrl);
    return form && /ildigitalreports|baseclass=iluipluginroutergui/i.test(form.actionUrl) ? [{ element, form }] : [];
  });
  // Several forms may match the address. One with a text field is preferred, and the first match
  // serves only when none has any.
  return forms.find(({ form }) => form.fields.some(isTextField)) ?? forms[0];
}

/** An opened week: what its page shows, and the form that it is sent back with. */
export interface WeekPage {
  readonly form: IliasForm;
  readonly report: BerichtsheftReport;
}

/** Nothing when the page is not the form of a week. */
export function parseBerichtsheftReport(page: Page, { baseUrl }: { readonly baseUrl: string }): WeekPage | undefined {
  const found = findBerichtsheftForm(page, baseUrl);
  if (!found) return undefined;
  const { element, form } = found;
  const days = daysOf(page, element, form.fields);
  // A matching form without a single dated field is not taken for a week, so a report has at least
  // one day.
  if (days.length === 0) return undefined;
  // A checkbox of the wanted name is passed over, so its value can't stand in for that of another
  // control with the same name.
  const fieldOf = (wanted: string): IliasFormField | undefined =>
    form.fields.find(({ name, type }) => name === wanted && type !== 'checkbox');
  const valueOf = (wanted: string): string => fieldOf(wanted)?.value ?? '';
  const maxLengths = ['number', 'section', 'remarks'].flatMap((name) => {
    const longest = fieldOf(name)?.maxLength;
    return longest === undefined ? [] : [[name, longest] as const];
  });
  // An empty id counts as a missing one: the key is then left out of the report instead of holding
  // an empty string.
  const [requestId, userId] = [valueOf('request_id'), valueOf('user_id')];
  const report: BerichtsheftReport = {
    ...(requestId ? { requestId } : {}),
    ...(userId ? { userId } : {}),
    title: lineOf(page.first('.ilFormHeader .ilHeader', element)),
    number: valueOf('number'),
    section: valueOf('section'),
    remarks: valueOf('remarks'),
    totalHours: valueOf('total_hours'),
    external: form.fields.some(({ name, checked }) => name === 'external' && checked === true),
    days,
    canSubmit: form.submitCommands.some(({ kind }) => kind === 'submit'),
    maxLengths: Object.fromEntries(maxLengths),
  };
  return { form, report };
}

function daysOf(page: Page, form: Element, fields: readonly IliasFormField[]): readonly BerichtsheftDay[] {
  const controls = new Map<string, Element>();
  for (const control of page.all('input[name], textarea[name]', form)) {
    const { name = '' } = control.attribs;
    if (!controls.has(name)) controls.set(name, control);
  }
  // A Map keeps the order of insertion, so days come in the order in which their first fields
  // stand in the form, not sorted by date.
  const byDay = new Map<string, IliasFormField[]>();
  for (const field of fields) {
    const date = dayFieldOf(field.name)?.date;
    if (date === undefined) continue;
    const known = byDay.get(date);
    if (known) known.push(field);
    else byDay.set(date, [field]);
  }
  return [...byDay].map(([date, own]) => {
    const lines: string[] = [];
    let hours: Pick<BerichtsheftDay, 'hours' | 'maxHoursLength'> = { hours: '' };
    // Infinity means that no limit was found. Lines limited to 80 and 60 give 60 for the whole
    // day; with no limit at all the key is left out.
    let maxLineLength = Infinity;
    for (const { name, value, maxLength = Infinity } of own) {
      const line = dayFieldOf(name)?.line;
      if (line === undefined) hours = { hours: value, ...(maxLength < Infinity ? { maxHoursLength: maxLength } : {}) };
      else if (line > 0) {
        // Lines count from 1. When text3 comes first, the list is padded to three entries and
        // text1 later fills index 0, so the order of the fields doesn't matter and no holes
        // remain.
        while (lines.length < line) lines.push('');
        lines[line - 1] = value;
        maxLineLength = Math.min(maxLineLength, maxLength);
      }
    }
    const label = headingAbove(page, controls.get(own[0]?.name ?? '')) || date;
    return { date, label, lines, ...hours, ...(maxLineLength < Infinity ? { maxLineLength } : {}) };
  });
}

/** The heading of the section that a control stands in. */
function headingAbove(page: Page, control: Element | undefined): string {
  // Walks back over the siblings before the control's group, skipping text nodes, to the nearest
  // header. An empty result makes daysOf show the date as the label.
  const group = control && groupAround(control);
  for (let before = group?.prev; before; before = before.prev) {
    const isHeader = isTag(before) && (before.attribs['class'] ?? '').split(/\s+/).includes('ilFormHeader');
    if (isHeader) return lineOf(page.first('.ilHeader', before));
  }
  return '';
}
