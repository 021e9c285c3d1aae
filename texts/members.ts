import type { Texts } from './form';

export const members = {
  title: ['Mitglieder', 'Members'],
  refreshFailed: ['Mitglieder konnten nicht aktualisiert werden.', 'Members could not be refreshed.'],
} as const satisfies Texts;
