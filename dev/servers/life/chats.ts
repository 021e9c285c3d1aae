import type { Person } from './people';

export interface ChatFile {
  readonly name: string;
  readonly type: string;
}

interface Turn {
  readonly id: number;
  readonly question: string;
  readonly files: readonly ChatFile[];
  readonly at: Date;
  readonly answer: { readonly id: number; content: string; readonly at: Date; readonly model: ChatModel };
}

export interface Conversation {
  readonly id: number;
  readonly owner: Person;
  title: string;
  readonly createdAt: Date;
  modifiedAt: Date;
  /** The oldest first. */
  readonly turns: Turn[];
}

export interface ChatModel {
  readonly name: string;
  readonly title: string;
  readonly kind: 'chat' | 'image';
}

/** A question exactly as it arrived. */
export interface ReceivedQuestion {
  readonly person: Person;
  /** Nothing for a new conversation. */
  readonly conversation: Conversation | undefined;
  readonly text: string;
  readonly model: string;
  readonly context: unknown;
  readonly files: readonly (ChatFile & { readonly data: Buffer })[];
  /** Everything that was posted. */
  readonly body: Readonly<Record<string, unknown>>;
}

/** The way to whoever asked. */
export interface AnswerLine {
  send(event: unknown): void;
  breakOff(): void;
  end(): void;
}

const nobody: AnswerLine = { send: () => undefined, breakOff: () => undefined, end: () => undefined };

/** An answer that a test writes by hand: ask, `await answer.asked`, then write it. */
export class WrittenAnswer {
  readonly asked: Promise<ReceivedQuestion>;
  /** The app listens no longer. */
  readonly left: Promise<void>;
  leave: () => void = () => undefined;
  #arrive: (question: ReceivedQuestion) => void = () => undefined;
  #question: ReceivedQuestion | undefined;
  #line = nobody;
  #place: { readonly conversation: Conversation; readonly turn: Turn } | undefined;

  constructor(private readonly chats: Chats) {
    this.asked = new Promise((resolve) => (this.#arrive = resolve));
    this.left = new Promise((resolve) => (this.leave = resolve));
  }

  /** For the server: the question is there. */
  begin(question: ReceivedQuestion, line: AnswerLine): void {
    this.#question = question;
    this.#line = line;
    this.#arrive(question);
  }

  /** The platform takes the question. Another model than the asked one may answer. */
  start(model?: string): this {
    if (!this.#question) throw new Error('Nothing was asked yet.');
    this.#place = this.chats.take(this.#question, model);
    const { conversation, turn } = this.#place;
    const { name, title } = turn.answer.model;
    this.#line.send({
      chat: { id: conversation.id, title: conversation.title },
      message: { id: turn.id, answers: [{ id: turn.answer.id, model: { name, title } }] },
    });
    return this;
  }

  write(text: string): this {
    if (this.#place) this.#place.turn.answer.content += text;
    return this.#piece(text);
  }

  /** After the answer the platform finds a title for the conversation. */
  title(text: string): this {
    if (this.#place) this.#place.conversation.title = text;
    this.#line.send({ entitle: true });
    return this.#piece(text);
  }

  /** The platform says in the middle of its answer what went wrong. */
  fail(message: string): void {
    this.#line.send({ error: { message } });
    this.#line.end();
  }

  /** What was written and has not arrived yet is lost. */
  breakOff(): void {
    this.#line.breakOff();
  }

  end(): void {
    this.#line.send('[DONE]');
    this.#line.end();
  }

  #piece(content: string): this {
    this.#line.send({ choices: [{ index: 0, delta: { content } }] });
    return this;
  }
}

export const chatModels: readonly ChatModel[] = [
  { name: 'luna-2', title: 'Luna', kind: 'chat' },
  { name: 'sol-2', title: 'Sol', kind: 'chat' },
  { name: 'pinsel-1', title: 'Pinsel', kind: 'image' },
];

/** The platform's chat assistant: everybody's conversations, and how it is set up. */
export class Chats {
  /** How the chat is set up; a test changes it before the app looks at the chat's page. */
  readonly rules = {
    /** Somebody who has not decided on the terms does so on the chat's page. */
    termsDecided: true,
    keepsHistory: true,
    files: 'many' as 'many' | 'one' | 'off',
    /** In bytes. */
    largestRequest: 64 * 1024 * 1024,
    /** Without it the chat shows the sign-in form to people whom the platform itself still knows. */
    takesSession: true,
  };
  /** Every question that arrived, in that order. */
  readonly received: ReceivedQuestion[] = [];
  #conversations: Conversation[] = [];
  #byHand: WrittenAnswer[] = [];
  #next = 61_200;

  /** The next question gets an answer written by hand. */
  writeNext(): WrittenAnswer {
    const answer = new WrittenAnswer(this);
    this.#byHand.push(answer);
    return answer;
  }

  answerFor(question: ReceivedQuestion): WrittenAnswer | undefined {
    this.received.push(question);
    return this.#byHand.shift();
  }

  /** Somebody's conversations, the latest first. */
  of(owner: Person): readonly Conversation[] {
    return this.#conversations
      .filter((conversation) => conversation.owner === owner)
      .sort((one, other) => other.modifiedAt.getTime() - one.modifiedAt.getTime());
  }

  find(owner: Person, id: string | null): Conversation | undefined {
    return this.of(owner).find((conversation) => String(conversation.id) === id);
  }

  add(
    owner: Person,
    title: string,
    at: Date,
    turns: readonly { readonly question: string; readonly answer: string; readonly files?: readonly ChatFile[] }[],
  ): Conversation {
    const minutesBefore = (count: number): Date => new Date(at.getTime() - count * 60_000);
    const conversation: Conversation = {
      id: this.#id(),
      owner,
      title,
      createdAt: minutesBefore(2 * turns.length),
      modifiedAt: at,
      turns: turns.map(({ question, answer, files = [] }, index) => ({
        id: this.#id(),
        question,
        files,
        at: minutesBefore(2 * (turns.length - index) - 1),
        answer: {
          id: this.#id(),
          content: answer,
          at: minutesBefore(2 * (turns.length - index - 1)),
          model: modelNamed('sol-2'),
        },
      })),
    };
    this.#conversations.push(conversation);
    return conversation;
  }

  /** Whether there was one to delete. */
  delete(owner: Person, id: string | null): boolean {
    const found = this.find(owner, id);
    this.#conversations = this.#conversations.filter((conversation) => conversation !== found);
    return found !== undefined;
  }

  /** A question becomes part of a conversation. */
  take(
    { person, conversation: known, text, model, files }: ReceivedQuestion,
    answering = model,
  ): { readonly conversation: Conversation; readonly turn: Turn } {
    const now = new Date();
    const conversation = known ?? this.add(person, '', now, []);
    const id = this.#id();
    const answer = { id: this.#id(), content: '', at: now, model: modelNamed(answering) };
    const turn = { id, question: text, files, at: now, answer };
    conversation.turns.push(turn);
    conversation.modifiedAt = now;
    return { conversation, turn };
  }

  #id(): number {
    return (this.#next += 3);
  }
}

const modelNamed = (name: string): ChatModel => {
  const found = chatModels.find((model) => model.name === name);
  if (!found) throw new Error(`No model is called ${name}.`);
  return found;
};
