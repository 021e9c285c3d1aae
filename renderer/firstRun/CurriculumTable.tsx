import type { ClassSchedule, ScheduleEntry } from '../../bridge/plan';
import { appLanguage, currentLocale, useTexts } from '../kit/texts/texts';
import { planDate } from '../workspace/plan/events';
import styles from './CurriculumTable.module.css';

interface CurriculumTableProps {
  readonly schedule: ClassSchedule;
  readonly label: string;
  /** Rows that differ from this plan are marked. */
  readonly comparison?: ClassSchedule | undefined;
  /** That plan takes the place of this one: what it has no more is marked as dropped. */
  readonly isReplaced?: boolean;
  /** The document's words in which something was unclear. */
  readonly uncertain?: ReadonlySet<string>;
}

const nothing: ReadonlySet<string> = new Set();

/** Everything that a row says. Several may have the same code and first day. */
const wordsOf = ({ from, to, code, title, days, examDate, kind }: ScheduleEntry): string =>
  JSON.stringify([from, to, code, title, days, examDate, kind]);

/** Whether the plan still has the module, holiday or exam at that time, be it a few days earlier or later. */
const stillHas = ({ entries }: ClassSchedule, { code, from, to }: ScheduleEntry): boolean =>
  entries.some((entry) => entry.code === code && entry.from <= to && from <= entry.to);

/** A course plan, row by row, with what one should look at. */
export function CurriculumTable(props: CurriculumTableProps) {
  const { schedule, label, comparison, isReplaced = false, uncertain = nothing } = props;
  const t = useTexts();
  const language = appLanguage(currentLocale());
  const known = comparison && new Set(comparison.entries.map(wordsOf));
  const markOf = (entry: ScheduleEntry) => {
    if (uncertain.has(entry.code)) return 'uncertain';
    if (comparison && isReplaced && !stillHas(comparison, entry)) return 'dropped';
    if (known && !known.has(wordsOf(entry))) return 'changed';
    return entry.kind === 'exam' ? 'exam' : undefined;
  };
  const dateOf = (day: string | undefined) =>
    day === undefined ? '—' : <time dateTime={day}>{planDate(day, language)}</time>;
  return (
    <div className={styles.region} role="region" aria-label={label} tabIndex={0}>
      <table>
        <caption>{label}</caption>
        <thead>
          <tr>
            <th scope="col">{t('firstRun.table.from')}</th>
            <th scope="col">{t('firstRun.table.to')}</th>
            <th scope="col">{t('firstRun.table.code')}</th>
            <th scope="col">{t('firstRun.table.module')}</th>
            <th scope="col">{t('firstRun.table.days')}</th>
            <th scope="col">{t('firstRun.table.exam')}</th>
          </tr>
        </thead>
        <tbody>
          {schedule.entries.map((entry, at) => {
            const mark = markOf(entry);
            return (
              <tr key={at} data-mark={mark}>
                <td>{dateOf(entry.from)}</td>
                <td>{dateOf(entry.to)}</td>
                <td>{entry.code}</td>
                <th scope="row">
                  {entry.title}
                  {mark === 'uncertain' && <span>{t('firstRun.uncertainEntry')}</span>}
                  {mark === 'changed' && <span>{t('firstRun.changedEntry')}</span>}
                  {mark === 'dropped' && <span>{t('firstRun.droppedEntry')}</span>}
                </th>
                <td>{entry.days ?? '—'}</td>
                <td>{dateOf(entry.examDate ?? (entry.kind === 'exam' ? entry.from : undefined))}</td>
              </tr>
            );
          })}
        </tbody>
      </table>
    </div>
  );
}
