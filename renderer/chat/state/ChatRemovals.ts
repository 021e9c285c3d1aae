/*
 * Deletes one conversation or the whole list through window.api, and keeps the question, the
 * progress and the outcome in one watched state. ask and askDeleteAll only put an id or 'all' into
 * asking; deleteOne and deleteAll do the work and do not check that anything was asked. Both
 * refuse to start while a removal runs or an answer is being given, and both report each
 * successful deletion through onDeleted. Stopping goes through the same state: stopDeleting sets a
 * flag there, which the loop of deleteAll reads between two deletions.
 */
import type { ZuzChatSummary } from '../../../bridge/chat';
import { translate } from '../../kit/texts/texts';
import { Watched } from '../../kit/watched';
import { mostChats, removalLeftOpen } from '../model/chats';
import type { ChatFailure } from '../model/conversation';
import type { ChatList } from './ChatList';

type ChatRemoval =
  | { readonly kind: 'one'; readonly chatId: string }
  | { readonly kind: 'all'; readonly total: number; readonly done: number; readonly stopping: boolean };

/** What came of the last deletion. */
export type ChatRemovalNote =
  | { readonly kind: 'one-failed'; readonly title: string; readonly failure: ChatFailure }
  | { readonly kind: 'all-failed'; readonly done: number; readonly total: number; readonly failure: ChatFailure }
  | { readonly kind: 'all-stopped'; readonly done: number; readonly total: number }
  | { readonly kind: 'all-done'; readonly count: number };

export interface RemovalState {
  /** What the person is asked about: a conversation's id, or all of them. */
  readonly asking: string | null;
  readonly removal: ChatRemoval | null;
  /** The whole list is being read, to say how many there are. */
  readonly counting: boolean;
  readonly note: ChatRemovalNote | null;
}

const idle: RemovalState = { asking: null, removal: null, counting: false, note: null };

interface Options {
  readonly list: ChatList;
  readonly generation: () => number;
  readonly answering: () => boolean;
  readonly onDeleted: (chatId: string) => void;
  /** To a conversation's row, or to the question field. */
  readonly focus: (chatId?: string) => void;
}

/** Deletes conversations at the platform, one after the other. */
export class ChatRemovals {
  readonly state = new Watched(idle);

  constructor(private readonly options: Options) {}

  get running(): boolean {
    return this.#now.removal !== null;
  }

  readonly ask = (asking: string | null): void => this.#change({ asking });

  readonly forgetNote = (): void => this.#change({ note: null });

  readonly deleteOne = async (chat: ZuzChatSummary): Promise<void> => {
    if (this.#busy()) return;
    const { list, generation, onDeleted, focus } = this.options;
    const { chats } = list.state.get();
    const at = chats.findIndex(({ id }) => id === chat.id);
    // Chosen before the deletion, while the row still has its place: the next row, or the one
    // before when the last is deleted. With three rows, deleting index 2 leads to index 1; with a
    // single row both are undefined and no row is named to focus.
    const neighbour = chats[at + 1] ?? chats[at - 1];
    this.state.set({ ...idle, removal: { kind: 'one', chatId: chat.id } });
    const answer = await window.api.deleteZuzChat(chat.id, generation());
    if (answer.ok) {
      this.state.set(idle);
      onDeleted(chat.id);
      focus(neighbour?.id);
      return;
    }
    const title = chat.title || translate('chatgpt.untitled');
    this.state.set({ ...idle, note: { kind: 'one-failed', title, failure: answer } });
    focus(chat.id);
    if (removalLeftOpen(answer.code)) list.refresh();
  };

  readonly askDeleteAll = async (): Promise<void> => {
    if (this.#busy() || this.#now.counting) return;
    const { list } = this.options;
    this.state.set(idle);
    if (!list.state.get().complete) {
      this.#change({ counting: true });
      // False means that the read failed or that a newer one overtook it. Then nothing is asked,
      // since the total is not known.
      const counted = await list.loadList(mostChats);
      this.#change({ counting: false });
      if (!counted) return;
    }
    this.#change({ asking: 'all' });
  };

  readonly deleteAll = async (): Promise<void> => {
    if (this.#busy()) return;
    const { list, generation, onDeleted, focus } = this.options;
    const { chats, complete } = list.state.get();
    const total = chats.length;
    this.state.set(idle);
    if (total === 0) return;

    // Read once, so that every deletion of this run carries the generation it began with, even if
    // the number changes during an await.
    const own = generation();
    let done = 0;
    let failure: ChatFailure | null = null;
    this.#change({ removal: { kind: 'all', total, done, stopping: false } });
    for (const { id } of chats) {
      if (this.#stopping()) break;
      const answer = await window.api.deleteZuzChat(id, own);
      if (!answer.ok) {
        failure = answer;
        break;
      }
      done++;
      onDeleted(id);
      // stopping is read afresh, because stopDeleting may have set it during the await; a plain
      // false would wipe out that request.
      this.#change({ removal: { kind: 'all', total, done, stopping: this.#stopping() } });
    }
    this.state.set({ ...idle, note: noteOf(done, total, failure) });
    // After a failure its code decides whether to read again. Otherwise a read is needed only when
    // all known conversations went and the list was not complete; a run that stopped short reads
    // nothing.
    if (failure ? removalLeftOpen(failure.code) : done === total && !complete) void list.loadList(25);
    focus();
  };

  /** The conversation under way is still deleted. */
  readonly stopDeleting = (): void => {
    const { removal } = this.#now;
    if (removal?.kind === 'all') this.#change({ removal: { ...removal, stopping: true } });
  };

  get #now(): RemovalState {
    return this.state.get();
  }

  #busy(): boolean {
    return this.running || this.options.answering();
  }

  #stopping(): boolean {
    const { removal } = this.#now;
    return removal?.kind === 'all' && removal.stopping;
  }

  #change(changes: Partial<RemovalState>): void {
    this.state.set({ ...this.#now, ...changes });
  }
}

function noteOf(done: number, total: number, failure: ChatFailure | null): ChatRemovalNote {
  // failure is checked first, as done is below total then too. Of 5 conversations, a failure at
  // the third gives all-failed with done 2, a stop during the third gives all-stopped with done 3,
  // and a stop during the fifth still gives all-done.
  if (failure) return { kind: 'all-failed', done, total, failure };
  return done < total ? { kind: 'all-stopped', done, total } : { kind: 'all-done', count: done };
}
