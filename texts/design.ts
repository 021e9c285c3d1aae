/*
 * Provides the wording of the sign-in page, the workspace search and one wordmark setting. Sign-in
 * benefits come as a heading with a matching Detail text, and the search group covers its button,
 * input, scope and empty result.
 */
import type { Texts } from './form';

/**
 * The scope text limits what the search covers: workspace destinations, with no courses or
 * messages loaded in the background. Extending the search to those would make it untrue. The
 * shortcut is spelled alike in both languages but is still a pair, as the table's form requires.
 */
export const design = {
  signIn: {
    title: ['Ein Zugang. Dein ganzer Ausbildungstag.', 'One sign-in. Your whole training day.'],
    label: ['DEIN LERNARBEITSPLATZ', 'YOUR LEARNING WORKSPACE'],
    aside: ['Alles, was dich weiterbringt.', 'Everything that moves you forward.'],
    materials: ['Unterricht und Materialien', 'Classes and materials'],
    materialsDetail: [
      'Kursunterlagen, Lernplattform und LearnSpace.',
      'Course documents, learning platform and LearnSpace.',
    ],
    organise: ['Ausbildung organisieren', 'Organise your training'],
    organiseDetail: ['Prüfungen, Berichtsheft und Fehlzeiten im Blick.', 'Exams, report book and absences in view.'],
    exchange: ['Im Austausch bleiben', 'Stay in touch'],
    exchangeDetail: ['Postfach, Klasse und ZUZ ChatGPT an einem Ort.', 'Inbox, class and ZUZ ChatGPT in one place.'],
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
    shortcut: ['Ctrl K', 'Ctrl K'],
  },
} as const satisfies Texts;
