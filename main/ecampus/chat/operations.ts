import { AppError } from '../../errors';

/** What the app asks of the chat's page; the page itself can do more. */
export type ZuzChatOperation =
  | { readonly kind: 'bootstrap' }
  | { readonly kind: 'chats'; readonly count: number }
  | { readonly kind: 'messages'; readonly chatId: string; readonly before?: string | undefined }
  /** Without a conversation the question begins a new one. */
  | { readonly kind: 'answer'; readonly chatId: string | null }
  | { readonly kind: 'delete'; readonly chatId: string };

const methods = { bootstrap: 'GET', chats: 'GET', messages: 'GET', answer: 'POST', delete: 'GET' } as const;
export type ZuzChatMethod = (typeof methods)[ZuzChatOperation['kind']];

const listStep = 25;
const longestList = 500;

/** Whether this is the id of a conversation, a question or an answer. */
export const isZuzChatId = (value: unknown): value is string =>
  typeof value === 'string' && /^[1-9]\d{0,14}$/.test(value);

/** An id as the platform's answers hold it, as a number or as text. */
export function zuzChatIdOf(value: unknown): string | null {
  const text = typeof value === 'number' ? String(value) : value;
  return isZuzChatId(text) ? text : null;
}

export const isZuzChatListCount = (value: unknown): value is number =>
  typeof value === 'number' && value >= listStep && value <= longestList && value % listStep === 0;

export function zuzChatListCountOf(value: unknown): number {
  if (isZuzChatListCount(value)) return value;
  throw new AppError('invalid-input', 'A listing counts conversations in steps of 25.');
}

export function zuzChatConversationOf(value: unknown): string {
  if (isZuzChatId(value)) return value;
  throw new AppError('invalid-input', 'Not an id of a conversation.');
}

export function zuzChatPageOf(
  chatId: unknown,
  before: unknown,
): { readonly chatId: string; readonly before: string | undefined } {
  const page = { chatId: zuzChatConversationOf(chatId), before: before ?? undefined };
  if (page.before !== undefined && !isZuzChatId(page.before)) {
    throw new AppError('invalid-input', 'Not an id of a question.');
  }
  return { chatId: page.chatId, before: page.before };
}

/** What follows the address of the chat's page. */
export function zuzChatQuery(operation: ZuzChatOperation): string {
  switch (operation.kind) {
    case 'bootstrap':
      return '';
    case 'chats':
      return `?load=chats&count=${zuzChatListCountOf(operation.count)}`;
    case 'messages': {
      const { chatId, before = '' } = zuzChatPageOf(operation.chatId, operation.before);
      return `?load=messages&chat=${chatId}&before=${before}`;
    }
    case 'answer':
      return `?load=answer&chat=${operation.chatId === null ? '0' : zuzChatConversationOf(operation.chatId)}`;
    case 'delete':
      return `?load=delete&chat=${zuzChatConversationOf(operation.chatId)}`;
  }
}

function operationIn(query: URLSearchParams): ZuzChatOperation | undefined {
  const chatId = query.get('chat') ?? '';
  switch (query.get('load')) {
    case 'chats':
      return { kind: 'chats', count: Number(query.get('count')) };
    case 'messages':
      return { kind: 'messages', chatId, before: query.get('before') || undefined };
    case 'answer':
      return { kind: 'answer', chatId: chatId === '0' ? null : chatId };
    case 'delete':
      return { kind: 'delete', chatId };
    default:
      return undefined;
  }
}

/**
 * What a request would do, or nothing when the app does not make it: only its own few operations pass, each written in
 * exactly one way.
 */
export function zuzChatRequestOf(method: ZuzChatMethod, query: string): ZuzChatOperation | undefined {
  const operation: ZuzChatOperation | undefined =
    query === '' ? { kind: 'bootstrap' } : operationIn(new URLSearchParams(query));
  if (!operation || methods[operation.kind] !== method) return undefined;
  try {
    return zuzChatQuery(operation) === query ? operation : undefined;
  } catch {
    return undefined;
  }
}
