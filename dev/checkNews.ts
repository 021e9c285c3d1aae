import { setTimeout as wait } from 'node:timers/promises';
import type { Source } from '../bridge/workspace';
import type { RunningApp } from './runningApp';

/** Has the app look for news of a source, as it does by itself for a person, and waits until it has. */
export async function checkNews({ page }: Pick<RunningApp, 'page'>, source: Source): Promise<void> {
  const look = () =>
    page.evaluate(async (name) => {
      const snapshots = await window.api.getSnapshots();
      return snapshots.ok ? snapshots.data[name] : null;
    }, source);
  const before = await look();
  const answer = await page.evaluate((name) => window.api.checkNow(name), source);
  if (!answer.ok || !answer.data.started) throw new Error(`No check began: ${JSON.stringify(answer)}`);
  for (;;) {
    const now = await look();
    if (now && !now.checking && now.attemptedAt !== before?.attemptedAt) return;
    await wait(20);
  }
}
