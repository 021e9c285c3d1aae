import type { Texts } from './form';

/** What the main process says when something goes wrong with the Outlook mailbox. The window shows it as it comes. */
export const outlookFailures = {
  address: ['Prüfe die E-Mail-Adressen der Empfänger.', 'Check the Outlook email addresses.'],
  recipients: ['Höchstens 100 Empfänger in einem Feld.', 'Invalid recipient list.'],
  draft: ['Dieser Entwurf lässt sich so nicht speichern.', 'Invalid Outlook draft.'],
  draftFields: [
    'Die Nachricht ist zu lang, oder etwas in ihr lässt sich nicht speichern.',
    'Invalid Outlook draft fields.',
  ],
  itemId: ['Ungültige Outlook-Nachricht.', 'Invalid Outlook item id.'],
  action: ['Das geht mit dieser Nachricht nicht.', 'Invalid Outlook action.'],
  replyKind: ['So lässt sich nicht antworten.', 'Invalid Outlook reply kind.'],
  paging: ['Weitere Nachrichten lassen sich so nicht laden.', 'Invalid pagination flag.'],
  destination: ['Diesen Outlook-Ordner gibt es nicht.', 'Unknown Outlook destination.'],
  onlyFromTrash: [
    'Endgültig löschen lassen sich nur Nachrichten im Papierkorb und verworfene Entwürfe.',
    'Permanent deletion is restricted to Trash or a discarded draft.',
  ],
  identity: ['Outlook-Identität zuerst bestätigen.', 'Confirm the Outlook account first.'],
  folderFirst: ['Outlook-Ordner zuerst laden.', 'Load the Outlook folders first.'],
  messageFirst: ['Outlook-Nachricht zuerst laden.', 'Load the Outlook message first.'],
  unsentDraft: [
    'Anhänge lassen sich nur zu einem Entwurf hinzufügen, der noch nicht gesendet wurde.',
    'Attachments require an unsent draft.',
  ],
  upload: [
    'Datei muss kleiner als 3 MB sein und einen gültigen Namen haben.',
    'The file must be smaller than 3 MB and have a valid name.',
  ],
  draftAttachment: ['Diesen Anhang hat der Entwurf nicht.', 'Unknown draft attachment.'],
  attachment: [
    'Anhang fehlt oder ist größer als das lokale Downloadlimit (25 MB).',
    'The attachment is missing or larger than the local download limit (25 MB).',
  ],
  attachmentKind: [
    'Outlook lieferte keinen unterstützten Dateianhang.',
    'Outlook did not send a supported file attachment.',
  ],
  endpoint: ['Outlook hat auf eine fremde Adresse verwiesen.', 'Refused an unexpected Graph endpoint.'],
  busy: ['Outlook ist ausgelastet. Bitte später erneut versuchen.', 'Outlook is busy. Please try again later.'],
  busyForAMinute: [
    'Outlook ist ausgelastet. Bitte in einer Minute erneut versuchen.',
    'Outlook is busy. Please try again in a minute.',
  ],
  offline: [
    'Outlook ist nicht erreichbar. Änderungen nicht blind wiederholen.',
    'Outlook cannot be reached. Do not repeat changes blindly.',
  ],
  reconnect: ['Outlook: Erneute Anmeldung erforderlich.', 'Outlook: Sign in again.'],
  consent: ['Outlook: Zugriff nicht freigegeben.', 'Outlook: Access not granted.'],
  gone: ['Outlook: Postfach oder Nachricht nicht verfügbar.', 'Outlook: The mailbox or message is not available.'],
  noMailbox: [
    'Für dieses Microsoft-Konto ist kein nutzbares Postfach verfügbar.',
    'There is no usable mailbox for this Microsoft account.',
  ],
  noAddress: [
    'Für dieses Microsoft-Konto ist kein bestätigtes Postfach verfügbar.',
    'There is no confirmed mailbox for this Microsoft account.',
  ],
  unconfirmed: [
    'Outlook hat das Ergebnis nicht bestätigt. Das Postfach vor einem weiteren Versuch prüfen.',
    'Outlook did not confirm the result. Check the mailbox before you try again.',
  ],
  refused: ['Outlook hat die Aktion nicht bestätigt.', 'Outlook did not confirm the action.'],
  tooLarge: [
    'Outlook-Antwort überschreitet die lokale Größenbegrenzung.',
    "Outlook's answer is larger than Tovilo accepts.",
  ],
  unreadable: ['Outlook lieferte keine gültige Antwort.', 'Outlook did not send a valid answer.'],
  noDraft: ['Diese Nachricht ist kein Entwurf mehr.', 'This message is no longer a draft.'],
  noDraftThere: [
    'Diese Nachricht ist auf dem Server kein Entwurf mehr.',
    'On the server, this message is no longer a draft.',
  ],
  changedElsewhere: [
    'Dieser Entwurf wurde woanders weitergeschrieben, zum Beispiel auf dem Handy. Damit dort nichts verloren geht, wurde hier nicht gespeichert. Kopiere, was du von hier noch brauchst, verwirf diese Fassung und öffne den Entwurf neu.',
    'Somebody went on with this draft elsewhere, for example on your phone. So that nothing is lost there, nothing was saved here. Copy what you still need from here, discard this version and open the draft again.',
  ],
  filesGone: [
    'Dieser Entwurf wurde woanders gelöscht, und seine Anhänge mit ihm. Entferne sie hier aus der Liste und hänge sie neu an. Dein Text wird dann wieder gespeichert.',
    'This draft was deleted elsewhere, and its attachments with it. Remove them from the list here and attach them again. Your text will then be saved again.',
  ],
  sendStarted: [
    'Versand bereits gestartet. Gesendet und Entwürfe prüfen.',
    'Sending has already started. Check Sent and Drafts.',
  ],
  sendStartedSave: [
    'Der Versand dieser Nachricht wurde bereits gestartet.',
    'Sending this message has already started.',
  ],
  sentAlready: ['Nachricht ist kein Entwurf mehr. Gesendet prüfen.', 'The message is no longer a draft. Check Sent.'],
  incomplete: ['Empfänger und Betreff fehlen.', 'Recipient and subject are missing.'],
  claimed: [
    'Versand wurde bereits versucht. Gesendet und Entwürfe prüfen.',
    'Sending was already tried. Check Sent and Drafts.',
  ],
  claimsFull: [
    'Lokaler Versandschutz ist voll. Versand ist bis zur Bereinigung gesperrt.',
    'The local protection against sending twice is full. Sending is blocked until it is cleared.',
  ],
  claimsMissing: [
    'Geschützter Versandschutz ist nicht verfügbar.',
    'The protection against sending twice is not available.',
  ],
  claimUnsaved: [
    'Versandschutz konnte nicht sicher gespeichert werden. Es wurde nichts gesendet.',
    'The protection against sending twice could not be saved securely. Nothing was sent.',
  ],
  signInCancelled: ['Microsoft-Anmeldung abgebrochen.', 'The Microsoft sign-in was cancelled.'],
  signInRefused: ['Microsoft-Zugriff nicht freigegeben.', 'Microsoft access was not granted.'],
  signInFailed: ['Microsoft-Anmeldung fehlgeschlagen.', 'The Microsoft sign-in failed.'],
  signInUnopened: ['Microsoft-Anmeldung konnte nicht geöffnet werden.', 'The Microsoft sign-in could not be opened.'],
  noAccount: ['Microsoft hat kein Konto bestätigt.', 'Microsoft did not confirm an account.'],
  otherAccount: [
    'Für offene Outlook-Entwürfe dasselbe Microsoft-Konto bestätigen. Ein Kontowechsel benötigt vorheriges Trennen.',
    'Confirm the same Microsoft account for open Outlook drafts. To change accounts, disconnect first.',
  ],
  connectFirst: ['Outlook zuerst über Microsoft verbinden.', 'Connect Outlook with Microsoft first.'],
  connectForSignature: ['Outlook zuerst verbinden.', 'Connect Outlook first.'],
  signatureLength: [
    'Die Signatur darf höchstens 4000 Zeichen enthalten.',
    'The signature may have at most 4000 characters.',
  ],
  signatureUnsaved: ['Signatur wurde nicht sicher gespeichert.', 'The signature was not saved securely.'],
  interrupted: ['Outlook-Aktion wurde nicht bestätigt.', 'The Outlook action was not confirmed.'],
  farewell: [
    'Du kannst dieses Fenster schließen und zu Tovilo zurückkehren.',
    'You can close this window and go back to Tovilo.',
  ],
  saveDialogTitle: ['Outlook-Anhang speichern', 'Save Outlook attachment'],
} as const satisfies Texts;
