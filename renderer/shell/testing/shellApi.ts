import { vi } from 'vitest';
import type {
  AppInfo,
  ErrorCode,
  IpcResult,
  SessionState,
  UnsavedWorkCheck,
  VersionPolicyDecision,
} from '../../../bridge';
import { idleUpdate, type UpdateState } from '../../../bridge/updates';

const ok = <Data>(data: Data): Promise<IpcResult<Data>> => Promise.resolve({ ok: true, data });
export const failed = (code: ErrorCode): IpcResult<never> => ({ ok: false, code, error: code });

const info: AppInfo = {
  version: '2.7.1',
  packaged: true,
  outlook: { state: 'unconfigured', account: null },
  backgroundChecks: true,
  community: { discord: null },
};

/** One notification: the window subscribes, the test tells. */
function notification<Payload>() {
  const listeners = new Set<(payload: Payload) => void>();
  return {
    on: (listener: (payload: Payload) => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    tell: (payload: Payload) => {
      for (const listener of listeners) listener(payload);
    },
  };
}

/** The main process as the shell meets it. */
export function shellApi(session: SessionState = { status: 'signed-out', generation: 0, workspace: 0 }) {
  const sessions = notification<SessionState>();
  const policies = notification<VersionPolicyDecision>();
  const updates = notification<UpdateState>();
  const checks = notification<UnsavedWorkCheck>();
  return {
    session: sessions.tell,
    policy: policies.tell,
    update: updates.tell,
    check: checks.tell,
    api: {
      onSessionChanged: sessions.on,
      onVersionPolicyChanged: policies.on,
      onUpdateState: updates.on,
      onUnsavedWorkCheck: checks.on,
      getSession: vi.fn(() => ok(session)),
      getVersionPolicy: vi.fn((): Promise<IpcResult<VersionPolicyDecision>> => ok({ status: 'allowed' })),
      getAppInfo: vi.fn(() => ok(info)),
      getUpdateState: vi.fn(() => ok(idleUpdate)),
      login: vi.fn((): Promise<IpcResult<null>> => ok(null)),
      signOut: vi.fn((): Promise<IpcResult<null>> => ok(null)),
      deleteLocalData: vi.fn((): Promise<IpcResult<null>> => ok(null)),
      openExternal: vi.fn(() => ok(null)),
      setUnsavedWork: vi.fn(() => ok(null)),
      answerUnsavedWorkCheck: vi.fn(() => ok(null)),
    },
  };
}
