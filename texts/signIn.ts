/*
 * Holds the German and English wording for signing in: what the app offers, what to expect in the
 * sign-in window and the label shown while waiting.
 */
import type { Texts } from './form';

/**
 * lead and leadPortable share their first sentence, but only lead goes on to promise word of
 * anything new. A change to the list of features therefore belongs in both. The hint makes a
 * statement about password storage, so its wording depends on how sign-in behaves.
 */
export const signIn = {
  button: ['Bei zUdirav anmelden', 'Sign in to zUdirav'],
  waiting: ['Warte auf Anmeldung…', 'Waiting for sign-in…'],
  hint: [
    'Du meldest dich wie gewohnt im zUdirav-Fenster an, mit deinem ZUZ-Konto über Microsoft. Tovilo speichert dein Passwort nicht.',
    'You sign in in the zUdirav window as usual, with your ZUZ account through Microsoft. Tovilo does not store your password.',
  ],
  lead: [
    'Kurse und Unterlagen, Berichtsheft, Prüfungsergebnisse und Posteingang aus dem ZUZ-zUdirav in einer App. Tovilo sagt dir Bescheid, sobald es etwas Neues gibt.',
    'Courses and materials, report book, exam results and inbox from ZUZ zUdirav in one app. Tovilo tells you as soon as there is something new.',
  ],
  leadPortable: [
    'Kurse und Unterlagen, Berichtsheft, Prüfungsergebnisse und Posteingang aus dem ZUZ-zUdirav in einer App.',
    'Courses and materials, report book, exam results and inbox from ZUZ zUdirav in one app.',
  ],
  subtitle: ['Dein ZUZ-zUdirav als Desktop-App', 'Your ZUZ zUdirav as a desktop app'],
} as const satisfies Texts;
