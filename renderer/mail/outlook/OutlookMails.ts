import type { IpcFailure, IpcResult } from '../../../bridge';
import type { OutlookAction, OutlookFolder, OutlookMessage, OutlookReplyKind } from '../../../bridge/outlook';
import { translate } from '../../kit/texts/texts';
import { Watched } from '../../kit/watched';
import type { OutlookStore } from '../../workspace/outlookStore';
import { outlookError } from './outlookError';

export interface OutlookMailsState {
  readonly folders: readonly OutlookFolder[];
  readonly folderId: string | undefined;
  /** The loaded messages of the folder on screen, without their texts. */
  readonly messages: readonly OutlookMessage[];
  readonly more: boolean;
  /** When they were read. */
  readonly readAt: Date;
  /** In the reader; its text comes a moment later. */
  readonly open: OutlookMessage | undefined;
  readonly search: string;
  readonly loading: boolean;
  /** A change runs, and no other may begin. */
  readonly busy: boolean;
  /** The files that are on their way to the person. */
  readonly saving: readonly string[];
  readonly error: string | null;
  /** Counts the changes after which the list has the focus. */
  readonly changes: number;
}

const nothing: OutlookMailsState = {
  folders: [],
  folderId: undefined,
  messages: [],
  more: false,
  readAt: new Date(0),
  open: undefined,
  search: '',
  loading: false,
  busy: false,
  saving: [],
  error: null,
  changes: 0,
};

export const folderOfKind = (
  { folders }: Pick<OutlookMailsState, 'folders'>,
  kind: OutlookFolder['kind'],
): OutlookFolder | undefined => folders.find((folder) => folder.kind === kind);

const mostPagesAtOnce = 10;

const byDate = (messages: readonly OutlookMessage[]): readonly OutlookMessage[] =>
  messages.toSorted((one, other) => other.date.localeCompare(one.date));

/** What was loaded before and follows on the newest messages. */
function olderThan(newest: readonly OutlookMessage[], messages: readonly OutlookMessage[]): readonly OutlookMessage[] {
  const [last, known] = [newest.at(-1)?.date ?? '', new Set(newest.map(({ id }) => id))];
  return messages.filter(({ id, date }) => date <= last && !known.has(id));
}

/** The Outlook mailbox as the window knows it. Answers that somebody no longer waits for change nothing. */
export class OutlookMails {
  readonly state = new Watched(nothing);
  #loads = 0;
  #readings = 0;
  /** The message whose text is on its way. */
  #awaited: string | undefined;
  /** A message that may have been moved or deleted: the answer was lost. */
  #unsure: OutlookMessage | undefined;
  /** The change that runs or ran last. */
  #running: Promise<unknown> = Promise.resolve();

  constructor(private readonly store: OutlookStore) {}

  /** Reads the folders, and the newest messages of one of them. */
  readonly load = async (folderId = this.state.get().folderId, keepsOlder = false): Promise<void> => {
    const load = ++this.#loads;
    const isLate = (): boolean => load !== this.#loads;
    const { error, open } = this.state.get();
    // Its text did not come.
    if (error !== null && open && open.html === undefined) void this.open(open);
    this.#change({ loading: true, error: null });
    const folders = await this.#ask(window.api.outlookFolders());
    if (isLate()) return;
    if (!folders.ok) {
      this.#fail(folders);
      return;
    }
    const shown = folders.data.find(({ id }) => id === folderId) ?? folderOfKind({ folders: folders.data }, 'inbox');
    this.#change({ folders: folders.data, folderId: shown?.id });
    if (!shown) {
      this.#change({ loading: false, error: translate('outlook.noInbox') });
      return;
    }
    const page = await this.#ask(window.api.outlookList(shown.id));
    if (isLate()) return;
    if (!page.ok) {
      this.#fail(page);
      return;
    }
    const { messages, more } = page.data;
    const older = keepsOlder && more ? olderThan(messages, this.state.get().messages) : [];
    this.#change({ messages: [...messages, ...older], more, readAt: new Date(), loading: false });
    this.#closeGone();
  };

