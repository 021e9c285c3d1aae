import type { NewsItem } from '../../bridge/news';

export type NotificationItem = NewsItem & { readonly read: boolean };

const most = 50;

/** Puts news into the list, the newest first; what is listed already stays as it is. */
export function addNotifications(
  items: readonly NotificationItem[],
  news: readonly NewsItem[],
): readonly NotificationItem[] {
  const listed = new Set(items.map(({ id }) => id));
  const fresh = news.filter(({ id }) => !listed.has(id) && listed.add(id));
  if (fresh.length === 0) return items;
  return [...fresh.map((item) => ({ ...item, read: false })), ...items]
    .sort((one, other) => other.timestamp - one.timestamp)
    .slice(0, most);
}

const markRead = (
  items: readonly NotificationItem[],
  meant: (item: NotificationItem) => boolean,
): readonly NotificationItem[] =>
  items.some((item) => !item.read && meant(item))
    ? items.map((item) => (meant(item) ? { ...item, read: true } : item))
    : items;

export const markNotificationRead = (items: readonly NotificationItem[], id: string): readonly NotificationItem[] =>
  markRead(items, (item) => item.id === id);

export const markAllNotificationsRead = (items: readonly NotificationItem[]): readonly NotificationItem[] =>
  markRead(items, () => true);
