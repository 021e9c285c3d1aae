import { expect, test } from 'vitest';
import type { ExamRecord } from '../../../bridge/exams';
import type { FolderStep } from '../../../bridge/navigation';
import { AppError } from '../../errors';
import { accountSnapshot } from './accountSnapshot';
import { emptyAccountRecord, type RecentMaterial } from './accountRecord';
import { IncompleteReadError, type CourseFileScan, type ExamsListing, type ScanFolder } from './sourceReadings';
import { SourceSnapshots } from './sourceSnapshots';

const now = Date.parse('2026-03-02T09:00:00Z');
const sources = (): SourceSnapshots => new SourceSnapshots({ now: () => now, onChange: () => undefined });
const mail = (id: string, isRead = false) => ({ id, sender: 'Berg', subject: `Mail ${id}`, isRead });
const exam = (refId: string, rest: Partial<ExamRecord> = {}): ExamRecord => ({
  refId,
  title: `Test ${refId}`,
  folderRefId: '1',
  infoUrl: '',
  status: 'unknown',
  ...rest,
});
const course: FolderStep = { refId: '1', title: 'Netze', type: 'crs' };
const folder = (refId: number, path: readonly FolderStep[] = [course]): ScanFolder => ({
  refId: String(refId),
  title: `Woche ${refId}`,
  type: 'fold',
  path,
});
const scan = (
  files: readonly (readonly [number, ScanFolder])[],
  rest: Partial<CourseFileScan> = {},
): CourseFileScan => ({
  files: files.map(([refId, place]) => ({ refId: String(refId), title: `Blatt ${refId}`, folder: place })),
  unreadFolders: [],
  doubtfulFolders: [],
  truncated: false,
  ...rest,
});

test('an older listing never replaces a newer one', () => {
  const snapshots = sources();
  snapshots.offerInbox({ messages: [mail('1')] }, now);
  snapshots.offerInbox({ messages: [mail('1'), mail('2')], total: 9 }, now - 1);
  expect(snapshots.inboxSnapshot('active')).toMatchObject({ checkedAt: now, data: { unread: 1, total: 1 } });
  snapshots.offerInbox({ messages: [mail('1', true), mail('2')], total: 9 }, now);
  expect(snapshots.inboxSnapshot('active').data).toMatchObject({ unread: 1, total: 9, recentUnread: [{ id: '2' }] });
});

test('a mail that is being marked as read by two calls counts again after both, and never less than that', () => {
  const snapshots = sources();
  snapshots.offerInbox({ messages: [mail('1'), mail('2')] }, now);
  const unread = (): number | undefined => snapshots.inboxSnapshot('active').data?.unread;
  snapshots.mailsRead(['1']);
  snapshots.readingMails(['1']);
  expect([unread(), snapshots.unreadMail('1')]).toEqual([1, undefined]);
  snapshots.readingMails(['1']);
  snapshots.mailsRead(['1']);
  expect(unread()).toBe(1);
  snapshots.mailsRead(['1']);
  expect(unread()).toBe(2);
});

const listing = (exams: readonly ExamRecord[], isFirst = false): ExamsListing => ({
  exams,
  foldersComplete: true,
  isFirst,
});

test('an exam whose page failed stands as it was known before, and hides no other for longer than one reading', () => {
  const snapshots = sources();
  const broken = exam('2', { error: 'Timeout' });
  snapshots.offerExams(listing([exam('1'), broken], true), now);
  expect(snapshots.examsSnapshot('active')).toMatchObject({ problem: 'incomplete', checkedAt: null, data: null });
  snapshots.offerExams(listing([exam('1'), broken]), now);
  expect(snapshots.examsSnapshot('active')).toMatchObject({ problem: null, data: { exams: [exam('1'), broken] } });
  // Its result may be there all the same.
  expect(snapshots.presentIds('exams')).toBeUndefined();
  const passed = exam('2', { status: 'passed', result: { attempts: [{ number: 3, scored: true }] } });
  snapshots.readFinished('exams', listing([exam('1'), passed]));
  snapshots.readFinished('exams', listing([broken, exam('3')]));
  expect(snapshots.examsSnapshot('active')).toMatchObject({ problem: null, data: { exams: [passed, exam('3')] } });
  expect(snapshots.presentIds('exams')).toEqual(new Set(['exam:2:3', 'exam:3:']));
});

