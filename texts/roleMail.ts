/*
 * Holds the German and English wording for choosing the roles a message goes to, from loading
 * through failure or an empty list to writing it. Double-brace names are filled in at display time
 * and must match in both languages.
 */
import type { Texts } from './form';

/**
 * The _one and _other endings form a plural pair: with a count of 3 the second reads "3 more
 * roles". The singular spells out its number, so it needs no count placeholder in either language.
 * Keep both keys and add no plain withheld key, or the plural test fails.
 */
export const roleMail = {
  title: ['Mail an Mitglieder', 'Mail to members'],
  lead: [
    '{{course}}: Wähle, an welche Rollen die Nachricht geht.',
    '{{course}}: choose the roles the message goes to.',
  ],
  rolesLabel: ['Rollen', 'Roles'],
  loading: ['Rollen werden geladen', 'Loading roles'],
  loadFailed: ['Die Rollen konnten nicht geladen werden.', 'The roles could not be loaded.'],
  empty: [
    'zUdirav bietet für diesen Kurs keine Rollen als Empfänger an.',
    'zUdirav offers no roles as recipients for this course.',
  ],
  withheld_one: [
    'Eine weitere Rolle von zUdirav lässt sich hier nicht sicher übernehmen.',
    'One more role on zUdirav cannot be offered here safely.',
  ],
  withheld_other: [
    '{{count}} weitere Rollen von zUdirav lassen sich hier nicht sicher übernehmen.',
    '{{count}} more roles on zUdirav cannot be offered here safely.',
  ],
  semantics: [
    'zUdirav stellt die Empfänger erst beim Senden zusammen: alle, die dann zur Rolle gehören, auch du, wenn du dazugehörst.',
    'zUdirav puts the recipients together only when the message is sent: everyone in the role at that moment, you too if you are in it.',
  ],
  chooseFirst: ['Wähle mindestens eine Rolle.', 'Choose at least one role.'],
  compose: ['Nachricht schreiben', 'Write message'],
} as const satisfies Texts;
