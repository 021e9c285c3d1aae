import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { copyFile, mkdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { desktopFolder } from '../dev/desktop';
import { expect, startApp, test, type RunningApp } from './app';
import { keepHome, type KeptHome } from './home';

test.skip(
  process.platform !== 'linux',
  'A script takes the place of a program, and the data folder is found otherwise.',
);

const standing = ({ app }: RunningApp) =>
  app.evaluate(({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    if (!window) return undefined;
    const { x, y } = window.getBounds();
    return { visible: window.isVisible(), minimized: window.isMinimized(), focused: window.isFocused(), x, y };
  });

const noteOf = ({ home }: KeptHome): string => path.join(home, 'Tovilo', 'update-handoff.json');

test('after an update the window stands as it did before', async () => {
  await using kept = await keepHome();
  const bridge = path.join(kept.home, 'tovilo-update');
  const marker = path.join(bridge, 'marker-0123456789abcdef');
  await Promise.all([bridge, path.dirname(noteOf(kept))].map((folder) => mkdir(folder, { recursive: true })));
  const place = { x: 40, y: 60 };
  const before = {
    schema: 1,
    version: '2.7.1',
    hidden: false,
    minimized: false,
    focused: true,
    bounds: { ...place, width: 1280, height: 800 },
    maximized: false,
    marker,
  };
  for (const [note, expected] of [
    // Whoever worked in another program goes on there.
    [{ focused: false }, { visible: true, minimized: false }],
    [{ minimized: true }, { minimized: true }],
    [{ hidden: true }, { visible: false, minimized: false }],
    // Not installed: whoever then starts the app by hand wants to see it.
    [
      { hidden: true, version: '99.0.0' },
      { visible: true, focused: true },
    ],
  ] as const) {
    await writeFile(marker, '');
    await writeFile(noteOf(kept), JSON.stringify({ ...before, ...note, at: Date.now() }));
    const running = await startApp({ ...kept, env: { TMPDIR: kept.home } });
    // The picture of the version before leaves once the window has taken its place.
    await expect.poll(() => existsSync(marker)).toBe(false);
    expect(await standing(running)).toMatchObject({ ...place, focused: false, ...expected });
    expect(existsSync(noteOf(kept))).toBe(false);
    await running.close();
  }
});

/** Makes the app an installed one that has a bridge: a script, which notes how it was called. */
async function installed({ home }: KeptHome) {
  const resources = path.join(home, 'resources');
  const setUp = path.join(resources, 'setUp.cjs');
  const bridge = path.join(resources, 'tovilo-update-bridge.exe');
  await mkdir(resources);
  await copyFile(path.join(desktopFolder(), 'app-update.yml'), path.join(resources, 'app-update.yml'));
  await writeFile(
    bridge,
    `#!/bin/sh
[ "$1" = --is-foreground ] && exit 0
printf '%s\\n' "$@" > "$TMPDIR/called"
printf 4711 > "\${10}"
echo ready
while [ -e "\${10}" ]; do sleep 0.1; done
`,
    { mode: 0o755 },
  );
  await writeFile(
    setUp,
    `Object.assign(process, { resourcesPath: __dirname });
const { VERSION } = process.env;
if (VERSION) require('electron').app.getVersion = () => VERSION;
// A busy machine must not cost the picture.
const start = setTimeout;
globalThis.setTimeout = (work, ms, ...given) => start(work, ms >= 3000 && ms <= 20000 ? ms * 20 : ms, ...given);
// What was downloaded may not be run on Linux.
const programs = require('node:child_process');
const { spawn } = programs;
programs.spawn = (file, ...given) => {
  require('node:fs').chmodSync(file, 0o755);
  return spawn(file, ...given);
};
`,
  );
  return { args: ['-r', setUp], env: { TMPDIR: home, XDG_CACHE_HOME: home, TOVILO_PACKAGED: '1' } };
}

test('a picture of the window stays until the next version’s stands in its place', async () => {
  await using kept = await keepHome();
  const { updates } = kept.servers.world;
  updates.newest = '99.0.0';
  const feed = kept.servers.faults.hold('/tovilo/latest');
  const start = { ...kept, ...(await installed(kept)) };
  const { app } = await startApp(start);
  const gone = once(app.process(), 'exit');
  await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.setBounds({ x: 40, y: 60 }));
  await feed.arrived;
  feed.release();
  expect((await gone)[0]).toBe(0);

  const note = JSON.parse(await readFile(noteOf(kept), 'utf8')) as { readonly marker: string };
  expect(note).toMatchObject({ version: '99.0.0', hidden: false, focused: true, bounds: { x: 40, y: 60 } });
  expect(await readFile(note.marker, 'utf8')).toBe('4711');
  const called = (await readFile(path.join(kept.home, 'called'), 'utf8')).split('\n');
  expect(called).toEqual(expect.arrayContaining(['--rect', '40,60,1280,800', '--bar', '--glow-image']));
  for (const picture of ['--image', '--glow-image']) {
    expect((await readFile(called[called.indexOf(picture) + 1] ?? '')).toString('latin1', 1, 4)).toBe('PNG');
  }

  const next = await startApp({ ...start, env: { ...start.env, VERSION: '99.0.0' } });
  await expect.poll(() => existsSync(note.marker)).toBe(false);
  expect(await standing(next)).toEqual({ visible: true, minimized: false, focused: true, x: 40, y: 60 });
  expect(existsSync(path.join(path.dirname(noteOf(kept)), 'update-tried'))).toBe(false);
  await next.close();
});
