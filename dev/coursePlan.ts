import { writeFile } from 'node:fs/promises';
import path from 'node:path';
import type { ClassSchedule } from '../bridge/plan';
import type { RunningApp } from './runningApp';
import type { World } from './servers/world';
import type { ClassName } from './servers/life/plans';
import type { StoredFile } from './servers/life/repository';

/** From now on, whoever is asked for a file chooses this one; it lies in their downloads. */
export async function chooseFile({ app, home }: RunningApp, name: string, data: Uint8Array): Promise<void> {
  const place = path.join(home, 'Downloads', name);
  await writeFile(place, data);
  await app.evaluate(({ dialog }, chosen) => {
    dialog.showOpenDialog = () => Promise.resolve({ canceled: false, filePaths: [chosen] });
  }, place);
}

/** The course plan that lies in the class's group. */
export function planOfClass({ repository }: World, className: ClassName): StoredFile {
  const inside = (refId: string, title: string) => repository.inside(refId).find((object) => object.title === title);
  const folder = inside(repository.titled(className).refId, 'Organisation');
  const file = folder && inside(folder.refId, 'Kursablaufplan')?.file;
  if (!file) throw new Error(`${className} has no course plan.`);
  return file;
}

/**
 * Gives the signed-in trainee the course plan of their class, as the setup does. Any weekday lies in the middle of a
 * module then.
 */
export async function giveCoursePlan(running: RunningApp): Promise<void> {
  const { page, servers } = running;
  const { people, signIns } = servers.world;
  const className = people.classes.fiae.some(({ id }) => id === signIns.latest?.id) ? 'FIAE 25-B' : 'FISI 25-A';
  const { data, name } = planOfClass(servers.world, className);
  await chooseFile(running, name, data);
  await page.evaluate(async (course) => {
    const { createLocalSetupCourse, prepareCurriculum, confirmCurriculum, getFirstRun, saveFirstRun } = window.api;
    const state = await createLocalSetupCourse(course);
    const preview = state.ok && (await prepareCurriculum(state.data.course?.id ?? '', null));
    const plan = preview && preview.ok && (await confirmCurriculum(preview.data?.token ?? '', true, true));
    if (!plan || !plan.ok) throw new Error(`No plan was stored: ${JSON.stringify([state, preview, plan])}`);
    // A setup that was begun would open by itself at the next start.
    const setup = await getFirstRun();
    const saved = setup.ok && (await saveFirstRun({ ...setup.data.state, status: 'skipped' }));
    if (!saved || !saved.ok) throw new Error(`The setup was not put off: ${JSON.stringify([setup, saved])}`);
    window.dispatchEvent(new Event('tovilo:curriculum-changed'));
  }, className);
}

/** Keeps a plan for an account as the app did before there was a setup. */
export async function keepEarlierPlan({ app }: RunningApp, account: string, schedule: ClassSchedule): Promise<void> {
  const plan = { schedule, fileName: 'Alt.pdf', importedAt: '2024-01-01T08:00:00Z' };
  const [folder, secret] = await app.evaluate(
    async ({ app: electron, safeStorage }, text) =>
      [electron.getPath('userData'), (await safeStorage.encryptStringAsync(text)).toString('base64')] as const,
    JSON.stringify({ format: 2, plans: { [account]: plan } }),
  );
  const file = Buffer.concat([Buffer.from('Tovilo:safeStorage:v1\n'), Buffer.from(secret, 'base64')]);
  await writeFile(path.join(folder, 'schedule.json'), file);
}

/**
 * Sets the window's clock to this hour of the last day with classes, or of the next Saturday. Screens that are there
 * already go on with the time that they know until they load anew.
 */
export async function setDay(
  { page }: Pick<RunningApp, 'page'>,
  day: 'class' | 'Saturday',
  hour: number,
): Promise<void> {
  const time = new Date();
  const isWanted = (): boolean => (day === 'Saturday' ? time.getDay() === 6 : time.getDay() % 6 !== 0);
  while (!isWanted()) time.setDate(time.getDate() + (day === 'Saturday' ? 1 : -1));
  time.setHours(hour, 20, 0, 0);
  await page.clock.setFixedTime(time);
}
