/*
 * Builds the writer fixture once, starts it in separate processes and kills each in the midst of
 * its output, then checks that the file left behind is one complete version.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { build } from 'vite';
import { expect, test } from 'vitest';

const kills = 20;

/** What the file holds after its writer was killed somewhere in the middle of its work. */
async function killedWhileWriting(folder: string, number: number): Promise<string> {
  const file = path.join(folder, `${number}.json`);
  const writer = spawn(process.execPath, [path.join(folder, 'writer.mjs'), file], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  // Listening starts before the kill can happen, so the exit event cannot be missed.
  const ended = once(writer, 'exit');
  let written = 0;
  writer.stdout.on('data', (letters: Buffer) => {
    written += letters.length;
    // The threshold cycles through 0, 1 and 2 bytes to vary the moment: number 4 gives 1, so the
    // kill follows the second byte.
    if (written > number % 3) writer.kill('SIGKILL');
  });
  await ended;
  return readFile(file, 'latin1');
}

test('a file is whole, old or new, wherever the app was killed while writing it', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-killed-'));
  // Plain script: twenty processes that each compile it first would take a while.
  await build({
    configFile: false,
    logLevel: 'warn',
    build: {
      ssr: path.join(import.meta.dirname, 'writer.fixture.ts'),
      outDir: folder,
      emptyOutDir: false,
      rolldownOptions: { output: { entryFileNames: 'writer.mjs' } },
    },
  });
  const files: string[] = [];
  for (let number = 0; number < kills; number += 5) {
    const batch = Array.from({ length: 5 }, (_, place) => killedWhileWriting(folder, number + place));
    files.push(...(await Promise.all(batch)));
  }
  await rm(folder, { recursive: true });
  // Position 50 lies behind the 22 signs of the header and the quote, so it names the letter that
  // must fill the whole file. A mixed, cut or empty file differs.
  const broken = files.filter((file) => file !== `Tovilo:safeStorage:v1\n"${file.charAt(50).repeat(1_000_000)}"`);
  expect(broken.map(({ length }) => length)).toEqual([]);
}, 300_000);
