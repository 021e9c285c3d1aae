/*
 * Draws the report book for browser tests against a platform that lives in memory. The builders
 * make list entries and reports whose dates are counted from the current week, and tie the two
 * together by a request id of 100 plus the week's offset. Each render gets its own registry of
 * unsaved work and its own map of saved reports, so nothing carries over from one test to the
 * next. A save goes into that map and later reads are answered from it, while the list stays as it
 * was passed in. A test can replace single calls to play failures or other answers.
 */
import { screen } from '@testing-library/react';
import { useMemo, useState, type ReactNode } from 'react';
import { vi } from 'vitest';
import { page } from 'vitest/browser';
import type { Api, IpcResult } from '../../../bridge';
import type {
  BerichtsheftEntry,
  BerichtsheftReport,
  OpenedReport,
  ReportChanges,
  ReportFillSources,
} from '../../../bridge/berichtsheft';
import type { ClassSchedule } from '../../../bridge/plan';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { TopBarSlotsContext } from '../../kit/page/topBarSlots';
import { UnsavedWorkContext } from '../../unsaved/useUnsavedWork';
import { UnsavedWorkRegistry } from '../../unsaved/UnsavedWorkRegistry';
import type { OpenRequests } from '../../workspace/openRequests';
import { ProfileContext, type Profile } from '../../workspace/useProfile';
import { BerichtsheftView } from '../BerichtsheftView';

export const ok = <Data,>(data: Data): IpcResult<Data> => ({ ok: true, data });
/**
 * The reason is spread in only when given, so without one the key is absent rather than undefined.
 */
export const failed = (
  code: 'offline' | 'session-expired' | 'refused',
  reason?: 'not-kept' | 'unconfirmed' | 'report-changed',
) => ({ ok: false, code, error: '', ...(reason && { reason }) }) as const;

const dayMs = 86_400_000;
/**
 * Cuts the date out of the UTC form, which fits because the times passed in are midnights in UTC.
 */
const isoDay = (time: number): string => new Date(time).toISOString().slice(0, 10);

/** This week's Monday where the test runs, and the days after it. */
const monday = (): number => {
  // The local calendar date is taken as a midnight in UTC: adding days of a fixed length then
  // never slips over a change to or from summer time.
  const now = new Date();
  const today = Date.UTC(now.getFullYear(), now.getMonth(), now.getDate());
  // Counts the days since Monday: Sunday is 0 and gives (0 + 6) % 7 = 6, Monday gives 0, Wednesday
  // gives (3 + 6) % 7 = 2.
  return today - ((new Date(today).getUTCDay() + 6) % 7) * dayMs;
};
/**
 * Monday is 0. For the Friday of next week, dayOfWeek(4, 1) adds 1 * 7 + 4 = 11 days to this
 * Monday.
 */
export const dayOfWeek = (at: number, weeksFromNow = 0): string => isoDay(monday() + (weeksFromNow * 7 + at) * dayMs);

/**
 * weekOf(-3) has the id "97", and reportOf must count the same way. The calendar week is merely 20
 * plus the offset and does not follow from the dates. What is passed in more wins, and replaces a
 * nested value such as actions as a whole.
 */
export const weekOf = (weeksFromNow: number, more: Partial<BerichtsheftEntry> = {}): BerichtsheftEntry => ({
  requestId: String(100 + weeksFromNow),
  periodLabel: `${dayOfWeek(0, weeksFromNow)} - ${dayOfWeek(6, weeksFromNow)}`,
  periodStart: dayOfWeek(0, weeksFromNow),
  periodEnd: dayOfWeek(6, weeksFromNow),
  calendarWeek: 20 + weeksFromNow,
  calendarWeekYear: 2026,
  dueDateLabel: '',
  dueDate: dayOfWeek(4, weeksFromNow + 1),
  status: 'in_progress',
  statusLabel: 'In Bearbeitung',
  actions: { edit: true, submit: true },
  ...more,
});

/**
 * Its actions take the place of those in weekOf, so edit and submit are absent here, not false.
 */
const closed = { status: 'accepted', statusLabel: 'Angenommen', actions: { print: true } } as const;

/** A closed week, a rejected one, this one, and the next. */
export const someWeeks: readonly BerichtsheftEntry[] = [
  weekOf(-3, closed),
  weekOf(-2, {
    status: 'rejected',
    statusLabel: 'Abgelehnt',
    remarks: 'Bitte die Stunden am Freitag prüfen.',
  }),
  weekOf(-1, { ...closed, status: 'submitted', statusLabel: 'Eingereicht' }),
  weekOf(0),
  weekOf(1, { status: 'new', statusLabel: 'Neu' }),
];

/**
 * Seven days from Monday on, with three empty lines on weekdays and two at the weekend. Days
 * passed in more replace the whole list.
 */
export const reportOf = (weeksFromNow = 0, more: Partial<OpenedReport> = {}): OpenedReport => ({
  requestId: String(100 + weeksFromNow),
  title: 'Ausbildungsnachweis',
  number: '20',
  section: 'Netze',
  remarks: '',
  totalHours: '0',
  external: false,
  days: Array.from({ length: 7 }, (_, at) => ({
    date: dayOfWeek(at, weeksFromNow),
    label: '',
    lines: at < 5 ? ['', '', ''] : ['', ''],
    hours: '0',
    maxLineLength: 90,
  })),
  canSubmit: true,
  numberHint: null,
  ...more,
});

/** The week as the platform keeps it. */
export const changed = (report: BerichtsheftReport, { days, ...fields }: ReportChanges): BerichtsheftReport => ({
  ...report,
  ...fields,
  days: report.days.map((day) => ({ ...day, ...days?.find(({ date }) => date === day.date) })),
});

