import type { Area, FolderStep, LearnPart, NavigationRequest } from '../../bridge/navigation';

/** A wish to open something in an area. The screen acts once for each id, so that the same wish can come twice. */
type Open<Wish> = Wish & { readonly id: number };

/** The parts of the class's page. */
export type ClassSection = 'members' | 'notices' | 'feedback';

/** What each area was last asked to open; null until it was. */
export interface OpenRequests {
  readonly mail: Open<{ readonly mailId: string }> | null;
  readonly exams: Open<{ readonly refId: string }> | null;
  readonly courses: Open<{ readonly path: readonly FolderStep[] }> | null;
  readonly today: Open<{ readonly refId: string; readonly focus?: ClassSection }> | null;
  readonly berichtsheft: Open<{ readonly requestId: string } | { readonly date: string }> | null;
  readonly learn: Open<{ readonly part: LearnPart; readonly key: string }> | null;
}

export const nothingOpen: OpenRequests = {
  mail: null,
  exams: null,
  courses: null,
  today: null,
  berichtsheft: null,
  learn: null,
};

export interface NavigationOptions {
  /** Going to the mails reads them afresh, unless this is false. */
  readonly refresh?: boolean;
  /** The part of the class's page to open. */
  readonly focus?: ClassSection;
  /** The day, "YYYY-MM-DD", whose week to open in the Berichtsheft. */
  readonly reportDay?: string;
}

export const nextId = (last: { readonly id: number } | null): number => (last?.id ?? 0) + 1;

/** The requests after someone asked to go somewhere. */
export function withNavigation(
  open: OpenRequests,
  { section, target }: NavigationRequest,
  { focus, reportDay }: NavigationOptions = {},
): OpenRequests {
  const id = (area: Area & keyof OpenRequests): number => nextId(open[area]);
  if (section === 'berichtsheft' && reportDay !== undefined) {
    return { ...open, berichtsheft: { id: id('berichtsheft'), date: reportDay } };
  }
  switch (target?.kind) {
    case 'mail':
      return { ...open, mail: { id: id('mail'), mailId: target.mailId } };
    case 'exam':
      return { ...open, exams: { id: id('exams'), refId: target.refId } };
    case 'folder':
      return { ...open, courses: { id: id('courses'), path: target.path } };
    case 'class':
      return { ...open, today: { id: id('today'), refId: target.refId, ...(focus && { focus }) } };
    case 'report':
      return { ...open, berichtsheft: { id: id('berichtsheft'), requestId: target.requestId } };
    case 'learn':
      return { ...open, learn: { id: id('learn'), part: target.part, key: target.key } };
    case undefined:
      return open;
  }
}
