import i18next from 'i18next';

/** A text with two fifths more in it, as another language may need. */
const longer = (text: string) => `${text} ${text.slice(0, Math.ceil(text.length * 0.4)).trim()}`;

const lengthened = (tree: unknown): unknown => {
  if (typeof tree === 'string') return longer(tree);
  if (typeof tree !== 'object' || tree === null) return tree;
  return Object.fromEntries(Object.entries(tree).map(([key, value]) => [key, lengthened(value)]));
};

/** Lets every text of the page grow, to see what breaks. */
export function lengthenTexts(): void {
  for (const language of ['de', 'en']) {
    const texts = lengthened(i18next.getResourceBundle(language, 'translation'));
    i18next.addResourceBundle(language, 'translation', texts, true, true);
  }
}
