/*
 * Supplies the wording for picking course modules, adding them to the learning platform's library,
 * and reporting how that went. Entries are constant pairs, German first and English second, so a
 * reader of this table picks a language by position and swapping a pair would show the wrong one.
 * The texts follow one course of action: choosing and searching, a confirmed selection, progress
 * while the platform is locked, then a result from the nested outcome group.
 */
import type { Texts } from './form';

/**
 * The satisfies check compares the table with Texts, while as const keeps the exact keys and
 * readonly pairs instead of widening them. Placeholders must be spelled alike in both halves:
 * index 2, total 5 and title Netzwerke turn progress into "Course module 2 of 5 · Netzwerke". Keys
 * ending in _one and _other hold the singular and plural, so count 1 reads "1 war schon da" and
 * count 3 "3 waren schon da". The open pair needs no different wording but still has both forms.
 * Under said, none means the class has no modules listed, while noneJoined means that nothing was
 * added.
 */
export const classPlans = {
  chooseTitle: ['Kursmodule auswählen', 'Choose course modules'],
  chooseHint: [
    'Wähle die Lernpläne, die du deiner simpleclub-Bibliothek hinzufügen möchtest.',
    'Choose the study plans you want to add to your simpleclub library.',
  ],
  search: ['Kursmodule durchsuchen', 'Search course modules'],
  available: ['Verfügbare Kursmodule', 'Available course modules'],
  selectionCount: ['{{count}} von {{total}} ausgewählt', '{{count}} of {{total}} selected'],
  selectAll: ['Alle auswählen', 'Select all'],
  clearSelection: ['Auswahl aufheben', 'Clear selection'],
  addSelected: ['Ausgewählte hinzufügen ({{count}})', 'Add selected ({{count}})'],
  noMatches: ['Keine Kursmodule für diese Suche gefunden.', 'No course modules match your search.'],
  existingHint: [
    'Bereits vorhandene Lernpläne werden beim Hinzufügen übersprungen.',
    'Study plans already in your library are skipped when adding.',
  ],
  staleList: [
    'Gemerkte Modulliste: Die Aktualisierung war nicht möglich.',
    'Saved module list: it could not be refreshed.',
  ],
  join: ['Kursmodule hinzufügen', 'Add course modules'],
  hint: [
    'Wähle Kursmodule aus. Für die bestätigte Auswahl drückt Tovilo in simpleclub „Lernplan beitreten“.',
    'Choose course modules. For your confirmed selection, Tovilo presses “Lernplan beitreten” in simpleclub.',
  ],
  stop: ['Abbrechen', 'Cancel'],
  starting: ['Kursmodule werden geladen', 'Loading the course modules'],
  progress: ['Kursmodul {{index}} von {{total}} · {{title}}', 'Course module {{index}} of {{total}} · {{title}}'],
  wait: ['Bitte warten', 'Please wait'],
  waitNote: [
    'Tovilo fügt deine Kursmodule hinzu. simpleclub ist so lange gesperrt.',
    'Tovilo is adding your course modules. simpleclub is locked meanwhile.',
  ],
  failed: ['Die Kursmodule ließen sich nicht hinzufügen.', 'The course modules could not be added.'],
  already_one: ['{{count}} war schon da', '{{count}} was there already'],
  already_other: ['{{count}} waren schon da', '{{count}} were there already'],
  open_one: ['{{count}} noch offen', '{{count}} still open'],
  open_other: ['{{count}} noch offen', '{{count}} still open'],
  said: {
    joined_one: ['{{count}} Kursmodul hinzugefügt', '{{count}} course module added'],
    joined_other: ['{{count}} Kursmodule hinzugefügt', '{{count}} course modules added'],
    allThere: [
      'Alle ausgewählten Kursmodule sind schon in deiner Bibliothek',
      'All selected course modules are already in your library',
    ],
    none: ['Für deine Klasse sind noch keine Kursmodule hinterlegt', 'No course modules are listed for your class yet'],
    noneJoined: ['Kein Kursmodul hinzugefügt', 'No course module added'],
    cancelled: ['Abgebrochen, kein Kursmodul hinzugefügt', 'Cancelled, no course module added'],
    signedOut: ['Melde dich zuerst bei simpleclub an', 'Sign in to simpleclub first'],
    unreachable: ['simpleclub war nicht erreichbar', 'simpleclub could not be reached'],
    listUnread: ['Die Liste der Kursmodule ließ sich nicht laden', 'The list of course modules could not be loaded'],
  },
} as const satisfies Texts;
