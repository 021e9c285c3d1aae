/*
 * German and English wording for quitting or installing an update while discarding unsaved work.
 */
import type { Texts } from './form';

export const unsaved = {
  discard: {
    quit: ['Ohne Speichern beenden', 'Quit without saving'],
    update: ['Ohne Speichern installieren', 'Install without saving'],
  },
} as const satisfies Texts;
