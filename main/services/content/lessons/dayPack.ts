/*
 * Makes sure that the bytes of a day pack are the ones its catalog entry names and that their
 * content is well formed. verifyPackBytes compares size and SHA-256 first, then has parseFile
 * check the content with validateDayPack, and last compares the pack's own fields with the entry.
 * The validators pass one Problems along and add to it under the path of the faulty value. Within
 * the trainer the areas have to be checked before the groups, because the groups refer to them by
 * id.
 */
import type { Fields } from '../../values';
import { ContentFetchError } from '../feed/contentFetchError';
import { parseFile, sha256Of, type FileFormat } from '../feed/files';
import { isContentDay, isModuleCode } from '../feed/paths';
import { isContentDate, isTimestamp, limits, type CatalogDay } from './catalog';
import { Problems } from './problems';
import { isInheritedName } from './shapes';
import { checkSummary, type Summary } from './summary';
import { checkTrainerData } from './trainerData';

/** All that there is to learn from one day of a module. */
export interface DayPack {
  readonly schema: 1;
  readonly kind: 'tovilo-day-pack';
  readonly module: { readonly code: string; readonly name: string; readonly area: string };
  readonly day: number;
  readonly date: string;
  readonly title: string;
  readonly reportLines: readonly string[];
  readonly summary: Summary;
  readonly trainer: PackTrainer;
  readonly publishedAt: string;
  readonly updatedAt: string;
}

export interface TrainerArea {
  readonly id: string;
  readonly title: string;
  readonly description: string | null;
  readonly items: number | null;
}

export interface PackTrainer {
  readonly title: string | null;
  readonly sourceFormat: 'json-block' | 'legacy-data';
  readonly areas: readonly TrainerArea[];
  /**
   * A group names its areas by their ids, and checkTrainer reports an id that no accepted area
   * has.
   */
  readonly groups: readonly { readonly title: string; readonly areas: readonly string[] }[];
  readonly omittedFigures: number;
  /** Of the shape that `checkTrainerData` knows; what is missing in it is left out. */
  readonly data: Fields;
}

const format: FileFormat = {
  kind: 'tovilo-day-pack',
  schemas: [1],
  mostBytes: limits.packBytes,
  called: 'The day pack is',
  label: 'The day pack',
  otherKind: 'The file is not a day pack.',
};

const packFields = [
  'schema',
  'kind',
  'module',
  'day',
  'date',
  'title',
  'reportLines',
  'summary',
  'trainer',
  'publishedAt',
  'updatedAt',
];
const most = { reportLines: 12, reportLine: 400, areas: 100, groups: 30 };

export function validateDayPack(value: unknown): readonly string[] {
  const problems = new Problems();
  if (!problems.fields('pack', value, packFields)) return problems.messages;
  const { schema, kind, module, day, date, title, reportLines, publishedAt, updatedAt } = value;
  problems.expect(schema === 1, 'pack.schema', 'not 1');
  problems.expect(kind === format.kind, 'pack.kind', `not "${format.kind}"`);
  // A malformed module is reported without ending the check, so faults in the remaining fields are
  // still found.
  if (problems.fields('pack.module', module, ['code', 'name', 'area'])) {
    problems.expect(isModuleCode(module['code']), 'pack.module.code', 'not a module code');
    problems.text('pack.module.name', module['name'], limits.name);
    problems.text('pack.module.area', module['area'], limits.title);
  }
  problems.expect(isContentDay(day), 'pack.day', 'not a day from 1 to 400');
  problems.expect(isContentDate(date), 'pack.date', 'not a date (YYYY-MM-DD)');
  problems.text('pack.title', title, limits.title);
  if (problems.list('pack.reportLines', reportLines, most.reportLines))
    for (const [at, line] of reportLines.entries()) problems.text(`pack.reportLines[${at}]`, line, most.reportLine);
  checkSummary(problems, value['summary']);
  checkTrainer(problems, value['trainer']);
  problems.expect(isTimestamp(publishedAt), 'pack.publishedAt', 'not a timestamp');
  // The two are compared only when both are well formed, since only then does the order of texts
  // match the order of time. A pack that was never changed may carry the same instant in both.
  if (!isTimestamp(updatedAt)) problems.add('pack.updatedAt', 'not a timestamp');
  else if (isTimestamp(publishedAt) && updatedAt < publishedAt) problems.add('pack.updatedAt', 'before publishedAt');
  return problems.messages;
}

