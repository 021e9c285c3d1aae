import type { Source } from '../bridge/workspace';
import type { RunningApp } from './runningApp';

/** Has the app look for news of a source, as it does by itself for a person, and waits until it has. */
export const checkNews = ({ page }: Pick<RunningApp, 'page'>, source: Source): Promise<void> =>
  page.evaluate(async (name) => {
    const look = async () => {
      const snapshots = await window.api.getSnapshots();
      if (!snapshots.ok) throw new Error(snapshots.error);
      return snapshots.data[name];
    };
    const { attemptedAt: before } = await look();
    const answer = await window.api.checkNow(name);
    if (!answer.ok || !answer.data.started) throw new Error(`No check began: ${JSON.stringify(answer)}`);
    for (;;) {
      const { attemptedAt, checking } = await look();
      if (!checking && attemptedAt !== before) return;
      await new Promise((later) => setTimeout(later, 20));
    }
  }, source);
