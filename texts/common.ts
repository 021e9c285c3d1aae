/*
 * Holds short labels and file size formats that are not tied to one screen, as German and English
 * pairs.
 */
import type { Texts } from './form';

/**
 * Bytes need singular and plural forms, "1 byte" against "2 bytes", while KB and MB read the same
 * for any number and take a size instead of a count.
 */
export const common = {
  close: ['Schließen', 'Close'],
  retry: ['Erneut versuchen', 'Try again'],
  new: ['Neu', 'New'],
  save: ['Speichern', 'Save'],
  openInEcampus: ['In zUdirav öffnen', 'Open in zUdirav'],
  cancel: ['Abbrechen', 'Cancel'],
  closeHint: ['Schließen (Esc)', 'Close (Esc)'],
  discard: ['Verwerfen', 'Discard'],
  discardTitle: ['Änderungen verwerfen?', 'Discard changes?'],
  madeBy: ['von', 'by'],
  open: ['Öffnen', 'Open'],
  openWebsite: ['Website im Browser öffnen', 'Open the website in your browser'],
  refresh: ['Aktualisieren', 'Refresh'],
  sizeBytes_one: ['{{count}} Byte', '{{count}} byte'],
  sizeBytes_other: ['{{count}} Bytes', '{{count}} bytes'],
  sizeKb: ['{{size}} KB', '{{size}} KB'],
  sizeMb: ['{{size}} MB', '{{size}} MB'],
} as const satisfies Texts;
