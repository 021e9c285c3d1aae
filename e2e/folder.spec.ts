import { cp, mkdir } from 'node:fs/promises';
import path from 'node:path';
import { root } from '../dev/runningApp';
import { expect, startApp, test } from './app';
import { keepHome } from './home';

test('the app starts from a folder that Windows writes in short, with signs that addresses escape', async () => {
  await using kept = await keepHome();
  const folder = path.join(kept.home, 'MAXMUS~1 [neu] 100%');
  await mkdir(folder);
  for (const part of ['package.json', 'out/main', 'out/preload', 'out/renderer'])
    await cp(path.join(root, part), path.join(folder, part), { recursive: true });
  const { close, page } = await startApp({ ...kept, folder });
  // Whom the app does not take for its own page gets no answer.
  await expect(page.getByRole('button', { name: 'Bei zUdirav anmelden' })).toBeEnabled();
  await page.reload();
  await expect(page.getByRole('button', { name: 'Bei zUdirav anmelden' })).toBeEnabled();
  await close();
});
