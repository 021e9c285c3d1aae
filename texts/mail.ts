/*
 * Words for reading mail: the list with its day groups and counts, the open message, and the
 * notices for loading, failure and nothing to show. Names in double braces are places for values,
 * so a name must be spelled alike in both languages and by the caller. Keys ending in _one and
 * _other are the singular and plural of one text.
 */
import type { Texts } from './form';

/**
 * In the matching texts the noun agrees with count, the total, and not with visible: 1 hit among
 * 12 reads “1 of 12 messages match”, and 0 among 1 reads “0 of 1 message matches”. quoteHeader has
 * sender and date in a different order per language, which works because values are placed by
 * name. An empty inbox, another empty folder, a search without hits and a folder without
 * favourites each have their own text.
 */
export const mail = {
  favorite: {
    only: ['Favoriten ({{count}})', 'Favourites ({{count}})'],
    none: [
      'In diesem Ordner hast du noch keine Mail als Favorit gemerkt.',
      'You have not marked any mail in this folder as a favourite yet.',
    ],
  },
  yesterday: ['Gestern', 'Yesterday'],
  quoteHeader: ['{{sender}} schrieb am {{date}}:', 'On {{date}}, {{sender}} wrote:'],
  messages_one: ['{{count}} Nachricht', '{{count}} message'],
  messages_other: ['{{count}} Nachrichten', '{{count}} messages'],
  matching_one: ['{{visible}} von {{count}} Nachricht passt', '{{visible}} of {{count}} message matches'],
  matching_other: ['{{visible}} von {{count}} Nachrichten passen', '{{visible}} of {{count}} messages match'],
  noSubject: ['(Kein Betreff)', '(No subject)'],
  loading: ['Nachrichten werden geladen', 'Loading messages'],
  pickMessage: ['Wähle links eine Nachricht, um sie hier zu lesen.', 'Pick a message on the left to read it here.'],
  messageLoading: ['Nachricht wird geladen', 'Loading message'],
  messageFailed: ['Die Nachricht konnte nicht geladen werden.', 'The message could not be loaded.'],
  replyTo: ['Antwort an {{name}} schreiben', 'Write a reply to {{name}}'],
  cannotReply: [
    'Diese Nachricht hat keinen zUdirav-Absender, dem du antworten kannst.',
    'This message has no zUdirav sender you can reply to.',
  ],
  to: ['an {{to}}', 'to {{to}}'],
  cc: ['Kopie: {{cc}}', 'Cc: {{cc}}'],
  attachments: [
    'Diese Nachricht hat Anhänge. Du findest sie in zUdirav.',
    'This message has attachments. You find them in zUdirav.',
  ],
  refreshFailed: ['Der Posteingang konnte nicht aktualisiert werden.', 'The inbox could not be refreshed.'],
  markReadFailed: [
    'Die Nachricht konnte in zUdirav nicht als gelesen markiert werden.',
    'The message could not be marked as read in zUdirav.',
  ],
  loadFailed: ['Dein Posteingang konnte nicht geladen werden.', 'Your inbox could not be loaded.'],
  lead: ['Deine Nachrichten und Mitteilungen.', 'Your messages and notices.'],
  folderEmpty: ['Dieser Ordner ist leer.', 'This folder is empty.'],
  empty: ['Dein Posteingang ist leer.', 'Your inbox is empty.'],
  noMatch: ['Keine Nachricht passt zu „{{query}}“.', 'No message matches “{{query}}”.'],
  reading: ['Nachrichten werden aus zUdirav gelesen…', 'Reading messages from zUdirav…'],
  groupToday: ['Heute', 'Today'],
  groupYesterday: ['Gestern', 'Yesterday'],
  groupThisWeek: ['Diese Woche', 'This week'],
  groupOlder: ['Älter', 'Older'],
} as const satisfies Texts;
