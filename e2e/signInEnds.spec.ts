import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import path from 'node:path';
import { expect, signIn, startApp, test, type RunningApp } from './app';
import { keepHome } from './home';

const dataFolder = ({ app }: RunningApp) => app.evaluate(({ app: inside }) => inside.getPath('userData'));

const cookiesLeft = ({ app }: RunningApp) =>
  app.evaluate(async ({ session }) => {
    const cookies = await session.fromPartition('persist:ecampus-login').cookies.get({});
    return cookies.length;
  });

async function kill({ app }: RunningApp): Promise<void> {
  const process = app.process();
  const gone = once(process, 'exit');
  process.kill('SIGKILL');
  await gone;
}

test('a sign-out and a deletion that a crash interrupts are finished at the next start', async () => {
  await using kept = await keepHome();
  const first = await startApp(kept);
  await signIn(first);
  const data = await dataFolder(first);
  await first.app.evaluate(({ session }) => {
    for (const partition of ['persist:ecampus-login', 'persist:outlook-web'])
      session.fromPartition(partition).clearData = () => new Promise(() => undefined);
  });
  await first.page.evaluate(() => void window.api.signOut());
  const pending = () =>
    ['sign-out-pending', 'outlook-web-wipe-pending'].map((marker) => existsSync(path.join(data, marker)));
  await expect.poll(pending).toEqual([true, true]);
  await kill(first);

  const second = await startApp(kept);
  await expect.poll(pending).toEqual([false, false]);
  expect(await cookiesLeft(second)).toBe(0);

  const personal = ['schedule.json', 'profile.json', 'profile.json.1-1.tmp'].map((name) => path.join(data, name));
  for (const file of personal) await writeFile(file, 'personal');
  await second.app.evaluate(({ session }) => {
    session.fromPartition('persist:outlook-web').clearData = () => new Promise(() => undefined);
  });
  await second.page.evaluate(() => void window.api.deleteLocalData());
  await expect.poll(() => existsSync(path.join(data, 'outlook-web-wipe-pending'))).toBe(true);
  await kill(second);
  expect(personal.map(existsSync)).toEqual([true, true, true]);

  const third = await startApp(kept);
  await expect.poll(() => existsSync(path.join(data, 'delete-pending'))).toBe(false);
  expect(personal.map(existsSync)).toEqual([false, false, false]);
  await third.close();
});
