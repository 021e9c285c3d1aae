/*
 * Lays out the choices for theme, font size, window size and Today, and ends with a preview. Theme
 * and font size are read from useAppearance and changed through it, with no draft and no save
 * button in between. The window, Today and preview parts take no props from here and fetch what
 * they need themselves.
 */
import { fontScales, themes, type FontSize, type ThemeChoice } from '../kit/look/appearance';
import type { IconName } from '../kit/icons';
import { Segmented } from '../kit/Segmented';
import { useTexts } from '../kit/texts/texts';
import { useAppearance } from '../kit/look/useAppearance';
import { AppearancePreview } from './AppearancePreview';
import { Choice } from './Choice';
import { Rows } from './Rows';
import { TodayPreferencesRow } from './TodayPreferencesRow';
import { WindowSizingControls } from './WindowSizingControls';

/**
 * The Record type demands an entry for each ThemeChoice, so a new theme does not compile until it
 * has an icon.
 */
const themeIcons: Readonly<Record<ThemeChoice, IconName>> = { system: 'contrast', light: 'sun', dark: 'moon' };
/**
 * Object.keys is typed as string[], hence the assertion. The order of the keys in fontScales is
 * also the order of the options on screen.
 */
const fontSizes = Object.keys(fontScales) as readonly FontSize[];

/** How the window looks; every choice holds at once. */
export function DarstellungPanel() {
  const t = useTexts();
  const { theme, chooseTheme, fontSize, chooseFontSize } = useAppearance();
  return (
    <Rows lead={t('settings.darstellungLead')}>
      <Choice icon="contrast" label={t('settings.appearance.theme')} hint={t('settings.appearance.themeHint')}>
        <Segmented
          label={t('settings.appearance.theme')}
          value={theme}
          options={themes.map((value) => ({
            value,
            label: t(`settings.appearance.${value}`),
            icon: themeIcons[value],
          }))}
          onChange={chooseTheme}
        />
      </Choice>
      <Choice icon="zoomIn" label={t('settings.appearance.fontSize')} hint={t('settings.appearance.fontSizeHint')}>
        <Segmented
          label={t('settings.appearance.fontSize')}
          value={fontSize}
          options={fontSizes.map((value) => ({ value, label: t(`settings.appearance.sizes.${value}`) }))}
          onChange={chooseFontSize}
        />
      </Choice>
      <WindowSizingControls />
      <TodayPreferencesRow />
      <Choice icon="eye" label={t('settings.appearance.preview')} hint={t('settings.appearance.previewHint')}>
        <AppearancePreview />
      </Choice>
    </Rows>
  );
}
