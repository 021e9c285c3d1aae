import type { ReportChanges } from '../../../bridge/berichtsheft';
import { AppError } from '../../errors';
import { isStored } from '../forms/isStored';
import { isTextField, type IliasForm } from '../forms/labelledForm';
import { dayFieldOf } from './weekPage';

/** What changes in a form: the text of a field, or whether a box is ticked. */
export type FormValues = ReadonlyMap<string, string | boolean>;

/** The texts of a week by the names of their fields. A day's lines come all, also those that are not given. */
function textsByField(
  form: IliasForm,
  { number, section, remarks, days = [] }: ReportChanges,
): ReadonlyMap<string, string> {
  const ofDays = days.flatMap(({ date, lines, hours }) => {
    const fields = form.fields
      .flatMap(({ name }) => {
        const { date: day, line } = dayFieldOf(name) ?? {};
        return day === date && line !== undefined ? [{ name, line }] : [];
      })
      .sort((one, other) => one.line - other.line);
    if (!form.fields.some(({ name }) => dayFieldOf(name)?.date === date)) {
      throw new Error(`The report has no day ${date}.`);
    }
    if (lines && lines.length > fields.length) {
      throw new Error(`${date} takes at most ${fields.length} lines, not ${lines.length}.`);
    }
    const texts = lines ? fields.map(({ name }, at) => [name, lines[at] ?? ''] as const) : [];
    return [...texts, [`${date}_hours`, hours] as const];
  });
  const all = [['number', number] as const, ['section', section] as const, ['remarks', remarks] as const, ...ofDays];
  return new Map(all.flatMap(([name, text]) => (text === undefined ? [] : [[name, text] as const])));
}

/**
 * Turns what the trainee has changed into values of the week's form; refuses what the form would not take. Where a place
 * holds none of the expected texts, it was written elsewhere: that stays, and where the trainee has changed it here as
 * well, nothing is sent.
 */
export function berichtsheftFormValues(
  form: IliasForm,
  changes: ReportChanges,
  expected: readonly ReportChanges[] = [],
): FormValues {
  const values = new Map<string, string | boolean>();
  const known = expected.map((texts) => textsByField(form, texts));
  for (const [name, value] of textsByField(form, changes)) {
    const field = form.fields.find((one) => one.name === name && isTextField(one));
    if (!field) throw new Error(`The report form has no field "${name}".`);
    if (field.type !== 'textarea' && /[\r\n]/.test(value)) {
      throw new Error(`"${name}" is a single line and cannot take line breaks.`);
    }
    const { maxLength: max = Infinity } = field;
    // What the platform has made longer itself it takes back.
    if (value.length > max && value !== field.value)
      throw new Error(`"${name}" takes at most ${max} characters, not ${value.length}.`);
    const before = known.flatMap((texts) => texts.get(name) ?? []);
    const isNewer = before.length > 0 && ![...before, value].some((text) => isStored(field.value, text));
    if (isNewer && before.every((text) => text === value)) continue;
    if (isNewer) {
      throw new AppError('refused', `"${name}" was changed elsewhere since it was read. Nothing was sent.`, {
        reason: 'not-kept',
      });
    }
    values.set(name, value);
  }
  if (changes.external !== undefined) {
    if (!form.fields.some(({ name, type }) => name === 'external' && type === 'checkbox')) {
      throw new Error('The report form has no field "external".');
    }
    values.set('external', changes.external);
  }
  return values;
}
