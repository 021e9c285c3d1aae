/*
 * Holds German and English wording for the text editing menu, the file dialogs and the prompt
 * shown when the app stops responding. Related entries are nested, so a reader of the tree has to
 * descend until it meets a language pair.
 */
import type { Texts } from './form';

/**
 * The two unresponsiveText entries differ only in what happens without saving: quit ends the app,
 * update installs the update. Both tell the user to go back, which is the wording of
 * unresponsiveBack, so change these together.
 */
export const system = {
  textMenu: {
    cut: ['Ausschneiden', 'Cut'],
    copy: ['Kopieren', 'Copy'],
    paste: ['Einfügen', 'Paste'],
  },
  scheduleDialogTitle: ['Kursablaufplan importieren', 'Import course schedule'],
  scheduleDialogFilter: ['Kursablaufplan (PDF)', 'Course schedule (PDF)'],
  unresponsiveTitle: ['Tovilo reagiert gerade nicht.', 'Tovilo is not responding right now.'],
  unresponsiveText: {
    quit: [
      'Deine ungespeicherten Änderungen lassen sich so nicht speichern. Geh zurück und versuche es gleich noch einmal, oder beende Tovilo ohne zu speichern.',
      'Your unsaved changes cannot be saved like this. Go back and try again in a moment, or quit Tovilo without saving.',
    ],
    update: [
      'Deine ungespeicherten Änderungen lassen sich so nicht speichern. Geh zurück und versuche es gleich noch einmal, oder installiere das Update ohne zu speichern.',
      'Your unsaved changes cannot be saved like this. Go back and try again in a moment, or install the update without saving.',
    ],
  },
  unresponsiveBack: ['Zurück', 'Back'],
  reportSaveDialogTitle: ['Berichtsheft-Datei speichern', 'Save report book file'],
  reportSavePdf: ['PDF-Dokument', 'PDF document'],
  reportSaveArchive: ['ZIP-Archiv', 'ZIP archive'],
  chatFilesDialogFilter: ['Dateien, die ZUZ ChatGPT annimmt', 'Files that ZUZ ChatGPT accepts'],
  chatFilesDialogTitle: ['Dateien für ZUZ ChatGPT auswählen', 'Choose files for ZUZ ChatGPT'],
} as const satisfies Texts;
