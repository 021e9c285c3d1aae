/** The areas of the window, in their order. */
export const areas = [
  'today',
  'courses',
  'learn',
  'berichtsheft',
  'lernzeitkonto',
  'exams',
  'mail',
  'chatgpt',
  'techchat',
  'settings',
] as const;
export type Area = (typeof areas)[number];

/** One level of the way from a course or group at the top down to a folder. */
export interface FolderStep {
  readonly refId: string;
  readonly title: string;
  readonly type: 'crs' | 'grp' | 'fold';
}

/** Where to go in the window, and what to open there. */
export interface NavigationRequest {
  readonly section: Area;
  readonly target?:
    | { readonly kind: 'mail'; readonly mailId: string }
    | { readonly kind: 'exam'; readonly refId: string }
    | { readonly kind: 'folder'; readonly refId: string; readonly path: readonly FolderStep[] }
    | { readonly kind: 'class'; readonly refId: string }
    | { readonly kind: 'report'; readonly requestId: string }
    | { readonly kind: 'learn'; readonly part: LearnPart; readonly key: string };
}

export type LearnPart = 'summary' | 'trainer';

/** One thing that the window can open. As a text ("mail:123") it stands in notifications and stored news. */
export interface Target {
  readonly kind: 'mail' | 'exam' | 'folder' | 'class' | 'report' | 'learn';
  readonly id: string;
}

export const areaOfTarget: Readonly<Record<Target['kind'], Area>> = {
  mail: 'mail',
  exam: 'exams',
  folder: 'courses',
  class: 'today',
  report: 'berichtsheft',
  learn: 'learn',
};

const numbered = /^(mail|exam|folder|class|report):(\d{1,12})$/;
/** A day of a learning module: its date, the module's code and the day's number in the module. */
const dayKey = String.raw`\d{4}-\d{2}-\d{2}\|[A-Z][A-Z0-9_-]{0,15}\|[1-9]\d{0,2}`;
const learnDay = new RegExp(`^learn:((?:summary|trainer):${dayKey})$`);

export function parseTarget(value: unknown): Target | undefined {
  if (typeof value !== 'string') return undefined;
  const [, kind, id] = numbered.exec(value) ?? [];
  if (kind && id) return { kind: kind as Target['kind'], id };
  const [, day] = learnDay.exec(value) ?? [];
  return day ? { kind: 'learn', id: day } : undefined;
}

export const targetText = ({ kind, id }: Target): string => `${kind}:${id}`;

const dayKeyOnly = new RegExp(`^${dayKey}$`);

export const isDayKey = (value: unknown): value is string => typeof value === 'string' && dayKeyOnly.test(value);
