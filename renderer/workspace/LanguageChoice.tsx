import type { Language } from '../../texts';
import { Segmented } from '../kit/Segmented';
import { appLanguage, currentLocale, useTexts } from '../kit/texts/texts';

interface LanguageChoiceProps {
  readonly onChange: (language: Language) => void;
}

/** The window's language, and the other one. */
export function LanguageChoice({ onChange }: LanguageChoiceProps) {
  const t = useTexts();
  return (
    <Segmented
      label={t('settings.language')}
      value={appLanguage(currentLocale())}
      options={[
        { value: 'de', label: t('settings.languageDe') },
        { value: 'en', label: t('settings.languageEn') },
      ]}
      onChange={onChange}
    />
  );
}
