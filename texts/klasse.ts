/*
 * Wording for the class page, where each entry is a pair with German first and English second, the
 * order in which inLanguage in texts/index.ts picks by position.
 */
import type { Texts } from './form';

/**
 * feedbackDisabled has a counterpart in the class tour of texts/helpTours.ts, so both must change
 * together when feedback is turned on again.
 */
export const klasse = {
  ourClass: ['Unsere Klasse', 'Our class'],
  memberDetails: ['Mitgliederdetails', 'Member details'],
  membersLoading: ['Mitglieder werden geladen…', 'Loading class members…'],
  membersEmpty: ['Es sind keine Mitglieder verfügbar.', 'No class members are available.'],
  tabsLabel: ['Bereiche der Klassenseite', 'Parts of the class page'],
  feedbackDisabled: [
    'Das Klassen-Feedback ist vorübergehend ausgeschaltet, bis der Dienst prüfen kann, wer zur Klasse gehört.',
    'Class feedback is turned off for now, until the service can check who belongs to the class.',
  ],
  members_one: ['{{count}} Mitglied', '{{count}} member'],
  members_other: ['{{count}} Mitglieder', '{{count}} members'],
  materialsSection: ['Unterlagen', 'Documents'],
  materialsOpen: ['Kursmaterial öffnen', 'Open course materials'],
  materialsOpenDetail: ['Ordner und Dateien deiner Klasse', "Your class's folders and files"],
} as const satisfies Texts;
