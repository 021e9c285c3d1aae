import type { Language } from '../../../texts';

export const languageKey = 'tovilo_language';

/** The language of the last visit; German when there is none or it cannot be read. */
export function getInitialLanguage(): Language {
  try {
    return localStorage.getItem(languageKey) === 'en' ? 'en' : 'de';
  } catch {
    return 'de';
  }
}
