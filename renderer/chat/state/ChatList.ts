import type { ZuzChatSummary } from '../../../bridge/chat';
import { Watched } from '../../kit/watched';
import { chatOnTop, nextListCount, noChats, sameListCount, withTitle, type ChatListState } from '../model/chats';

/** The conversations that the platform keeps. */
export class ChatList {
  readonly state = new Watched<ChatListState>(noChats);
  #reads = 0;
  /** Asked or deleted since the reading under way began, which may not know of it. */
  #changedSince: string[] = [];

  /** Answers whether the list is there; what is known stays when it is not. */
  async loadList(count: number): Promise<boolean> {
    const read = ++this.#reads;
    this.#changedSince = [];
    this.#change({ loading: true, failure: null });
    const answer = await window.api.listZuzChats(count);
    if (read !== this.#reads) return false;
    if (answer.ok) {
      const { chats, complete } = answer.data;
      const asked = this.#chats.filter(({ id }) => this.#changedSince.includes(id));
      const others = chats.filter(({ id }) => !this.#changedSince.includes(id));
      this.#change({ chats: [...asked, ...others], complete, loading: false, loaded: true });
    } else this.#change({ loading: false, failure: answer });
    return answer.ok;
  }

  readonly more = (): void => void this.loadList(nextListCount(this.#chats.length));

  /** Reads again what is shown. */
  readonly refresh = (): void => void this.loadList(sameListCount(this.#chats.length));

  titleOf(id: string): string | undefined {
    return this.#chats.find((chat) => chat.id === id)?.title;
  }

  asked(id: string): void {
    this.#changedSince.push(id);
    this.#change({ chats: chatOnTop(this.#chats, id, new Date().toISOString()) });
  }

  renamed(id: string, title: string): void {
    this.#change({ chats: withTitle(this.#chats, id, title) });
  }

  drop(id: string): void {
    this.#changedSince.push(id);
    this.#change({ chats: this.#chats.filter((chat) => chat.id !== id) });
  }

  get #chats(): readonly ZuzChatSummary[] {
    return this.state.get().chats;
  }

  #change(changes: Partial<ChatListState>): void {
    this.state.set({ ...this.state.get(), ...changes });
  }
}
