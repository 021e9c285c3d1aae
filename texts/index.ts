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
  const namespace = (name: keyof typeof texts): PropertyDescriptor => {
    let made: Catalogue | undefined;
    return { enumerable: true, get: () => (made ??= inLanguage(texts[name], place)) };
  };
  const names = Object.keys(texts) as (keyof typeof texts)[];
  return Object.defineProperties({}, Object.fromEntries(names.map((name) => [name, namespace(name)])));
}
