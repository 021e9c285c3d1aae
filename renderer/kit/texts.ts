import i18next from 'i18next';
import { initReactI18next, useTranslation } from 'react-i18next';
import { catalogue, type Language, type Translate } from '../../texts';

const storageKey = 'tovilo_language';

/** The language of the last visit; German when there is none or it cannot be read. */
export function getInitialLanguage(): Language {
  try {
    return localStorage.getItem(storageKey) === 'en' ? 'en' : 'de';
  } catch {
    return 'de';
  }
}

/** Makes the texts ready before anything is drawn. */
export function startTexts(): void {
  const language = getInitialLanguage();
  document.documentElement.lang = language;
  void i18next.use(initReactI18next).init({
    lng: language,
    fallbackLng: 'de',
    initAsync: false,
    interpolation: { escapeValue: false },
    resources: { de: { translation: catalogue('de') }, en: { translation: catalogue('en') } },
  });
}

/** The text lookup of a component; the component draws again when the language changes. */
export function useTexts(): Translate {
  return useTranslation().t as Translate;
}
