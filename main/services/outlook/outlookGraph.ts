/*
 * Offers one mailbox's readings and changes as methods and passes them, with the mailbox state
 * they share, to functions that do the work. Saving, replying, actions, discarding and attachment
 * changes go through a queue that lives in the memory, while readings go straight to their
 * function. Sending skips the queue here because it joins the same one itself. When a connection
 * takes the place of another, resume has to come before the calls that need what the earlier one
 * knew.
 */
import type {
  OutlookAccount,
  OutlookAttachment,
  OutlookFolder,
  OutlookMessage,
  OutlookPage,
  OutlookReplyKind,
  SavedOutlookDraft,
} from '../../../bridge/outlook';
import { change, discard } from './changes';
import { BodyCleaner, type CleansBodies } from './cleanBody';
import { recipientsOf, reply, saveDraft } from './drafts';
import { addAttachment, attachment, removeAttachment } from './files';
import { GraphClient, type Send, type Token } from './graphClient';
import { GraphMemory } from './graphMemory';
import { outlookAction, outlookDraft, outlookFiles, outlookUpload } from './guards';
import type { Mailbox, SendClaims } from './mailbox';
import { detail, identity, list, listFolders } from './reading';
import { send } from './sending';

interface Options {
  /** The origin of Microsoft Graph. */
  readonly origin: string;
  readonly token: Token;
  /** Ends with the connection. */
  readonly signal: AbortSignal;
  readonly send: Send;
  readonly claims: SendClaims;
  readonly bodies?: CleansBodies;
  readonly now?: () => number;
  readonly looksAfterMs?: readonly number[];
}

/** One connected Outlook mailbox. Changes wait for each other; readings run beside them. */
export class OutlookGraph {
  #mailbox: Mailbox;

  /**
   * The looks serve a send whose answer got lost: by default one at once, then further ones after
   * pauses of 1, 2 and 3 seconds.
   */
  constructor({ claims, bodies, looksAfterMs = [0, 1000, 2000, 3000], ...options }: Options) {
    this.#mailbox = {
      client: new GraphClient(options),
      memory: new GraphMemory(),
      pages: new Map(),
      bodies: bodies ?? new BodyCleaner(options.signal),
      claims,
      looksAfterMs,
    };
  }

  /** Goes on with what an earlier connection to the same mailbox knew: open drafts, started sends and uploads. */
  resume(earlier: OutlookGraph): void {
    // The memory is shared, not copied, and its queue comes with it, so changes begun on the
    // earlier connection still hold back those made here. Client, page links and claims stay this
    // connection's own.
    this.#mailbox = { ...this.#mailbox, memory: earlier.#mailbox.memory };
  }

  identity(): Promise<OutlookAccount> {
    return identity(this.#mailbox.client);
  }

  listFolders(): Promise<readonly OutlookFolder[]> {
    return listFolders(this.#mailbox);
  }

  list(folderId: string, more = false): Promise<OutlookPage> {
    return list(this.#mailbox, folderId, more);
  }

  detail(id: string): Promise<OutlookMessage> {
    return detail(this.#mailbox, id);
  }

  /**
   * Being async turns a throw from the draft check into a rejection. The check runs before the
   * change is queued.
   */
  async save(given: unknown): Promise<SavedOutlookDraft> {
    const draft = outlookDraft(given, (id) => recipientsOf(this.#mailbox, id));
    return this.#serial((mailbox) => saveDraft(mailbox, draft));
  }

  reply(id: string, kind: OutlookReplyKind, ownAddress: string): Promise<OutlookMessage> {
    return this.#serial((mailbox) => reply(mailbox, id, kind, ownAddress));
  }

  action(id: string, action: unknown): Promise<{ readonly id: string | null }> {
    return this.#serial((mailbox) => change(mailbox, id, outlookAction(action)));
  }

  discard(key: string, id?: string): Promise<void> {
    return this.#serial((mailbox) => discard(mailbox, key, id));
  }

  async send(id: string, shown: unknown = []): Promise<readonly OutlookAttachment[] | null> {
    // The function marks the message as sending before it queues, so a second call is refused at
    // once instead of waiting its turn.
    return send(this.#mailbox, id, outlookFiles(shown));
  }

  addAttachment(id: string, upload: unknown): Promise<void> {
    return this.#serial((mailbox) => addAttachment(mailbox, id, outlookUpload(upload)));
  }

  removeAttachment(id: string, attachmentId: string): Promise<void> {
    return this.#serial((mailbox) => removeAttachment(mailbox, id, attachmentId));
  }

  attachment(id: string, attachmentId: string): Promise<{ readonly name: string; readonly data: Uint8Array }> {
    return attachment(this.#mailbox, id, attachmentId);
  }

  #serial<Result>(run: (mailbox: Mailbox) => Promise<Result>): Promise<Result> {
    const mailbox = this.#mailbox;
    return mailbox.memory.serial(async () => {
      // Checked when the turn comes, so a change that was still waiting when the connection ended
      // does not start.
      mailbox.client.signal.throwIfAborted();
      return run(mailbox);
    });
  }
}
