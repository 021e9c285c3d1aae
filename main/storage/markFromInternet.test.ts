/*
 * Passes the platform in as an argument, so both the refusals and the written mark can be checked
 * on whichever system runs the test.
 */
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { expect, test } from 'vitest';
import { markFromInternet } from './markFromInternet';

test('Windows learns from which site a file came, and no more than that', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-marks-'));
  const file = path.join(folder, 'Plan.pdf');
  const page = 'https://zudirav.test/goto.php?target=file_7';
  expect(await markFromInternet(file, page, 'linux')).toBe(false);
  expect(await markFromInternet(file, 'http://zudirav.test/', 'win32')).toBe(false);
  // The folder does not exist, so the write fails; that is answered with false instead of an
  // error.
  expect(await markFromInternet(path.join(folder, 'missing', 'Plan.pdf'), page, 'win32')).toBe(false);
  expect(await readdir(folder)).toEqual([]);
  expect(await markFromInternet(file, page, 'win32')).toBe(true);
  const mark = await readFile(`${file}:Zone.Identifier`, 'utf8');
  // Only the origin is kept: the path and the query with file_7 are gone.
  expect(mark).toBe('[ZoneTransfer]\r\nZoneId=3\r\nHostUrl=https://zudirav.test/\r\n');
  await rm(folder, { recursive: true });
});
