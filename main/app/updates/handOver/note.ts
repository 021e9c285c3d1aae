import { mkdir, readFile, realpath, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';
import type { Rectangle } from 'electron';

/** What an ending version leaves for the next start, so that the student finds the window as it was. */
export interface HandoffNote {
  readonly schema: 1;
  /** When it was written down, in milliseconds since 1970. */
  readonly at: number;
  /** The version that is being installed. */
  readonly version: string;
  readonly hidden: boolean;
  readonly minimized: boolean;
  readonly focused: boolean;
  /** Where the window was, or would be if it didn't fill the screen; null without a window. */
  readonly bounds: Rectangle | null;
  readonly maximized: boolean;
  /** The file that keeps the update bridge on screen; null when there is no bridge. */
  readonly marker: string | null;
}

const oldestMs = 10 * 60_000;
/** The clock may have been set meanwhile. */
const earliestMs = 60_000;

export async function writeHandoff(file: string, note: HandoffNote): Promise<void> {
  await mkdir(path.dirname(file), { recursive: true });
  await writeFile(file, JSON.stringify(note));
}

/** The note of the version before, which is gone afterwards; nothing unless it is one of these minutes. */
export async function takeHandoff(file: string, now: number, bridgeFolder: string): Promise<HandoffNote | undefined> {
  const text = await readFile(file, 'utf8').catch(() => undefined);
  if (text === undefined) return undefined;
  // First of all: a note that can't be read must not meet the start after this one either.
  await rm(file, { force: true }).catch(() => undefined);
  try {
    const note: unknown = JSON.parse(text);
    return parseHandoff(isRecord(note) ? { ...note, marker: await respell(note['marker'], bridgeFolder) } : note, {
      now,
      bridgeFolder,
    });
  } catch {
    return undefined;
  }
}

/** Windows has two spellings of a folder's path, a long one and a short one, and the two starts may know it by either. */
async function respell(marker: unknown, bridgeFolder: string): Promise<unknown> {
  if (typeof marker !== 'string' || !path.isAbsolute(marker)) return marker;
  const [its, ours] = await Promise.all([path.dirname(marker), bridgeFolder].map(realFolder));
  return sameFolder(its, ours) ? path.join(bridgeFolder, path.basename(marker)) : marker;
}

const realFolder = (folder: string): Promise<string> => realpath(folder).catch(() => path.resolve(folder));
const sameFolder = (one = '', other = ''): boolean => one.toLowerCase() === other.toLowerCase();

const isRecord = (value: unknown): value is Readonly<Record<string, unknown>> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const between = (value: unknown, low: number, high: number): value is number =>
  typeof value === 'number' && value >= low && value <= high;

export function parseHandoff(
  value: unknown,
  { bridgeFolder, now }: { readonly now: number; readonly bridgeFolder: string },
): HandoffNote | undefined {
  if (!isRecord(value) || value['schema'] !== 1) return undefined;
  const { at, focused, hidden, marker, maximized, minimized, version } = value;
  const bounds = parseBounds(value['bounds']);
  if (!between(at, now - oldestMs, now + earliestMs)) return undefined;
  if (typeof version !== 'string' || version.length < 1 || version.length > 64) return undefined;
  if (typeof hidden !== 'boolean' || typeof minimized !== 'boolean') return undefined;
  if (typeof focused !== 'boolean' || typeof maximized !== 'boolean') return undefined;
  if (bounds === undefined || (marker !== null && !isMarker(marker, bridgeFolder))) return undefined;
  return { schema: 1, at, version, hidden, minimized, focused, bounds, maximized, marker };
}

/** What a note names is deleted later on: it may only be a marker of the bridge. */
const isMarker = (value: unknown, bridgeFolder: string): value is string =>
  typeof value === 'string' &&
  path.isAbsolute(value) &&
  /^marker-[0-9a-f]{16}$/.test(path.basename(value)) &&
  sameFolder(path.dirname(value), bridgeFolder);

function parseBounds(value: unknown): Rectangle | null | undefined {
  if (value === null) return null;
  if (!isRecord(value)) return undefined;
  const { height, width, x, y } = value;
  if (!between(x, -Infinity, Infinity) || !between(y, -Infinity, Infinity)) return undefined;
  if (!Number.isFinite(x) || !Number.isFinite(y)) return undefined;
  if (!between(width, 200, 20_000) || !between(height, 150, 20_000)) return undefined;
  return { x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) };
}