function checkTrainer(problems: Problems, value: unknown): void {
  const path = 'pack.trainer';
  const fields = ['title', 'sourceFormat', 'areas', 'groups', 'omittedFigures', 'data'];
  if (!problems.fields(path, value, fields)) return;
  const { title, sourceFormat, areas, groups, omittedFigures, data } = value;
  problems.text(`${path}.title`, title, limits.title, true);
  const isFormat = sourceFormat === 'json-block' || sourceFormat === 'legacy-data';
  problems.expect(isFormat, `${path}.sourceFormat`, 'not "json-block" or "legacy-data"');
  problems.count(`${path}.omittedFigures`, omittedFigures);
  // checkArea fills this while the areas are walked, and the groups are checked against it
  // afterwards. An area whose id was refused is not in it, so a group that names that id is
  // reported as well.
  const ids = new Set<unknown>();
  if (problems.list(`${path}.areas`, areas, most.areas, 1))
    for (const [at, area] of areas.entries()) checkArea(problems, `${path}.areas[${at}]`, area, ids);
  if (problems.list(`${path}.groups`, groups, most.groups))
    for (const [at, group] of groups.entries()) {
      const place = `${path}.groups[${at}]`;
      if (!problems.fields(place, group, ['title', 'areas'])) continue;
      problems.text(`${place}.title`, group['title'], limits.title);
      const { areas: members } = group;
      if (problems.list(`${place}.areas`, members, most.areas, 1))
        for (const [number, id] of members.entries())
          problems.expect(ids.has(id), `${place}.areas[${number}]`, 'not an area of the trainer');
    }
  // These messages come as path and text in one. They are split at the first ": " so that Problems
  // gets the two apart: "a.b: not one of: c" becomes "a.b" and "not one of: c". Each message has
  // to contain that separator.
  for (const message of checkTrainerData(data)) {
    const end = message.indexOf(': ');
    problems.add(message.slice(0, end), message.slice(end + 2));
  }
}

/**
 * Adds the id to `ids` only if it is well formed and new. The first of two areas with the same id
 * therefore stays valid for the groups, and the second is reported.
 */
function checkArea(problems: Problems, path: string, area: unknown, ids: Set<unknown>): void {
  if (!problems.fields(path, area, ['id', 'title', 'description', 'items'])) return;
  const { id, title, description, items } = area;
  if (typeof id !== 'string' || !/^[\w-]{1,40}$/.test(id) || isInheritedName(id))
    problems.add(`${path}.id`, 'not an area id');
  else if (ids.has(id)) problems.add(`${path}.id`, 'twice');
  else ids.add(id);
  problems.text(`${path}.title`, title, limits.title);
  problems.text(`${path}.description`, description, limits.title, true);
  // Null is allowed and means that no number is given; anything else has to pass as a count.
  if (items !== null) problems.count(`${path}.items`, items);
}

/** The day's pack, once it is exactly the one that the catalog names. */
export function verifyPackBytes(bytes: Uint8Array, moduleCode: string, entry: CatalogDay): DayPack {
  // The cheapest test comes first: bytes of the wrong length are refused without being hashed or
  // parsed.
  if (bytes.byteLength !== entry.size) {
    const message = `The day pack has ${bytes.byteLength} bytes; the catalog names ${entry.size}.`;
    throw new ContentFetchError('size-mismatch', message);
  }
  // Hashes the bytes as they came, before parsing, so a pack with other content is refused even if
  // it would be valid in itself.
  if (sha256Of(bytes) !== entry.sha256)
    throw new ContentFetchError('hash-mismatch', "The day pack's SHA-256 is not the catalog's.");
  const pack = parseFile(bytes, format, validateDayPack) as DayPack;
  // The right SHA-256 proves which file this is, not that the catalog describes it correctly. The
  // module's code and four fields are therefore compared as well, by strict equality. A pack that
  // differs in two of them is refused with both named, as in "title, updatedAt".
  const differing = [
    ...(pack.module.code === moduleCode ? [] : ['module']),
    ...(['day', 'date', 'title', 'updatedAt'] as const).filter((name) => pack[name] !== entry[name]),
  ];
  if (differing.length > 0) {
    const message = `The day pack differs from the catalog in: ${differing.join(', ')}.`;
    throw new ContentFetchError('metadata-mismatch', message);
  }
  return pack;
}
