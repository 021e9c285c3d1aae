import type { AppErrorReason, IpcFailure } from './result';

// ZUZ ChatGPT. Ids of conversations, questions and answers are the platform's numbers, as text.

export interface ZuzChatModel {
  readonly id: string;
  readonly label: string;
}

/** Whether files may go along with a question, and which. */
export interface ZuzChatAttachments {
  readonly enabled: boolean;
  readonly maxFileBytes: number | null;
  /** The largest question with all that goes along. */
  readonly maxRequestBytes: number | null;
  readonly acceptedMimeTypes: readonly string[];
  /** In lower case, without the dot. */
  readonly acceptedExtensions: readonly string[];
  readonly multiple: boolean;
  readonly maxFiles: number;
}

/** The chat as the platform offers it to this trainee. */
export interface ZuzChatReady {
  readonly status: 'ready';
  readonly models: readonly ZuzChatModel[];
  /** The id of the model that is chosen on the platform. */
  readonly model: string;
  /** Whether the platform keeps the conversations. */
  readonly history: boolean;
  /** The longest question, in characters. */
  readonly messageMaxLength: number;
  /** How many earlier messages may go along with a question when the platform keeps none. */
  readonly contextSize: number;
  readonly attachments: ZuzChatAttachments;
  /** Null where the platform offers no access to the internet. */
  readonly internet: 'on' | 'off' | null;
}

export type ZuzChatStatus = { readonly status: 'consent-required' } | ZuzChatReady;

/** A conversation in the list; its times are moments in UTC. */
export interface ZuzChatSummary {
  readonly id: string;
  /** Empty until the platform has found one. */
  readonly title: string;
  readonly createdAt: string | null;
  readonly modifiedAt: string | null;
}

export interface ZuzChatList {
  readonly chats: readonly ZuzChatSummary[];
  /** The platform has no more than these. */
  readonly complete: boolean;
}

/** A file as the platform lists it with an earlier question. */
export interface ZuzChatListedFile {
  readonly name: string;
  readonly mime: string | null;
}

/** A question with its answer. */
export interface ZuzChatTurn {
  readonly id: string;
  readonly question: {
    readonly content: string;
    readonly createdAt: string | null;
    readonly attachments?: readonly ZuzChatListedFile[];
  };
  readonly answer: {
    readonly id: string;
    readonly content: string;
    readonly createdAt: string | null;
    /** The model's label. */
    readonly model: string | null;
  } | null;
}

/** A page of a conversation, the oldest question first. */
export interface ZuzChatHistory {
  readonly turns: readonly ZuzChatTurn[];
  /** There are no older ones. */
  readonly complete: boolean;
}

/** An earlier message that goes along with a question. */
export interface ZuzChatMessage {
  readonly role: 'user' | 'assistant';
  readonly content: string;
}

export interface ZuzChatQuestion {
  /** Null begins a new conversation. */
  readonly chatId: string | null;
  readonly text: string;
  /** The model's id. */
  readonly model: string;
  /** Only where the platform keeps no history. */
  readonly context?: readonly ZuzChatMessage[];
  /** The tokens of the files that go along. */
  readonly attachments?: readonly string[];
}

/** A file that the main process holds ready for a question. */
export interface ZuzChatFile {
  readonly token: string;
  readonly name: string;
  readonly mime: string;
  readonly extension: string;
  readonly size: number;
}

export interface RefusedChatFile {
  /** Empty where the file has no name that could be told. */
  readonly name: string;
  readonly reason: AppErrorReason;
}

export interface PreparedChatFiles {
  readonly files: readonly ZuzChatFile[];
  readonly refused: readonly RefusedChatFile[];
}

/** The platform has taken the question. */
export interface ZuzChatAnswerStart {
  readonly chatId: string | null;
  readonly questionId: string | null;
  readonly answerId: string | null;
  /** Who answers, which need not be the model that was asked. */
  readonly model: ZuzChatModel | null;
}

/** What happens to a question after it was sent. The last event is "done" or "error", or none when the sign-in ends. */
export type ZuzChatStreamEvent = {
  /** The id that the window gave the question. */
  readonly streamId: string;
  readonly generation: number;
} & (
  | ({ readonly type: 'started' } & ZuzChatAnswerStart)
  | { readonly type: 'delta'; readonly text: string }
  /** The conversation's new title. */
  | { readonly type: 'title'; readonly title: string }
  | { readonly type: 'done'; readonly stopped: boolean }
  | { readonly type: 'error'; readonly error: Omit<IpcFailure, 'ok' | 'error'> }
);

/** How many characters a file takes in a question, where it goes along as a data address. */
export const dataUrlLength = (type: string, size: number): number =>
  'data:;base64,'.length + type.length + 4 * Math.ceil(size / 3);
