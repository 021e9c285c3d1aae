/*
 * Holds the German and English wording for questions with images, multiple choice and matching
 * tasks.
 */
import type { Texts } from './form';

/**
 * matchingProgress takes two numbers, so 2 assigned out of 5 gives "2 of 5 matched", and the
 * wording fits any amount. imageOpenNamed needs a name; imageOpen serves images without one.
 */
export const questions = {
  imageLoading: ['Bild wird geladen …', 'Loading image …'],
  imageMissing: ['Bild kann nicht angezeigt werden', 'This image cannot be shown'],
  imageOpen: ['Bild vergrößern', 'Enlarge image'],
  imageOpenNamed: ['Bild vergrößern: {{name}}', 'Enlarge image: {{name}}'],
  imageClose: ['Bildansicht schließen', 'Close image view'],
  multipleChoiceHint: [
    'Mehrfachauswahl: Wähle alle zutreffenden Antworten.',
    'Multiple choice: select all that apply.',
  ],
  matchingHint: ['Zuordnung: Ordne die passenden Elemente zu.', 'Matching: match the corresponding items.'],
  matchingSelect: ['Zuordnung auswählen', 'Select match'],
  matchingClear: ['Keine Zuordnung', 'No match'],
  matchingProgress: ['{{assigned}} von {{total}} zugeordnet', '{{assigned}} of {{total}} matched'],
} as const satisfies Texts;
