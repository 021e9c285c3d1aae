/*
 * Reduces the inbox snapshot to the one state the pane draws. Data that was once read wins over
 * the mode and any problem, so old mails stay visible and are marked stale instead. Without data
 * the mode decides first, then the problem.
 */
import type { InboxData, SourceSnapshot, UnreadMail } from '../../../bridge/workspace';
import { sourceStale } from '../../kit/texts/freshness';

/** What Today shows of the inbox. */
export type InboxPaneState =
  | { readonly kind: 'loading' | 'portable' | 'waiting' | 'unavailable' }
  | {
      readonly kind: 'ready';
      readonly unread: number;
      readonly rows: readonly UnreadMail[];
      readonly stale: boolean;
      readonly checkedAt: number | null;
      /** Nothing looks for new mails by itself. */
      readonly portable: boolean;
    };

const mostRows = 3;

export function inboxPane(inbox: SourceSnapshot<InboxData> | undefined, now: number): InboxPaneState {
  if (!inbox) return { kind: 'loading' };
  const { data, mode, problem, checking, checkedAt } = inbox;
  if (data) {
    const stale = sourceStale('inbox', inbox, now);
    const rows = data.recentUnread.slice(0, mostRows);
    return { kind: 'ready', unread: data.unread, rows, stale, checkedAt, portable: mode === 'off' };
  }
  if (mode === 'off') return { kind: 'portable' };
  if (mode === 'paused') return { kind: 'waiting' };
  // An expired session, or a check still running, counts as loading rather than as a failure.
  return { kind: problem && problem !== 'session-expired' && !checking ? 'unavailable' : 'loading' };
}
