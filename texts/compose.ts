/*
 * Words the message form, from finding recipients to the result of sending or saving a draft.
 * Recipient texts separate an address book that is still loading, one that is unavailable, and one
 * that is loaded but has no match, because the user can do something different in each case.
 * Sending and saving then have parallel sets of texts for running, confirmed, failed and
 * unconfirmed. Role recipients have their own texts, since the platform works out the people
 * behind a role only when the message is sent.
 */
import type { Texts } from './form';

/**
 * Keep the unconfirmed texts apart from the failed ones. sendFailed states that nothing was sent,
 * which invites another try, whereas sendUnconfirmed asks the user to look in the sent folder
 * first, since a blind repeat could deliver the message twice. The draft pair makes the same
 * distinction. Folder names stay German in the English half, with a translation in brackets, so
 * they match what the user is told to look for. A field label can fill another text: with field
 * set to "Cc", recipients becomes "Recipients (Cc)". Text in {{text}} is what the user typed,
 * quoted back to show which entry is meant.
 */
export const compose = {
  field: {
    to: ['An', 'To'],
    cc: ['Cc', 'Cc'],
    bcc: ['Bcc', 'Bcc'],
  },
  notALoginPick: [
    '„{{text}}“ ist kein Benutzername. Wähle einen Vorschlag aus der Liste.',
    '“{{text}}” is not a username. Pick a suggestion from the list.',
  ],
  pickSuggestion: [
    'Wähle „{{text}}“ aus den Vorschlägen oder gib den vollständigen Benutzernamen ein.',
    'Pick “{{text}}” from the suggestions or enter the full username.',
  ],
  notALogin: [
    '„{{text}}“ ist kein Benutzername. Wähle einen Vorschlag oder gib den Benutzernamen ein.',
    '“{{text}}” is not a username. Pick a suggestion or enter the username.',
  ],
  bookAwaited: [
    'Das Adressbuch wird noch geladen. Erst dann steht fest, wer mit „{{text}}“ gemeint ist.',
    'The address book is still loading. Only then is it clear who “{{text}}” is.',
  ],
  bookLoading: ['Adressbuch wird geladen…', 'Loading address book…'],
  bookUnavailable: [
    'Adressbuch nicht verfügbar – gib den Benutzernamen ein.',
    'Address book unavailable – enter the username.',
  ],
  notInBook: ['Nicht im Adressbuch. Enter übernimmt „{{text}}“.', 'Not in the address book. Enter adds “{{text}}”.'],
  noMatch: ['Niemand im Adressbuch passt dazu.', 'No one in the address book matches.'],
  unknownRecipient: [
    '{{login}}: nicht im Adressbuch, zUdirav prüft den Namen beim Senden',
    '{{login}}: not in the address book; zUdirav checks the name when sending',
  ],
  remove: ['{{name}} entfernen', 'Remove {{name}}'],
  recipients: ['Empfänger ({{field}})', 'Recipients ({{field}})'],
  suggestions: ['Vorschläge für {{field}}', 'Suggestions for {{field}}'],
  privateProfile: ['Profil nicht öffentlich', 'Profile not public'],
  needRecipient: ['Gib mindestens einen Empfänger an.', 'Enter at least one recipient.'],
  needSubject: ['Gib einen Betreff ein.', 'Enter a subject.'],
  sending: ['Nachricht wird gesendet…', 'Sending message…'],
  savingDraft: ['Entwurf wird gespeichert…', 'Saving draft…'],
  sendUnconfirmed: [
    'zUdirav hat den Versand nicht bestätigt. Sieh in zUdirav im Ordner „Gesendete“ nach, bevor du die Nachricht noch einmal sendest.',
    'zUdirav did not confirm sending. Check the “Gesendete” (sent) folder in zUdirav before sending the message again.',
  ],
  draftUnconfirmed: [
    'zUdirav hat das Speichern nicht bestätigt. Sieh in zUdirav im Ordner „Entwürfe“ nach, bevor du den Entwurf noch einmal speicherst.',
    'zUdirav did not confirm saving. Check the “Entwürfe” (drafts) folder in zUdirav before saving the draft again.',
  ],
  sendFailed: ['Die Nachricht wurde nicht gesendet.', 'The message was not sent.'],
  draftFailed: ['Der Entwurf wurde nicht gespeichert.', 'The draft was not saved.'],
  sent: ['Nachricht gesendet', 'Message sent'],
  sentTo: ['An {{names}}', 'To {{names}}'],
  draftSaved: ['Entwurf gespeichert', 'Draft saved'],
  draftSavedDetail: [
    'Du findest ihn in zUdirav im Ordner „Entwürfe“.',
    'You find it in zUdirav in the “Entwürfe” (drafts) folder.',
  ],
  ccHint: ['Kopie an weitere Empfänger', 'Copy to more recipients'],
  bccHint: ['Blindkopie, für andere Empfänger nicht sichtbar', 'Blind copy, not visible to other recipients'],
  statusSending: ['Wird über zUdirav gesendet…', 'Sending through zUdirav…'],
  statusSaving: ['Wird in zUdirav gespeichert…', 'Saving in zUdirav…'],
  shortcut: ['Strg + Enter sendet', 'Ctrl + Enter sends'],
  newMessage: ['Neue Nachricht', 'New message'],
  subject: ['Betreff', 'Subject'],
  bookFailed: [
    'Das Adressbuch deiner Gruppe konnte nicht geladen werden. Benutzernamen kannst du trotzdem eingeben.',
    "Your group's address book could not be loaded. You can still enter usernames.",
  ],
  messagePlaceholder: ['Schreib deine Nachricht …', 'Write your message …'],
  draftHint: [
    'Legt die Nachricht in zUdirav im Ordner „Entwürfe“ ab',
    'Stores the message in zUdirav in the “Entwürfe” (drafts) folder',
  ],
  saveDraft: ['Als Entwurf speichern', 'Save as draft'],
  send: ['Senden', 'Send'],
  discardTitle: ['Nachricht verwerfen?', 'Discard message?'],
  discardText: [
    'Was du geschrieben hast, geht verloren. Mit „Als Entwurf speichern“ legst du die Nachricht stattdessen in zUdirav unter „Entwürfe“ ab.',
    'What you wrote will be lost. “Save as draft” stores the message in zUdirav under “Entwürfe” (drafts) instead.',
  ],
  roleTag: ['Rolle', 'Role'],
  roleRecipient: [
    '{{label}} ({{course}}): eine Rolle auf zUdirav. zUdirav stellt die Empfänger beim Senden zusammen.',
    '{{label}} ({{course}}): a role on zUdirav. zUdirav puts the recipients together when the message is sent.',
  ],
  roleNote: [
    'Eine Nachricht an eine Rolle geht an alle, die beim Senden dazugehören, auch an dich, wenn du dazugehörst.',
    'A message to a role goes to everyone in it when it is sent, you too if you are in it.',
  ],
} as const satisfies Texts;
