/*
 * Supplies the German and English wording for an update in progress, from preparing through
 * downloading and installing to the restart, and for one that failed. The failure texts tell the
 * user that the present version keeps running and where to get the new one.
 */
import type { Texts } from './form';

/**
 * In downloading and installing, the version placeholder is the new version, but in failedText it
 * is the one that keeps running. failedTextUnknown says the same without a number, so it needs no
 * value filled in.
 */
export const updateScreen = {
  title: ['Tovilo wird aktualisiert', 'Updating Tovilo'],
  downloading: [
    'Version {{version}} wird geladen. Danach startet Tovilo neu, und es geht bei der Anmeldung weiter.',
    'Downloading version {{version}}. Then Tovilo restarts, and you go on at the sign-in.',
  ],
  installing: [
    'Version {{version}} wird installiert. Gleich startet Tovilo neu, und es geht bei der Anmeldung weiter.',
    'Installing version {{version}}. Tovilo restarts in a moment, and you go on at the sign-in.',
  ],
  preparing: ['Wird vorbereitet…', 'Getting ready…'],
  restartHint: ['Einen Moment, gleich geht’s weiter.', 'Just a moment, almost there.'],
  later: ['Später installieren', 'Install later'],
  failedTitle: ['Das Update hat nicht geklappt', 'The update did not go through'],
  failedText: [
    'Tovilo läuft mit Version {{version}} weiter. Versuch es später unter Einstellungen noch einmal, oder lade die neue Version von der Download-Seite.',
    'Tovilo keeps running version {{version}}. Try once more later in Settings, or get the new version from the download page.',
  ],
  failedTextUnknown: [
    'Tovilo läuft mit dieser Version weiter. Versuch es später unter Einstellungen noch einmal, oder lade die neue Version von der Download-Seite.',
    'Tovilo keeps running this version. Try once more later in Settings, or get the new version from the download page.',
  ],
  goOn: ['Weiter', 'Continue'],
} as const satisfies Texts;
