import { fieldsOf, isWhole, listOf } from '../../values';

/** What a value may look like, as data: large formats are tables of shapes. */
export type Shape = ScalarShape | ListShape | RecordShape | MapShape;

type ScalarShape =
  /** A blank text only where `empty` says so. */
  | { readonly kind: 'text'; readonly max: number; readonly empty?: true }
  | { readonly kind: 'text-or-null'; readonly max: number }
  | { readonly kind: 'match'; readonly pattern: RegExp }
  | { readonly kind: 'integer'; readonly min: number; readonly max: number }
  | { readonly kind: 'boolean' };
interface ListShape {
  readonly kind: 'list';
  readonly of: Shape;
  readonly max: number;
  readonly min?: number;
  /** Empty entries only hold a place. */
  readonly hold?: true;
}
/** No field has to be there. */
interface RecordShape {
  readonly kind: 'record';
  readonly fields: Readonly<Record<string, Shape>>;
}
interface MapShape {
  readonly kind: 'map';
  readonly key: RegExp;
  readonly of: Shape;
  readonly max: number;
}

/** A name that every object has, such as "constructor", can name nothing in a file. */
export const isInheritedName = (name: string): boolean => name in {};

const isUsableName = (name: unknown, pattern: RegExp): boolean =>
  typeof name === 'string' && pattern.test(name) && !isInheritedName(name);

export const cutName = (name: string): string => `"${name.slice(0, 40)}"`;

export function scalarProblem(value: unknown, shape: ScalarShape): string | undefined {
  switch (shape.kind) {
    case 'text':
    case 'text-or-null':
      if (shape.kind === 'text-or-null' && value === null) return undefined;
      if (typeof value !== 'string') return 'not a text';
      if (value.length > shape.max) return `longer than ${shape.max} characters`;
      return shape.kind === 'text' && !shape.empty && value.trim() === '' ? 'empty' : undefined;
    case 'match':
      return isUsableName(value, shape.pattern) ? undefined : 'not a usable name';
    case 'integer':
      if (isWhole(value) && value >= shape.min && value <= shape.max) return undefined;
      return `not a whole number from ${shape.min} to ${shape.max}`;
    case 'boolean':
      return typeof value === 'boolean' ? undefined : 'not true or false';
  }
}

const isEmpty = (value: unknown): boolean =>
  typeof value === 'object' && value !== null && Object.keys(value).length === 0;

/** Adds what is wrong with the value, each problem with the way to its place. */
export function checkByShape(value: unknown, shape: Shape, path: string, messages: string[]): void {
  const problem =
    shape.kind === 'list'
      ? checkList(value, shape, path, messages)
      : shape.kind === 'record' || shape.kind === 'map'
        ? checkFields(value, shape, path, messages)
        : scalarProblem(value, shape);
  if (problem !== undefined) messages.push(`${path}: ${problem}`);
}

// Both answer what is wrong with the value itself, and add what is wrong inside.

function checkList(value: unknown, shape: ListShape, path: string, messages: string[]): string | undefined {
  const { min = 0, max, hold, of } = shape;
  const list = listOf(value);
  if (!list) return 'not a list';
  if (list.length < min || list.length > max) return `${list.length} entries, not ${min} to ${max}`;
  for (const [at, entry] of list.entries())
    if (!(hold && isEmpty(entry))) checkByShape(entry, of, `${path}[${at}]`, messages);
  return undefined;
}

function checkFields(
  value: unknown,
  shape: RecordShape | MapShape,
  path: string,
  messages: string[],
): string | undefined {
  const fields = fieldsOf(value);
  if (!fields) return 'not an object';
  const entries = Object.entries(fields);
  if (shape.kind === 'map' && entries.length > shape.max) return `more than ${shape.max} entries`;
  for (const [name, entry] of entries) {
    const known = shape.kind === 'map' ? isUsableName(name, shape.key) && shape.of : ownField(shape, name);
    if (known) checkByShape(entry, known, `${path}.${name}`, messages);
    else if (shape.kind === 'map') messages.push(`${path}: ${cutName(name)} is not a usable name`);
    else messages.push(`${path}: has an unknown field ${cutName(name)}`);
  }
  return undefined;
}

const ownField = ({ fields }: RecordShape, name: string): Shape | undefined =>
  Object.hasOwn(fields, name) ? fields[name] : undefined;
