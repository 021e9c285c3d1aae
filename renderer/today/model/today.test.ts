/*
 * Exercises the models behind Today with small hand-made inputs: the digest of new things, the
 * inbox state, the week calendar, the greeting and the notice excerpt. Times are fixed, and the
 * calendar cases are chosen around the borders between days, weeks and Berlin time. Expected lists
 * are compared in full, so they also prove what is left out.
 */
import { expect, test } from 'vitest';
import type { ClassSchedule, ScheduleEntry } from '../../../bridge/plan';
import type { AttentionEntry, InboxData, SourceSnapshot } from '../../../bridge/workspace';
import { examOf } from '../../exams/testing/exams';
import { newDigest } from './digest';
import { greetingName } from './greetingName';
import { inboxPane } from './inboxPane';
import { noticeExcerpt } from './noticeExcerpt';
import { buildWeekCalendar } from './weekCalendar';

const folder = (refId: string, title: string) => ({
  refId,
  title,
  path: [
    { refId: '1', title: 'FISI 25-A', type: 'grp' as const },
    { refId, title, type: 'fold' as const },
  ],
});

test('new files stand together by folder, after results and notices', () => {
  // With `named` false the entry carries no folder, as when its title isn't known.
  const file = (id: string, refId: string, firstSeen: number, named = true): AttentionEntry => ({
    kind: 'materials',
    id,
    target: `folder:${refId}`,
    firstSeen,
    ...(named && { folder: folder(refId, `Ordner ${refId}`) }),
  });
  // The order is deliberately mixed. Mail has no row of its own in the digest, and folder 7 learns
  // its title only from its second file.
  const attention: readonly AttentionEntry[] = [
    { kind: 'mail', id: 'm', target: 'mail:1', firstSeen: 99 },
    file('a', '7', 9, false),
    file('b', '8', 8),
    file('c', '7', 7),
    file('d', '8', 20),
    { kind: 'exams', id: 'r1', target: 'exam:1', firstSeen: 1, exam: 'Netze · bestanden' },
    { kind: 'exams', id: 'r2', target: 'exam:2', firstSeen: 2, exam: ' · ' },
    { kind: 'notices', id: 'n1', target: 'class:70', firstSeen: 3 },
    { kind: 'notices', id: 'n2', target: 'class:70', firstSeen: 2 },
  ];
  // With the default limit of 4, the two results, one notice row and folder 8 fill the list.
  // Folder 8 precedes folder 7 because its newest file is from 20, against 9. The label " · " has
  // nothing before its separator and is kept whole.
  const { rows, hidden, hiddenSection } = newDigest(attention);
  expect(rows).toMatchObject([
    { key: 'r2', name: ' · ' },
    { key: 'r1', name: 'Netze' },
    { key: 'n1' },
    { key: 'folder:8', files: 2, firstSeen: 20, title: 'Ordner 8', parents: ['FISI 25-A'] },
  ]);
  // Five rows less the limit of four leaves one hidden, and that one is a folder, so it points to
  // the courses.
  expect([hidden, hiddenSection]).toEqual([1, 'courses']);
  expect(newDigest(attention, 5).rows[4]).toMatchObject({ files: 2, title: 'Ordner 7' });
});

test('the inbox waits for a sign-in, and says when it can’t be reached only after it has tried', () => {
  const inbox: SourceSnapshot<InboxData> = {
    mode: 'active',
    checking: false,
    checkedAt: null,
    attemptedAt: 1,
    problem: null,
    data: null,
  };
  // Each case changes only the named fields of a snapshot that was tried once and holds no data.
  const kindOf = (more: Partial<SourceSnapshot<InboxData>>) => inboxPane({ ...inbox, ...more }, 0).kind;
  expect([
    kindOf({ problem: 'session-expired' }),
    kindOf({ problem: 'offline' }),
    kindOf({ problem: 'offline', checking: true }),
    kindOf({ mode: 'paused' }),
    kindOf({ mode: 'off' }),
  ]).toEqual(['loading', 'unavailable', 'loading', 'waiting', 'portable']);
  const data = { unread: 5, total: 9, recentUnread: [] };
  const minute = 60_000;
  // Data is present here, so the state is ready and its age is what counts.
  expect(inboxPane({ ...inbox, checkedAt: 0, data }, 16 * minute)).toMatchObject({ stale: true, portable: false });
});

const entry = (more: Partial<ScheduleEntry>): ScheduleEntry => ({
  from: '2026-03-02',
  to: '2026-03-06',
  code: 'X_NET2',
  title: 'Netze',
  kind: 'module',
  ...more,
});