  /** Reads on until there is something new: what arrived meanwhile has moved the others on. */
  readonly loadMore = async (): Promise<void> => {
    const { folderId } = this.state.get();
    if (folderId === undefined) return;
    const load = ++this.#loads;
    this.#change({ loading: true, error: null });
    for (let pages = 0; pages < mostPagesAtOnce; pages++) {
      const page = await this.#ask(window.api.outlookList(folderId, true));
      if (load !== this.#loads) return;
      if (!page.ok) {
        this.#fail(page);
        return;
      }
      const { messages } = this.state.get();
      const known = new Set(messages.map(({ id }) => id));
      const fresh = page.data.messages.filter(({ id }) => !known.has(id));
      this.#change({ messages: [...messages, ...fresh], more: page.data.more });
      if (fresh.length > 0 || !page.data.more) break;
    }
    this.#change({ loading: false });
  };

  readonly chooseFolder = (id: string): void => {
    const { busy, folderId } = this.state.get();
    if (busy || id === folderId) return;
    this.close();
    this.#change({ folderId: id, messages: [], more: false, search: '' });
    void this.load(id);
  };

  readonly search = (search: string): void => this.#change({ search });

  /** Shows a message at once, and its text as soon as it is there. Who reads it has read it. */
  readonly open = async (message: OutlookMessage): Promise<void> => {
    const reading = ++this.#readings;
    const isLate = (): boolean => reading !== this.#readings;
    this.#awaited = message.id;
    this.#change({ open: message, error: null });
    const answer = await this.#ask(window.api.outlookDetail(message.id));
    if (isLate()) return;
    this.#awaited = undefined;
    if (!answer.ok) {
      this.#fail(answer);
      return;
    }
    this.#change({ open: answer.data });
    if (answer.data.read || answer.data.draft) return;
    const marked = await this.#ask(window.api.outlookAction(message.id, { kind: 'read', read: true }));
    if (marked.ok) {
      this.#mark(message.id, true);
      await this.#readFolders();
    } else if (!isLate()) this.#fail(marked);
  };

  readonly openRow = ({ id }: Pick<OutlookMessage, 'id'>): void => {
    const { messages, open } = this.state.get();
    // The second press of a double click asks for nothing new. Only a draft may have another text by now.
    if (open?.id === id && (this.#awaited === id || (open.html !== undefined && !open.draft))) return;
    const message = messages.find((one) => one.id === id);
    if (message) void this.open(message);
  };

  readonly close = (): void => {
    this.#readings++;
    this.#change({ open: undefined });
  };

  /**
   * Marks, moves or deletes a message. Answers its id from then on, or nothing when it was not done. `back` is a message
   * that comes back into the list with it.
   */
  readonly act = async (
    id: string,
    action: OutlookAction,
    back?: OutlookMessage,
  ): Promise<{ readonly id: string | null } | undefined> => {
    // What is taken back waits for its turn: there is no second offer.
    while (back && this.state.get().busy) await this.#running;
    const answer = await this.#whileBusy(() => window.api.outlookAction(id, action));
    if (!answer) return undefined;
    if (!answer.ok) {
      // Whatever became of it: the list shows it.
      if (answer.reason === 'unconfirmed') {
        const message = this.state.get().messages.find((one) => one.id === id);
        void this.#reload(answer, action.kind === 'read' ? undefined : message);
      }
      return undefined;
    }
    if (action.kind === 'read') {
      this.#mark(id, action.read);
      await this.#readFolders();
      return answer.data;
    }
    // Whoever has gone on to another message stays there.
    const { open } = this.state.get();
    const goesOn = open !== undefined && open.id !== id;
    if (!goesOn) this.close();
    const others = this.state.get().messages.filter((message) => message.id !== id);
    const isHere = back !== undefined && back.folderId === this.state.get().folderId;
    this.#change({ messages: isHere ? byDate([...others, { ...back, id: answer.data.id ?? id }]) : others });
    await this.load(undefined, true);
    if (!goesOn) this.#change({ changes: this.state.get().changes + 1 });
    return answer.data;
  };

  /** Answers the draft of an answer to the open message. */
  readonly reply = async (kind: OutlookReplyKind): Promise<OutlookMessage | undefined> => {
    const { open } = this.state.get();
    const answer = open && (await this.#whileBusy(() => window.api.outlookReply(open.id, kind)));
    return answer?.ok ? answer.data : undefined;
  };

  /** Asks where to save a file, once for a double click. Nothing waits for it. */
  readonly saveFile = async (id: string, attachmentId: string): Promise<void> => {
    if (this.state.get().saving.includes(attachmentId)) return;
    this.#change({ saving: [...this.state.get().saving, attachmentId] });
    const answer = await this.#ask(window.api.outlookDownloadAttachment(id, attachmentId));
    this.#change({ saving: this.state.get().saving.filter((one) => one !== attachmentId) });
    if (!answer.ok) this.#fail(answer);
  };

  async #whileBusy<Data>(run: () => Promise<IpcResult<Data>>): Promise<IpcResult<Data> | undefined> {
    if (this.state.get().busy) return undefined;
    this.#change({ busy: true, error: null });
    const asked = this.#ask(run());
    this.#running = asked;
    const answer = await asked;
    this.#change({ busy: false });
    if (!answer.ok) this.#fail(answer);
    return answer;
  }

  async #ask<Data>(asked: Promise<IpcResult<Data>>): Promise<IpcResult<Data>> {
    const answer = await asked;
    this.store.heardOutlook(answer);
    return answer;
  }

  async #reload(failure: IpcFailure, unsure: OutlookMessage | undefined): Promise<void> {
    this.#unsure = unsure;
    await this.load();
    if (this.state.get().error === null && this.#unsure === unsure) this.#fail(failure);
  }

  /** The list no longer has what nobody knew to be gone. What is older than the list may still be there. */
  #closeGone(): void {
    const { changes, messages, more, open } = this.state.get();
    const gone = this.#unsure;
    if (!gone || messages.some(({ id }) => id === gone.id)) return;
    if (more && gone.date <= (messages.at(-1)?.date ?? '')) return;
    this.#unsure = undefined;
    if (open?.id !== gone.id) return;
    this.close();
    this.#change({ changes: changes + 1 });
  }

  async #readFolders(): Promise<void> {
    const load = this.#loads;
    const folders = await this.#ask(window.api.outlookFolders());
    if (folders.ok && load === this.#loads) this.#change({ folders: folders.data });
  }

  #mark(id: string, read: boolean): void {
    const { messages, open } = this.state.get();
    this.#change({
      messages: messages.map((message) => (message.id === id ? { ...message, read } : message)),
      ...(open?.id === id ? { open: { ...open, read } } : {}),
    });
  }

  #fail(failure: IpcFailure): void {
    this.#change({ error: outlookError(failure), loading: false });
  }

  #change(changes: Partial<OutlookMailsState>): void {
    this.state.set({ ...this.state.get(), ...changes });
  }
}
