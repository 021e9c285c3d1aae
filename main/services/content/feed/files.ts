import { createHash } from 'node:crypto';
import { fieldsOf, isWhole } from '../../values';
import { ContentFetchError } from './contentFetchError';

/** One kind of file that the content server has, with its name in messages. */
export interface FileFormat {
  readonly kind: string;
  readonly schemas: readonly number[];
  readonly mostBytes: number;
  /** With its verb: "The catalog is". */
  readonly called: string;
  readonly label: string;
  /** What is said of a file of another kind. */
  readonly otherKind: string;
}

export const sha256Of = (bytes: string | Uint8Array): string => createHash('sha256').update(bytes).digest('hex');

export function parseJson(bytes: Uint8Array, label: string): unknown {
  let text: string;
  try {
    text = new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    throw new ContentFetchError('malformed', `${label} is not UTF-8.`);
  }
  try {
    return JSON.parse(text);
  } catch {
    throw new ContentFetchError('malformed', `${label} is not JSON.`);
  }
}

/** The file as it was served, once nothing is wrong with it: whoever names its validator may take it for what that checks. */
export function parseFile(
  bytes: Uint8Array,
  format: FileFormat,
  problemsOf: (value: unknown) => readonly string[],
): unknown {
  const { called, kind, label, mostBytes, otherKind, schemas } = format;
  if (bytes.byteLength > mostBytes)
    throw new ContentFetchError('too-large', `${called} larger than the format allows.`);
  const value = parseJson(bytes, label);
  const fields = fieldsOf(value);
  if (fields?.['kind'] !== kind) throw new ContentFetchError('malformed', otherKind);
  const schema = fields['schema'];
  if (!schemas.some((known) => known === schema)) {
    const isNewer = isWhole(schema) && schema > Math.max(...schemas);
    throw new ContentFetchError(
      isNewer ? 'unsupported-schema' : 'malformed',
      `${called} of schema ${JSON.stringify(schema)}; this Tovilo reads ${schemas.join(' or ')}.`,
    );
  }
  const problems = problemsOf(value);
  if (problems.length > 0)
    throw new ContentFetchError('malformed', `${called} not valid: ${problems.slice(0, 3).join('; ')}`);
  return value;
}
