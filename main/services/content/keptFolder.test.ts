/*
 * Checks in a temporary folder that clear lets the writes begun before it finish first.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { expect, test } from 'vitest';
import { KeptFolder } from './keptFolder';

test('deleting the folder waits for what is being written there, and would bring it back', async () => {
  const home = await mkdtemp(path.join(tmpdir(), 'tovilo-kept-'));
  const order: string[] = [];
  // The function given here deletes nothing; it only notes when it is called.
  const kept = new KeptFolder(path.join(home, 'kept'), () => Promise.resolve(void order.push('removed')));
  // Neither write is awaited, so clear is called while both are still under way.
  for (const name of ['first', 'second']) void kept.writeIndex({ name }).then(() => order.push(name));
  await kept.clear();
  expect(order).toEqual(['first', 'second', 'removed']);
  await rm(home, { recursive: true });
});
