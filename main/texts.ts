import { createInstance } from 'i18next';
import { catalogue, type Language, type Translate } from '../texts';

/** The main process's texts: German at every start, then the window's language. */
export class MainTexts {
  readonly #runtime = createInstance({
    lng: 'de',
    fallbackLng: 'de',
    initAsync: false,
    interpolation: { escapeValue: false },
    resources: { de: { translation: catalogue('de') }, en: { translation: catalogue('en') } },
  });
  readonly #listeners = new Set<(language: Language) => void>();

  constructor() {
    void this.#runtime.init();
  }

  readonly t: Translate = (key, values) => this.#runtime.t(key, values ?? {});

  get language(): Language {
    return this.#runtime.language === 'en' ? 'en' : 'de';
  }

  setLanguage(language: Language): void {
    if (language === this.language) return;
    void this.#runtime.changeLanguage(language);
    for (const listener of this.#listeners) listener(language);
  }

  onLanguageChanged(listener: (language: Language) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }
}
