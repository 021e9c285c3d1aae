/*
 * Holds the German and English wording for an expired session, the wait for a new sign-in and its
 * outcome. None of the entries has a placeholder, so each can be shown as it stands.
 */
import type { Texts } from './form';

/**
 * expiredText gives the return of checking as the reason to sign in, while expiredTextPortable
 * promises only that work can go on, so the two must not be merged. accountMismatch names two ways
 * out with opposite results: the user's own account saves the unsaved changes, signing out
 * discards them. Rewording it must keep that difference clear.
 */
export const session = {
  back: ['Du bist wieder angemeldet.', 'You are signed in again.'],
  backDetail: [
    'Tovilo prüft wieder auf neue Nachrichten, Prüfungsergebnisse und Unterlagen.',
    'Tovilo checks for new messages, exam results and materials again.',
  ],
  notTaken: [
    'zUdirav hat die Anmeldung nicht angenommen. Versuche es noch einmal.',
    'zUdirav did not accept the sign-in. Please try again.',
  ],
  accountMismatch: [
    'Diese Anmeldung ließ sich nicht als dein zUdirav-Konto bestätigen. Melde dich mit deinem Konto an, um deine ungespeicherten Änderungen zu speichern, oder melde dich ab, um sie zu verwerfen.',
    'This sign-in could not be confirmed as your zUdirav account. Sign in with your account to save your unsaved changes, or sign out to discard them.',
  ],
  failed: ['Die Anmeldung hat nicht geklappt. Versuche es noch einmal.', 'Signing in did not work. Please try again.'],
  expiredTitle: ['Anmeldung erforderlich', 'Sign-in required'],
  expiredText: [
    'Deine zUdirav-Sitzung ist abgelaufen. Melde dich erneut an, damit Tovilo Nachrichten, Prüfungen und neue Unterlagen wieder prüfen kann.',
    'Your zUdirav session has expired. Sign in again so Tovilo can check for messages, exams and new materials again.',
  ],
  expiredTextPortable: [
    'Deine zUdirav-Sitzung ist abgelaufen. Melde dich erneut an, um weiterzuarbeiten.',
    'Your zUdirav session has expired. Sign in again to continue.',
  ],
  signInAgain: ['Neu anmelden', 'Sign in again'],
  signingIn: ['Warte auf Anmeldung…', 'Waiting for sign-in…'],
} as const satisfies Texts;
