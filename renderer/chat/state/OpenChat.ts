import { Watched } from '../../kit/watched';
import { entriesOf, newConversation, oldestQuestion, withOlder, type ChatConversation } from '../model/conversation';

/** The conversation on screen, with as much of its history as was read. */
export class OpenChat {
  readonly state = new Watched<ChatConversation>(newConversation(1));
  #reads = 0;

  start(): void {
    // A page that is still on its way belongs to the conversation before.
    this.#reads++;
    this.state.set(newConversation(this.state.get().serial + 1));
  }

  open(chatId: string): void {
    const serial = this.state.get().serial + 1;
    this.state.set({ ...newConversation(serial), chatId, complete: false, loading: 'first' });
    void this.#loadMessages(serial, chatId);
  }

  /** Reads what comes before the log; that is the latest page while the platform knows nothing of what stands there. */
  readonly loadOlder = async (): Promise<void> => {
    const { serial, chatId, entries, loading } = this.state.get();
    if (chatId === null || loading) return;
    this.change(serial, { loading: 'older' });
    await this.#loadMessages(serial, chatId, oldestQuestion(entries));
  };

  /** Changes this conversation, unless another one is on screen by now. */
  change(
    serial: number,
    changes: Partial<ChatConversation> | ((conversation: ChatConversation) => Partial<ChatConversation>),
  ): void {
    const conversation = this.state.get();
    if (conversation.serial !== serial) return;
    this.state.set({ ...conversation, ...(typeof changes === 'function' ? changes(conversation) : changes) });
  }

  async #loadMessages(serial: number, chatId: string, before?: string): Promise<void> {
    const read = ++this.#reads;
    const answer = await window.api.getZuzChatMessages(chatId, before);
    if (read !== this.#reads) return;
    this.change(serial, ({ entries }) => {
      if (!answer.ok) return { loading: null, failure: answer };
      const { turns, complete } = answer.data;
      return {
        // Something may have been asked while the first page was on its way.
        entries: withOlder(entries, entriesOf(turns)),
        complete,
        loading: null,
        failure: null,
      };
    });
  }
}
