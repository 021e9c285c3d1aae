/*
 * Holds the German and English wording for finding, downloading and installing an update, and for
 * checks that fail, find nothing or do not run. Each entry is a pair with German first, and the
 * nested group gives two reasons why updates are off.
 */
import type { Texts } from './form';

/**
 * The v and the percent sign belong to the texts, so values go in bare: 1.2.0 gives "v1.2.0",
 * while v1.2.0 would give "vv1.2.0". The size needs its own unit. foundDetail quotes the restart
 * label in both languages, so rename them together.
 */
export const update = {
  restart: ['Neu starten', 'Restart'],
  found: ['Tovilo v{{version}} ist da.', 'Tovilo v{{version}} is available.'],
  foundDetail: [
    'Das Update lädt im Hintergrund und wird eingespielt, sobald du eine Pause machst – oder sofort mit „Neu starten“ oben.',
    'The update loads in the background and installs once you take a break, or right away with “Restart” at the top.',
  ],
  restartHint: [
    'Tovilo v{{version}} ist bereit. Jetzt neu starten und aktualisieren – sonst passiert es von selbst, sobald du eine Pause machst.',
    'Tovilo v{{version}} is ready. Restart now to update; otherwise it happens by itself once you take a break.',
  ],
  downloadPage: ['Download-Seite', 'Download page'],
  progress: ['{{percent}} % von {{size}}', '{{percent}}% of {{size}}'],
  checkFailed: ['Die Suche nach Updates ist fehlgeschlagen.', 'Checking for updates failed.'],
  upToDate: ['Tovilo ist auf dem neuesten Stand.', 'Tovilo is up to date.'],
  upToDateDetail: ['v{{version}} ist die aktuelle Version.', 'v{{version}} is the latest version.'],
  checkSkipped: ['Keine Update-Suche in dieser Version.', 'No update check in this version.'],
  disabled: {
    development: ['Updates gibt es nur in der installierten App.', 'Updates are only available in the installed app.'],
    inactive: [
      'Diese Version sucht nicht selbst nach Updates. Neue Versionen findest du auf der Download-Seite.',
      'This version does not check for updates itself. You find new versions on the download page.',
    ],
  },
} as const satisfies Texts;
