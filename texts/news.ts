/*
 * Holds the German and English wording that announces new mail, exam results and course files.
 * Some entries describe a single item in detail, others sum up several by number. The detailed
 * ones take names through placeholders, the summaries take counts.
 */
import type { Texts } from './form';

/**
 * mailBody needs both a sender and a subject; with the two substitute texts it reads "From
 * unknown: (No subject)". The filesInFolders wording is plural for folders in both of its forms,
 * so it suits two or more: 5 files in 2 folders gives "5 new files in 2 folders". For one folder,
 * filesIn names it instead.
 */
export const news = {
  mailTitle: ['Neue Nachricht', 'New message'],
  examTitle: ['Neues Prüfungsergebnis', 'New exam result'],
  mailBody: ['Von {{sender}}: {{subject}}', 'From {{sender}}: {{subject}}'],
  noSubject: ['(Kein Betreff)', '(No subject)'],
  unknownSender: ['unbekannt', 'unknown'],
  materialsTitle: ['Neues Unterrichtsmaterial', 'New course material'],
  filesIn_one: ['{{count}} neue Datei in: {{folder}}', '{{count}} new file in: {{folder}}'],
  filesIn_other: ['{{count}} neue Dateien in: {{folder}}', '{{count}} new files in: {{folder}}'],
  summaryTitle: ['Neues in zUdirav', 'New in zUdirav'],
  mailSummaryTitle: ['Neue Nachrichten', 'New messages'],
  examSummaryTitle: ['Neue Prüfungsergebnisse', 'New exam results'],
  messages_one: ['{{count}} neue Nachricht', '{{count}} new message'],
  messages_other: ['{{count}} neue Nachrichten', '{{count}} new messages'],
  results_one: ['{{count}} neues Prüfungsergebnis', '{{count}} new exam result'],
  results_other: ['{{count}} neue Prüfungsergebnisse', '{{count}} new exam results'],
  files_one: ['{{count}} neue Datei', '{{count}} new file'],
  files_other: ['{{count}} neue Dateien', '{{count}} new files'],
  filesInFolders_one: ['{{count}} neue Datei in {{folders}} Ordnern', '{{count}} new file in {{folders}} folders'],
  filesInFolders_other: ['{{count}} neue Dateien in {{folders}} Ordnern', '{{count}} new files in {{folders}} folders'],
} as const satisfies Texts;
