/*
 * Pairs German and English labels for opening, closing, expanding and collapsing the navigation,
 * plus a course label.
 */
import type { Texts } from './form';

export const sidebar = {
  openDrawer: ['Navigation öffnen', 'Open navigation'],
  closeDrawer: ['Navigation schließen', 'Close navigation'],
  expand: ['Navigation ausklappen', 'Expand navigation'],
  collapse: ['Navigation einklappen', 'Collapse navigation'],
  course: ['Kurs', 'Course'],
} as const satisfies Texts;
