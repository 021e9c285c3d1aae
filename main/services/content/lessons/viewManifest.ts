/*
 * Declares the manifest of the original pages and checks it before use. The check goes from the
 * manifest to its entries, then to each entry's artifacts and their assets, and gathers problems
 * as texts with their path instead of throwing. `viewManifest` ties it to the feed: its `parse`
 * gives parseFile the bytes, the format and the validator. From a parsed manifest,
 * originalViewEntries makes a lookup by day and artifactOf picks one part of the day found.
 */
import type { LearnPart } from '../../../../bridge/navigation';
import { fieldsOf, isWhole, type Fields } from '../../values';
import type { FeedFile } from '../contentClient';
import { parseFile, type FileFormat } from '../feed/files';
import { artifactPath } from '../feed/paths';
import { isSha256 } from '../feed/values';

/** Which days have their original pages, as they were made for the class. */
export interface ViewManifest {
  /**
   * Only schema 2 may list assets.
   */
  readonly schema: 1 | 2;
  readonly kind: 'tovilo-view-manifest';
  readonly updatedAt: string;
  readonly views: readonly ViewEntry[];
}

export interface ViewEntry {
  /** The day's key. */
  readonly key: string;
  /**
   * Either part may be absent, but an entry with neither is reported.
   */
  readonly summary?: ViewArtifact;
  readonly trainer?: ViewArtifact;
}

export interface ViewArtifact {
  readonly contentUrl: string;
  readonly kind: 'html' | 'pdf';
  readonly mime: string;
  readonly sha256: string;
  readonly size: number;
  /** What the page loads. */
  readonly assets?: readonly ViewAsset[];
}

export interface ViewAsset {
  readonly relPath: string;
  readonly contentUrl: string;
  readonly sha256: string;
  readonly size: number;
  readonly mime: string;
}

/**
 * Sets the fields of an entry that are checked as artifacts, and also the file names: an
 * artifact's file must be called like its part.
 */
export const viewParts = ['summary', 'trainer'] as const satisfies readonly LearnPart[];
/**
 * In bytes: 16 MiB for a page, 8 MiB for something that it loads.
 */
export const mostViewBytes = { artifact: 16 * 1024 * 1024, asset: 8 * 1024 * 1024 };

const mostAssets = 64;
/**
 * Maps each kind to the one MIME text accepted for it, charset included. The key type is unknown
 * so that an unchecked value can be looked up directly.
 */
const artifactTypes: ReadonlyMap<unknown, string> = new Map([
  ['pdf', 'application/pdf'],
  ['html', 'text/html; charset=utf-8'],
]);
const assetTypes: ReadonlySet<unknown> = new Set([
  'text/css',
  'text/javascript',
  'application/javascript',
  'image/png',
  'image/jpeg',
  'image/svg+xml',
  'image/webp',
  'font/woff',
  'font/woff2',
  'font/ttf',
  'font/otf',
  'application/json',
]);

/**
 * A date in digits, a code of 2 to 12 capitals and digits that starts with a letter, and a day
 * from 1 to 999 without leading zeros. The two groups are what artifactProblems compares with the
 * path.
 */
const keyForm = /^\d{4}-\d{2}-\d{2}\|([A-Z][A-Z\d]{1,11})\|([1-9]\d{0,2})$/;

const otherFields = (fields: Fields, known: readonly string[], path: string): readonly string[] =>
  Object.keys(fields)
    .filter((name) => !known.includes(name))
    .map((name) => `${path}.${name}: unknown field`);

const isSize = (size: unknown, most: number): boolean => isWhole(size) && size >= 1 && size <= most;

