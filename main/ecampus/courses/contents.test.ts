import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import type { IliasClient } from '../client';
import { withPriority } from '../lanes';
import { fetchRepositoryPage, getContainerContents, getLinkedRepositoryContents } from './contents';
import { fetchDashboardCourses, getCourses } from './dashboard';

const servers = await serversForTests();
let client: IliasClient;

beforeEach(async () => {
  client = await signedInClient(servers);
  servers.faults.clear();
  servers.arrivals.length = 0;
  servers.world.platform.view = 'list';
});
afterEach(() => void vi.useRealTimers());

const refIdOf = (title: string): string => servers.world.repository.titled(title).refId;

test('finds the same courses and materials, whether the platform shows lists or tiles', async () => {
  const read = async (): Promise<unknown[]> => {
    const courses = await getCourses(client);
    const { items, capabilities } = await getContainerContents(client, refIdOf('Netzwerke planen und einrichten'));
    const words = items.map(({ id, type, title, locked }) => [id, type, title, locked]);
    return [courses.map(({ id, title }) => [id, title]), words, capabilities];
  };
  const listed = await read();
  servers.world.platform.view = 'tiles';
  const tiles = await read();
  expect(listed[1]).toContainEqual([refIdOf('Ablaufplan Praxistag'), 'file', 'Ablaufplan Praxistag', undefined]);
  expect(listed[1]).toContainEqual([refIdOf('Musterlösungen'), 'fold', 'Musterlösungen', true]);
  // Tiles show no materials of a meeting.
  const withoutMaterials = (listed[1] as unknown[][]).filter(([, , title]) => title !== 'Ablaufplan Praxistag');
  expect(tiles).toEqual([listed[0], withoutMaterials, { members: true }]);
});

test('tells a folder that is empty from one that is closed and one that is gone', async () => {
  const open = (refId: string): Promise<unknown> => getContainerContents(client, refId);
  expect(await open(refIdOf('Verkabelung und Messtechnik'))).toEqual({ items: [], capabilities: { members: false } });
  await expect(open(refIdOf('Klassen und Objekte'))).rejects.toMatchObject({ code: 'forbidden' });
  await expect(open('999')).rejects.toMatchObject({ code: 'not-found' });
});

test('a course that shows only its info page, since one is not in it, is not an empty one', async () => {
  const refId = refIdOf('Objektorientiert programmieren');
  const info = `/ilias.php?ref_id=${refId}&cmdClass=ilobjcoursegui&cmd=infoScreen&baseClass=ilRepositoryGUI`;
  const link = `https://zudirav.test/goto.php?target=crs_${refId}&client_id=zuz50`;
  const answers = [
    new Response(null, { status: 302, headers: { Location: info } }),
    new Response(`<html><input id="current_perma_link" value="${link}"></html>`),
  ];
  const answer = (): Response => answers.shift() ?? new Response();
  servers.faults.add(`ref_id=${refId}`, { kind: 'answer', answer }, 2);
  await expect(getContainerContents(client, refId)).rejects.toMatchObject({ code: 'forbidden' });
});

test('a course that its trainer has closed, but still shows, is not an empty one', async () => {
  const { platform, repository } = servers.world;
  const course = repository.titled('Betriebssysteme und Dienste');
  platform.closedCourses = 'seen';
  course.locked = true;
  onTestFinished(() => {
    delete platform.closedCourses;
    course.locked = false;
  });
  await expect(getContainerContents(client, course.refId)).rejects.toMatchObject({ code: 'forbidden' });
});

test('lists a course that has moved, but not for readers that want the very object', async () => {
  const [old, moved] = ['41', refIdOf('Betriebssysteme und Dienste')];
  const answer = (): Response =>
    new Response(null, {
      status: 302,
      headers: { Location: `/ilias.php?baseClass=ilRepositoryGUI&ref_id=${moved}&cmd=view` },
    });
  servers.faults.add(`ref_id=${old}`, { kind: 'answer', answer }, 2);
  expect((await getContainerContents(client, old)).items).not.toHaveLength(0);
  await expect(fetchRepositoryPage(client, old)).rejects.toMatchObject({ code: 'forbidden' });
});

test('asks for the dashboard once for all who want it, and gives each a list of its own', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const held = servers.faults.hold('jumpToMemberships');
  const reads = [true, false, true].map((share) =>
    withPriority('background', () => fetchDashboardCourses(client, share)),
  );
  await held.arrived;
  held.release();
  const [first, second] = await Promise.all(reads);
  expect(second).toEqual(first);
  expect(second?.[0]).not.toBe(first?.[0]);
  vi.advanceTimersByTime(90_000);
  await fetchDashboardCourses(client, true);
  expect(servers.arrivals).toHaveLength(1);
  await fetchDashboardCourses(client, false);
  vi.advanceTimersByTime(130_000);
  await fetchDashboardCourses(client, true);
  expect(servers.arrivals).toHaveLength(3);

  servers.faults.status('jumpToMemberships', 500);
  await expect(getCourses(client)).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  expect(await fetchDashboardCourses(client, true)).toEqual(first);
});

test('follows links of the platform only where they merely show something', async () => {
  const refId = refIdOf('VLAN und Routing');
  const good = `https://zudirav.test/goto.php?target=fold_${refId}&client_id=zuz50`;
  expect((await getLinkedRepositoryContents(client, good)).map(({ title }) => title)).toContain('Tag 08');
  servers.arrivals.length = 0;
  for (const link of [
    good.replace('https', 'http'),
    `${good}#top`,
    `${good}&rtoken=1`,
    good.replace('fold_', 'tst_'),
    `https://zudirav.test/ilias.php?baseClass=ilRepositoryGUI&ref_id=${refId}&cmd=delete`,
    `https://zudirav.test/ilias.php?baseClass=ilRepositoryGUI&ref_id=${refId}&cmd=view&cmd=delete`,
    `https://login.test/goto.php?target=fold_${refId}`,
  ])
    await expect(getLinkedRepositoryContents(client, link)).rejects.toMatchObject({ code: 'forbidden' });
  expect(servers.arrivals).toHaveLength(0);
});
