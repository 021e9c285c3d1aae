/*
 * Turns failures into sentences that tell the user what happened and, where possible, what to do
 * next. Specific causes sit in the reason group, short file problems in fileReason, and general
 * conditions such as an expired session, no connection or a refusal at the top level. The general
 * texts name no particular feature and so suit failures from different places, down to unknown,
 * which says only that something went wrong. Wording differs mainly by whether a repeat is
 * harmless, useless or needs a check first.
 */
import type { Texts } from './form';

/**
 * State an outcome only as firmly as it is known. unconfirmed asks for a check before repeating
 * because the action may have arrived, while reportChanged, examBusy and examStale say that
 * nothing was sent, so they fit only failures found before sending. refusedWith quotes the
 * platform's own message; refused is the form without one. Each fileReason fragment has a
 * full-sentence counterpart among the zuzChatFile and zuzChatFiles reasons, so change both
 * together: gone pairs with zuzChatFileGone. zuzChatFilesTooLarge concerns the combined size and
 * has no fragment. The 25 MB limit is written into the sentence, so it does not follow a changed
 * limit.
 */
export const errors = {
  reason: {
    unconfirmed: [
      'zUdirav hat nicht bestätigt, dass es geklappt hat. Prüfe in zUdirav, ob es angekommen ist, bevor du es noch einmal versuchst.',
      'zUdirav did not confirm that it worked. Check in zUdirav whether it arrived before you try again.',
    ],
    notKept: [
      'zUdirav hat nicht alle Änderungen übernommen. Prüfe, was zUdirav jetzt anzeigt, und speichere erneut.',
      'zUdirav did not keep all changes. Check what zUdirav shows now and save again.',
    ],
    reportChanged: [
      'Der Bericht wurde inzwischen woanders geändert. Es wurde nichts gesendet. Versuche es noch einmal, dann steht hier der neue Stand.',
      'The report was changed elsewhere in the meantime. Nothing was sent. Try again, and you will see what it is now.',
    ],
    reportClosed: [
      'Der Bericht lässt sich in zUdirav nicht mehr bearbeiten. Vielleicht wurde er inzwischen woanders eingereicht.',
      'The report can no longer be edited in zUdirav. It may have been submitted elsewhere in the meantime.',
    ],
    mailAttachmentsTooLarge: [
      'Die Anhänge dieser Nachricht sind zusammen größer als 25 MB. Lade sie im Browser aus zUdirav herunter.',
      'Together, the attachments of this message are larger than 25 MB. Download them from zUdirav in your browser.',
    ],
    scheduleTooLarge: [
      'Die Datei ist zu groß für einen Kursablaufplan.',
      'The file is too large for a course schedule.',
    ],
    scheduleNotPdf: [
      'Die Datei ist keine PDF-Datei. Wähle den Kursablaufplan als PDF aus zUdirav.',
      'The file is not a PDF file. Choose the course schedule as a PDF from zUdirav.',
    ],
    scheduleUnreadable: ['Die PDF-Datei ließ sich nicht lesen.', 'The PDF file could not be read.'],
    scheduleTimeout: ['Das Lesen der PDF-Datei hat zu lange gedauert.', 'Reading the PDF file took too long.'],
    scheduleNotAPlan: ['In dieser PDF-Datei steht kein Kursablaufplan.', 'This PDF file holds no course schedule.'],
    learnspaceMissing: [
      'Windows konnte DazadUrere 3R nicht starten. Ist der LearnSpace-3D-Client von ZUZ auf diesem PC installiert?',
      'Windows could not start DazadUrere 3R. Is the ZUZ DazadUrere 3R client installed on this PC?',
    ],
    zuzChatUnavailable: [
      'ZUZ ChatGPT ist gerade nicht verfügbar. Versuche es später erneut oder öffne es in zUdirav.',
      'ZUZ ChatGPT is not available right now. Try again later or open it in zUdirav.',
    ],
    zuzChatConsent: [
      'ZUZ ChatGPT wartet auf deine Entscheidung zu seinen Nutzungsbedingungen. Öffne es dazu in zUdirav.',
      'ZUZ ChatGPT is waiting for your decision on its terms of use. Open it in zUdirav to decide.',
    ],
    zuzChatSignin: [
      'ZUZ ChatGPT hat deine zUdirav-Anmeldung nicht angenommen. Öffne ZUZ ChatGPT einmal in zUdirav und versuche es dann erneut.',
      'ZUZ ChatGPT did not accept your zUdirav sign-in. Open ZUZ ChatGPT once in zUdirav, then try again.',
    ],
    zuzChatBusy: [
      'Warte, bis die laufende Antwort fertig ist, oder stoppe sie.',
      'Wait until the current answer is finished, or stop it.',
    ],
    zuzChatTooLong: [
      'Die Nachricht ist zu lang für ZUZ ChatGPT. Kürze sie und versuche es erneut.',
      'The question is too long for ZUZ ChatGPT. Shorten it, then try again.',
    ],
    zuzChatInterrupted: [
      'Die Antwort wurde unterbrochen. Der bisherige Text bleibt stehen.',
      'The answer was interrupted. The text so far stays.',
    ],
    zuzChatFilesOff: [
      'ZUZ ChatGPT nimmt von deinem Konto derzeit keine Dateien an.',
      'ZUZ ChatGPT is not accepting files from your account right now.',
    ],
    zuzChatFileType: [
      'Dateityp wird von ZUZ ChatGPT nicht unterstützt.',
      'ZUZ ChatGPT does not support this file type.',
    ],
    zuzChatFileMismatch: [
      'Der Inhalt der Datei passt nicht zu ihrem Dateityp.',
      "The file's content does not match its file type.",
    ],
    zuzChatFileTooLarge: ['Die Datei ist zu groß für ZUZ ChatGPT.', 'The file is too large for ZUZ ChatGPT.'],
    zuzChatFileEmpty: ['Die Datei ist leer.', 'The file is empty.'],
    zuzChatFilesTooLarge: [
      'Die Dateien sind zusammen zu groß für eine Nachricht. Entferne eine Datei und versuche es erneut.',
      'Together the files are too large for one message. Remove a file and try again.',
    ],
    zuzChatFilesMany: [
      'Mehr Dateien nimmt eine Nachricht an ZUZ ChatGPT nicht an.',
      'A message to ZUZ ChatGPT takes no more files.',
    ],
    zuzChatFileGone: [
      'Die Datei ist nicht mehr da oder nicht mehr bereit. Füge sie erneut hinzu.',
      'The file is no longer there or no longer ready. Add it again.',
    ],
    zuzChatFileChanged: [
      'Die Datei hat sich geändert, seit du sie ausgewählt hast. Füge sie erneut hinzu.',
      'The file has changed since you chose it. Add it again.',
    ],
    zuzChatFileUnreadable: [
      'Die Datei konnte nicht gelesen werden. Ist sie noch in einem anderen Programm geöffnet?',
      'The file could not be read. Is it still open in another program?',
    ],
    zuzChatFileNotFile: [
      'Nur einzelne Dateien lassen sich anhängen, keine Ordner.',
      'Only single files can be attached, no folders.',
    ],
    examBusy: [
      'Ein Schritt der Prüfung läuft noch. Für diesen wurde nichts gesendet.',
      'A step of the exam is still under way. Nothing was sent for this one.',
    ],
    examStale: [
      'Die Seite der Prüfung hat sich inzwischen geändert. Es wurde nichts gesendet; sieh dir den aktuellen Stand an.',
      "The exam's page has changed meanwhile. Nothing was sent; look at the current state.",
    ],
    practiceUnavailable: [
      'Diese Prüfung lässt sich nicht als Übung wiederholen.',
      'This exam cannot be repeated as practice.',
    ],
    practiceUnprepared: [
      'Die Fragen dieser Übung sind noch nicht auf diesem Computer. Bereite die Übung zuerst vor.',
      'The questions of this practice are not on this computer yet. Prepare the practice first.',
    ],
    practiceEmpty: [
      'Für diese Prüfung sind noch keine unterstützten Lösungen für den Lernmodus verfügbar.',
      'No supported solutions are available for practice mode for this exam yet.',
    ],
    membersUnavailable: [
      'zUdirav zeigt die Mitglieder dieses Kurses nicht mehr an.',
      'zUdirav no longer shows the members of this course.',
    ],
    roleMailUnavailable: [
      'zUdirav bietet für diesen Kurs keine „Mail an Mitglieder“ an Rollen mehr an.',
      'zUdirav no longer offers “Mail to members” to roles for this course.',
    ],
    roleRecipientExpired: [
      'Diese Rolle gilt nach einer neuen Anmeldung nicht mehr. Entferne sie und wähle sie unter „Mail an Mitglieder“ neu aus. Es wurde nichts gesendet.',
      'This role is no longer valid after a new sign-in. Remove it and choose it again under “Mail to members”. Nothing was sent.',
    ],
    roleRecipientUnresolved: [
      'Gruppenempfänger konnte nicht aufgelöst werden.',
      'The group recipient could not be resolved.',
    ],
    berichtsheftDownloadUnavailable: [
      'Das Berichtsheft bietet diesen Download nicht mehr an. Aktualisiere die Liste.',
      'The report book no longer offers this download. Refresh the list.',
    ],
    berichtsheftDownloadUnexpected: [
      'ZUZ hat keine passende Datei geliefert. Es wurde nichts gespeichert.',
      'ZUZ did not send a matching file. Nothing was saved.',
    ],
    berichtsheftDownloadTooLarge: [
      'Die Datei ist größer, als Tovilo annimmt. Es wurde nichts gespeichert.',
      'The file is larger than Tovilo accepts. Nothing was saved.',
    ],
  },
  updateRequired: [
    'Diese Version von Tovilo wird nicht mehr unterstützt. Installiere die aktuelle Version, um dich anzumelden.',
    'This version of Tovilo is no longer supported. Install the current version to sign in.',
  ],
  fileReason: {
    filesOff: ['ZUZ ChatGPT nimmt derzeit keine Dateien an', 'ZUZ ChatGPT is not accepting files right now'],
    type: ['Dateityp wird von ZUZ ChatGPT nicht unterstützt', 'file type not supported by ZUZ ChatGPT'],
    mismatch: ['Inhalt passt nicht zum Dateityp', 'content does not match its type'],
    tooLarge: ['Die Datei ist zu groß', 'the file is too large'],
    empty: ['Die Datei ist leer', 'the file is empty'],
    many: ['mehr Dateien nimmt eine Nachricht nicht an', 'a message takes no more files'],
    gone: ['nicht mehr da', 'no longer there'],
    changed: ['hat sich geändert', 'has changed'],
    unreadable: ['konnte nicht gelesen werden', 'could not be read'],
    notFile: ['keine einzelne Datei, z. B. ein Ordner', 'not a single file, e.g. a folder'],
  },
  sessionExpired: [
    'Deine zUdirav-Sitzung ist abgelaufen. Melde dich erneut an, um weiterzumachen.',
    'Your zUdirav session has expired. Sign in again to continue.',
  ],
  sessionChanged: [
    'Die Anmeldung hat sich inzwischen geändert. Versuche es erneut.',
    'The sign-in changed in the meantime. Please try again.',
  ],
  offline: [
    'zUdirav ist momentan nicht erreichbar. Prüfe deine Internetverbindung und versuche es erneut.',
    'zUdirav cannot be reached right now. Check your internet connection and try again.',
  ],
  unavailable: [
    'zUdirav antwortet momentan nicht wie erwartet. Versuche es später erneut.',
    'zUdirav is not responding as expected right now. Please try again later.',
  ],
  refused: ['zUdirav hat das nicht angenommen.', 'zUdirav did not accept this.'],
  refusedWith: ['zUdirav hat das nicht angenommen: „{{message}}“', 'zUdirav did not accept this: “{{message}}”'],
  invalidInput: [
    'Diese Angabe kann Tovilo nicht verarbeiten. Prüfe sie und versuche es erneut.',
    'Tovilo cannot process this input. Check it and try again.',
  ],
  notFound: [
    'Das ist in zUdirav nicht mehr zu finden. Aktualisiere die Ansicht und versuche es erneut.',
    'This can no longer be found in zUdirav. Refresh the view and try again.',
  ],
  forbidden: ['zUdirav lässt das für dein Konto nicht zu.', 'zUdirav does not allow this for your account.'],
  cancelled: ['Abgebrochen.', 'Cancelled.'],
  accountMismatch: [
    'Diese Anmeldung gehört zu einem anderen zUdirav-Konto.',
    'This sign-in belongs to another zUdirav account.',
  ],
  unknown: ['Etwas ist schiefgelaufen. Versuche es erneut.', 'Something went wrong. Please try again.'],
} as const satisfies Texts;
