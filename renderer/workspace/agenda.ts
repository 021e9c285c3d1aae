import type { ExamRecord } from '../../bridge/exams';
import { parseTarget } from '../../bridge/navigation';
import type { ClassSchedule } from '../../bridge/plan';
import type { BerichtsheftSummary, SummaryReport } from '../../bridge/workspace';
import { readToday } from '../kit/texts/freshness';
import type { UnsavedReport } from '../unsaved/useUnsavedReport';
import { compareTimes, liveStatus, startOf, startOfDay, timeOf } from './examTimes';
import { berlinClock, dayNumber, dayOfNumber } from './plan/days';
import { ihkExams } from './plan/events';
import { examDay, planExams, type PlanExam } from './plan/planExams';

/** How loud an item is. */
export type AgendaTone = 'now' | 'soon' | 'plain' | 'danger';

/** What an item says of its exam. */
export type AgendaExam = Pick<ExamRecord, 'refId' | 'title' | 'moduleCode' | 'moduleName' | 'examDate' | 'info'>;

/** Something that comes next or is late. Days are "YYYY-MM-DD"; the key is unique within the agenda. */
export type AgendaItem = { readonly key: string } & (
  | { readonly kind: 'unsaved'; readonly label?: string | undefined; readonly changes?: number | undefined }
  | {
      readonly kind: 'exam';
      readonly exam: AgendaExam;
      readonly running: boolean;
      readonly day: string;
      /** No start time is known. */
      readonly dateOnly: boolean;
      readonly detailsUnknown: boolean;
      /** The course plan's day, where it is another one. */
      readonly planDate?: string | undefined;
      readonly tone: AgendaTone;
    }
  | {
      readonly kind: 'planExam';
      readonly day: string;
      readonly code: string;
      readonly title: string;
      readonly tone: AgendaTone;
    }
  | {
      readonly kind: 'ihkExam';
      readonly day: string;
      readonly to: string;
      readonly title: string;
      readonly tone: AgendaTone;
    }
  | {
      readonly kind: 'report';
      readonly state: 'overdue' | 'due';
      readonly report: SummaryReport;
      readonly day: string;
      readonly moreOverdue: number;
      /** The list was not read today. */
      readonly stale: boolean;
      readonly readAt: number;
      readonly tone: AgendaTone;
    }
  | { readonly kind: 'reportUnknown' }
);
export type AgendaItemOf<Kind extends AgendaItem['kind']> = Extract<AgendaItem, { readonly kind: Kind }>;

interface Known {
  readonly now: number;
  readonly schedule: ClassSchedule | null | undefined;
  readonly exams: readonly ExamRecord[];
  readonly berichtsheft: BerichtsheftSummary | null | undefined;
  /** The account's memory is there, so that a missing Berichtsheft was never read. */
  readonly accountKnown: boolean;
  readonly unsaved: UnsavedReport | null;
}

const horizon = 14;
const mostItems = 4;
const dayMs = 86_400_000;
const openStates: ReadonlySet<SummaryReport['status']> = new Set(['new', 'in_progress', 'rejected']);

/** The weeks that are still to be handed in, with the day by which. */
export const openReports = (summary: BerichtsheftSummary | null | undefined) =>
  (summary?.reports ?? []).flatMap((report) =>
    openStates.has(report.status) && report.dueDate !== undefined ? [{ report, day: report.dueDate }] : [],
  );

/** An item with the moment by which it is sorted. */
interface Dated {
  readonly at: number;
  readonly day: string;
  readonly item: AgendaItem;
}

const toneOf = (day: string, today: string): AgendaTone => (dayNumber(day) - dayNumber(today) <= 1 ? 'soon' : 'plain');

function fromPlan(schedule: ClassSchedule, planned: readonly PlanExam[], today: string): readonly Dated[] {
  const modules = planned.flatMap(({ date, code, module, listed }): readonly Dated[] => {
    if (listed || date < today) return [];
    const key = `plan:${module.code}:${date}`;
    const item: AgendaItem = { kind: 'planExam', key, day: date, code, title: module.title, tone: toneOf(date, today) };
    return [{ at: startOfDay(date) ?? 0, day: date, item }];
  });
  const ihk = ihkExams(schedule).flatMap(({ date, to, entry }): readonly Dated[] => {
    if (to < today) return [];
    const day = date < today ? today : date;
    const key = `ihk:${entry.code}:${date}`;
    const item: AgendaItem = { kind: 'ihkExam', key, day, to, title: entry.title, tone: toneOf(day, today) };
    return [{ at: startOfDay(day) ?? 0, day, item }];
  });
  return [...modules, ...ihk];
}

