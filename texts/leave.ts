/*
 * Messages for the moment after signing out or deleting local data, each a headline with a longer
 * text under the same key plus Detail.
 */
import type { Texts } from './form';

/**
 * All four outcomes say that the user is signed out, even the two failures, so they fit only once
 * the session has ended. The failure details promise another attempt, at the next start among
 * others, and must keep matching the moments when the cleanup runs again.
 */
export const leave = {
  signedOut: ['Du bist abgemeldet.', 'You are signed out.'],
  signedOutDetail: [
    'Deine Tovilo-Daten bleiben auf diesem PC. Melde dich an, um weiterzumachen.',
    'Your Tovilo data stay on this PC. Sign in to continue.',
  ],
  deleted: ['Lokale Daten gelöscht. Du bist abgemeldet.', 'Local data deleted. You are signed out.'],
  deletedDetail: ['Deine heruntergeladenen Dateien bleiben erhalten.', 'Your downloaded files stay.'],
  signOutFailed: [
    'Du bist abgemeldet, aber die zUdirav- oder Outlook-Web-Anmeldung ließ sich noch nicht ganz entfernen.',
    'You are signed out, but the zUdirav or Outlook Web sign-in could not be removed completely yet.',
  ],
  signOutFailedDetail: [
    'Tovilo entfernt sie bei deiner nächsten Anmeldung, vor dem nächsten Öffnen von Outlook Web oder beim nächsten Start.',
    'Tovilo removes it when you next sign in, before Outlook Web opens again, or when the app next starts.',
  ],
  deleteFailed: [
    'Du bist abgemeldet, aber nicht alle Daten ließen sich löschen.',
    'You are signed out, but not all data could be deleted.',
  ],
  deleteFailedDetail: [
    'Tovilo löscht den Rest beim nächsten Start.',
    'Tovilo deletes the rest the next time it starts.',
  ],
} as const satisfies Texts;
