import type { Texts } from './form';

export const signIn = {
  button: ['Bei zUdirav anmelden', 'Sign in to zUdirav'],
  waiting: ['Warte auf Anmeldung…', 'Waiting for sign-in…'],
} as const satisfies Texts;
