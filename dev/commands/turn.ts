import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';

const place = path.join(tmpdir(), 'tovilo-end-to-end');
const owner = path.join(place, 'pid');

function isTaken(): boolean {
  try {
    process.kill(Number(readFileSync(owner, 'utf8')), 0);
    return true;
  } catch {
    return false;
  }
}

/** End-to-end runs on one machine wait for each other: they share the built app and the processor. */
export async function takeTurn(): Promise<void> {
  for (let told = false; ;) {
    try {
      mkdirSync(place);
      writeFileSync(owner, String(process.pid));
      process.on('exit', () => rmSync(place, { recursive: true, force: true }));
      return;
    } catch {
      if (!told) process.stderr.write('Waiting for another end-to-end run…\n');
      told = true;
      await wait(500);
      if (!isTaken()) rmSync(place, { recursive: true, force: true });
    }
  }
}
