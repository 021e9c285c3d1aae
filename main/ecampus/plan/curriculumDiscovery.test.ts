/*
 * Runs curriculum searches against test servers and checks what is found, what is remembered and
 * which requests are sent. The servers and their repository are shared by all tests, so whatever a
 * test adds is removed in a finally block, while faults and the request log are reset before each
 * test. Each test gets its own discovery on a newly signed-in client; within a test, results of
 * earlier calls carry over to later ones, so the order of calls matters.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import type { FetchedFile } from '../files/fetchFile';
import { CurriculumDiscovery } from './curriculumDiscovery';

const servers = await serversForTests();
const { people, platform, repository } = servers.world;
const group = repository.titled('FISI 25-A');
const { signal } = new AbortController();

let discovery: CurriculumDiscovery;
beforeEach(async () => {
  vi.useRealTimers();
  servers.faults.clear();
  platform.view = 'list';
  discovery = new CurriculumDiscovery(await signedInClient(servers));
  // Emptied last, so that nothing sent during the sign-in is counted among a test's requests.
  servers.arrivals.length = 0;
});

test.each(['list', 'tiles'] as const)('the plan of a class is found in a platform shown as %s', async (view) => {
  platform.view = view;
  const { courses, scope } = await discovery.discover(signal);
  expect(scope).toBe('courses');
  expect(courses).toContainEqual(expect.objectContaining({ id: group.refId, title: 'FISI 25-A' }));
  const found = await discovery.discover(signal, group.refId);
  expect(found).toMatchObject({
    scope: 'focused',
    issues: [],
    candidates: [{ title: 'Kursablaufplan', hints: ['name'] }],
  });
  expect(found.candidates[0]?.path).toEqual(['FISI 25-A', 'Organisation']);

  // Going back and forth asks for nothing again.
  const asked = servers.arrivals.length;
  expect(await discovery.discover(signal, group.refId)).toEqual(found);
  const id = found.candidates[0]?.id ?? '';
  expect(discovery.candidate(group.refId, id)).toEqual(found.candidates[0]);
  expect(discovery.candidate('12', id)).toBeUndefined();
  expect(servers.arrivals).toHaveLength(asked);
  // Only Date is faked, so timers go on running while the clock stands five minutes ahead. By then
  // the remembered candidate has lapsed: looking it up gives undefined, and the next search asks
  // the platform again.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5 * 60_000 });
  expect(discovery.candidate(group.refId, id)).toBeUndefined();
  await discovery.discover(signal, group.refId);
  expect(servers.arrivals.length).toBeGreaterThan(asked);
});

test('whoever tries again gets what could not be read before, and nothing else is asked for', async () => {
  const folder = repository.inside(group.refId).find(({ title }) => title === 'Organisation')?.refId ?? '';
  servers.faults.status(`ref_id=${folder}`, 500);
  expect(await discovery.discover(signal, group.refId)).toMatchObject({ issues: ['unavailable'], candidates: [] });
  servers.arrivals.length = 0;
  expect(await discovery.discover(signal, group.refId)).toMatchObject({ issues: [], candidates: [{}] });
  // The group's own page was read without trouble the first time and is remembered, so just the
  // folder that failed is requested.
  expect(servers.arrivals.map(({ url }) => url)).toEqual([expect.stringContaining(folder)]);
});

test('whoever belongs to no course yet is asked for anew each time', async () => {
  const newcomer = people.named('azeidler');
  const memberships = vi.spyOn(repository, 'membershipsOf').mockReturnValue([]);
  const favourites = vi.spyOn(repository, 'favouritesOf').mockReturnValue([]);
  // An empty course list must not be remembered: the same discovery is asked again below and has
  // to see the memberships that return with the restored mocks.
  expect(await discovery.discover(signal)).toMatchObject({ courses: [] });
  memberships.mockRestore();
  favourites.mockRestore();
  const { courses } = await discovery.discover(signal);
  expect(courses).toHaveLength(repository.membershipsOf(newcomer).length);
});

test('a folder among the favourites is no course, and the class is offered however many there are', async () => {
  const members = [people.named('azeidler')];
  // 30 modules and the group make at least 31 entries for 30 places. Above that limit groups are
  // sorted before courses, so the class comes first, the list is cut to 30 and the issue "limit"
  // is reported.
  const added = Array.from({ length: 30 }, (_, at) => repository.add({ kind: 'crs', title: `Modul ${at}`, members }));
  const plans = repository.add(
    { kind: 'fold', title: 'Pläne', favouriteOf: ['azeidler'], inside: [{ kind: 'file', title: 'Stundenplan' }] },
    group.refId,
  );
  try {
    const { courses, issues } = await discovery.discover(signal);
    expect({ first: courses[0]?.title, count: courses.length, issues }).toEqual({
      first: 'FISI 25-A',
      count: 30,
      issues: ['limit'],
    });
    expect(courses.map(({ id }) => id)).not.toContain(plans.refId);
    const { candidates } = await discovery.discover(signal, group.refId, true);
    expect(candidates.map(({ title }) => title)).toContain('Stundenplan');
    await expect(discovery.discover(signal, courses.length ? added[29]?.refId : '')).rejects.toMatchObject({
      code: 'forbidden',
    });
  } finally {
    for (const { refId } of [...added, plans]) repository.remove(refId);
  }
});

test('a course can be chosen whatever its title has between the words', async () => {
  const members = [people.named('azeidler')];
  // Each control character becomes a space before runs of spaces shrink to one. U+0085 depends on
  // that step, because \s in a JavaScript pattern does not match it.
  const { refId } = repository.add({ kind: 'crs', title: 'Netze\t und\nDienste\u0085 2', members });
  try {
    const { courses } = await discovery.discover(signal);
    // Anything else than plain words could neither be saved nor read back.
    expect(courses.find(({ id }) => id === refId)?.title).toBe('Netze und Dienste 2');
  } finally {
    repository.remove(refId);
  }
});

test('a search ends with its sign-in, and takes no course that is none', async () => {
  const ending = new AbortController();
  const held = servers.faults.hold(`ref_id=${group.refId}`);
  const searching = discovery.discover(ending.signal, group.refId);
  await held.arrived;
  const over = new Error('The sign-in is over.');
  // The abort waits until the request has reached the server and is held there, so the search is
  // surely under way; it must reject with the very error given as the reason.
  ending.abort(over);
  await expect(searching).rejects.toBe(over);
  held.release();
  expect(await discovery.discover(signal, group.refId)).toMatchObject({ candidates: [{}] });
  // Thirteen digits are one more than the id of a searchable course may have.
  await expect(discovery.discover(signal, '1'.repeat(13))).rejects.toThrow('Invalid course.');
});

test('two documents are fetched at once, each once, and only proposed ones', async () => {
  const more = ['Stundenplan A', 'Stundenplan B'].map((title) => repository.add({ kind: 'file', title }, group.refId));
  try {
    const { candidates } = await discovery.discover(signal, group.refId, true);
    const [first = '', second = '', third = ''] = candidates.map(({ id }) => id);
    const file: FetchedFile = { kind: 'file', data: new Uint8Array(1), contentType: '' };
    const arrive: (() => void)[] = [];
    // Downloads stay open until the test resolves them, which keeps two under way while a third is
    // refused.
    const download = vi.fn(() => new Promise<FetchedFile>((resolve) => arrive.push(() => resolve(file))));
    const select = (id: string) => discovery.selectedPdf(group.refId, id, download);
    // The first document is selected twice while its download runs; both calls share it, so three
    // selections lead to two downloads.
    const both = [select(first), select(second), select(first)];
    await expect(select(third)).rejects.toThrow('Two selected documents are already being prepared.');
    for (const one of arrive) one();
    expect(await Promise.all(both)).toEqual([file, file, file]);
    expect(download).toHaveBeenCalledTimes(2);
    // A failed download is not kept: selecting the same document again starts a new one.
    download.mockRejectedValueOnce(new Error('Broken off.')).mockResolvedValueOnce(file);
    await expect(select(third)).rejects.toThrow('Broken off.');
    expect(await select(third)).toBe(file);
    await expect(select('12')).rejects.toThrow('No advertised download for this course.');
  } finally {
    for (const { refId } of more) repository.remove(refId);
  }
});
