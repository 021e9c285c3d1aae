/*
 * German and English labels, in that order, for opening and quitting Tovilo.
 */
import type { Texts } from './form';

export const tray = {
  open: ['Tovilo öffnen', 'Open Tovilo'],
  quit: ['Beenden', 'Quit'],
} as const satisfies Texts;
