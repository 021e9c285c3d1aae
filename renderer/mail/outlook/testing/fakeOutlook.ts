/*
 * Builds a mailbox in memory for tests: sample messages, mocked calls that resolve at once, and a
 * store that is already connected. The store, the status call and the returned `connected` all
 * start from one status object. Lists and details are read from the array handed in, and no call
 * writes to it, so after a delete or a save a list answers as before.
 */
import { vi } from 'vitest';
import type { Api, IpcFailure, IpcResult } from '../../../../bridge';
import type { OutlookFolder, OutlookMessage, OutlookStatus } from '../../../../bridge/outlook';
import { OutlookStore } from '../../../workspace/outlookStore';

export const ownAddress = 'amira@schule.test';

/**
 * Only the kind 'other' takes its id as its name, as 'Archiv' does below. The total stays 2,
 * whatever messages there are.
 */
const folder = (id: string, kind: OutlookFolder['kind'], unread = 0): OutlookFolder => ({
  id,
  kind,
  name: { inbox: 'Posteingang', drafts: 'Entwürfe', sentitems: 'Gesendet', deleteditems: 'Papierkorb', other: id }[
    kind
  ],
  unread,
  total: 2,
});

/**
 * The day comes from the length of the id: 'a' and 'b' both get 2026-03-01, 'reply' gets
 * 2026-03-05. An id of one to nine characters gives a valid date. `more` is spread last and wins
 * over each default.
 */
export const messageOf = (id: string, more: Partial<OutlookMessage> = {}): OutlookMessage => ({
  id,
  folderId: 'in',
  subject: `Betreff ${id}`,
  from: `Absender ${id}`,
  fromAddress: `${id}@schule.test`,
  date: `2026-03-0${id.length}T10:00:00Z`,
  read: true,
  draft: false,
  hasAttachments: false,
  preview: '',
  to: [ownAddress],
  cc: [],
  bcc: [],
  ...more,
});

const ok = <Data>(data: Data): Promise<IpcResult<Data>> => Promise.resolve({ ok: true, data });
/**
 * Resolves instead of rejecting: a failed call is a result whose `ok` is false.
 */
export const failure = (error: string, more: Partial<IpcFailure> = {}): Promise<IpcFailure> =>
  Promise.resolve({ ok: false, code: 'refused', error, ...more });

/** A mailbox as the main process answers for it; a test may change each answer. */
export function fakeOutlook(messages: readonly OutlookMessage[] = [messageOf('a'), messageOf('b')]) {
  const account = { id: 'me', address: ownAddress, name: 'Amira' };
  const connected: OutlookStatus = { state: 'connected', account };
  const store = new OutlookStore();
  store.initializeOutlook(connected);
  const api = {
    outlookStatus: vi.fn<Api['outlookStatus']>(() => ok(connected)),
    outlookSignature: vi.fn<Api['outlookSignature']>((text = '') => ok(text)),
    outlookConnect: vi.fn<Api['outlookConnect']>(() => ok(connected)),
    outlookDisconnect: vi.fn<Api['outlookDisconnect']>(() => ok({ state: 'disconnected', account: null })),
    outlookFolders: vi.fn<Api['outlookFolders']>(() =>
      ok([folder('in', 'inbox', 1), folder('out', 'drafts'), folder('bin', 'deleteditems'), folder('Archiv', 'other')]),
    ),
    outlookList: vi.fn<Api['outlookList']>((folderId, more) =>
      ok({ folderId, messages: more ? [] : messages.filter((one) => one.folderId === folderId), more: false }),
    ),
    outlookDetail: vi.fn<Api['outlookDetail']>((id) => {
      // An id that is not in the array gets a message made up for it, not a failure.
      const found = messages.find((one) => one.id === id) ?? messageOf(id);
      // Set after the spread, so the text made from the id replaces any html that the message
      // brought along.
      return ok({ ...found, html: `<p>Text ${id}</p>`, attachments: found.attachments ?? [] });
    }),
    outlookAction: vi.fn<Api['outlookAction']>((id, action) => ok({ id: action.kind === 'delete' ? null : id })),
    outlookDiscard: vi.fn<Api['outlookDiscard']>(() => ok(null)),
    outlookSave: vi.fn<Api['outlookSave']>(({ id = 'draft', revision }) => ok({ id, revision })),
    outlookReply: vi.fn<Api['outlookReply']>(() =>
      ok(messageOf('reply', { draft: true, folderId: 'out', to: ['b@schule.test'], html: '<p><br></p><p>Zitat</p>' })),
    ),
    outlookSend: vi.fn<Api['outlookSend']>(() => ok(null)),
    outlookAddAttachment: vi.fn<Api['outlookAddAttachment']>(() => ok(null)),
    outlookRemoveAttachment: vi.fn<Api['outlookRemoveAttachment']>(() => ok(null)),
    outlookDownloadAttachment: vi.fn<Api['outlookDownloadAttachment']>(() => ok({ saved: true })),
    openExternal: vi.fn<Api['openExternal']>(() => ok(null)),
  } satisfies Partial<Api>;
  return { api, store, connected };
}
