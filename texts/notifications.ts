/*
 * Gives the notification list and its bell their German and English wording, including day
 * headings and the explanation for an empty list.
 */
import type { Texts } from './form';

/**
 * bellUnread needs no singular and plural pair, since "unread" and "ungelesen" stay the same: "1
 * unread" reads as well as "7 unread".
 */
export const notifications = {
  today: ['Heute', 'Today'],
  yesterday: ['Gestern', 'Yesterday'],
  bellUnread: ['Benachrichtigungen, {{count}} ungelesen', 'Notifications, {{count}} unread'],
  title: ['Benachrichtigungen', 'Notifications'],
  markAllRead: ['Alle gelesen', 'Mark all read'],
  empty: ['Keine Benachrichtigungen', 'No notifications'],
  unread: ['Ungelesen', 'Unread'],
  emptyHint: [
    'Neue Nachrichten, Prüfungsergebnisse und Unterrichtsmaterial seit deiner Anmeldung erscheinen hier, auch wenn du die Windows-Benachrichtigung verpasst hast.',
    'New messages, exam results and course materials since you signed in show up here, even if you missed the Windows notification.',
  ],
} as const satisfies Texts;
