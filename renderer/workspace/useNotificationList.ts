/*
 * Hands the notification list, its unread count and the ways to mark items read down the React
 * tree through a context. Components read it with the hook, which throws when no provider has set
 * a value.
 */
import { createContext, useContext } from 'react';
import type { NotificationItem } from './notificationList';

export interface NotificationList {
  readonly items: readonly NotificationItem[];
  readonly unreadCount: number;
  readonly markRead: (id: string) => void;
  readonly markAllRead: () => void;
}

/**
 * The null default stands for a missing provider, so a provider with no news has to pass a list
 * with empty `items` rather than null.
 */
export const NotificationsContext = createContext<NotificationList | null>(null);

/** The news since the sign-in. */
export function useNotificationList(): NotificationList {
  const list = useContext(NotificationsContext);
  // Throwing here lets callers use the result without a null check, and names the missing provider
  // instead of failing later on a property of null.
  if (!list) throw new Error('useNotificationList() needs a NotificationsProvider around it.');
  return list;
}
