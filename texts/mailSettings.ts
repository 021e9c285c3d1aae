/*
 * Wording for the mail settings that are kept in zUdirav: where incoming mail goes, the line
 * length and the signature. The texts follow a save from start to end, with a check of what
 * zUdirav kept between saving and saved. Others cover loading, a locked setting and leaving with
 * unsaved changes.
 */
import type { Texts } from './form';

/**
 * The choices under incoming share one shape, a title and a note, so a view can build the key from
 * the choice, as in incoming.both.title; a new choice needs both. savedDetail and discardText name
 * no number in the singular: 1 change reads “zUdirav kept the change.”, 3 read “zUdirav kept all 3
 * changes.” The \n in signaturePlaceholder is a real line break that splits the example into two
 * lines, so it suits a field with several lines.
 */
export const mailSettings = {
  title: ['Mail-Einstellungen', 'Mail settings'],
  lead: ['Deine Einstellungen in zUdirav, auch für den Browser.', 'Your settings in zUdirav, for the browser too.'],
  loading: ['Mail-Einstellungen werden geladen', 'Loading mail settings'],
  saving: ['Mail-Einstellungen werden gespeichert…', 'Saving mail settings…'],
  savingDetail: [
    'Danach prüft Tovilo, ob zUdirav alles übernommen hat.',
    'Tovilo then checks that zUdirav kept everything.',
  ],
  saveFailed: ['Die Mail-Einstellungen wurden nicht gespeichert.', 'The mail settings were not saved.'],
  saved: ['Mail-Einstellungen gespeichert', 'Mail settings saved'],
  savedDetail_one: ['zUdirav hat die Änderung übernommen.', 'zUdirav kept the change.'],
  savedDetail_other: ['zUdirav hat alle {{count}} Änderungen übernommen.', 'zUdirav kept all {{count}} changes.'],
  loadFailed: ['Die Mail-Einstellungen konnten nicht geladen werden.', 'The mail settings could not be loaded.'],
  incomingLabel: ['Maileingang', 'Incoming mail'],
  incoming: {
    local: {
      title: ['Nur in zUdirav', 'In zUdirav only'],
      note: ['Nachrichten bleiben nur im zUdirav-Posteingang.', 'Messages stay in the zUdirav inbox only.'],
    },
    email: {
      title: ['Nur per E-Mail', 'By email only'],
      note: ['Nachrichten gehen nur an deine E-Mail-Adresse.', 'Messages only go to your email address.'],
    },
    both: {
      title: ['In zUdirav und per E-Mail', 'In zUdirav and by email'],
      note: [
        'Nachrichten bleiben in zUdirav und gehen zusätzlich an deine E-Mail-Adresse.',
        'Messages stay in zUdirav and also go to your email address.',
      ],
    },
  },
  locked: [
    'zUdirav lässt diese Einstellung für dein Konto nicht ändern.',
    'zUdirav does not let your account change this setting.',
  ],
  lineLength: ['Zeilenlänge', 'Line length'],
  charactersPerLine: ['{{count}} Zeichen pro Zeile', '{{count}} characters per line'],
  lineLengthHint: [
    'Nach so vielen Zeichen bricht zUdirav die Zeilen deiner gesendeten Nachrichten um.',
    'zUdirav wraps the lines of your sent messages after this many characters.',
  ],
  signature: ['Signatur', 'Signature'],
  signaturePlaceholder: ['z. B. Viele Grüße\nMara Lindner', 'e.g. Best regards\nMara Lindner'],
  signatureHint: [
    'Steht in jeder neuen Nachricht und jeder Antwort, hier wie in zUdirav.',
    'Appears in every new message and every reply, here as in zUdirav.',
  ],
  discardText_one: [
    'Deine ungespeicherte Änderung an den Mail-Einstellungen geht verloren.',
    'Your unsaved change to the mail settings will be lost.',
  ],
  discardText_other: [
    'Deine {{count}} ungespeicherten Änderungen an den Mail-Einstellungen gehen verloren.',
    'Your {{count}} unsaved changes to the mail settings will be lost.',
  ],
} as const satisfies Texts;
