import type { Texts } from './form';

export const news = {
  mailTitle: ['Neue Nachricht', 'New message'],
  examTitle: ['Neues Prüfungsergebnis', 'New exam result'],
  mailBody: ['Von {{sender}}: {{subject}}', 'From {{sender}}: {{subject}}'],
  noSubject: ['(Kein Betreff)', '(No subject)'],
} as const satisfies Texts;
