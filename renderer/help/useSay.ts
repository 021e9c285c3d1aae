import type { Language } from '../../texts';
import type { Text } from '../../texts/form';
import { appLanguage, currentLocale, useTexts } from '../kit/texts/texts';

type Say = (text: Text) => string;

const lookups: Readonly<Record<Language, Say>> = { de: ([german]) => german, en: ([, english]) => english };

/** Says the help's long texts, which are no part of the catalogue that every start loads. */
export function useSay(): Say {
  useTexts();
  return lookups[appLanguage(currentLocale())];
}
