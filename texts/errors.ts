import type { Texts } from './form';

export const errors = {
  updateRequired: [
    'Diese Version von Tovilo wird nicht mehr unterstützt. Installiere die aktuelle Version, um dich anzumelden.',
    'This version of Tovilo is no longer supported. Install the current version to sign in.',
  ],
  unknown: ['Etwas ist schiefgelaufen. Versuche es erneut.', 'Something went wrong. Please try again.'],
} as const satisfies Texts;
