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
const differ = (one: unknown, other: unknown): boolean => fingerprint(one) !== fingerprint(other);

const clash = (one: ScheduleEntry, other: ScheduleEntry): boolean =>
  one.code === other.code && one.from <= other.to && other.from <= one.to;

/**
 * The plan that a new document gives, with what was corrected in the stored one since its own document was read. Of a
 * plan whose document is not known, everything counts as corrected.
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
  const kept = new Set(existing.entries.map(rowKey));
  const deleted = new Set(earlierExtracted?.entries.map(rowKey).filter((key) => !kept.has(key)));
  const added = extracted.entries.filter(
    (entry) => !deleted.has(rowKey(entry)) && !corrected.some((one) => clash(one, entry)),
  );
  const keeps = (field: 'title' | 'issued' | 'classHours'): boolean =>
    existing[field] !== undefined && (!earlierExtracted || differ(existing[field], earlierExtracted[field]));
  const { title, issued, classHours } = {
    title: keeps('title') ? existing.title : extracted.title,
    issued: keeps('issued') ? existing.issued : extracted.issued,
    classHours: keeps('classHours') ? existing.classHours : extracted.classHours,
  };
  return {
    schedule: {
      ...(title === undefined ? {} : { title }),
      ...(issued === undefined ? {} : { issued }),
      ...(classHours === undefined ? {} : { classHours }),
      entries: [...added, ...corrected].sort(
        (one, other) => one.from.localeCompare(other.from) || one.code.localeCompare(other.code),
      ),
    },
    preserved: corrected.length > 0 || deleted.size > 0 || keeps('title') || keeps('issued') || keeps('classHours'),
  };
}
