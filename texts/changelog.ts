/*
 * The wording of the release news, each text as a pair with German first and English second. The
 * notes themselves come from `releaseNotes` and are hung in under `notes`, so they are edited
 * there.
 */
import type { Texts } from './form';
import { releaseNotes } from './releaseNotes';

/**
 * `satisfies` checks the shape without widening it, so the exact keys stay known to the type
 * checker. `{{version}}` is filled in at display time and has to stand in both languages of
 * `title`.
 */
export const changelog = {
  title: ['Was ist neu in v{{version}}?', "What's new in v{{version}}?"],
  lead: ['Die wichtigsten Neuerungen auf einen Blick.', 'The most important changes at a glance.'],
  earlier: ['Frühere Versionen', 'Earlier versions'],
  done: ['Alles klar', 'Got it'],
  notes: releaseNotes,
} as const satisfies Texts;
