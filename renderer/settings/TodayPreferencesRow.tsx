/*
 * Sums up the Today preferences in one line and opens the dialog that changes them. Preferences,
 * failure and reload come from one hook, whose whole result is also handed to the dialog, so row
 * and dialog work on the same data.
 */
import { useState } from 'react';
import type { NamedDailyPreferences } from '../../bridge/today';
import type { Translate } from '../../texts';
import { ActionButton } from '../kit/ActionButton';
import { useTexts } from '../kit/texts/texts';
import { DailySettingsDialog } from '../workspace/DailySettingsDialog';
import { useDailyPreferences } from '../workspace/useDailyPreferences';
import { SettingsRow } from './SettingsRow';

/**
 * Weather without a city reads as no weather, and a city without a name is shown by its raw value.
 * Motion is mentioned only when reduced, so the line has two parts or three, joined by dots.
 */
function summary({ weather, city, cityName, digest, motion }: NamedDailyPreferences, t: Translate): string {
  const parts = [
    weather && city !== null ? t('settings.todayWeather', { city: cityName ?? city }) : t('settings.todayNoWeather'),
    t(digest ? 'settings.todayGrouped' : 'settings.todayNotGrouped'),
    ...(motion === 'reduced' ? [t('settings.todayMotionReduced')] : []),
  ];
  return parts.join(' · ');
}

/** How Today is set up, and the way to change it. */
export function TodayPreferencesRow() {
  const t = useTexts();
  const settings = useDailyPreferences();
  const [open, setOpen] = useState(false);
  const { preferences, failed, reload } = settings;
  // Used only while there are no preferences. Once they are loaded, the summary and the customise
  // button stay even if failed is set; retrying is offered only when nothing could be shown.
  const unknown = t(failed ? 'daily.settingsUnavailable' : 'settings.todayLoading');
  return (
    <SettingsRow icon="today" label={t('daily.settings')} hint={preferences ? summary(preferences, t) : unknown}>
      {failed && !preferences ? (
        <ActionButton type="button" onClick={reload}>
          {t('daily.retry')}
        </ActionButton>
      ) : (
        <ActionButton type="button" disabled={!preferences} onClick={() => setOpen(true)}>
          {t('settings.todayCustomize')}
        </ActionButton>
      )}
      <DailySettingsDialog open={open} settings={settings} onClose={() => setOpen(false)} />
    </SettingsRow>
  );
}
