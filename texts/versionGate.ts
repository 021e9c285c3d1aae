/*
 * Provides the German and English wording for a check whether the running version is still
 * supported, and for the demand to update when it is not.
 */
import type { Texts } from './form';

/**
 * The placeholder in minimumVersion is the lowest accepted version, not the running one. Both
 * languages must keep its name spelled the same.
 */
export const versionGate = {
  checking: [
    'Tovilo prüft, ob diese Version noch unterstützt wird…',
    'Tovilo is checking whether this version is still supported…',
  ],
  title: ['Update erforderlich', 'Update required'],
  body: ['Diese Version von Tovilo wird nicht mehr unterstützt.', 'This version of Tovilo is no longer supported.'],
  instruction: [
    'Installiere die aktuelle Version, um Tovilo weiterzuverwenden.',
    'Install the current version to keep using Tovilo.',
  ],
  minimumVersion: ['Mindestens Version {{version}} erforderlich.', 'Version {{version}} or newer is required.'],
  notYetAvailable: [
    'Die erforderliche Version ist derzeit noch nicht verfügbar. Versuch es gleich noch einmal.',
    'The required version is not available yet. Please try again shortly.',
  ],
  checkAgain: ['Erneut prüfen', 'Check again'],
} as const satisfies Texts;
