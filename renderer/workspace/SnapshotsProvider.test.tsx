import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { IpcResult } from '../../bridge';
import type { SourceSnapshot, WorkspaceSnapshots } from '../../bridge/workspace';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { SnapshotsProvider } from './SnapshotsProvider';
import { useSnapshots } from './useSnapshots';

const unread = { mode: 'off', checking: false, checkedAt: null, attemptedAt: null, problem: null, data: null } as const;

function snapshots(workspace: number, mails: number): WorkspaceSnapshots {
  const inbox: SourceSnapshot<{ unread: number; total: number; recentUnread: [] }> = {
    ...unread,
    data: { unread: mails, total: mails, recentUnread: [] },
  };
  return {
    workspace,
    inbox,
    exams: unread,
    materials: { ...unread, capability: 'available' },
    learning: {
      catalog: false,
      revision: null,
      updatedAt: null,
      syncing: false,
      checkedAt: null,
      attemptedAt: null,
      problem: null,
    },
    learningAudience: 'unknown',
    account: null,
  };
}

function Mails() {
  return <output>{useSnapshots()?.inbox.data?.unread ?? 'nothing yet'}</output>;
}

/** The main process: it notifies and answers when the test wants. */
function mainProcess() {
  const listeners = new Set<(snapshots: WorkspaceSnapshots) => void>();
  const questions: ((answer: IpcResult<WorkspaceSnapshots>) => void)[] = [];
  return {
    listeners,
    questions,
    api: {
      onSnapshotsChanged: (listener: (snapshots: WorkspaceSnapshots) => void) => {
        listeners.add(listener);
        return () => void listeners.delete(listener);
      },
      getSnapshots: () => new Promise<IpcResult<WorkspaceSnapshots>>((resolve) => questions.push(resolve)),
    },
    notify: (next: WorkspaceSnapshots) => act(() => listeners.forEach((listener) => listener(next))),
    answer: (data: WorkspaceSnapshots) =>
      act(async () => {
        questions.shift()?.({ ok: true, data });
        await Promise.resolve();
      }),
  };
}

const screenOf = (workspace: number) => (
  <SnapshotsProvider workspace={workspace}>
    <Mails />
  </SnapshotsProvider>
);

test('shows the newest picture of its own workspace only', async () => {
  const main = mainProcess();
  const { show, unmount } = renderInWindow(screenOf(4), { api: main.api });
  const mails = screen.getByRole('status');
  main.notify(snapshots(3, 30));
  expect(mails).toHaveTextContent('nothing yet');
  main.notify(snapshots(4, 2));
  await main.answer(snapshots(4, 1));
  expect(mails).toHaveTextContent('2');

  show(screenOf(5));
  expect(mails).toHaveTextContent('nothing yet');
  await main.answer(snapshots(5, 7));
  expect(mails).toHaveTextContent('7');
  unmount();
  expect(main.listeners).toHaveLength(0);
});
