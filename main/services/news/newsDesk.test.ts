import { expect, test, vi } from 'vitest';
import type { SessionLease } from '../../session';
import { MainTexts } from '../../texts';
import type { WorkspaceData } from '../workspace/workspaceData';
import { NewsDesk } from './newsDesk';
import type { NewsEvent } from './newsEvents';

const mail: NewsEvent = {
  id: 'mail:1',
  kind: 'mail',
  sender: 'Jonas',
  subject: 'Aufgabe',
  target: { kind: 'mail', id: '1' },
  timestamp: 1,
};

/** Announces a mail while the setup is still being read; then the sign-in stays, or another begins. */
async function announce(wanted: Promise<boolean>, stays = true): Promise<readonly number[]> {
  let current = true;
  const lease = { isCurrent: () => current, account: () => '1' } as unknown as SessionLease;
  const change = vi.fn();
  const workspace = { isCurrent: () => current, change } as unknown as WorkspaceData;
  const [tellWindow, show] = [vi.fn(), vi.fn()];
  const desk = new NewsDesk({ workspace, texts: new MainTexts(), tellWindow, show, wanted: () => wanted });
  desk.announce(lease, [mail], false);
  const atOnce = [change, tellWindow].map(({ mock }) => mock.calls.length);
  current = stays;
  await new Promise((later) => setImmediate(later));
  return [...atOnce, show.mock.calls.length];
}

test('news are remembered and in the window at once; the desktop has them when this trainee wants it', async () => {
  expect(await announce(Promise.resolve(true))).toEqual([1, 1, 1]);
  expect(await announce(Promise.resolve(false))).toEqual([1, 1, 0]);
  expect(await announce(Promise.reject(new Error('unreadable')))).toEqual([1, 1, 0]);
  expect(await announce(Promise.resolve(true), false)).toEqual([1, 1, 0]);
});
