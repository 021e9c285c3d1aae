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

/**
 * All texts of one language, as the text runtime takes them. Each namespace is made when its first text is looked up,
 * since there are thousands of texts and a start needs few of them.
 */
export function catalogue(language: Language): Catalogue {
  const place = language === 'de' ? 0 : 1;
  const made = new Map<string, Catalogue>();
  const namespace = (name: string, tree: Texts): Catalogue => {
    const known = made.get(name) ?? inLanguage(tree, place);
    made.set(name, known);
    return known;
  };
  return Object.defineProperties(
    {},
    Object.fromEntries(
      Object.entries(texts).map(([name, tree]) => [name, { enumerable: true, get: () => namespace(name, tree) }]),
    ),
  );
}
