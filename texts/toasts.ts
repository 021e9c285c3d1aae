/*
 * Pairs German and English labels for dismissing alerts and naming their region.
 */
import type { Texts } from './form';

export const toasts = {
  dismiss: ['Meldung schließen', 'Dismiss'],
  region: ['Meldungen', 'Alerts'],
} as const satisfies Texts;
