/*
 * Checks what a catalog holds before the rest of the program relies on it as a ContentCatalog.
 * validateCatalog walks the modules and checkDays the days within each, and both add to the same
 * Problems, so one pass can report several faults. parseCatalogBytes gives that validator and the
 * format to parseFile, and its cast to ContentCatalog rests on these checks. The limits and the
 * date and timestamp checks serve the day pack's validator too, so a change here also changes
 * which packs are accepted.
 */
import { isDay } from '../../values';
import { parseFile, type FileFormat } from '../feed/files';
import { dayPackPath, isContentDay, isModuleCode } from '../feed/paths';
import { isSha256 } from '../feed/values';
import { Problems } from './problems';

/** Which lessons there are, by module and day. */
export interface ContentCatalog {
  readonly schema: 1;
  readonly kind: 'tovilo-content-catalog';
  readonly updatedAt: string;
  readonly modules: readonly CatalogModule[];
}

export interface CatalogModule {
  readonly code: string;
  readonly name: string;
  readonly days: readonly CatalogDay[];
}

/** One day of a module, with the pack that holds its lessons. */
export interface CatalogDay {
  readonly day: number;
  readonly date: string;
  readonly title: string;
  readonly contentUrl: string;
  readonly sha256: string;
  readonly size: number;
  readonly updatedAt: string;
}

export const limits = { name: 200, title: 500, days: 400, modules: 500, packBytes: 8 * 1024 * 1024 };

/** An instant exactly as "2026-08-31T06:00:00.000Z": two of them are compared as texts. */
export const isTimestamp = (value: unknown): value is string =>
  typeof value === 'string' &&
  /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}\.\d{3}Z$/.test(value) &&
  !Number.isNaN(Date.parse(value)) &&
  new Date(value).toISOString() === value;

/**
 * Besides being a day, the text has to start with "20": 2026-08-31 can pass, 1999-12-31 can't.
 */
export const isContentDate = (value: unknown): value is string => isDay(value) && value.startsWith('20');

const format: FileFormat = {
  kind: 'tovilo-content-catalog',
  schemas: [1],
  mostBytes: 2 * 1024 * 1024,
  called: 'The catalog is',
  label: 'The catalog',
  otherKind: 'The catalog is not a catalog of the feed.',
};
export const mostCatalogBytes = format.mostBytes;

export function validateCatalog(value: unknown): readonly string[] {
  const problems = new Problems();
  // Without these fields there is nothing to take apart below, so the messages so far are the
  // whole result.
  if (!problems.fields('catalog', value, ['schema', 'kind', 'updatedAt', 'modules'])) return problems.messages;
  const { schema, kind, updatedAt, modules } = value;
  problems.expect(schema === 1, 'catalog.schema', 'not 1');
  problems.expect(kind === format.kind, 'catalog.kind', `not "${format.kind}"`);
  problems.expect(isTimestamp(updatedAt), 'catalog.updatedAt', 'not a timestamp');
  if (!problems.list('catalog.modules', modules, limits.modules, 1)) return problems.messages;
  let lastCode = '';
  for (const [at, module] of modules.entries()) {
    const path = `catalog.modules[${at}]`;
    if (!problems.fields(path, module, ['code', 'name', 'days'])) continue;
    const { code, name, days } = module;
    if (isModuleCode(code)) {
      // Codes have to rise strictly in text order, which also rules out the same module twice.
      problems.expect(code > lastCode, `${path}.code`, 'not after the module before it');
      // Moves on even when the order was wrong, so a code is compared with the valid one directly
      // before it: in C, B, D only B is reported.
      lastCode = code;
    } else {
      problems.add(`${path}.code`, 'not a module code');
    }
    problems.text(`${path}.name`, name, limits.name);
    if (problems.list(`${path}.days`, days, limits.days, 1)) checkDays(problems, `${path}.days`, days, code, updatedAt);
  }
  return problems.messages;
}

function checkDays(
  problems: Problems,
  path: string,
  days: readonly unknown[],
  code: unknown,
  catalogUpdatedAt: unknown,
): void {
  // Day numbers have to rise but may leave gaps: 1, 2, 5 passes, while the second 2 in 1, 2, 2 is
  // reported. Dates need not rise; they just may not repeat within the module.
  let lastDay = 0;
  const dates = new Set<string>();
  for (const [at, one] of days.entries()) {
    const place = `${path}[${at}]`;
    const fields = ['day', 'date', 'title', 'contentUrl', 'sha256', 'size', 'updatedAt'];
    if (!problems.fields(place, one, fields)) continue;
    const { day, date, title, contentUrl, sha256, size, updatedAt } = one;
    if (isContentDay(day)) {
      problems.expect(day > lastDay, `${place}.day`, 'not after the day before it');
      lastDay = day;
    } else {
      problems.add(`${place}.day`, 'not a day from 1 to 400');
    }
    if (isContentDate(date)) {
      problems.expect(!dates.has(date), `${place}.date`, 'another day of the module has the same date');
      dates.add(date);
    } else {
      problems.add(`${place}.date`, 'not a date (YYYY-MM-DD)');
    }
    problems.text(`${place}.title`, title, limits.title);
    // The path follows from code and day. When either is invalid it can't be built, and that fault
    // has been reported already.
    if (isModuleCode(code) && isContentDay(day)) {
      const expected = dayPackPath(code, day);
      problems.expect(contentUrl === expected, `${place}.contentUrl`, `not "${expected}"`);
    }
    problems.expect(isSha256(sha256), `${place}.sha256`, 'not a SHA-256 in lower-case hex');
    // Number.isInteger is false for texts, so a size of "12" fails here and isn't converted.
    const fits = Number.isInteger(size) && Number(size) >= 1 && Number(size) <= limits.packBytes;
    problems.expect(fits, `${place}.size`, `not a size from 1 to ${limits.packBytes} bytes`);
    // Timestamps of this fixed form sort as texts in the order of time. Equal ones pass. A
    // malformed timestamp of the catalog is reported once by validateCatalog, not again for its
    // days.
    if (!isTimestamp(updatedAt)) problems.add(`${place}.updatedAt`, 'not a timestamp');
    else if (isTimestamp(catalogUpdatedAt) && catalogUpdatedAt < updatedAt)
      problems.add(`${place}.updatedAt`, "later than the catalog's");
  }
}

export const parseCatalogBytes = (bytes: Uint8Array): ContentCatalog =>
  parseFile(bytes, format, validateCatalog) as ContentCatalog;
