import { once } from 'node:events';
import { cp, mkdtemp, readdir, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { Worker } from 'node:worker_threads';
import type { ClassSchedule } from '../bridge/plan';
import { chooseFile, giveCoursePlan, keepEarlierPlan, planOfClass, setDay } from '../dev/coursePlan';
import { pdfOf } from '../dev/files/pdf';
import { root } from '../dev/runningApp';
import { planPdf } from '../dev/servers/life/plans';
import { addDays, todayInBerlin } from '../main/ecampus/berlin';
import type { ScheduleReply } from '../main/services/plan/reading/reply';
import { expect, signIn, startApp, test, type RunningApp } from './app';
import { keepHome } from './home';

/** What the app's own script for it reads from a PDF. */
async function readPlan(data: Uint8Array, folder = path.join(root, 'out/main')): Promise<ScheduleReply> {
  const worker = new Worker(path.join(folder, 'planWorker.cjs'));
  worker.postMessage(data);
  const [reply] = (await once(worker, 'message')) as unknown as readonly [ScheduleReply];
  await worker.terminate();
  return reply;
}

/** The plan that the window gets; null where there is none. */
const planOf = ({ page }: RunningApp): Promise<ClassSchedule | null> =>
  page.evaluate(async () => {
    const answer = await window.api.getSchedule();
    if (!answer.ok) throw new Error(answer.error);
    return answer.data.plan?.schedule ?? null;
  });

test('a trainee keeps the plan over a restart, for this account only, until the local data are deleted', async () => {
  await using kept = await keepHome();
  const first = await startApp(kept);
  await signIn(first);
  expect(await planOf(first)).toBeNull();
  await giveCoursePlan(first);
  await expect(first.page.locator('.course-chip')).toHaveAttribute(
    'title',
    'FISI 25-A · Fachinformatik Systemintegration 25-A',
  );
  const plan = await planOf(first);
  expect(plan).toMatchObject({ title: 'Fachinformatik Systemintegration 25-A' });
  expect(plan?.entries).toHaveLength(47);
  const mine = {
    from: '2024-01-08',
    to: '2024-01-12',
    code: 'ICH1',
    title: 'Von mir ergänzt',
    kind: 'module',
  } as const;
  const { id } = kept.servers.world.people.named('joezdemir');
  await keepEarlierPlan(first, id, { title: 'Mein Plan', entries: [mine] });
  await first.close();

  const second = await startApp(kept);
  const changeTo = async (login: string) => {
    await second.page.evaluate(() => window.api.signOut());
    await signIn(second, login);
  };
  await signIn(second);
  expect(await planOf(second)).toEqual(plan);
  await changeTo('joezdemir');
  expect(await planOf(second)).toEqual({ title: 'Mein Plan', entries: [mine] });
  await giveCoursePlan(second);
  const newer = await planOf(second);
  expect(newer).toMatchObject({ title: 'Mein Plan', classHours: { start: '08:00' } });
  expect(newer?.entries).toHaveLength(48);
  expect(newer?.entries[0]).toEqual(mine);
  await second.page.evaluate(() => window.api.deleteLocalData());
  const left = await readdir(kept.home, { recursive: true });
  expect(left.filter((file) => /course-setup|schedule\.json/.test(file))).toEqual([]);
  await signIn(second);
  expect(await planOf(second)).toBeNull();
  await second.close();
});

test('whoever had a plan of the class before gets its newer ones as they are, and Today goes by the last', async ({
  running,
}) => {
  const { page, servers } = running;
  const edition = (weeksAgo: number) => planPdf('FISI 25-A', { today: addDays(todayInBerlin(), -7 * weeksAgo) ?? '' });
  const earlier = await readPlan(edition(5).data);
  if (earlier.kind !== 'read') throw new Error(earlier.message);
  await setDay(running, 'class', 9);
  await keepEarlierPlan(running, servers.world.people.named('azeidler').id, earlier.review.schedule);
  await signIn(running);
  const course = await page.evaluate(async () => {
    const state = await window.api.createLocalSetupCourse('FISI 25-A');
    return (state.ok && state.data.course?.id) || '';
  });
  for (const weeksAgo of [2, 0]) {
    const { data, name } = edition(weeksAgo);
    await chooseFile(running, name, data);
    await page.evaluate(async (id) => {
      const preview = await window.api.prepareCurriculum(id, null);
      const plan = preview.ok && (await window.api.confirmCurriculum(preview.data?.token ?? '', true, true));
      if (!plan || !plan.ok) throw new Error(JSON.stringify([preview, plan]));
      window.dispatchEvent(new Event('tovilo:curriculum-changed'));
    }, course);
    const read = await readPlan(data);
    expect((await planOf(running))?.entries).toEqual(read.kind === 'read' && read.review.schedule.entries);
  }
  await expect(page.getByRole('region', { name: 'Heute im Unterricht' })).toContainText(
    'Netzwerke planen und einrichten',
  );
});

test.describe('with a plan', () => {
  let running: RunningApp;
  test.beforeAll(async () => {
    running = await startApp();
    await signIn(running);
    await giveCoursePlan(running);
    // From then on it is known whose plan it is.
    await running.page.evaluate(() => window.api.getDisplayName());
  });
  test.afterAll(() => running.close());

  /** Has the chosen file read for the trainee's course. */
  const prepare = () =>
    running.page.evaluate(async () => {
      const setup = await window.api.getFirstRun();
      return window.api.prepareCurriculum((setup.ok && setup.data.state.course?.id) || '', null);
    });
  const confirm = (token: string, replace: boolean) =>
    running.page.evaluate(([id, approved]) => window.api.confirmCurriculum(id, approved, true), [
      token,
      replace,
    ] as const);

  test('a file that is no plan is refused, and the next one is read', async () => {
    const whole = planOfClass(running.servers.world, 'FISI 25-A').data;
    const larger = new Uint8Array(10 * 1024 * 1024 + 1);
    larger.set(whole);
    const unreadable = 'The selected PDF could not be parsed safely.';
    for (const [data, error] of [
      [Buffer.from('Kursablaufplan'), unreadable],
      [pdfOf({ pages: 1, locked: true }), unreadable],
      [pdfOf({ pages: 31 }), unreadable],
      [pdfOf({ pages: 2 }), unreadable],
      [larger, 'The PDF is too large.'],
    ] as const) {
      await chooseFile(running, 'Plan.pdf', data);
      expect(await prepare()).toMatchObject({ ok: false, code: 'invalid-input', error });
    }
    await chooseFile(running, 'Plan.pdf', whole);
    expect(await prepare()).toMatchObject({
      ok: true,
      data: { accountName: 'Amira Zeidler', duplicate: true, warnings: [] },
    });
  });

  test('a newer plan takes over once that is approved, and not after the sign-in has ended', async () => {
    const before = await planOf(running);
    const { data, name } = planOfClass(running.servers.world, 'FIAE 25-B');
    await chooseFile(running, name, data);
    const preview = await prepare();
    const token = (preview.ok && preview.data?.token) || '';
    expect(await confirm(token, false)).toMatchObject({ error: 'Replacement requires explicit approval.' });
    expect(await planOf(running)).toEqual(before);
    expect(await confirm(token, true)).toMatchObject({ ok: true });
    const newer = await planOf(running);
    expect(newer).toMatchObject({ title: 'Fachinformatik Anwendungsentwicklung 25-B' });

    await chooseFile(running, 'Plan.pdf', planOfClass(running.servers.world, 'FISI 25-A').data);
    const late = await prepare();
    running.servers.world.signIns.endAll();
    expect(await running.page.evaluate(() => window.api.getDashboard())).toMatchObject({ code: 'session-expired' });
    expect(await confirm((late.ok && late.data?.token) || '', true)).toMatchObject({
      error: 'This curriculum preview is no longer available.',
    });
    expect(await planOf(running)).toEqual(newer);
  });
});

test('an installed app, which has no packages beside it, reads a plan as well', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-installed-'));
  try {
    await cp(path.join(root, 'out/main'), folder, { recursive: true });
    expect(await readPlan(planPdf('FISI 25-A').data, folder)).toMatchObject({
      kind: 'read',
      review: { warnings: [], schedule: { title: 'Fachinformatik Systemintegration 25-A' } },
    });
  } finally {
    await rm(folder, { recursive: true, force: true });
  }
});
