import type { Texts } from './form';

export const changelog = {
  title: ['Was ist neu in v{{version}}?', "What's new in v{{version}}?"],
  lead: ['Die wichtigsten Neuerungen auf einen Blick.', 'The most important changes at a glance.'],
  earlier: ['Frühere Versionen', 'Earlier versions'],
  done: ['Alles klar', 'Got it'],
  notes: {
    v271: {
      appearance: {
        title: ['Ruhiger und klarer', 'Calmer and clearer'],
        text: [
          'Alle Bereiche sehen jetzt aus wie aus einem Guss, hell wie dunkel, in drei Schriftgrößen.',
          'All areas now look like one piece, light and dark, in three font sizes.',
        ],
      },
      outlook: {
        title: ['Outlook neben zUdirav', 'Outlook beside zUdirav'],
        text: [
          'Dein Outlook-Postfach steht im Posteingang gleich neben den Nachrichten aus zUdirav.',
          'Your Outlook mailbox stands in the inbox, right beside the messages from zUdirav.',
        ],
      },
    },
  },
} as const satisfies Texts;
