import type { OutlookFolder, OutlookMessage } from '../../../bridge/outlook';
import { bad } from './failures';
import { graphId } from './guards';
import type { ServerText } from './serverText';

/** The saves of one composer. */
export interface DraftSaves {
  /** The draft in the mailbox, once it is known. */
  readonly id?: string | undefined;
  /** The last that was confirmed. */
  readonly revision: number;
  /** Texts that were sent and never answered: one of them may stand there now. */
  readonly lost: readonly string[];
  /** The draft as this composer knows it, whatever the mailbox has shown of it since. */
  readonly text?: ServerText | undefined;
}

/** What is known of a mailbox. It outlives a connection: whoever signs in again goes on writing. */
export class GraphMemory {
  folders: ReadonlyMap<string, OutlookFolder> = new Map();
  /** Only what is found here may be acted on. */
  readonly #messages = new Map<string, OutlookMessage>();
  readonly texts = new Map<string, ServerText>();
  readonly drafts = new Map<string, DraftSaves>();
  /** Deleted for good from here. They stay known, since one of them may still be written. */
  readonly deleted = new Set<string>();
  /** A message that is found here is never sent again. */
  readonly sends = new Map<string, 'sending' | 'accepted' | 'uncertain'>();
  /** The file that an upload has become; while that is uncertain, the files that were there before it. */
  readonly uploads = new Map<string, string | ReadonlySet<string>>();
  #queue: Promise<unknown> = Promise.resolve();

  known(id: unknown): OutlookMessage {
    const message = this.#messages.get(graphId(id));
    if (message) return message;
    throw bad('messageFirst');
  }

  find(id: string): OutlookMessage | undefined {
    return this.#messages.get(id);
  }

  /** Keeps a message, without its text. The files that it had stay known when an answer does not name them. */
  remember(message: OutlookMessage): void {
    const attachments = message.attachments ?? this.#messages.get(message.id)?.attachments;
    this.#messages.set(message.id, { ...message, html: '', ...(attachments ? { attachments } : {}) });
  }

  /** A draft as its composer knows it. */
  writtenText(id: string): ServerText | undefined {
    return [...this.drafts.values()].findLast((saves) => saves.id === id)?.text ?? this.texts.get(id);
  }

  forget(id: string): void {
    this.#messages.delete(id);
    this.texts.delete(id);
  }

  /** The folder of a kind, once the folders are known. */
  folderOf(kind: OutlookFolder['kind']): OutlookFolder | undefined {
    return [...this.folders.values()].find((folder) => folder.kind === kind);
  }

  /** One change after the other, whether the last one failed or not. */
  serial<Result>(change: () => Promise<Result>): Promise<Result> {
    const turn = this.#queue.then(change, change);
    this.#queue = turn;
    return turn;
  }
}