test('the week holds plan, exams and reports, each on its days and in the order of the clock', () => {
  // The vacation runs past the end of the week and over its weekend, and the AP1 exam lies wholly
  // on that weekend; only the second may show on Saturday and Sunday.
  const schedule: ClassSchedule = {
    entries: [
      entry({ to: '2026-03-04', examDate: '2026-03-04' }),
      entry({ kind: 'vacation', from: '2026-03-05', to: '2026-03-09', code: 'U', title: 'Urlaub' }),
      entry({ kind: 'exam', from: '2026-03-07', to: '2026-03-08', code: 'AP1', title: 'AP1' }),
    ],
  };
  // Exam 5 has its own times on its day, 6 is over and falls away, 7 has been open since the 2nd,
  // and 8 was moved to the 12th but stays under its dated day.
  const exams = [
    examOf('5', 'Netze', {
      status: 'open',
      moduleCode: 'NET2',
      info: { start: '2026-03-04T06:30:00Z', end: '2026-03-09T08:00:00Z' },
    }),
    examOf('6', 'Vorbei', { status: 'passed', examDate: '2026-03-03' }),
    examOf('7', 'Lange offen', {
      status: 'open',
      examDate: '2026-03-05',
      info: { start: '2026-03-01T23:00:00Z', end: '2026-03-31T21:59:00Z' },
    }),
    examOf('8', 'Verschoben', {
      status: 'upcoming',
      examDate: '2026-03-06',
      info: { start: '2026-03-12T08:00:00Z', end: '2026-03-12T10:00:00Z' },
    }),
  ];
  // Both reports are due on the same day, yet only the rejected one is expected in the week.
  const week = (status: 'rejected' | 'submitted', id: string) => ({ requestId: id, status, dueDate: '2026-03-06' });
  const berichtsheft = { readAt: 1, reports: [week('rejected', '1'), week('submitted', '2')] };
  // A Sunday evening belongs to the week that began six days before.
  const now = Date.parse('2026-03-08T20:00:00Z');
  const { start, days } = buildWeekCalendar({ now, schedule, exams, berichtsheft });
  expect(start).toBe('2026-03-02');
  // The day suffix is cut from the ids. On Wednesday the exam at 07:30 comes before the class, and
  // the module's planned exam adds no second entry beside it.
  expect(days.map(({ events }) => events.map(({ id }) => id.replace(/:2026.*/, '')).join(' '))).toEqual([
    'class:X_NET2',
    'class:X_NET2',
    'exam:5 class:X_NET2',
    'break:U exam:7',
    'break:U exam:8 report:1',
    'ihk:AP1',
    'ihk:AP1',
  ]);
  // March is winter time, so 06:30 UTC is 07:30 in Berlin.
  expect(days[2]?.events[0]).toMatchObject({ startTime: '07:30', endTime: '09:00' });
  expect(days[3]?.events.find(({ id }) => id === 'exam:7')).not.toHaveProperty('startTime');
  expect(days[4]?.events.find(({ id }) => id === 'exam:8')).not.toHaveProperty('startTime');
  expect(days.map(({ today }) => today).lastIndexOf(true)).toBe(6);
});

test('the greeting takes only what is a name', () => {
  // As the greeting requires, `name` equals `displayName` when one was chosen; otherwise it falls
  // back to the login-like name.
  const names = (displayName: string | null, eCampusName = 'azeidler') => ({
    avatarId: '1',
    eCampusName,
    displayName,
    name: displayName ?? eCampusName,
  });
  const self = { id: '1', name: 'Zoë Müller', login: 'zm', hasPublicName: true, groups: [], isSelf: true };
  // "4mira" begins with a digit and gives way to the known first name. "azeidler" is a single word
  // and might be a login, so it yields null, and the "A." of "A. Zeidler" fails because of its
  // dot.
  expect([
    greetingName(names('  Jean-Luc P.'), [self], 'Luc'),
    greetingName(names('4mira'), [self], 'Amira'),
    greetingName(names(null), [self], null),
    greetingName(names(null), [], null),
    greetingName(names(null, 'Amira Z.'), [], null),
    greetingName(names(null, 'A. Zeidler'), [], null),
  ]).toEqual(['Jean-Luc', 'Amira', 'Zoë', null, 'Amira', null]);
});

test('the excerpt is the first line with words in it', () => {
  // The first announcement holds only blanks, so the second one supplies the line, with its
  // entities decoded and its spaces collapsed.
  expect(noticeExcerpt(['<p> <b></b></p>', '<div><br></div><p>Raum&nbsp;2 &lt;  <i>neu</i></p><p>Mehr</p>'])).toBe(
    'Raum 2 < neu',
  );
  expect(noticeExcerpt(['<hr>'])).toBeUndefined();
});
