import type { KeysOf, Language, Text, Texts } from './form';
import { texts } from './texts';

export type { Language } from './form';

/** The dotted path of a text; the compiler knows them all. */
export type TextKey = KeysOf<typeof texts>;

/** Looks a text up in the current language and puts the values in. */
export type Translate = (key: TextKey, values?: Readonly<Record<string, string | number>>) => string;

interface Catalogue {
  [key: string]: string | Catalogue;
}

const isText = (entry: Text | Texts): entry is Text => Array.isArray(entry);

function inLanguage(tree: Texts, place: 0 | 1): Catalogue {
  return Object.fromEntries(
    Object.entries(tree).map(([key, entry]) => [key, isText(entry) ? entry[place] : inLanguage(entry, place)]),
  );
}

/** All texts of one language, as the text runtime takes them. */
export const catalogue = (language: Language): Catalogue => inLanguage(texts, language === 'de' ? 0 : 1);
