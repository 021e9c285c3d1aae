/*
 * Holds the German and English wording for the time of the last check, the reasons a new check is
 * refused, and the class days of a module with their report entries. Values such as day, date and
 * module go in through double-brace names, which must be the same in both languages. Refusal
 * reasons and preview states sit in nested groups, so their keys gain one more path step.
 */
import type { Texts } from './form';

/**
 * Several entries look alike but tell different states apart. moduleDayEmpty means no activities
 * were entered for the day, while moduleDayUnknown means its entries are not loaded yet. In the
 * preview group, missing says the date has no entries and unavailable says loading failed. With
 * day 3 and date Monday, moduleDayTitle reads "Day 3: Monday". moduleDayConfirmText quotes the
 * label held in moduleDayContinue, in German as well as in English, so renaming one without the
 * other would point the user to a button that is not there.
 */
export const today = {
  asOf: ['Stand {{when}}', 'As of {{when}}'],
  asOfYesterday: ['Stand gestern, {{time}}', 'As of yesterday, {{time}}'],
  checkRefused: {
    checking: ['Wird schon geprüft.', 'A check is already running.'],
    recent: [
      'Gerade erst geprüft. Versuch es in ein paar Minuten noch einmal.',
      'Checked a moment ago. Try again in a few minutes.',
    ],
    paused: ['Nach dem Neu-Anmelden wieder möglich.', 'Possible again once you have signed in again.'],
    off: ['Diese Version prüft nicht im Hintergrund.', 'This copy does not check in the background.'],
  },
  moduleDays: ['Unterrichtstage im Modul {{module}}', 'Class days in {{module}}'],
  moduleProgress: ['Fortschritt im Modul {{module}}', 'Progress in {{module}}'],
  moduleDayTitle: ['Tag {{day}}: {{date}}', 'Day {{day}}: {{date}}'],
  moduleDayOpen: ['Tag {{day}} · {{date}} im Berichtsheft öffnen', 'Open day {{day}} · {{date}} in training reports'],
  moduleDayReportSource: ['Zuletzt geladene Berichtsheftzeilen', 'Last loaded training report entries'],
  moduleDaySuggestion: ['Vorschlag der Klasse', 'Class suggestion'],
  moduleDayPlanned: ['Geplanter Unterricht', 'Scheduled class'],
  moduleDayEmpty: [
    'Für diesen Tag sind keine Tätigkeitszeilen eingetragen.',
    'No activities have been entered for this day.',
  ],
  moduleDayUnknown: [
    'Für diesen Tag sind noch keine Berichtsheftzeilen geladen.',
    'Training report entries have not been loaded for this day yet.',
  ],
  moduleDayPreview: {
    locked: [
      'Diese Woche ist im Berichtsheft abgelegt. Öffne die Woche, um ihren Status und verfügbare Dateien zu sehen.',
      'This week is listed in training reports. Open the week to see its status and available files.',
    ],
    missing: [
      'Für dieses Datum sind keine Berichtsheftzeilen verfügbar.',
      'No training report entries are available for this date.',
    ],
    unavailable: [
      'Die Berichtsheftvorschau konnte gerade nicht geladen werden.',
      'The training report preview could not be loaded.',
    ],
  },
  moduleDayConfirmTitle: ['Tag im Berichtsheft öffnen?', 'Open day in training reports?'],
  moduleDayConfirmText: [
    'Mit „Weiter“ wechselst du zum Berichtsheft. Wenn für das Datum ein bearbeitbarer Bericht vorliegt, kannst du dort die Tätigkeitszeilen für den Tag bearbeiten.',
    'Choose Continue to go to training reports. If an editable report is available for this date, you can edit the activities for that day there.',
  ],
  moduleDayContinue: ['Weiter', 'Continue'],
} as const satisfies Texts;
