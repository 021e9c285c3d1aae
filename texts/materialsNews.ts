/*
 * Notices for automatic news about new files being paused when a course archive is too large, and
 * for trying again by hand.
 */
import type { Texts } from './form';

/**
 * A retry shows retrying and then ends in one of three ways. stillPaused means the check ran and
 * the archive is still too large, while retryFailed means the check itself could not be done, so
 * nothing new is known about the size. Only resumed reports the updates as active again.
 */
export const materialsNews = {
  paused: [
    'Automatische Datei-Neuigkeiten sind für dieses große Kursarchiv pausiert.',
    'Automatic new-file updates are paused for this large course archive.',
  ],
  pausedDetail: ['Kursmaterial funktioniert weiterhin normal.', 'Course materials keep working as usual.'],
  retry: ['Erneut versuchen', 'Try again'],
  retryHint: [
    'Ein neuer Versuch prüft das ganze Kursarchiv und kann einige Minuten dauern.',
    'Trying again checks the whole course archive and can take a few minutes.',
  ],
  retrying: [
    'Das Kursarchiv wird noch einmal geprüft. Das kann einige Minuten dauern.',
    'Checking the course archive again. This can take a few minutes.',
  ],
  resumed: ['Automatische Datei-Neuigkeiten sind wieder aktiv.', 'Automatic new-file updates are active again.'],
  stillPaused: [
    'Das Kursarchiv ist weiterhin zu groß. Automatische Datei-Neuigkeiten bleiben pausiert.',
    'The course archive is still too large. Automatic new-file updates stay paused.',
  ],
  retryFailed: [
    'Das Kursarchiv konnte gerade nicht geprüft werden. Automatische Datei-Neuigkeiten bleiben pausiert.',
    'The course archive could not be checked right now. Automatic new-file updates stay paused.',
  ],
} as const satisfies Texts;
