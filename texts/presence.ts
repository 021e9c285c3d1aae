import type { Texts } from './form';

export const presence = {
  unknown: ['Unbekannt', 'Unknown'],
} as const satisfies Texts;
