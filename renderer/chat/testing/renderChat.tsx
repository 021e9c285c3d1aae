/*
 * Mounts the chat view in a test window with a played main process, and supplies the sample data
 * that such tests share. The answers come from the `World` given to `renderChat`, while `Shown`
 * holds the props that a test may change later by `show`. A sent message is recorded by a mock,
 * and `stream` reads the stream id and generation back from that record to address its events. A
 * test therefore sends a question first and streams the answer afterwards.
 */
import { act, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { vi } from 'vitest';
import type { Api, IpcResult } from '../../../bridge';
import type {
  PreparedChatFiles,
  ZuzChatFile,
  ZuzChatReady,
  ZuzChatStreamEvent,
  ZuzChatSummary,
  ZuzChatTurn,
} from '../../../bridge/chat';
import { SessionGenerationContext } from '../../kit/session/sessionContexts';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { UnsavedWorkContext } from '../../unsaved/useUnsavedWork';
import { UnsavedWorkRegistry } from '../../unsaved/UnsavedWorkRegistry';
import type { ChatAttachRequest, ChatStudyRequest } from '../../workspace/handovers';
import { ProfileContext, type Profile } from '../../workspace/useProfile';
import { ChatGptView } from '../ChatGptView';

/**
 * A chat with history, attachments and internet all switched on, so a test only names what it
 * wants to differ.
 */
export const ready: ZuzChatReady = {
  status: 'ready',
  models: [
    { id: 'sol', label: 'Sol' },
    { id: 'luna', label: 'Luna' },
  ],
  model: 'sol',
  history: true,
  messageMaxLength: 1000,
  contextSize: 5,
  attachments: {
    enabled: true,
    maxFileBytes: 4_194_304,
    maxRequestBytes: 7_000_000,
    acceptedMimeTypes: ['application/pdf'],
    acceptedExtensions: ['pdf', 'docx', 'txt', 'png', 'jpeg', 'jpg'],
    multiple: true,
    maxFiles: 10,
  },
  internet: 'on',
};

/**
 * Chats made here share one creation time and have no change time; a test about times has to set
 * its own.
 */
export const chatOf = (id: string, title: string): ZuzChatSummary => ({
  id,
  title,
  createdAt: '2026-03-01T09:00:00Z',
  modifiedAt: null,
});

/**
 * The answer's id is the turn's id with a zero behind it: turn '7' has the answer '70'.
 */
export const turnOf = (id: string, question: string, answer = `Antwort auf ${question}`): ZuzChatTurn => ({
  id,
  question: { content: question, createdAt: '2026-03-01T09:00:00Z' },
  answer: { id: `${id}0`, content: answer, createdAt: '2026-03-01T09:01:00Z', model: 'Sol' },
});

export const fileOf = (token: string, name: string, size = 2048): ZuzChatFile => ({
  token,
  name,
  mime: 'application/pdf',
  extension: 'pdf',
  size,
});

export const ok = <Data,>(data: Data): IpcResult<Data> => ({ ok: true, data });
export const failed = (code: 'offline' | 'not-found' | 'session-expired' | 'ecampus-unavailable' | 'cancelled') =>
  ({ ok: false, code, error: '' }) as const;

/**
 * Only `schedule` exists. The double cast hides that from the type checker, so a component that
 * reads another field of the profile gets undefined here.
 */
const profile = { schedule: null } as unknown as Profile;
const nothing = () => undefined;

interface World {
  /**
   * Laid over `ready` one level deep: whoever passes `attachments` has to pass the whole object.
   */
  readonly status?: Partial<ZuzChatReady>;
  readonly chats?: readonly ZuzChatSummary[];
  /**
   * Concerns the list of chats alone; the messages of a chat are answered as complete in either
   * case.
   */
  readonly complete?: boolean;
  /**
   * Keyed by chat id. A chat without an entry is answered with no turns.
   */
  readonly turns?: Readonly<Record<string, readonly ZuzChatTurn[]>>;
  /** What else the main process answers, or answers otherwise. */
  readonly api?: Partial<Api>;
  /** The chat with more of the window around it. */
  readonly screen?: ReactNode;
}

interface Shown {
  readonly active?: boolean;
  readonly generation?: number;
  readonly attach?: ChatAttachRequest;
  readonly attachComing?: boolean;
  readonly study?: ChatStudyRequest;
}

/** Draws the chat in the signed-in window. The test plays the platform. */
export function renderChat({ status, chats = [], complete = true, turns = {}, api = {}, screen: around }: World = {}) {
  // Events go nowhere until the chat subscribes. A later subscription replaces the earlier one.
  let listener: (event: ZuzChatStreamEvent) => void = nothing;
  const registry = new UnsavedWorkRegistry();
  // Holds the function that the view hands in, not its result, so `draftState` asks for the state
  // at the moment of the call.
  const draft = { state: (): 'edited' | null => null };
  const onShow = vi.fn();
  const sent = vi.fn<Api['sendZuzChatMessage']>(() => Promise.resolve(ok(null)));
  const released = vi.fn<Api['releaseZuzChatFile']>(() => Promise.resolve(ok(null)));
  const own: Partial<Api> = {
    getZuzChat: () => Promise.resolve(ok({ ...ready, ...status })),
    listZuzChats: () => Promise.resolve(ok({ chats, complete })),
    getZuzChatMessages: (id) => Promise.resolve(ok({ turns: turns[id] ?? [], complete: true })),
    sendZuzChatMessage: sent,
    releaseZuzChatFile: released,
    onZuzChatStream: (callback) => {
      listener = callback;
      return nothing;
    },
  };
  // The defaults apply anew on every call: `show({ generation: 2 })` is active again and drops an
  // attach or study request that was passed before.
  const view = ({ active = true, generation = 1, attach, attachComing = false, study }: Shown = {}) => (
    <SessionGenerationContext value={generation}>
      <UnsavedWorkContext value={registry}>
        <ProfileContext value={profile}>
          <div className="app-main" style={{ height: 700 }}>
            <div className="view" hidden={!active} style={active ? { height: '100%' } : {}}>
              {around ?? (
                <ChatGptView
                  active={active}
                  attachRequest={attach ?? null}
                  attachComing={attachComing}
                  studyRequest={study ?? null}
                  onDraft={(state) => (draft.state = state)}
                  onShow={onShow}
                />
              )}
            </div>
          </div>
        </ProfileContext>
      </UnsavedWorkContext>
    </SessionGenerationContext>
  );
  // The test's own answers win over the ones above. If it replaces `sendZuzChatMessage`, `sent`
  // records nothing and `stream` falls back to an empty id and generation 0.
  const inWindow = renderInWindow(view(), { api: { ...own, ...api } });

  /** What happens to the question that was sent last. */
  const stream = (...events: readonly Partial<ZuzChatStreamEvent>[]): void => {
    // The second and third argument of the last send. The event is spread after them, so a test
    // can give another id or generation to play an event of a different stream.
    const [, streamId = '', generation = 0] = sent.mock.calls.at(-1) ?? [];
    // The events reach the listener in order within one `act`, so the test goes on with the view
    // as it is after the last of them.
    act(() => {
      for (const event of events) listener({ streamId, generation, ...event } as ZuzChatStreamEvent);
    });
  };
  return {
    ...inWindow,
    sent,
    released,
    stream,
    onShow,
    draftState: () => draft.state(),
    unsaved: () => registry.pending().map((work) => work.status),
    show: (shown: Shown, resumes = 0) => inWindow.show(view(shown), resumes),
  };
}

export const started = { type: 'started', chatId: '7', questionId: '70', answerId: '71', model: null } as const;
export const prepared = (...files: readonly ZuzChatFile[]): IpcResult<PreparedChatFiles> => ok({ files, refused: [] });

/**
 * Both helpers wait for the element and have to be awaited. They look for the accessible name,
 * here the German text.
 */
export const field = () => screen.findByRole('textbox', { name: 'Deine Frage' });
export const button = (name: string | RegExp) => screen.findByRole('button', { name });
