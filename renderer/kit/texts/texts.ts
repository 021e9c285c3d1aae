import i18next from 'i18next';
import { useSyncExternalStore } from 'react';
import { catalogue, type Language, type Translate } from '../../../texts';
import { getInitialLanguage, languageKey } from './initialLanguage';

/** Makes the texts ready before anything is drawn. */
export function startTexts(): void {
  const language = getInitialLanguage();
  document.documentElement.lang = language;
  loadTexts(language);
}

export function loadTexts(language: Language): void {
  void i18next.init({
    lng: language,
    fallbackLng: 'de',
    initAsync: false,
    interpolation: { escapeValue: false },
    resources: { de: { translation: catalogue('de') }, en: { translation: catalogue('en') } },
  });
}

/** Switches the window to a language and remembers it. */
export async function changeAppLanguage(language: Language): Promise<void> {
  await i18next.changeLanguage(language);
  try {
    localStorage.setItem(languageKey, language);
  } catch {
    // It then holds for this visit only.
  }
  document.documentElement.lang = language;
}

/** The text lookup outside components. */
export const translate: Translate = (key, values) => i18next.t(key, { ...values });

// One lookup a language, so that what is remembered by it is made anew when the language changes.
const lookups: Readonly<Record<Language, Translate>> = {
  de: (key, values) => translate(key, values),
  en: (key, values) => translate(key, values),
};

const currentLookup = (): Translate => lookups[appLanguage(i18next.language)];

function onLanguageChanged(listener: () => void): () => void {
  i18next.on('languageChanged', listener);
  return () => i18next.off('languageChanged', listener);
}

/** The text lookup of a component; the component draws again when the language changes. */
export const useTexts = (): Translate => useSyncExternalStore(onLanguageChanged, currentLookup, currentLookup);

/** Which of the app's languages a locale means. */
export const appLanguage = (locale: string | undefined): Language => (locale?.startsWith('en') ? 'en' : 'de');

export type IntlLocale = 'de-DE' | 'en-US';

/** The locale that dates and numbers are written in. */
export const intlLocale = (locale: string | undefined): IntlLocale =>
  appLanguage(locale) === 'en' ? 'en-US' : 'de-DE';

export const currentLocale = (): IntlLocale => intlLocale(i18next.language);
