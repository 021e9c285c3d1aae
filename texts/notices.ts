/*
 * Provides the bilingual wording for a class page's representatives, notices and member list. It
 * separates a page that was read but has no entries from one that could not be read, so the two
 * cases need different keys. Change labels carry the time at which a change was found.
 */
import type { Texts } from './form';

/**
 * {{when}} is the moment a change was noticed, not when the page was edited, and the wording says
 * so. changedMarked also promises a visible highlight, so it fits only where one is drawn;
 * changedFound makes no such promise. A count of 24 gives "Show all 24 class members", while the
 * singular form leaves out "all".
 */
export const notices = {
  ariaLabel: ['Kursinformationen', 'Class information'],
  title: ['Kursvertretung & Hinweise', 'Representatives & notices'],
  representatives: ['Kursvertretung', 'Class representatives'],
  representativesEmpty: [
    'Auf der Kursseite ist keine Kursvertretung eingetragen.',
    'The class page names no class representatives.',
  ],
  message: ['Nachricht senden', 'Send message'],
  messageTo: ['Nachricht senden an {{name}}', 'Send message to {{name}}'],
  you: ['Du', 'You'],
  announcements: ['Wichtige Hinweise', 'Important notices'],
  announcementsEmpty: ['Auf der Kursseite stehen gerade keine Hinweise.', 'The class page has no notices right now.'],
  source: ['Von der Kursseite {{className}} auf zUdirav', 'From the class page {{className}} on zUdirav'],
  unavailable: ['Die Kursseite konnte nicht gelesen werden.', 'The class page could not be read.'],
  showMembers_one: ['{{count}} Kursteilnehmer anzeigen', 'Show {{count}} class member'],
  showMembers_other: ['Alle {{count}} Kursteilnehmer anzeigen', 'Show all {{count}} class members'],
  membersTitle: ['Kursteilnehmer', 'Class members'],
  membersLead: ['Mitgliederliste von {{className}} auf zUdirav', 'Member list of {{className}} on zUdirav'],
  changedMarked: [
    'Geändert · bemerkt {{when}} · Änderung hervorgehoben',
    'Changed · found {{when}} · change highlighted',
  ],
  changedFound: ['Geändert · bemerkt {{when}}', 'Changed · found {{when}}'],
  lastChanged: ['Zuletzt geändert · bemerkt {{when}}', 'Last changed · found {{when}}'],
} as const satisfies Texts;