export const noSources: ReportFillSources = { available: false, days: [], previousNumber: null };

/** The class has done the same on these days. */
export const sourcesFor = (dates: readonly string[], lines = ['Subnetze berechnet', 'Laborübung']) => ({
  available: true,
  previousNumber: '19',
  days: dates.map((date) => ({ date, status: 'found', lines, moduleCode: null, moduleName: 'Netze' }) as const),
});

/** The top bar, in which the screen puts its place and its actions. */
function Bar({ children }: { readonly children: ReactNode }) {
  // Held as state and not as refs: the elements exist only once the bar is mounted, and setting
  // them draws again, so that the context passes them on. Until then both are null.
  const [location, setLocation] = useState<HTMLElement | null>(null);
  const [actions, setActions] = useState<HTMLElement | null>(null);
  // Keeps the same object until an element changes, so that readers of the context are not drawn
  // again for nothing.
  const slots = useMemo(() => ({ location, actions }), [location, actions]);
  return (
    <div style={{ display: 'grid', gridTemplate: 'auto minmax(0, 1fr) / minmax(0, 1fr)', height: '100vh' }}>
      <div style={{ display: 'flex', justifyContent: 'space-between' }}>
        <div ref={setLocation} />
        <div ref={setActions} />
      </div>
      <TopBarSlotsContext value={slots}>{children}</TopBarSlotsContext>
    </div>
  );
}

interface World {
  readonly weeks?: readonly BerichtsheftEntry[];
  /**
   * Answers for whichever week is opened, as long as nothing was saved under that id.
   */
  readonly report?: OpenedReport;
  readonly schedule?: ClassSchedule | null;
  readonly openRequest?: OpenRequests['berichtsheft'];
  /**
   * These go over the built-in calls. The mocks that renderReports returns remain its own, so a
   * test that replaces a call has to watch the function it passed.
   */
  readonly api?: Partial<Api>;
}

/**
 * What a test can change after the first drawing. An openRequest left out, or null, falls back to
 * the one given at the start.
 */
interface Shown {
  readonly active?: boolean;
  readonly openRequest?: OpenRequests['berichtsheft'];
}

/** Draws the report book in the signed-in window. The platform keeps what is saved, unless the test plays it. */
export function renderReports({ weeks = someWeeks, report, schedule = null, openRequest = null, api }: World = {}) {
  const registry = new UnsavedWorkRegistry();
  const reports = new Map<string, BerichtsheftReport>();
  // What was saved comes first, then the test's report, then one built from the id: "98" leads to
  // reportOf(-2).
  const reportNamed = (id: string): BerichtsheftReport => reports.get(id) ?? report ?? reportOf(Number(id) - 100);
  const own = {
    getBerichtsheft: vi.fn<Api['getBerichtsheft']>(() => Promise.resolve(ok({ entries: weeks, archive: true }))),
    getBerichtsheftReport: vi.fn<Api['getBerichtsheftReport']>((id) =>
      Promise.resolve(ok({ numberHint: report?.numberHint ?? null, ...reportNamed(id) })),
    ),
    saveBerichtsheftReport: vi.fn<Api['saveBerichtsheftReport']>((id, changes) => {
      // Merged into what is kept by now, so a second save builds on the first.
      reports.set(id, changed(reportNamed(id), changes));
      return Promise.resolve(ok(reportNamed(id)));
    }),
    submitBerichtsheftReport: vi.fn<Api['submitBerichtsheftReport']>((id) => {
      // An id that is not listed is answered with the current week's entry. The list itself is not
      // changed, so reading it again still shows the status from before.
      const entry = weeks.find(({ requestId }) => requestId === id) ?? weekOf(0);
      return Promise.resolve(
        ok({ ...entry, status: 'submitted', statusLabel: 'Eingereicht', actions: { print: true } } as const),
      );
    }),
    getReportFillSources: vi.fn<Api['getReportFillSources']>(() => Promise.resolve(ok(noSources))),
    declineReportLines: vi.fn<Api['declineReportLines']>(() => Promise.resolve(ok(null))),
  };
  const readDays = vi.fn();
  // Only the schedule is there; reading another field of the profile gives undefined.
  const profile = { schedule } as unknown as Profile;
  const view = (shown: Shown = {}) => (
    <UnsavedWorkContext value={registry}>
      <ProfileContext value={profile}>
        <Bar>
          <div className="app-main" style={{ overflow: 'auto' }}>
            <div
              className="view"
              hidden={shown.active === false}
              style={shown.active === false ? {} : { height: '100%' }}
            >
              <BerichtsheftView
                active={shown.active ?? true}
                openRequest={shown.openRequest ?? openRequest}
                onReadDays={readDays}
              />
            </div>
          </div>
        </Bar>
      </ProfileContext>
    </UnsavedWorkContext>
  );
  const inWindow = renderInWindow(view(), { api: { ...own, ...api } });
  return {
    ...inWindow,
    ...own,
    readDays,
    // Asks the registry at the moment of the call, so a test sees the state after its latest step.
    unsaved: () => registry.pending().map(({ status }) => status),
    // Starts the pending saves together and rejects as soon as one of them does.
    saveAll: () => Promise.all(registry.pending().map(({ source }) => source.save())),
    show: (shown: Shown, resumes = 0) => inWindow.show(view(shown), resumes),
  };
}

/** Room for the column of weeks. */
export const wideWindow = (): Promise<void> => page.viewport(1280, 800);

/**
 * Waits for the element to appear, and rejects if none or more than one matches. A string has to
 * be the whole accessible name; a pattern may match part of it.
 */
export const button = (name: string | RegExp) => screen.findByRole('button', { name });
export const textbox = (name: string | RegExp) => screen.findByRole('textbox', { name });
