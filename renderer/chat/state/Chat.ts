import type { IpcResult } from '../../../bridge';
import type { ZuzChatAttachments, ZuzChatReady, ZuzChatStatus } from '../../../bridge/chat';
import { awaitsSignIn } from '../../kit/session/sessionRules';
import { Watched } from '../../kit/watched';
import type { ChatAttachRequest, ChatStudyRequest, StudyHandoff } from '../../workspace/handovers';
import { filesTooLarge } from '../model/files';
import type { ChatFailure } from '../model/conversation';
import type { StudyMode } from '../study/studyDraft';
import { Answering } from './Answering';
import { ChatList } from './ChatList';
import { ChatRemovals } from './ChatRemovals';
import { Focus } from './Focus';
import { awaitsFile, HeldFiles } from './HeldFiles';
import { OpenChat } from './OpenChat';
import { QuestionDraft } from './QuestionDraft';

/**
 * The chat screen's state and everything that can be done there. It outlives the screen's drawing, so that an answer
 * grows, a question waits and files stay held while another area is on screen.
 */
export class Chat {
  /** Null while it is read. */
  readonly availability = new Watched<IpcResult<ZuzChatStatus> | null>(null);
  /** Why the last question or the last choice of files did not work. */
  readonly failure = new Watched<ChatFailure | null>(null);
  readonly modelChoice = new Watched<string | null>(null);
  /** In a narrow window the list lies over the log. */
  readonly listOpen = new Watched(false);
  readonly cameFromToday = new Watched(false);

  readonly focus = new Focus();
  readonly list = new ChatList();
  readonly conversation = new OpenChat();
  readonly draft = new QuestionDraft();
  readonly files: HeldFiles;
  readonly answering: Answering;
  readonly removals: ChatRemovals;

  #generation: number;
  /** The sign-in in which the availability was read. */
  #readIn = 0;
  #reads = 0;
  #attached = 0;
  #studied = 0;
  /** Wait for the answer whether the chat can be used, and for the answer under way. */
  #attachLater: ChatAttachRequest[] = [];
  #studyLater: ChatStudyRequest | null = null;

  constructor(generation: number) {
    this.#generation = generation;
    const shared = {
      generation: () => this.#generation,
      answering: () => this.isAnswering,
    };
    this.files = new HeldFiles({
      ...shared,
      capability: () => this.capability,
      onFailure: (failure) => this.failure.set(failure),
      focusQuestion: () => this.focus.toQuestion(),
    });
    this.answering = new Answering({
      ...shared,
      chat: this.conversation,
      list: this.list,
      files: this.files,
      onModel: (id) => {
        if (this.ready?.models.some((model) => model.id === id)) this.modelChoice.set(id);
      },
      onReturned: (text, failure) => {
        const room = this.draft.isBlank;
        if (room) this.draft.write(text);
        this.failure.set(room ? failure : null);
        return room;
      },
    });
    this.removals = new ChatRemovals({
      ...shared,
      list: this.list,
      onDeleted: (id) => this.#dropChat(id),
      focus: (id) => this.focus.toChat(id),
    });
  }

  /** Reads what the chat offers and follows its answers, until the function that it gives is called. */
  follow(): () => void {
    const stops = [
      window.api.onZuzChatStream(this.answering.take),
      this.answering.running.subscribe(() => {
        if (!this.isAnswering) this.#takeDeferredStudy();
      }),
    ];
    if (this.availability.get() === null) void this.readAvailability(false);
    return () => {
      for (const stop of stops) stop();
    };
  }

  readonly readAvailability = async (refresh: boolean): Promise<void> => {
    this.availability.set(null);
    await this.#followAvailability(refresh);
  };

