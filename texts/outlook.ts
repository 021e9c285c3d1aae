/*
 * Holds the German and English wording for the optional Outlook mailbox, from connecting an
 * account to writing, saving, sending and discarding drafts. Connection states sit in a nested
 * group of their own, while the other entries lie flat beside it. Several texts make promises
 * about behaviour, such as what disconnecting removes and which drafts survive it. They are only
 * strings and enforce nothing, so a change to that behaviour has to be repeated here in both
 * languages.
 */
import type { Texts } from './form';

/**
 * The attachment limits are written out in both htmlPrivacy and fileLimit, so a new limit means
 * editing both. The three conditions apply together: four files of 2.9 MB pass the count and the
 * single size, but their 11.6 MB exceed the 10 MB total. fileSize adds only the unit, so {{size}}
 * must already be in kilobytes. accepted and uncertain must stay distinct: the first reports that
 * Microsoft took the message without confirming delivery, the second that the outcome is unknown
 * and another send is blocked. Keys in state that contain a hyphen need their quotes.
 */
export const outlook = {
  sidebarCount: ['{{count}} ungelesene zUdirav-Nachrichten', '{{count}} unread zUdirav messages'],
  state: {
    unconfigured: ['Nicht eingerichtet', 'Not configured'],
    disconnected: ['Nicht verbunden', 'Not connected'],
    connecting: ['Microsoft-Anmeldung läuft im Systembrowser …', 'Signing in to Microsoft in your system browser …'],
    connected: ['Mit Microsoft verbunden', 'Connected to Microsoft'],
    'consent-required': [
      'Zugriff nicht freigegeben. Zustimmung bzw. Administratorfreigabe erforderlich.',
      'Access not granted. Consent or administrator approval required.',
    ],
    reconnect: ['Erneute Microsoft-Anmeldung erforderlich', 'Sign in to Microsoft again'],
    'no-mailbox': [
      'Für dieses Konto ist kein nutzbares Postfach bestätigt.',
      'No usable mailbox confirmed for this account.',
    ],
    offline: ['Outlook ist derzeit nicht erreichbar.', 'Outlook is currently offline.'],
    'storage-unavailable': [
      'Geschützte Tokenablage ist nicht verfügbar. Outlook bleibt deaktiviert.',
      'Protected token storage is unavailable. Outlook stays disabled.',
    ],
  },
  optional: [
    'Optionales Microsoft-Postfach, getrennt von zUdirav.',
    'Optional Microsoft mailbox, separate from zUdirav.',
  ],
  configuration: [
    'EXTERN BLOCKIERT: Für diese Installation fehlt die Microsoft-Entra-App-Registrierung. zUdirav bleibt vollständig nutzbar.',
    'EXTERNALLY BLOCKED: This installation needs a Microsoft Entra app registration. zUdirav remains available.',
  ],
  disconnectWarning: [
    'Lokale Outlook-Tokens und geladene Outlook-Daten werden entfernt. Servermails und zUdirav bleiben erhalten. Nicht gespeicherte Outlook-Eingaben gehen beim Trennen verloren. Gespeicherte Serverentwürfe bleiben erhalten.',
    'Local Outlook tokens and loaded Outlook data will be removed. Server messages and zUdirav remain. Unsaved Outlook input will be lost when disconnecting. Saved server drafts remain.',
  ],
  fileSize: ['{{size}} KB', '{{size}} KB'],
  removeFile: ['Anhang {{name}} entfernen', 'Remove attachment {{name}}'],
  htmlPrivacy: [
    'Externe Bilder und aktive Inhalte werden entfernt. Anhänge: maximal 5 pro Auswahl, jeweils kleiner als 3 MB, zusammen höchstens 10 MB.',
    'External images and active content are removed. Attachments: up to 5 per selection, each under 3 MB, at most 10 MB combined.',
  ],
  fileLimit: [
    'Bitte höchstens 5 Dateien auswählen: jeweils kleiner als 3 MB und zusammen höchstens 10 MB.',
    'Choose up to 5 files: each under 3 MB, at most 10 MB combined.',
  ],
  linkPrompt: ['HTTPS-Link eingeben', 'Enter HTTPS link'],
  httpsOnly: [
    'Nur gültige HTTPS-Links ohne Zugangsdaten werden unterstützt.',
    'Only valid HTTPS links without credentials are supported.',
  ],
  keepLocal: ['Eingabe auf diesem Gerät offen halten', 'Keep this input open on this device'],
  resumeDraft: ['Offenen Outlook-Entwurf fortsetzen', 'Resume open Outlook draft'],
  newDraft: ['Neuer, noch nicht gespeicherter Entwurf', 'New draft, not yet saved'],
  saved: ['Serverentwurf gespeichert', 'Server draft saved'],
  saving: ['Entwurf wird gespeichert …', 'Saving draft …'],
  unsaved: ['Ungespeicherte Änderungen', 'Unsaved changes'],
  working: ['Aktion läuft …', 'Working …'],
  waitSave: ['Bitte den laufenden Speichervorgang abwarten.', 'Please wait for the current save.'],
  needRecipient: ['Bitte Empfänger und Betreff angeben.', 'Enter a recipient and subject.'],
  pendingFiles: [
    'Einige Anhänge sind noch nicht gespeichert. Bitte erneut versuchen oder den Entwurf ausdrücklich verwerfen.',
    'Some attachments have not been saved. Retry or explicitly discard the draft.',
  ],
  uncertain: [
    'Versandergebnis unklar. Entwürfe und Gesendet prüfen. Ein weiterer Versand ist für diesen Entwurf gesperrt.',
    'Send result uncertain. Check Drafts and Sent. Further sends are blocked for this draft.',
  ],
  accepted: [
    'Microsoft hat die Nachricht zum Versand angenommen. Die Zustellung ist damit noch nicht bestätigt.',
    'Microsoft accepted the message for sending. Delivery is not confirmed.',
  ],
  discardWarning: [
    'Der offene Entwurf und seine Anhänge werden entfernt. Nicht gespeicherter Text geht verloren.',
    'The open draft and its attachments will be removed. Unsaved text will be lost.',
  ],
  noInbox: ['Kein Outlook-Posteingang verfügbar.', 'No Outlook inbox available.'],
  searchScope: [
    'Suche in den bereits geladenen Nachrichten dieses Ordners.',
    'Search messages already loaded for this folder.',
  ],
  noMatch: [
    'Keine passenden Nachrichten. Suche anpassen oder zurücksetzen.',
    'No matching messages. Change or clear the search.',
  ],
  empty: ['Dieser Ordner ist leer.', 'This folder is empty.'],
  signature: [
    'Signatur für neue Outlook-Nachrichten (nur dieses Konto)',
    'Signature for new Outlook messages (this account only)',
  ],
} as const satisfies Texts;
