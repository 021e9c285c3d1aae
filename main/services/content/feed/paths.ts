import { isWhole } from '../../values';

export const fixedPaths = ['catalog.json', 'views.json', 'report-lines.json', 'plan-links.json'] as const;

/** The day pack's own path, else nothing. */
export const contentPathOf = (path: unknown): string | undefined =>
  pathLike(path, 64, /^modules\/[A-Z][A-Z\d_-]{0,15}\/day-\d{2,3}\.json$/);

const ofDay = String.raw`^modules/[A-Z][A-Z\d]{1,11}/day-\d{2}/`;
export const artifactPath = new RegExp(String.raw`${ofDay}(?:summary\.(?:html|pdf)|trainer\.html)$`);
const assetPath = new RegExp(String.raw`${ofDay}(?:[\w-]+/)*[\w-]+(?:\.[\w-]+)*\.(?!(?:html|pdf)$)[A-Za-z\d]+$`);

/** The path of a lesson's page or of a file that it loads, else nothing. */
export const originalViewPathOf = (path: unknown): string | undefined =>
  pathLike(path, 96, artifactPath) ?? pathLike(path, 96, assetPath);

const pathLike = (path: unknown, most: number, form: RegExp): string | undefined =>
  typeof path === 'string' && path.length <= most && form.test(path) ? path : undefined;

/** Windows knows no file or folder of these names. */
const deviceName = /^(?:CON|PRN|AUX|NUL|COM\d|LPT\d)$/;

/** A module's code as the content server writes it, else nothing. */
export function contentModuleCode(code: unknown): string | undefined {
  if (typeof code !== 'string') return undefined;
  const canonical = code.trim().toUpperCase();
  return /^[A-Z][A-Z\d_-]{0,15}$/.test(canonical) && !deviceName.test(canonical) ? canonical : undefined;
}

export const isModuleCode = (code: unknown): code is string =>
  typeof code === 'string' && contentModuleCode(code) === code;

export const isContentDay = (day: unknown): day is number => isWhole(day) && day >= 1 && day <= 400;

export class ContentError extends Error {
  override readonly name = 'ContentError';
  constructor(
    message: string,
    readonly problems: readonly string[] = [message],
  ) {
    super(message);
  }
}

export function dayPackPath(code: string, day: number): string {
  if (!isModuleCode(code) || !isContentDay(day))
    throw new ContentError(`No day pack can be named for module "${code}", day ${day}`);
  return `modules/${code}/day-${String(day).padStart(2, '0')}.json`;
}
