import { expect, test } from 'vitest';
import { readFileProperties } from './courses/fileProperties';
import { sanitizeFileName } from './files/fileNames';
import { readPage } from './page';
import { textOf } from './pageText';
import { representativesOf } from './class/noticesPage';
import { parseDurationMinutes } from './questions/pageRules';

const many = 100_000;

/** The processor's seconds: they don't depend on what else the computer does. */
async function secondsOf(work: () => unknown): Promise<number> {
  const before = process.cpuUsage();
  await work();
  return process.cpuUsage(before).user / 1_000_000;
}

test.each<[string, () => unknown]>([
  ['the name of a file', () => sanitizeFileName(`a${'. '.repeat(many)}a`)],
  ['the size of a file', () => readFileProperties(['1'.repeat(many)], '2026-12-31')],
  ['the time for an exam', () => parseDurationMinutes('1'.repeat(many))],
  [
    'the names of representatives',
    async () => representativesOf((await readPage(`<p>Kursvertretung: A${','.repeat(many)}B`)).all('p')),
  ],
])('%s is read at once, however long somebody has made it', async (_what, read) => {
  // Each takes milliseconds; where every sign is looked at anew, many seconds.
  expect(await secondsOf(read)).toBeLessThan(2);
});

test('what a page shows can be drawn; what is in its fields stays as it was written', async () => {
  const word = `e${'\u0301'.repeat(100)}`;
  const page = await readPage(`<h1>${word}</h1><textarea>${word}</textarea>`);
  const lengths = ['h1', 'textarea'].map((name) => textOf(page.first(name)).length);
  expect(lengths).toEqual([30, 100]);
});
