import { once } from 'node:events';
import { expect, signIn, startApp, test } from './app';
import { keepHome } from './home';

test('trainees who share a computer each find what they left, and only that', async () => {
  await using kept = await keepHome();
  const visit = async (login: string, mail: string) => {
    const running = await startApp(kept);
    await signIn(running, login);
    const found = await running.page.evaluate(async (id) => {
      await window.api.setMailFavorite(id, true);
      await window.api.setOnboarding('completed');
      return window.api.getMailFavorites();
    }, mail);
    const snapshots = await running.page.evaluate(() => window.api.getSnapshots());
    // What was answered is on the disk, however the app ends.
    const gone = once(running.app.process(), 'exit');
    running.app.process().kill('SIGKILL');
    await gone;
    return [found.ok && found.data, snapshots.ok && snapshots.data.account?.onboarding];
  };
  expect(await visit('azeidler', '11')).toEqual([['11'], 'completed']);
  expect(await visit('joezdemir', '22')).toEqual([['22'], 'completed']);
  expect(await visit('azeidler', '33')).toEqual([['11', '33'], 'completed']);
});
