import { mkdir } from 'node:fs/promises';
import path from 'node:path';
import { parseArgs } from 'node:util';
import { buildApp } from '../build/build';
import { allPlaces } from '../pictures/places';
import { endApp, root, signIn, startApp } from '../runningApp';
import { prepareRuntime } from './runtime';
import { takeFolder } from './turn';

// The platform lives by Berlin's clock; elsewhere a picture would show two times of the same day.
process.env['TZ'] = 'Europe/Berlin';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    dark: { type: 'boolean', default: false },
    en: { type: 'boolean', default: false },
    out: { type: 'string' },
    size: { type: 'string', default: '1280x800' },
  },
});
const [name = ''] = positionals;
const places = await allPlaces();
const place = places.get(name);
if (!place) {
  process.stderr.write(`npm run picture -- <place> [--dark] [--en] [--size 1280x800] [--out file.png]\n`);
  process.stderr.write(`Places: ${[...places.keys()].join(', ')}\n`);
  process.exit(1);
}

await takeFolder();
await Promise.all([prepareRuntime(), buildApp({ people: false })]);
const running = await startApp();
try {
  const { page } = running;
  const [width = 1280, height = 800] = values.size.split('x').map(Number);
  await page.setViewportSize({ width, height });
  await page.emulateMedia({ colorScheme: values.dark ? 'dark' : 'light' });
  if (values.en) {
    await page.evaluate(() => localStorage.setItem('tovilo_language', 'en'));
    await page.reload();
  }
  if (place.signedIn) await signIn(running);
  await place.goTo(running);
  await page.evaluate(() => document.fonts.ready);
  const suffix = `${values.dark ? '-dark' : ''}${values.en ? '-en' : ''}`;
  const file = path.resolve(values.out ?? path.join(root, 'out/pictures', `${name}${suffix}.png`));
  await mkdir(path.dirname(file), { recursive: true });
  await page.screenshot({ path: file, animations: 'disabled', caret: 'initial' });
  process.stdout.write(`${file}\n`);
} finally {
  // What a place has left unsaved would have to be asked about.
  await endApp(running);
}
