/*
 * Covers web pages shown inside the app: loading them, failing to reach them, leaving them, and
 * introducing each service. General sentences take the service's name as a placeholder, while the
 * nested service groups supply that name with a label and a description. A further service can
 * therefore reuse the general sentences and needs only its own group.
 */
import type { Texts } from './form';

/**
 * Names are language pairs too, so the name has to be taken in the same language as the sentence
 * around it: techchat gives "Technik-Chatbot wird geladen" or "Loading Tech chatbot". The leave
 * texts pass on a page's own report of unsaved content; the answer texts are for an exam answer,
 * which is lost if the window closes before "Weiter" is pressed. That button name stays German in
 * the English half so the user can find it.
 */
export const embedded = {
  loading: ['{{name}} wird geladen', 'Loading {{name}}'],
  on: ['{{name}} · {{host}}', '{{name}} · {{host}}'],
  unreachable: ['{{name}} ist nicht erreichbar', '{{name}} cannot be reached'],
  reloadAction: ['Neu laden', 'Reload'],
  reload: ['{{name}} neu laden', 'Reload {{name}}'],
  external: ['Im Browser öffnen', 'Open in browser'],
  close: ['{{name}} beenden', 'End {{name}}'],
  open: ['{{name}} öffnen', 'Open {{name}}'],
  failed: ['{{name}} ließ sich nicht öffnen.', '{{name}} could not be opened.'],
  note: [
    'Tovilo zeigt die Seite nur an: Von sich aus liest es nichts mit und ändert nichts.',
    'Tovilo only shows the page: by itself it reads nothing and changes nothing.',
  ],
  leaveTitle: ['Seite verlassen?', 'Leave this page?'],
  leaveText: [
    'Die Seite meldet, dass etwas noch nicht gespeichert ist.',
    'The page says that something is not saved yet.',
  ],
  leave: ['Verlassen', 'Leave'],
  stay: ['Bleiben', 'Stay'],
  answerTitle: ['Deine Antwort ist noch nicht gespeichert.', 'Your answer is not saved yet.'],
  answerText: [
    'zUdirav speichert sie erst, wenn du in diesem Fenster auf „Weiter“ drückst.',
    'zUdirav saves it only when you press “Weiter” in this window.',
  ],
  answerBack: ['Zurück zur Antwort', 'Back to the answer'],
  answerLose: ['Ohne Speichern schließen', 'Close without saving'],
  simpleclub: {
    name: ['simpleclub', 'simpleclub'],
    label: ['Lernplattform', 'Learning platform'],
    text: [
      'Zeigt die Web-App von simpleclub hier in Tovilo. Du meldest dich dort selbst an, mit deinem ZUZ-Konto.',
      "Shows simpleclub's web app here in Tovilo. You sign in there yourself, with your ZUZ account.",
    ],
  },
  lernzeitkonto: {
    name: ['Lernzeitkonto', 'Lernzeitkonto'],
    label: ['ZUZ', 'ZUZ'],
    text: [
      'Zeigt das Lernzeitkonto der ZUZ hier in Tovilo: Abwesenheit melden, Nachweis hochladen, bisherige Abwesenheiten ansehen. zUdirav meldet dich dort an.',
      "Shows ZUZ's Lernzeitkonto here in Tovilo: report an absence, upload its proof, see your absences so far. zUdirav signs you in there.",
    ],
  },
  techchat: {
    name: ['Technik-Chatbot', 'Tech chatbot'],
    label: ['ZUZ', 'ZUZ'],
    text: [
      'Der Technik-Chatbot der ZUZ beantwortet Fragen zu Technik, Zugängen und Programmen. zUdirav bietet ihn auf einer eigenen Seite an, Tovilo zeigt ihn hier. Er sieht keine zUdirav-Anmeldung, und der Verlauf endet, sobald du ihn schließt.',
      "ZUZ's tech chatbot answers questions about technology, accounts and software. zUdirav offers it on a page of its own, Tovilo shows it here. It sees no zUdirav sign-in, and the conversation ends as soon as you close it.",
    ],
  },
} as const satisfies Texts;
