import type { Texts } from './form';

export const design = {
  signIn: {
    title: ['Ein Zugang. Dein ganzer Ausbildungstag.', 'One sign-in. Your whole training day.'],
  },
  keepWordmarkVisible: ['Schriftzug sichtbar halten', 'Keep wordmark visible'],
  search: {
    open: ['Arbeitsbereich suchen', 'Find a workspace'],
    short: ['Suchen', 'Search'],
    title: ['Schneller ans Ziel.', 'Find your next step.'],
    input: ['Arbeitsbereiche durchsuchen', 'Search workspaces'],
    placeholder: ['Kursmaterial, Berichtsheft, Prüfungen …', 'Materials, training reports, exams …'],
    scope: [
      'Suche in den Arbeitsbereichen. Keine Kurse oder Nachrichten werden im Hintergrund geladen.',
      'Search workspace destinations. Courses and messages are never loaded in the background.',
    ],
    empty: ['Kein passender Arbeitsbereich.', 'No matching workspace.'],
  },
} as const satisfies Texts;
