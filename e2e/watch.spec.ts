import path from 'node:path';
import { root, signIn, startApp } from '../dev/runningApp';
import { expect, test } from './app';

test('while somebody develops, the window comes back to the area that was on screen', async () => {
  const running = await startApp({ args: ['-r', path.join(root, 'dev/commands/insideWatched.cjs')] });
  const { app, page } = running;
  await signIn(running);
  await page.locator('[data-nav="exams"]').click();
  const loaded = page.waitForEvent('load');
  await app.evaluate(() => process.emit('message', 'reload', undefined));
  await loaded;
  await expect(page.locator('[data-nav="exams"]')).toHaveAttribute('aria-current', 'page');
  await running.close();
});
