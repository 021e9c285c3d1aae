import type { ErrorCode } from '../../../bridge';
import type { ZuzChatSummary } from '../../../bridge/chat';
import { localDay } from '../../kit/texts/freshness';
import { dayNumber } from '../../workspace/plan/days';
import type { ChatFailure } from './conversation';

export interface ChatListState {
  /** In the platform's order; one that gets a question here moves to the top. */
  readonly chats: readonly ZuzChatSummary[];
  /** The platform has no more than these. */
  readonly complete: boolean;
  readonly loading: boolean;
  /** A list has arrived at least once. */
  readonly loaded: boolean;
  readonly failure: ChatFailure | null;
}

export const noChats: ChatListState = { chats: [], complete: false, loading: false, loaded: false, failure: null };

const page = 25;
export const mostChats = 500;

/** How many to ask for to see more than so many. */
export const nextListCount = (shown: number): number => Math.min(page * (1 + Math.floor(shown / page)), mostChats);

/** How many to ask for to see again what is shown. */
export const sameListCount = (shown: number): number => Math.max(page, nextListCount(shown - 1));

/** A conversation that has just got a question. */
export function chatOnTop(chats: readonly ZuzChatSummary[], id: string, now: string): readonly ZuzChatSummary[] {
  const known = chats.find((chat) => chat.id === id);
  return [
    { id, title: known?.title ?? '', createdAt: now, modifiedAt: now },
    ...chats.filter((chat) => chat.id !== id),
  ];
}

export const withTitle = (chats: readonly ZuzChatSummary[], id: string, title: string): readonly ZuzChatSummary[] =>
  chats.map((chat) => (chat.id === id ? { ...chat, title } : chat));

const nothingDeleted: ReadonlySet<ErrorCode> = new Set([
  'session-expired',
  'session-changed',
  'offline',
  'invalid-input',
  'cancelled',
]);

/** Whether a conversation may be gone although its deletion failed. */
export const removalLeftOpen = (code: ErrorCode): boolean => !nothingDeleted.has(code);

const groups = ['today', 'yesterday', 'week', 'month', 'older'] as const;
export type ChatGroup = (typeof groups)[number];

export function chatGroupOf(time: string | null, now: Date): ChatGroup {
  const at = new Date(time ?? NaN);
  if (Number.isNaN(at.getTime())) return 'older';
  const days = dayNumber(localDay(now)) - dayNumber(localDay(at));
  if (days <= 0) return 'today';
  if (days === 1) return 'yesterday';
  if (days < 7) return 'week';
  return at.getFullYear() === now.getFullYear() && at.getMonth() === now.getMonth() ? 'month' : 'older';
}

/** When something last happened in a conversation. */
export const chatTime = ({ modifiedAt, createdAt }: ZuzChatSummary): string | null => modifiedAt ?? createdAt;

/** The conversations by their age; groups without any are left out. */
export function groupChats(
  chats: readonly ZuzChatSummary[],
  now: Date,
): readonly { readonly group: ChatGroup; readonly chats: readonly ZuzChatSummary[] }[] {
  return groups
    .map((group) => ({ group, chats: chats.filter((chat) => chatGroupOf(chatTime(chat), now) === group) }))
    .filter((found) => found.chats.length > 0);
}
