import type { Texts } from './form';

export const notifications = {
  today: ['Heute', 'Today'],
  yesterday: ['Gestern', 'Yesterday'],
  bellUnread: ['Benachrichtigungen, {{count}} ungelesen', 'Notifications, {{count}} unread'],
  title: ['Benachrichtigungen', 'Notifications'],
  markAllRead: ['Alle gelesen', 'Mark all read'],
  empty: ['Keine Benachrichtigungen', 'No notifications'],
} as const satisfies Texts;
