import type { Language } from '../texts';
import { classPlans } from '../texts/classPlans';
import { embedded } from '../texts/embedded';
import type { KeysOf, Text, Texts } from '../texts/form';
import { news } from '../texts/news';
import { system } from '../texts/system';
import { tray } from '../texts/tray';
import { unsaved } from '../texts/unsaved';

/** What the app says outside its window. Only these are built into the main process, which loads before the window. */
const spoken = { classPlans, embedded, news, system, tray, unsaved } as const satisfies Texts;

type Values = Readonly<Record<string, string | number>>;

/** A text by its dotted path; one that counts has a form for one and a form for all else. */
function find(key: string, count: string | number | undefined): Text | undefined {
  const path = count === undefined ? key : `${key}_${count === 1 ? 'one' : 'other'}`;
  let at: Text | Texts | undefined = spoken;
  for (const name of path.split('.')) at = at && !isText(at) ? at[name] : undefined;
  return at && isText(at) ? at : undefined;
}

const isText = (entry: Text | Texts): entry is Text => Array.isArray(entry);

/** The main process's texts: German at every start, then the window's language. */
export class MainTexts {
  #language: Language = 'de';
  readonly #listeners = new Set<(language: Language) => void>();

  readonly t = (key: KeysOf<typeof spoken>, values: Values = {}): string => {
    const [german, english] = find(key, values['count']) ?? [key, key];
    const text = this.#language === 'en' ? english : german;
    return text.replace(/\{\{(\w+)\}\}/g, (_whole, name: string) => String(values[name] ?? ''));
  };

  get language(): Language {
    return this.#language;
  }

  setLanguage(language: Language): void {
    if (language === this.#language) return;
    this.#language = language;
    for (const listener of this.#listeners) listener(language);
  }

  onLanguageChanged(listener: (language: Language) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }
}
