import type { IpcFailure } from '../../../bridge';
import type { ZuzChatFile, ZuzChatMessage, ZuzChatTurn } from '../../../bridge/chat';

/** What is known of something that failed, without its words for the log. */
export type ChatFailure = Omit<IpcFailure, 'ok' | 'error'>;

export interface ChatEntryFile {
  readonly name: string;
  /** In lower case; empty where there is none. */
  readonly extension: string;
  /** Only known of files that were sent from here. */
  readonly size?: number;
}

interface Entry {
  readonly key: string;
  readonly content: string;
  readonly createdAt: string | null;
}

export interface QuestionEntry extends Entry {
  readonly role: 'user';
  /** The platform's id, once it has taken the question. */
  readonly questionId?: string;
  readonly attachments?: readonly ChatEntryFile[];
}

export interface AnswerEntry extends Entry {
  readonly role: 'assistant';
  readonly status: 'done' | 'streaming' | 'stopped' | 'failed';
  /** The label of the model that answered. */
  readonly model: string | null;
  /** Another model answered than the one that was asked. */
  readonly modelSwitched?: boolean;
  /** The platform had begun to answer, so the question is there. */
  readonly started?: boolean;
  readonly failure?: ChatFailure;
}

export type ChatEntry = QuestionEntry | AnswerEntry;

/** The conversation on screen. */
export interface ChatConversation {
  /** Rises with every conversation that is opened or begun; answers for an earlier one are dropped. */
  readonly serial: number;
  /** Null until the platform has given it an id. */
  readonly chatId: string | null;
  /** The oldest first. */
  readonly entries: readonly ChatEntry[];
  /** The platform was to keep all that was asked here. Else the log is the only place where it stands. */
  readonly kept: boolean;
  /** There are no older questions to load. */
  readonly complete: boolean;
  readonly loading: 'first' | 'older' | null;
  readonly failure: ChatFailure | null;
}

export const newConversation = (serial: number): ChatConversation => ({
  serial,
  chatId: null,
  entries: [],
  kept: true,
  complete: true,
  loading: null,
  failure: null,
});

/** The extension as a file's badge shows it. */
export function fileExtension(name: string): string {
  const dot = name.lastIndexOf('.');
  return dot > 0 ? name.slice(dot + 1, dot + 6).toLowerCase() : '';
}

/** A page of the platform's history as it stands in the log. */
export const entriesOf = (turns: readonly ZuzChatTurn[]): readonly ChatEntry[] =>
  turns.flatMap(({ id, question, answer }): readonly ChatEntry[] => {
    const { content, createdAt, attachments = [] } = question;
    const files = attachments.map(({ name }) => ({ name, extension: fileExtension(name) }));
    const asked: QuestionEntry = {
      key: `q${id}`,
      role: 'user',
      content,
      createdAt,
      questionId: id,
      ...(files.length > 0 && { attachments: files }),
    };
    return answer ? [asked, { ...answer, key: `a${answer.id}`, role: 'assistant', status: 'done' }] : [asked];
  });

/**
 * The log with an older page above it. What was asked here has a key of its own, and is known by the platform's id; the
 * answer to it stands behind it.
 */
export function withOlder(current: readonly ChatEntry[], older: readonly ChatEntry[]): readonly ChatEntry[] {
  const shown = new Set(questions(current).flatMap(({ questionId = [] }) => questionId));
  let isShown = false;
  const left = older.filter((entry) => {
    if (entry.role === 'user') isShown = entry.questionId !== undefined && shown.has(entry.questionId);
    return !isShown;
  });
  return [...left, ...current];
}

const questions = (entries: readonly ChatEntry[]): readonly QuestionEntry[] =>
  entries.filter((entry) => entry.role === 'user');

/** The id of the oldest question that the platform knows: what is older comes before it. */
export const oldestQuestion = (entries: readonly ChatEntry[]): string | undefined =>
  questions(entries).find(({ questionId }) => questionId !== undefined)?.questionId;

export const hasFiles = (entries: readonly ChatEntry[]): boolean =>
  questions(entries).some(({ attachments }) => attachments !== undefined);

/** The last messages, which go along with a question where the platform keeps none. */
export const contextOf = (entries: readonly ChatEntry[], size: number): readonly ZuzChatMessage[] =>
  entries
    .filter(({ content }) => content !== '')
    .slice(-size)
    .map(({ role, content }) => ({ role, content }));

/** Changes the one entry with this key; all others stay the same objects, so that nobody draws them again. */
export const withEntry = (
  entries: readonly ChatEntry[],
  key: string,
  changes: Partial<Omit<QuestionEntry, 'role' | 'key'>> | Partial<Omit<AnswerEntry, 'role' | 'key'>>,
): readonly ChatEntry[] => entries.map((entry) => (entry.key === key ? { ...entry, ...changes } : entry));

/** The question that an answer belongs to. */
export function questionOf(entries: readonly ChatEntry[], answer: ChatEntry): string | undefined {
  return questions(entries.slice(0, entries.indexOf(answer))).at(-1)?.content;
}

export const sentFile = ({ name, extension, size }: ZuzChatFile): ChatEntryFile => ({ name, extension, size });

/** Such a failure passes with a new sign-in, so there is nothing to press. */
export const waitsForSignIn = ({ code }: ChatFailure): boolean => code === 'session-expired';
