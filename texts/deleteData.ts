/*
 * Words the confirmation for wiping local data. An introduction ends in a colon and is continued
 * by short phrases naming what is deleted, followed by what stays and a warning that it cannot be
 * undone. The phrases therefore start in lower case and have no full stop, unlike the sentences
 * around them.
 */
import type { Texts } from './form';

/**
 * These texts are promises about the deletion, so a change to what is stored, wiped or kept has to
 * be matched here in both languages. The kept text also explains that feedback entries lie
 * elsewhere and that the key for editing them survives. The double backslash in Downloads\\Tovilo
 * yields one on screen; a single one before T would be dropped from the string.
 */
export const deleteData = {
  title: ['Lokale Daten löschen?', 'Delete local data?'],
  confirm: ['Daten löschen', 'Delete data'],
  intro: [
    'Tovilo meldet dich ab und löscht auf diesem PC, für alle zUdirav-Konten, die Tovilo hier benutzt haben:',
    'Tovilo signs you out and deletes on this PC, for every zUdirav account Tovilo has used here:',
  ],
  kept: [
    'Erhalten bleiben deine Dateien in Downloads\\Tovilo, die Sprache, die Einstellung der Online-Anzeige und der Schlüssel, mit dem du deine Einträge im Klassen-Feedback von diesem PC aus ändern oder löschen kannst. Die Einträge selbst liegen nicht auf diesem PC; sie bleiben davon unberührt.',
    'Your files in Downloads\\Tovilo, the language, the online counter setting and the key that lets you change or delete your class feedback entries from this PC stay. The entries themselves are not stored on this PC and are not affected.',
  ],
  notifications: [
    'Ältere Tovilo-Benachrichtigungen im Windows-Benachrichtigungscenter bleiben dort, bis du sie selbst entfernst.',
    'Older Tovilo notifications in the Windows notification center stay there until you clear them yourself.',
  ],
  irreversible: ['Das lässt sich nicht rückgängig machen.', 'This cannot be undone.'],
  signIn: ['die gespeicherte zUdirav-Anmeldung', 'the saved zUdirav sign-in'],
  schedule: ['die importierten Kursablaufpläne', 'the imported course schedules'],
  exams: ['die gespeicherten Prüfungsdetails (Punkte und Antworten)', 'the saved exam details (points and answers)'],
  displayNames: ['die Anzeigenamen für das Klassen-Feedback', 'the display names for the class feedback'],
  trainer: [
    'der Lernstand in den Lerntrainern (Antworten, Fehler, Karteikarten)',
    'the progress in the trainers (answers, mistakes, flashcards)',
  ],
  memory: [
    'was Tovilo sich für Neuigkeiten merkt, samt dem zuletzt gelesenen Stand von Berichtsheft und Klassenseite und den Ordnernamen deiner Kurse',
    'what Tovilo remembers to spot news, with the last state it read of the report book and the class page and the folder names of your courses',
  ],
} as const satisfies Texts;