export function validateOriginalViewManifest(value: unknown): readonly string[] {
  const manifest = fieldsOf(value);
  if (!manifest) return ['manifest: not an object'];
  const { schema, kind, updatedAt, views } = manifest;
  const problems: string[] = [];
  if (schema !== 1 && schema !== 2) problems.push('manifest.schema: not 1 or 2');
  if (kind !== 'tovilo-view-manifest') problems.push('manifest.kind: not tovilo-view-manifest');
  if (typeof updatedAt !== 'string' || Number.isNaN(Date.parse(updatedAt)))
    problems.push('manifest.updatedAt: not an ISO date');
  // Without a list there is nothing to go through, so the problems found so far are returned at
  // once.
  if (!Array.isArray(views)) return [...problems, 'manifest.views: not an array'];
  // Moves on with well-formed keys only, so a malformed one does not upset the order check of its
  // neighbours.
  let last = '';
  const seen = new Set<string>();
  for (const [at, one] of (views as readonly unknown[]).entries()) {
    const path = `manifest.views[${at}]`;
    const entry = fieldsOf(one);
    if (!entry) {
      problems.push(`${path}: not an entry`);
      continue;
    }
    const key = typeof entry['key'] === 'string' ? entry['key'] : '';
    const day = keyForm.exec(key);
    if (day) {
      // Asked before the order: a repeated key would otherwise be told as unsorted. The set also
      // finds repeats that are not next to each other.
      if (seen.has(key)) problems.push(`${path}.key: duplicate`);
      else if (last !== '' && last.localeCompare(key) >= 0) problems.push(`${path}.key: not sorted`);
      seen.add(key);
      last = key;
    } else {
      problems.push(`${path}.key: not a learning key`);
    }
    // Only undefined counts as absent; a part that is null is present and then reported as not an
    // artifact.
    const present = viewParts.filter((part) => entry[part] !== undefined);
    if (present.length === 0) problems.push(`${path}: has no artifacts`);
    for (const part of present) {
      // The artifact is compared with the module and day of the key, so it is left out where the
      // key did not match.
      if (day) problems.push(...artifactProblems(entry[part], `${path}.${part}`, day, part));
      problems.push(...assetListProblems(entry[part], `${path}.${part}.assets`, schema));
    }
    problems.push(...otherFields(entry, ['key', ...viewParts], path));
  }
  return [...problems, ...otherFields(manifest, ['schema', 'kind', 'updatedAt', 'views'], 'manifest')];
}

/** `day` is the match of the entry's key: the module's code and the day's number. */
export function artifactProblems(
  value: unknown,
  path: string,
  [, module = '', day = '']: readonly string[],
  part: LearnPart,
): readonly string[] {
  const artifact = fieldsOf(value);
  if (!artifact) return [`${path}: not an artifact`];
  const { contentUrl, kind, mime, sha256, size } = artifact;
  const problems: string[] = [];
  const expect = (isWell: boolean, problem: string): void => {
    if (!isWell) problems.push(`${path}${problem}`);
  };
  const isPath = typeof contentUrl === 'string' && artifactPath.test(contentUrl);
  // The first segment is skipped; the next three are module, day and file. Without a valid path
  // the defaults keep the lines below from failing.
  const [, ownModule, ownDay = '', file = ''] = isPath ? contentUrl.split('/') : [];
  const [name, ending] = file.split('.');
  expect(isPath, '.contentUrl: not a canonical artifact path');
  // The first four characters of the day segment are cut off and the rest is compared as a number,
  // so that "007" would equal a day of 7. An invalid path passes here, having been reported
  // already.
  expect(
    !isPath || (ownModule === module && Number(ownDay.slice(4)) === Number(day)),
    ".contentUrl: not the entry's day",
  );
  expect(!isPath || name === part, `.contentUrl: not the entry's ${part}`);
  const type = artifactTypes.get(kind);
  expect(type !== undefined, '.kind: not html or pdf');
  expect(part !== 'trainer' || kind === 'html', '.kind: a trainer must be html');
  // Needs both a valid path and a known kind, so that one mistake is not reported twice.
  expect(!isPath || type === undefined || ending === kind, '.kind: does not match contentUrl');
  expect(type === undefined || mime === type, `.mime: not "${type}"`);
  expect(isSha256(sha256), '.sha256: not SHA-256');
  expect(isSize(size, mostViewBytes.artifact), `.size: not 1..${mostViewBytes.artifact}`);
  return problems;
}

