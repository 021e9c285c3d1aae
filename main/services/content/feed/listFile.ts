import { fieldsOf, type Fields } from '../../values';
import { exactly, isLineOfText, isUtcInstant, sameKeys } from './values';

/** A file for one class, which is a list of days or plans. */
interface ListFile {
  readonly kind: string;
  readonly list: string;
  readonly most: number;
  /** What one entry is, with its fields. */
  readonly entry: string;
  readonly fields: readonly string[];
  /** What is wrong with an entry; its name goes before each problem. Made anew for each file, to compare entries. */
  readonly check: () => (entry: Fields) => readonly (string | false)[];
}

/** Whoever serves nonsense gets no endless list of what is wrong with it. */
const enough = 20;
const mostOfClass = 40;

export function listFileProblems(value: unknown, { kind, list, most, entry, fields, check }: ListFile): string[] {
  const file = fieldsOf(value);
  if (!file) return ['The file is not an object.'];
  const problems: string[] = [];
  if (file['kind'] !== kind) problems.push(`"kind" is not "${kind}".`);
  if (file['schema'] !== 1) problems.push('"schema" is not 1.');
  if (problems.length > 0) return problems;
  if (!sameKeys(file, ['kind', 'schema', 'class', 'updatedAt', list]))
    problems.push("The file has other fields than the format's.");
  if (!isLineOfText(file['class'], mostOfClass)) problems.push(`"class" is not a class's code.`);
  if (!isUtcInstant(file['updatedAt'])) problems.push('"updatedAt" is not an instant in UTC.');
  const entries = file[list];
  if (!Array.isArray(entries)) return [...problems, `"${list}" is not a list.`];
  if (entries.length > most) return [...problems, `"${list}" holds more than ${most} ${list}.`];
  const problemsOf = check();
  for (const [at, one] of entries.entries()) {
    const name = `${entry} ${at + 1}`;
    const known = exactly(one, fields);
    if (!known) problems.push(`${name} is not a ${entry.toLowerCase()} of the format.`);
    else problems.push(...problemsOf(known).flatMap((problem) => (problem === false ? [] : [`${name} ${problem}`])));
    if (problems.length >= enough) break;
  }
  return problems;
}