/** Where the plan names another day than the platform, that day by the exam's ref id. */
const otherDates = (planned: readonly PlanExam[]): ReadonlyMap<string, string> =>
  new Map(planned.flatMap(({ listed, date }) => (listed && examDay(listed) !== date ? [[listed.refId, date]] : [])));

function fromExams(
  known: Known,
  planned: readonly PlanExam[],
  today: string,
): { readonly running: readonly AgendaItem[]; readonly dated: readonly Dated[] } {
  const dates = otherDates(planned);
  const running: AgendaItemOf<'exam'>[] = [];
  const dated: Dated[] = [];
  for (const exam of known.exams) {
    const status = liveStatus(exam, known.now);
    const shared = { kind: 'exam', key: `exam:${exam.refId}`, exam, planDate: dates.get(exam.refId) } as const;
    if (status === 'open') {
      if (exam.result?.attempts.length && exam.info?.player !== 'resume') continue;
      running.push({ ...shared, running: true, day: today, dateOnly: false, detailsUnknown: false, tone: 'now' });
      continue;
    }
    const day = examDay(exam);
    const detailsUnknown = status === 'unknown';
    const comes = status === 'upcoming' || (detailsUnknown && exam.examDate !== undefined);
    const start = timeOf(exam.info?.start);
    if (!comes || day === undefined || day < today || (start !== undefined && start < known.now)) continue;
    const dateOnly = start === undefined;
    const item: AgendaItem = { ...shared, running: false, day, dateOnly, detailsUnknown, tone: toneOf(day, today) };
    dated.push({ at: startOf(exam) ?? 0, day, item });
  }
  const endOf = ({ exam }: AgendaItemOf<'exam'>) => timeOf(exam.info?.end);
  return { running: running.sort((one, other) => compareTimes(endOf(one), endOf(other))), dated };
}

function fromReports(
  { berichtsheft, now }: Known,
  today: string,
): { readonly overdue: readonly AgendaItem[]; readonly dated: readonly Dated[] } {
  if (!berichtsheft) return { overdue: [], dated: [] };
  const { readAt } = berichtsheft;
  const stale = !readToday(readAt, now);
  const open = openReports(berichtsheft).sort((one, other) => dayNumber(one.day) - dayNumber(other.day));
  const late = open.filter(({ day }) => day < today);
  const shared = ({ report, day }: (typeof open)[number]) =>
    ({ kind: 'report', key: `report:${report.requestId}`, report, day, stale, readAt }) as const;
  const overdue = late.slice(0, 1).map((week): AgendaItem => ({
    ...shared(week),
    state: 'overdue',
    moreOverdue: late.length - 1,
    tone: stale ? 'plain' : 'danger',
  }));
  const dated = open.slice(late.length, late.length + 1).map((week): Dated => {
    const item: AgendaItem = { ...shared(week), state: 'due', moreOverdue: 0, tone: toneOf(week.day, today) };
    // A week may be handed in until its last day ends.
    return { at: (startOfDay(week.day) ?? 0) + dayMs - 1, day: week.day, item };
  });
  return { overdue, dated };
}

/** What comes next: what is unfinished, runs or is late, then the dates of two weeks, or else the first one after them. */
export function buildAgenda(known: Known): readonly AgendaItem[] {
  const today = berlinClock(known.now).date;
  const last = dayOfNumber(dayNumber(today) + horizon);
  const { schedule } = known;
  const planned = schedule ? planExams(schedule, known.exams) : [];
  const exams = fromExams(known, planned, today);
  const reports = fromReports(known, today);
  const dated = [...(schedule ? fromPlan(schedule, planned, today) : []), ...exams.dated, ...reports.dated].sort(
    (one, other) => one.at - other.at,
  );
  const near = dated.filter(({ day }) => day <= last);
  const items: readonly AgendaItem[] = [
    ...(known.unsaved ? [{ kind: 'unsaved', key: 'unsaved', ...known.unsaved } as const] : []),
    ...exams.running,
    ...reports.overdue,
    ...(near.length > 0 ? near : dated.slice(0, 1)).map(({ item }) => item),
    ...(known.accountKnown && !known.berichtsheft ? [{ kind: 'reportUnknown', key: 'report-unknown' } as const] : []),
  ];
  return items.slice(0, mostItems);
}

/** Where an item leads: what it names, or its area; nowhere when only the plan knows of it. */
export function agendaDestination(
  item: AgendaItem,
): { readonly target: string } | { readonly area: 'berichtsheft' } | null {
  switch (item.kind) {
    case 'exam':
      return { target: `exam:${item.exam.refId}` };
    case 'report': {
      const target = `report:${item.report.requestId}`;
      return parseTarget(target) ? { target } : { area: 'berichtsheft' };
    }
    case 'unsaved':
    case 'reportUnknown':
      return { area: 'berichtsheft' };
    default:
      return null;
  }
}