  /**
   * Models and terms may be others since the last sign-in. The next question needs the chat's page anyway, so the platform
   * is not asked more often.
   */
  readonly shown = (): void => {
    if (this.ready && this.#readIn !== this.#generation) void this.#followAvailability(false);
  };

  async #followAvailability(refresh: boolean): Promise<void> {
    const read = ++this.#reads;
    const generation = this.#generation;
    const answer = await window.api.getZuzChat(refresh);
    // A chat that is in use stays, whatever kept the new look from succeeding.
    if (read !== this.#reads || (this.ready && !answer.ok)) return;
    this.#readIn = generation;
    this.availability.set(answer);
    const { ready } = this;
    if (ready && !this.capability) this.files.turnedOff();
    if (ready?.history && !this.list.state.get().loaded) void this.list.loadList(25);
    for (const request of this.#attachLater.splice(0)) this.#attach(request);
  }

  /** Somebody asks once more whether the chat can be used. */
  readonly recheck = async (): Promise<void> => {
    await this.readAvailability(true);
    this.focus.goOn();
  };

  get ready(): ZuzChatReady | undefined {
    return readyOf(this.availability.get());
  }

  get capability(): ZuzChatAttachments | undefined {
    const attachments = this.ready?.attachments;
    return attachments?.enabled ? attachments : undefined;
  }

  get isAnswering(): boolean {
    return this.answering.running.get() !== null;
  }

  readonly open = (chatId: string): void => {
    if (this.isAnswering || this.removals.running) return;
    // What was pressed goes with the list that lay over the log, or with what the conversation replaces.
    if (this.listOpen.get()) this.focus.toQuestion();
    else this.focus.goOn();
    this.listOpen.set(false);
    this.failure.set(null);
    this.removals.ask(null);
    this.removals.forgetNote();
    const { chatId: shown, failure } = this.conversation.state.get();
    if (shown !== chatId || failure) this.conversation.open(chatId);
  };

  /** Reads the conversation on screen again. */
  readonly reopen = (): void => {
    const { chatId } = this.conversation.state.get();
    if (chatId !== null) this.open(chatId);
  };

  readonly loadOlder = async (): Promise<void> => {
    await this.conversation.loadOlder();
    // With the first question there, the button has gone.
    this.focus.goOn();
  };

  readonly start = (): void => {
    if (this.isAnswering) return;
    this.listOpen.set(false);
    this.failure.set(null);
    this.conversation.start();
    this.focus.toQuestion();
  };

  readonly send = (): void => {
    const { ready, capability, draft } = this;
    const { text } = draft;
    if (!ready || this.isAnswering || this.removals.running || draft.isBlank || text.length > ready.messageMaxLength)
      return;
    const files = this.files.state.get();
    const { held } = files;
    if (awaitsFile(files) || (held.length > 0 && (!capability || filesTooLarge(held, capability)))) return;
    draft.clear();
    this.failure.set(null);
    // While an answer runs, nothing is deleted.
    this.removals.ask(null);
    void this.answering.ask(text, effectiveModel(ready, this.modelChoice.get()), ready);
  };

  readonly stop = (): void => {
    this.answering.stop();
    this.focus.toQuestion();
  };

  readonly putShortcut = (prompt: string): void => {
    this.draft.putShortcut(prompt);
    this.focus.toQuestion();
  };

  readonly putQuestionBack = (text: string): void => {
    if (this.isAnswering) return;
    if (this.draft.isBlank) this.draft.write(text);
    this.focus.toQuestion();
  };

  readonly putStudyAction = (mode: StudyMode): void => {
    this.draft.putStudyAction(mode, this.#holdsFiles);
    this.focus.toQuestion();
  };

  readonly refreshList = (): void => {
    this.removals.forgetNote();
    this.list.refresh();
  };

  /** Takes a course's file, once for each request. */
  attach(request: ChatAttachRequest): void {
    if (request.id <= this.#attached) return;
    this.#attached = request.id;
    this.listOpen.set(false);
    if (this.ready) {
      this.#attach(request);
      return;
    }
    this.#attachLater.push(request);
    // The file was made ready for the chat just now, so what kept the chat from being used may be over.
    if (this.availability.get() !== null) void this.readAvailability(false);
  }

  /** Takes what is learned today, once for each request. */
  study(request: ChatStudyRequest): void {
    if (request.id <= this.#studied) return;
    this.#studied = request.id;
    if (request.generation !== this.#generation) return;
    this.cameFromToday.set(true);
    this.listOpen.set(false);
    this.focus.toQuestion();
    if (request.mode === 'keep') return;
    if (!this.isAnswering) {
      this.#takeStudy(request.handoff);
      return;
    }
    this.#studyLater = request;
    // Its place is free from now on: what stands there when the answer ends was written later.
    this.draft.clear();
  }

  signInChanged(generation: number): void {
    if (generation === this.#generation) return;
    this.#generation = generation;
    this.#studyLater = null;
    this.cameFromToday.set(false);
    this.answering.signInChanged();
    this.files.signInChanged();
    this.draft.forgetStudy();
  }

  /** Someone signed in again: what could not be read for want of a sign-in is read now. */
  readonly resumed = (): void => {
    if (this.failure.get()?.code === 'session-expired') this.failure.set(null);
    if (awaitsSignIn(this.availability.get())) void this.readAvailability(false);
    if (this.list.state.get().failure?.code === 'session-expired') this.list.refresh();
    const { entries, failure } = this.conversation.state.get();
    if (failure?.code !== 'session-expired') return;
    // What stands in the log may be nowhere else, such as a question that did not go out.
    if (entries.length > 0) void this.conversation.loadOlder();
    else this.reopen();
  };

  get #holdsFiles(): boolean {
    return this.files.state.get().held.length > 0;
  }

  #attach({ file }: ChatAttachRequest): void {
    if (!this.capability) {
      this.files.decline(file, this.ready !== undefined);
      return;
    }
    this.files.attach(file);
    this.focus.toQuestion();
  }

  #takeStudy({ context }: StudyHandoff): void {
    this.failure.set(null);
    const { chatId, entries, kept, loading, failure } = this.conversation.state.get();
    // Where the platform keeps nothing, a new conversation would be the end of this one: the draft goes on with it.
    const canLeave = entries.length === 0 || (kept && this.ready?.history === true);
    if (canLeave && (chatId !== null || entries.length > 0 || loading || failure)) this.conversation.start();
    this.draft.takeStudy(context, this.#holdsFiles);
  }

  #takeDeferredStudy(): void {
    const request = this.#studyLater;
    this.#studyLater = null;
    // A question written while the answer ran is worth more than the draft.
    if (request?.generation === this.#generation && !this.draft.edited) this.#takeStudy(request.handoff);
  }

  #dropChat(id: string): void {
    this.list.drop(id);
    if (this.conversation.state.get().chatId === id) this.conversation.start();
  }
}

export const readyOf = (availability: IpcResult<ZuzChatStatus> | null): ZuzChatReady | undefined =>
  availability?.ok && availability.data.status === 'ready' ? availability.data : undefined;

/** The model that the next question goes to. */
export const effectiveModel = ({ models, model }: ZuzChatReady, choice: string | null): string =>
  models.find(({ id }) => id === choice)?.id ?? model;
