/*
 * Pairs German and English labels for the settings title, the update check and a failed switch of
 * the online counter.
 */
import type { Texts } from './form';

export const settings = {
  presenceFailed: ['Die Online-Anzeige konnte nicht umgestellt werden.', 'The online counter could not be switched.'],
  title: ['Einstellungen', 'Settings'],
  checkForUpdates: ['Nach Updates suchen', 'Check for updates'],
  checkingUpdates: ['Suche nach Updates…', 'Checking for updates…'],
} as const satisfies Texts;
