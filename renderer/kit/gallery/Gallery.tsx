/*
 * Puts every group of the kit on one page, under a header that switches language, theme and font
 * size. The appearance comes from useAppearance and the language from the text module, so a switch
 * changes the whole page and not just a sample. The only state held here is the filter of the tabs
 * in Buttons.
 */
import { useState } from 'react';
import { fontScales, themes, type FontSize, type ThemeChoice } from '../look/appearance';
import { PageHeader } from '../PageHeader';
import { Segmented } from '../Segmented';
import { appLanguage, changeAppLanguage, currentLocale, useTexts } from '../texts/texts';
import { useAppearance } from '../look/useAppearance';
import { Buttons } from './Buttons';
import { Dialogs } from './Dialogs';
import { Fields } from './Fields';
import './Gallery.css';
import { Marks } from './Marks';
import { Rows } from './Rows';
import { States } from './States';

/**
 * Object.keys returns plain strings; this check narrows them to FontSize without a cast. It is
 * meant for keys of fontScales only, since "in" also accepts inherited names such as "toString".
 */
const isFontSize = (name: string): name is FontSize => name in fontScales;

/** Everything the kit has, on one page. Only builds for developing hold it. */
export function Gallery() {
  const t = useTexts();
  // The options below are built from themes and fontScales. A new entry there appears by itself,
  // but needs a text under settings.appearance, and a new theme gets the moon unless the choice of
  // icons is extended.
  const { theme, fontSize, chooseTheme, chooseFontSize } = useAppearance();
  // Held here and handed to Buttons, which shows the value and reports a change.
  const [filter, setFilter] = useState<'all' | 'new'>('all');
  // The sizes appear in the order in which fontScales lists them.
  const sizes = Object.keys(fontScales).filter(isFontSize);
  return (
    <main className="gallery app-main">
      <PageHeader
        title="Kit"
        period="2.7"
        summary={t('design.signIn.title')}
        actions={
          <>
            <Segmented
              label={t('settings.language')}
              value={appLanguage(currentLocale())}
              options={[
                { value: 'de', label: 'Deutsch' },
                { value: 'en', label: 'English' },
              ]}
              onChange={(language) => void changeAppLanguage(language)}
            />
            <Segmented<ThemeChoice>
              label={t('settings.appearance.theme')}
              value={theme}
              options={themes.map((value) => ({
                value,
                label: t(`settings.appearance.${value}`),
                icon: value === 'system' ? 'contrast' : value === 'light' ? 'sun' : 'moon',
              }))}
              onChange={chooseTheme}
            />
            <Segmented<FontSize>
              label={t('settings.appearance.fontSize')}
              value={fontSize}
              options={sizes.map((value) => ({ value, label: t(`settings.appearance.sizes.${value}`) }))}
              onChange={chooseFontSize}
            />
          </>
        }
      />
      <div className="gallery-columns">
        <Buttons filter={filter} onFilter={setFilter} />
        <Fields />
        <Rows />
        <Marks />
        <States />
        <Dialogs />
      </div>
    </main>
  );
}
