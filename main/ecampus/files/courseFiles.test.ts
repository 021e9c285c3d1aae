import { beforeEach, expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { text } from '../../../dev/servers/life/files';
import type { NewObject } from '../../../dev/servers/life/repository';
import { getCourseFiles, type CourseFileScan } from './courseFiles';

const servers = await serversForTests();

beforeEach(() => {
  const { repository, people } = servers.world;
  for (const { refId } of repository.membershipsOf(people.named('azeidler'))) repository.remove(refId);
  servers.faults.clear();
  servers.arrivals.length = 0;
});

const file = (title: string): NewObject => ({ kind: 'file', title, file: text(title, title) });
const fold = (title: string, ...inside: readonly NewObject[]): NewObject => ({ kind: 'fold', title, inside });

/** What is found when the trainee has just these courses. */
async function scan(...courses: readonly Omit<NewObject, 'members'>[]): Promise<CourseFileScan> {
  const { repository, people } = servers.world;
  for (const course of courses) repository.add({ ...course, members: [people.named('azeidler')] });
  return getCourseFiles(await signedInClient(servers));
}

const where = ({ files }: CourseFileScan): readonly string[] =>
  files.map(({ title, folder }) => [...folder.path, folder, { title }].map((step) => step.title).join('/'));

test('finds each file with its way there, down to the eighth folder', async () => {
  const depth = (number: number): NewObject =>
    fold(`${number}`, file(`${number}.txt`), ...(number < 10 ? [depth(number + 1)] : []));
  const found = await scan(
    { kind: 'crs', title: 'Kurs', inside: [file('Plan.txt'), depth(1)] },
    { kind: 'grp', title: 'Gruppe', inside: [file('Notiz.txt')] },
  );
  const places = where(found);
  expect([places.length, places[0], places.at(-2), places.at(-1)]).toEqual([
    10,
    'Kurs/Plan.txt',
    'Kurs/1/2/3/4/5/6/7/8/8.txt',
    'Gruppe/Notiz.txt',
  ]);
  expect(found).toMatchObject({ folderCount: 10, unreadFolders: [], truncated: false });
  expect(found.files.at(-1)?.folder).toMatchObject({ type: 'grp', path: [] });
});

test('tells what it could not read from what is closed', async () => {
  const closed = { ...fold('Zu', file('Geheim.txt')), locked: true };
  servers.faults.status(/cmd=view/, 500);
  const found = await scan({ kind: 'crs', title: 'Kurs', inside: [closed, file('Plan.txt')] });
  expect(found).toMatchObject({ files: [], unreadFolders: [{ title: 'Kurs', type: 'crs', path: [] }] });
  servers.faults.errorPage(/cmd=view/);
  expect(await getCourseFiles(await signedInClient(servers))).toMatchObject({
    files: [],
    unreadFolders: [],
    closedFolders: [{ title: 'Kurs' }],
  });
});

test('reads two hundred folders and says that there are more', async () => {
  const folders = Array.from({ length: 200 }, (_, number) => fold(`${number}`));
  const found = await scan({ kind: 'crs', title: 'Kurs', inside: folders });
  expect(found).toMatchObject({ folderCount: 200, truncated: true });
  expect(servers.arrivals).toHaveLength(201);
});

test('nobody is told that there are no files when no course is listed', async () => {
  await expect(scan()).rejects.toThrow('zUdirav lists no course or group on the dashboard.');
});
