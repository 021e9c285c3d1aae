import type { ZuzChatSummary } from '../../../bridge/chat';
import { fold, matchesAll, queryTerms } from '../../kit/texts/searchWords';

/** The conversations whose titles hold every word of the query, in any order and with or without accents. */
export function filterChats(
  chats: readonly ZuzChatSummary[],
  query: string,
  untitled: string,
): readonly ZuzChatSummary[] {
  const terms = queryTerms(query);
  return terms.length === 0 ? chats : chats.filter(({ title }) => matchesAll(fold(title || untitled), terms));
}
