import type { ReportChanges } from '../../../bridge/berichtsheft';
import { isTextField, type IliasForm } from '../forms/labelledForm';
import { dayFieldOf } from './weekPage';

/** What changes in a form: the text of a field, or whether a box is ticked. */
export type FormValues = ReadonlyMap<string, string | boolean>;

/** Turns what the trainee has changed into values of the week's form; refuses what the form would not take. */
export function berichtsheftFormValues(
  form: IliasForm,
  { number, section, remarks, external, days = [] }: ReportChanges,
): FormValues {
  const values = new Map<string, string | boolean>();
  const set = (name: string, value: string | undefined): void => {
    if (value === undefined) return;
    const field = form.fields.find((one) => one.name === name && isTextField(one));
    if (!field) throw new Error(`The report form has no field "${name}".`);
    if (field.type !== 'textarea' && /[\r\n]/.test(value)) {
      throw new Error(`"${name}" is a single line and cannot take line breaks.`);
    }
    const { maxLength: max = Infinity } = field;
    if (value.length > max) throw new Error(`"${name}" takes at most ${max} characters, not ${value.length}.`);
    values.set(name, value);
  };

  set('number', number);
  set('section', section);
  set('remarks', remarks);
  if (external !== undefined) {
    if (!form.fields.some(({ name, type }) => name === 'external' && type === 'checkbox')) {
      throw new Error('The report form has no field "external".');
    }
    values.set('external', external);
  }
  for (const { date, lines, hours } of days) {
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
    if (lines) for (const [at, { name }] of fields.entries()) set(name, lines[at] ?? '');
    set(`${date}_hours`, hours);
  }
  return values;
}
