import { fieldsOf, isWhole, type Fields } from '../../values';
import { cutName } from './shapes';

const most = 25;

/** Collects what is wrong with a file, each problem with its place; a file of nonsense fills no long list. */
export class Problems {
  readonly messages: string[] = [];

  add(path: string, problem: string): false {
    if (this.messages.length < most) this.messages.push(`${path}: ${problem}`);
    return false;
  }

  /** Whether the value has all required fields and no others than these. */
  fields(path: string, value: unknown, required: readonly string[], optional: readonly string[] = []): value is Fields {
    const fields = fieldsOf(value);
    if (!fields) return this.add(path, 'not an object');
    const lacking = required.filter((name) => !Object.hasOwn(fields, name));
    const unknown = Object.keys(fields).filter((name) => !required.includes(name) && !optional.includes(name));
    for (const name of lacking) this.add(path, `lacks "${name}"`);
    for (const name of unknown) this.add(path, `has an unknown field ${cutName(name)}`);
    return lacking.length + unknown.length === 0;
  }

  text(path: string, value: unknown, max: number, nullable = false): void {
    if (nullable && value === null) return;
    if (typeof value !== 'string') this.add(path, nullable ? 'not a text or null' : 'not a text');
    else if (value.trim() === '') this.add(path, 'empty');
    else if (value.length > max) this.add(path, `longer than ${max} characters`);
  }

  count(path: string, value: unknown, max = Number.MAX_SAFE_INTEGER): void {
    if (!isWhole(value) || value < 0 || value > max) this.add(path, 'not a count');
  }

  list(path: string, value: unknown, max: number, min = 0): value is readonly unknown[] {
    if (!Array.isArray(value)) return this.add(path, 'not a list');
    if (value.length >= min && value.length <= max) return true;
    return this.add(path, `${value.length} entries, not ${min} to ${max}`);
  }

  /** Adds the problem unless all is well. */
  expect(isWell: boolean, path: string, problem: string): void {
    if (!isWell) this.add(path, problem);
  }
}
