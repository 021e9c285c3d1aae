import { useEffect, useMemo, useState, type ReactNode } from 'react';
import {
  addNotifications,
  markAllNotificationsRead,
  markNotificationRead,
  type NotificationItem,
} from './notificationList';
import { NotificationsContext, type NotificationList } from './useNotificationList';

/** Collects the news of one workspace. */
export function NotificationsProvider({ children }: { readonly children: ReactNode }) {
  const [items, setItems] = useState<readonly NotificationItem[]>([]);
  useEffect(() => window.api.onNotify((news) => setItems((before) => addNotifications(before, news))), []);
  const list = useMemo<NotificationList>(
    () => ({
      items,
      unreadCount: items.filter(({ read }) => !read).length,
      markRead: (id) => setItems((before) => markNotificationRead(before, id)),
      markAllRead: () => setItems(markAllNotificationsRead),
    }),
    [items],
  );
  return <NotificationsContext value={list}>{children}</NotificationsContext>;
}