test('files of folders that could not be read stay, and of a walk cut short nothing is taken', () => {
  const snapshots = sources();
  const [one, two] = [folder(10), folder(20)];
  const below = folder(11, [course, { refId: '10', title: 'Woche 10', type: 'fold' }]);
  snapshots.offerMaterials(scan([[3, two]], { unreadFolders: [one] }), now);
  expect(snapshots.materialsSnapshot('active')).toMatchObject({ problem: null, data: { files: 1 } });
  // What the other folder holds may still be there.
  expect(snapshots.presentIds('materials')).toBeUndefined();
  snapshots.offerMaterials(
    scan(
      [
        [1, one],
        [2, below],
        [3, two],
      ],
      { folderCount: 4 },
    ),
    now,
  );
  snapshots.offerMaterials(scan([], { truncated: true }), now);
  expect(snapshots.materialsSnapshot('active')).toMatchObject({ problem: 'too-large', data: { files: 3, folders: 4 } });
  snapshots.offerMaterials(scan([[4, two]], { unreadFolders: [one] }), now);
  expect(snapshots.presentIds('materials')).toEqual(new Set(['material:4', 'material:1', 'material:2']));
  expect(snapshots.folderPath('10')?.map(({ title }) => title)).toEqual(['Netze', 'Woche 10']);
});

test.each([
  [new IncompleteReadError('cut short', 'too-large'), 'too-large'],
  [new AppError('offline', 'no network'), 'offline'],
  [new AppError('not-found', 'gone'), 'unknown'],
])('a failed read shows why: %s', (failure, problem) => {
  const snapshots = sources();
  snapshots.readStarted('inbox');
  expect(snapshots.inboxSnapshot('active').checking).toBe(true);
  snapshots.readFailed('inbox', failure);
  expect(snapshots.inboxSnapshot('active')).toMatchObject({ checking: false, attemptedAt: now, problem });
});

test('the account shows its news and recent folders in the words known now', () => {
  const snapshots = sources();
  const day = 24 * 60 * 60 * 1000;
  const recent = (file: number, place: number, firstSeen: number): RecentMaterial => ({
    id: `material:${file}`,
    target: `folder:${place}`,
    firstSeen,
  });
  snapshots.offerExams(listing([exam('5', { moduleCode: 'NET1', moduleName: 'Netze' })]), now);
  snapshots.offerMaterials(
    scan([
      [1, folder(10)],
      [2, folder(10)],
      [3, folder(20)],
    ]),
    now,
  );
  const { attention, recent: folders } = accountSnapshot(
    {
      ...emptyAccountRecord,
      attention: [
        { ...recent(1, 10, now - 2), kind: 'materials' },
        { id: 'exam:5:1', kind: 'exams', target: 'exam:5', firstSeen: now - 1 },
      ],
      folders: { 30: { title: 'Alt', type: 'fold', path: [course] } },
      recentMaterials: [
        recent(1, 10, now - day),
        recent(2, 10, now),
        recent(3, 20, now - 1),
        recent(4, 30, now - 2),
        recent(5, 40, now - 31 * day),
        ...Array.from({ length: 9 }, (_, at) => recent(100 + at, 100 + at, now - 10 - at)),
      ],
    },
    snapshots,
    now,
  );
  expect(attention).toMatchObject([
    { id: 'exam:5:1', exam: 'NET1 · Netze' },
    { id: 'material:1', file: 'Blatt 1', folder: { title: 'Woche 10', path: [{ title: 'Netze' }, {}] } },
  ]);
  expect(folders).toHaveLength(8);
  expect(folders.slice(0, 3)).toMatchObject([
    { target: 'folder:10', folder: 'Woche 10', file: null, files: 2, at: now, state: 'new' },
    { target: 'folder:20', folder: 'Woche 20', file: 'Blatt 3', files: 1, state: 'seen' },
    { target: 'folder:30', folder: 'Alt', file: null },
  ]);
});
