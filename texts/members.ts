/*
 * Supplies the wording for a course's member list in German and English: loading, searching, the
 * empty result, unshared names and writing to members. Each entry is a pair with German first and
 * English second, and only the position tells the languages apart. The object is plain data,
 * checked at compile time against Texts.
 */
import type { Texts } from './form';

/**
 * A placeholder such as {{count}} or {{name}} must be spelled the same in both halves of a pair,
 * or one language would miss its value. matches_one and matches_other are singular and plural of
 * one message: 1 gives "1 member found", 3 gives "3 members found". noMatch is for a search
 * without hits, while empty is for a course that lists nobody.
 */
export const members = {
  title: ['Mitglieder', 'Members'],
  refreshFailed: ['Mitglieder konnten nicht aktualisiert werden.', 'Members could not be refreshed.'],
  tabsLabel: ['Ansicht des Kurses', 'Course view'],
  tabContents: ['Inhalte', 'Contents'],
  tabMembers: ['Mitglieder', 'Members'],
  loading: ['Mitglieder werden geladen', 'Loading members'],
  loadFailed: ['Mitglieder konnten nicht geladen werden.', 'Members could not be loaded.'],
  searchPlaceholder: ['Mitglieder durchsuchen …', 'Search members …'],
  searchLabel: ['Mitglieder nach Name oder Benutzername durchsuchen', 'Search members by name or username'],
  clearSearch: ['Suche leeren', 'Clear search'],
  matches_one: ['{{count}} Mitglied gefunden', '{{count}} member found'],
  matches_other: ['{{count}} Mitglieder gefunden', '{{count}} members found'],
  noMatch: ['Keine Mitglieder gefunden', 'No members found'],
  empty: ['zUdirav zeigt für diesen Kurs keine Mitglieder.', 'zUdirav lists no members for this course.'],
  undisclosed: ['Nicht freigegeben', 'Not shared'],
  undisclosedHint: ['(Name auf zUdirav nicht freigegeben)', '(name not shared on zUdirav)'],
  loginLabel: ['Benutzername', 'Username'],
  message: ['Nachricht', 'Message'],
  messageTo: ['Nachricht an {{name}}', 'Message {{name}}'],
  atLeast: ['mind. {{count}}', 'at least {{count}}'],
  incomplete: [
    'zUdirav zeigt die Mitglieder dieses Kurses auf mehreren Seiten. Tovilo liest nur die erste, die Liste ist daher unvollständig.',
    "zUdirav shows this course's members on several pages. Tovilo reads only the first, so the list is incomplete.",
  ],
  mailRoles: ['Mail an Mitglieder', 'Mail to members'],
  mailRolesHint: [
    'Nachricht an Rollen dieses Kurses, wie zUdirav sie anbietet',
    'Write to roles of this course as zUdirav offers them',
  ],
} as const satisfies Texts;
