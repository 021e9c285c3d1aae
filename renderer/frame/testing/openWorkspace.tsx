import { act, screen, waitFor } from '@testing-library/react';
import { expect } from 'vitest';
import type { Api, IpcResult } from '../../../bridge';
import type { ClassNotices } from '../../../bridge/class';
import type { NavigationRequest } from '../../../bridge/navigation';
import type { NewsItem } from '../../../bridge/news';
import { idleUpdate } from '../../../bridge/updates';
import type { AccountSnapshot, SourceSnapshot, WorkspaceSnapshots } from '../../../bridge/workspace';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import type { SettingsInputs } from '../../workspace/SettingsInputs';
import { UnsavedWorkRegistry } from '../../unsaved/UnsavedWorkRegistry';
import { UnsavedWorkContext } from '../../unsaved/useUnsavedWork';
import { SignedIn } from '../../shell/SignedIn';

const nothing = () => undefined;
/**
 * Wraps data as a call to the main process that succeeded.
 */
const ok = <Data,>(data: Data): Promise<IpcResult<Data>> => Promise.resolve({ ok: true, data });

const inputs: SettingsInputs = {
  info: null,
  update: idleUpdate,
  checkingUpdates: false,
  leaving: null,
  leaveDisabled: false,
  presence: { enabled: true, online: 14 },
  onCheckForUpdates: nothing,
  onRestartForUpdate: nothing,
  onOpenChangelog: nothing,
  onSetPresenceEnabled: nothing,
  onSignOut: nothing,
  onDeleteLocalData: nothing,
};

/**
 * A source that has been read without a problem, so that no loading or error state gets in the
 * way.
 */
const source = <Data,>(data: Data): SourceSnapshot<Data> => ({
  mode: 'active',
  checking: false,
  checkedAt: 1,
  attemptedAt: 1,
  problem: null,
  data,
});

/**
 * The class page has the same refId as the group in classNotices; a test that changes one may have
 * to change the other.
 */
const account: AccountSnapshot = {
  attention: [],
  recent: [],
  berichtsheft: null,
  classPage: { refId: '70', buildings: {}, noticesChangedAt: null, noticesChangedParts: [], readAt: 1 },
  zuzChatExtensions: [],
  onboarding: 'completed',
};

/**
 * With no members listed, the name on screen can only come from getDisplayName.
 */
const classNotices: ClassNotices = {
  group: { refId: '70', title: 'FISI 25-A' },
  representatives: [],
  announcements: [],
  members: [],
  buildings: {},
};

interface Known {
  /**
   * Merged one level deep: a classPage given here replaces the whole default, not single fields of
   * it.
   */
  readonly account?: Partial<AccountSnapshot>;
  readonly unread?: number;
  readonly settings?: Partial<SettingsInputs>;
  /**
   * Spread last, so it wins over the defaults. A test that brings its own onNavigate or onNotify
   * takes the listener itself, and the returned function of that name then reaches nobody.
   */
  readonly api?: Partial<Api>;
}

/** The signed-in window as the app draws it, and what the main process may tell it. */
export async function openWorkspace({ account: known, unread = 0, settings, api }: Known = {}) {
  const snapshots: WorkspaceSnapshots = {
    workspace: 1,
    inbox: source({ unread, total: unread, recentUnread: [] }),
    exams: source({ exams: [] }),
    materials: { ...source({ files: 0, folders: 0 }), capability: 'available' },
    learning: {
      catalog: false,
      revision: null,
      updatedAt: null,
      syncing: false,
      checkedAt: null,
      attemptedAt: null,
      problem: null,
    },
    learningAudience: 'other-class',
    account: { ...account, ...known },
  };
  // Unset until the app subscribes; a later subscription replaces the earlier listener.
  let navigate: ((request: NavigationRequest) => void) | undefined;
  let notify: ((news: readonly NewsItem[]) => void) | undefined;
  const names = { avatarId: '12', eCampusName: 'Amira Z.', displayName: null, name: 'Amira Zeidler' };
  const { toasts } = renderInWindow(
    <UnsavedWorkContext value={new UnsavedWorkRegistry()}>
      <SignedIn
        session={{ status: 'signed-in', generation: 1, workspace: 1 }}
        resumes={0}
        notice={{ pending: false, problem: null, backgroundChecks: true, signIn: nothing }}
        inputs={{ ...inputs, ...settings }}
      />
    </UnsavedWorkContext>,
    {
      api: {
        getSnapshots: () => ok(snapshots),
        getDisplayName: () => ok(names),
        getClassNotices: () => ok(classNotices),
        onNavigate: (listener) => {
          navigate = listener;
          return nothing;
        },
        onNotify: (listener) => {
          notify = listener;
          return nothing;
        },
        ...api,
      },
    },
  );
  // The account button's name ends in a comma and the person's name only once the account is
  // known; before that it is the settings title alone.
  await screen.findByRole('button', { name: /, Amira Zeidler$/ });
  // The class row is disabled as long as there is a reason for it to be closed, so being enabled
  // shows that the class has arrived.
  await waitFor(() => expect(document.querySelector('[data-nav="class"]')).toBeEnabled());
  return {
    toasts,
    // Sent within act, so that what the event changes is drawn before the test goes on.
    navigate: (request: NavigationRequest) => act(() => navigate?.(request)),
    notify: (news: readonly NewsItem[]) => act(() => notify?.(news)),
  };
}