function assetListProblems(artifact: unknown, path: string, schema: unknown): readonly string[] {
  const assets = fieldsOf(artifact)?.['assets'];
  if (!Array.isArray(assets)) return [];
  // An empty list is refused as well: under schema 1 the field itself may not hold an array.
  if (schema === 1) return [`${path}: not permitted on schema 1 manifest`];
  if (assets.length > mostAssets) return [`${path}: exceeds max count ${mostAssets}`];
  // New for each artifact, so the summary and the trainer of a day may both have an asset of the
  // same relPath.
  const relPaths = new Set<unknown>();
  return assets.flatMap((asset, at) => assetProblems(asset, `${path}[${at}]`, relPaths));
}

/** `relPaths` are those of the artifact's assets before this one. */
export function assetProblems(value: unknown, path: string, relPaths: Set<unknown>): readonly string[] {
  const asset = fieldsOf(value);
  if (!asset) return [`${path}: not an asset`];
  const { relPath, contentUrl, sha256, size, mime } = asset;
  const problems: string[] = [];
  // The three checks are a chain, so a relPath gets one problem at most. A leading slash passes
  // the pattern but splits into an empty first segment, which the next check reports.
  if (typeof relPath !== 'string' || !/^[\w./-]+$/.test(relPath)) problems.push('.relPath: not a safe relative path');
  else if (relPath.split('/').some((segment) => ['', '.', '..'].includes(segment)))
    problems.push('.relPath: contains traversal or empty segment');
  else if (relPaths.has(relPath)) problems.push('.relPath: duplicate within artifact');
  relPaths.add(relPath);
  if (typeof contentUrl !== 'string' || contentUrl === '' || contentUrl.length > 512)
    problems.push('.contentUrl: missing or too long');
  else if (/[:?#%\\]|\.\.|\/\/|^\//.test(contentUrl)) problems.push('.contentUrl: not a safe relative content path');
  if (!isSha256(sha256)) problems.push('.sha256: not SHA-256');
  if (!isSize(size, mostViewBytes.asset)) problems.push(`.size: not 1..${mostViewBytes.asset}`);
  if (!assetTypes.has(mime)) problems.push('.mime: not an allowed asset MIME type');
  // The problems were gathered without their place, which is put in front here.
  return [
    ...problems.map((problem) => path + problem),
    ...otherFields(asset, ['relPath', 'contentUrl', 'sha256', 'size', 'mime'], path),
  ];
}

/**
 * A later entry would replace an earlier one of the same key; validation reports such duplicates.
 */
export const originalViewEntries = ({ views }: ViewManifest): ReadonlyMap<string, ViewEntry> =>
  new Map(views.map((entry) => [entry.key, entry]));

/**
 * Null both for a day without an entry and for an entry without that part.
 */
export const artifactOf = (entry: ViewEntry | undefined, part: LearnPart): ViewArtifact | null => entry?.[part] ?? null;

const format: FileFormat = {
  kind: 'tovilo-view-manifest',
  schemas: [1, 2],
  mostBytes: 2 * 1024 * 1024,
  called: 'The original-view manifest is',
  label: 'The original-view manifest',
  otherKind: 'The file is not an original-view manifest.',
};

export const viewManifest: FeedFile<'manifest', ViewManifest> = {
  kind: 'manifest',
  path: 'views.json',
  mostBytes: format.mostBytes,
  // The cast checks nothing itself; the type rests on the validator that parseFile is given.
  parse: (bytes) => parseFile(bytes, format, validateOriginalViewManifest) as ViewManifest,
};
