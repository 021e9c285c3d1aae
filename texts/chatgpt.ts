import type { Texts } from './form';

export const chatgpt = {
  study: {
    conflictTitle: ['Noch nicht gesendete Frage in ChatGPT', 'Unsent question in ChatGPT'],
  },
  code: ['Codeblock', 'Code block'],
  codeIn: ['Codeblock ({{language}})', 'Code block ({{language}})'],
  table: ['Tabelle', 'Table'],
  image: ['Bild', 'Image'],
  imageNotShown: ['Bilder aus Antworten zeigt Tovilo nicht an.', 'Tovilo does not show images from answers.'],
} as const satisfies Texts;
