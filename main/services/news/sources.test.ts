import { beforeEach, expect, test, vi } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import type { IliasClient } from '../../ecampus/client';
import { getExams } from '../../ecampus/exams/exams';
import type { ExamsKeeper, KeptExams } from '../../ecampus/exams/knownExams';
import type { SessionLease } from '../../session';
import { learn } from './learn';
import { examsPoll, inboxPoll, materialsPoll } from './sources';

const servers = await serversForTests();
const { people, repository } = servers.world;

let client: IliasClient;
let current: boolean;
let reported: string[];
/** The exams as the last reading left them on this computer. */
let kept: KeptExams | undefined;
const keeper: ExamsKeeper = {
  get: () => Promise.resolve(kept),
  set: (_account, listing) => {
    kept = listing;
    return Promise.resolve(true);
  },
};

beforeEach(async () => {
  kept = undefined;
  client = await signedInClient(servers);
  current = true;
  reported = [];
  servers.faults.clear();
});

const leaseOf = (): SessionLease =>
  ({ client, isCurrent: () => current, account: () => '1' }) as unknown as SessionLease;
const reporter = () => ({
  started: () => void reported.push('started'),
  finished: () => void reported.push('finished'),
  failed: () => void reported.push('failed'),
});

test('a check asks for the inbox once, and for nothing once the sign-in is over', async () => {
  const poll = inboxPoll(leaseOf(), reporter());
  expect((await poll({}))?.filter(({ isKnown }) => !isKnown)).toHaveLength(3);
  servers.arrivals.length = 0;
  await poll({});
  expect(servers.arrivals).toHaveLength(1);
  current = false;
  expect(await poll({})).toBeUndefined();
  current = true;
  servers.world.signIns.endAll();
  await expect(poll({})).rejects.toMatchObject({ code: 'session-expired' });
  expect(await poll({})).toBeUndefined();
  expect(reported.join(' ')).toBe('started finished started finished started failed');
});

test('an exam that cannot be read keeps back no result of the others', async () => {
  const keeper = { get: () => Promise.resolve(undefined), set: () => Promise.resolve(true) };
  const poll = examsPoll(leaseOf(), reporter(), { keeper, recentMs: 0 });
  const found = (await poll({}))?.map(({ id, isUnread }) => [id.split(':').slice(2).join(':'), isUnread]);
  expect(found).toEqual([
    ['1:failed:ungenügend', undefined],
    ['2:passed:gut', undefined],
    ['0', true],
  ]);
});

test('an old result is no news where first its folder did not open, and then its own page', async () => {
  const members = [people.named('azeidler')];
  const other = repository.add({ kind: 'crs', title: 'Prüfungen FISI 24-A', members });
  const folder = repository.titled('Prüfungen FISI 25-A').refId;
  const exam = repository.inside(folder).find(({ title }) => title.includes('LF09'))?.refId ?? '';
  const told: string[] = [];
  let known: ReadonlySet<string> | undefined;
  for (const trouble of [folder, exam, '']) {
    if (trouble !== '') servers.faults.errorPage(`ref_id=${trouble}`);
    const { news, seen } = learn(
      (await examsPoll(leaseOf(), reporter(), { keeper, recentMs: 0 })({})) ?? [],
      known ?? 'first-run',
    );
    told.push(...news.map(({ id }) => id));
    known = seen;
  }
  repository.remove(other.refId);
  expect([told, [...(known ?? [])].some((id) => id.startsWith(`exam:${exam}:2`))]).toEqual([[], true]);
});

test('an old result is no news where the first check met trouble in place of its page alone', async () => {
  await getExams(client, { keeper });
  const poll = examsPoll(leaseOf(), reporter(), { keeper, recentMs: -1 });
  servers.faults.errorPage('cmdClass=iltestevaluationgui');
  const { seen } = learn((await poll({})) ?? [], 'first-run');
  expect(learn((await poll({})) ?? [], seen).news).toEqual([]);
});

test('a result that had no place in the full list before is no news', async () => {
  const look = async () => {
    client = await signedInClient(servers);
    const found = await examsPoll(leaseOf(), reporter(), { keeper, recentMs: 0 })({});
    return found?.filter(({ isUnread }) => !isUnread).map(({ isKnown }) => isKnown);
  };
  expect(await look()).toEqual([false, false]);
  if (kept) kept = { ...kept, exams: kept.exams.filter(({ status }) => status !== 'failed') };
  expect(await look()).toEqual([false, false]);

  const folder = repository.titled('Prüfungen FISI 25-A').refId;
  const old = Array.from({ length: 60 }, (_, at) =>
    repository.add({ kind: 'tst', title: `AE${at} - Prüfung am 05.03.2024 - Alt`, locked: true }, folder),
  );
  if (kept) kept = { ...kept, exams: kept.exams.filter(({ status }) => status !== 'failed') };
  const full = await look();
  for (const { refId } of old) repository.remove(refId);
  expect(full).toEqual([true, false]);
});

const capabilityWith = (knowsEarlier: boolean) => ({
  knowsEarlier: () => Promise.resolve(knowsEarlier),
  tooLarge: () => Promise.resolve(false),
  foundTooLarge: vi.fn(),
  foundAvailable: vi.fn(),
});

test('courses that are too large are looked through only when the trainee asks', async () => {
  const capability = capabilityWith(true);
  const poll = materialsPoll(leaseOf(), reporter(), capability);
  const inside = Array.from({ length: 200 }, (_, at) => ({ kind: 'fold', title: `Tag ${at}` }) as const);
  const [course] = repository.membershipsOf(people.named('azeidler'));
  const archive = repository.add({ kind: 'fold', title: 'Archiv', inside }, course?.refId);
  await expect(poll({})).rejects.toMatchObject({ problem: 'too-large' });
  expect(capability.foundTooLarge).toHaveBeenCalledWith(200);
  repository.remove(archive.refId);
  expect(await poll({})).toBeUndefined();
  expect(await poll({ retry: true })).not.toHaveLength(0);
  expect(capability.foundAvailable).toHaveBeenCalledOnce();
  expect(await poll({})).not.toHaveLength(0);
});

test.each([
  ['that was used before, the second walk does without it', true],
  ['that is new, its old files would be news later: a whole walk comes first', false],
])('a folder that cannot be read, on a computer %s', async (_, knowsEarlier) => {
  const poll = materialsPoll(leaseOf(), reporter(), capabilityWith(knowsEarlier));
  const [course] = repository.membershipsOf(people.named('azeidler'));
  const broken = `ref_id=${course?.refId ?? ''}`;
  const missing = 'zUdirav did not show every folder (1 could not be read).';
  servers.faults.status(broken, 503, 99);
  await expect(poll({})).rejects.toThrow(missing);
  const second = poll({});
  if (knowsEarlier) expect(await second).not.toHaveLength(0);
  else await expect(second).rejects.toThrow(missing);
  servers.faults.clear();
  const all = await poll({});
  servers.faults.status(broken, 503, 99);
  expect((await poll({}))?.length).toBeLessThan(all?.length ?? 0);
});
