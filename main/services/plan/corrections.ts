import { createHash } from 'node:crypto';
import type { ClassSchedule, ScheduleEntry } from '../../../bridge/plan';
import { fieldsOf } from '../values';

export const sha256 = (data: string | Uint8Array): string => createHash('sha256').update(data).digest('hex');

/** The same for the same value, whatever the order of its fields. */
export const fingerprint = (value: unknown): string =>
  sha256(
    JSON.stringify(value ?? null, (_name, part: unknown) => {
      const fields = fieldsOf(part);
      return fields
        ? Object.fromEntries(Object.entries(fields).sort(([one], [other]) => (one < other ? -1 : 1)))
        : part;
    }),
  );

const rowKey = ({ code, from }: ScheduleEntry): string => `${code}\0${from}`;

type Days = Pick<ScheduleEntry, 'from' | 'to'>;
const overlap = (one: Days, other: Days): boolean => one.from <= other.to && other.from <= one.to;
const sameTime = (one: ScheduleEntry, other: ScheduleEntry): boolean =>
  one.code === other.code && one.from === other.from && one.to === other.to;

/**
 * The plan that a new document gives. What it says counts: of the stored plan, class hours and the exam dates of modules
 * at the same time stay where the new one has none, and rows that it knows nothing of and leaves their days. What the
 * stored plan's own document said itself goes with it; of a plan whose document is not known, everything else counts as
 * corrected.
 */
export function preserveCorrections(
  extracted: ClassSchedule,
  existing: ClassSchedule | undefined,
  earlierExtracted: ClassSchedule | undefined,
): { readonly schedule: ClassSchedule; readonly preserved: boolean } {
  if (!existing) return { schedule: extracted, preserved: false };
  // Several rows may have the same code and first day, such as the parts of an exam.
  const before = new Set(earlierExtracted?.entries.map(fingerprint));
  const corrected = existing.entries.filter((entry) => !before.has(fingerprint(entry)));
  // A row that another one of its module has replaced was not deleted.
  const isGone = (entry: ScheduleEntry): boolean =>
    !existing.entries.some((one) => one.code === entry.code && overlap(one, entry));
  const deleted = new Set(earlierExtracted?.entries.filter(isGone).map(rowKey));
  const withExam = (entry: ScheduleEntry): ScheduleEntry => {
    const examIn = (entries: readonly ScheduleEntry[] = []): string | undefined =>
      entries.find((one) => sameTime(one, entry) && one.examDate !== undefined)?.examDate;
    const examDate = examIn(corrected);
    const isSaid = examIn(extracted.entries) !== undefined || examIn(earlierExtracted?.entries) !== undefined;
    return examDate === undefined || isSaid ? entry : { ...entry, examDate };
  };
  const listed = extracted.entries.filter((entry) => !deleted.has(rowKey(entry))).map(withExam);
  const left = corrected.filter((entry) =>
    extracted.entries.every((one) => one.code !== entry.code && !overlap(one, entry)),
  );
  const keepsTitle = existing.title !== undefined && existing.title !== earlierExtracted?.title;
  const keepsHours = existing.classHours !== undefined && !extracted.classHours && !earlierExtracted?.classHours;
  const { issued } = extracted;
  const title = keepsTitle ? existing.title : extracted.title;
  const classHours = keepsHours ? existing.classHours : extracted.classHours;
  return {
    schedule: {
      ...(title === undefined ? {} : { title }),
      ...(issued === undefined ? {} : { issued }),
      ...(classHours === undefined ? {} : { classHours }),
      entries: [...listed, ...left].sort(
        (one, other) => one.from.localeCompare(other.from) || one.code.localeCompare(other.code),
      ),
    },
    preserved:
      left.length > 0 ||
      deleted.size > 0 ||
      listed.some((entry) => !extracted.entries.includes(entry)) ||
      keepsTitle ||
      keepsHours,
  };
}

/** Whether two plans say the same, in whatever order. */
export function samePlan(one: ClassSchedule, other: ClassSchedule): boolean {
  const [first, second] = [one, other].map((plan) =>
    fingerprint({ ...plan, entries: plan.entries.map(fingerprint).sort() }),
  );
  return first === second;
}
