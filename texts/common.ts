import type { Texts } from './form';

export const common = {
  close: ['Schließen', 'Close'],
  retry: ['Erneut versuchen', 'Try again'],
  new: ['Neu', 'New'],
  openInEcampus: ['In zUdirav öffnen', 'Open in zUdirav'],
  cancel: ['Abbrechen', 'Cancel'],
} as const satisfies Texts;
