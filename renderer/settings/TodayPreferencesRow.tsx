import type { NamedDailyPreferences } from '../../bridge/today';
import type { Translate } from '../../texts';
import { ActionButton } from '../kit/ActionButton';
import { useTexts } from '../kit/texts';
import { SettingsRow } from './SettingsRow';

interface TodayPreferencesRowProps {
  /** Null until they are known. */
  readonly preferences: NamedDailyPreferences | null;
  readonly failed: boolean;
  readonly onCustomize: () => void;
}

function summary({ weather, city, cityName, digest, motion }: NamedDailyPreferences, t: Translate): string {
  const parts = [
    weather && city !== null ? t('settings.todayWeather', { city: cityName ?? city }) : t('settings.todayNoWeather'),
    t(digest ? 'settings.todayGrouped' : 'settings.todayNotGrouped'),
    ...(motion === 'reduced' ? [t('settings.todayMotionReduced')] : []),
  ];
  return parts.join(' · ');
}

/** How Today is set, and the way to change it. It joins the appearance with Today's own dialog. */
export function TodayPreferencesRow({ preferences, failed, onCustomize }: TodayPreferencesRowProps) {
  const t = useTexts();
  const unknown = t(failed ? 'daily.settingsUnavailable' : 'settings.todayLoading');
  return (
    <SettingsRow icon="today" label={t('daily.settings')} hint={preferences ? summary(preferences, t) : unknown}>
      <ActionButton type="button" disabled={!preferences} onClick={onCustomize}>
        {t('settings.todayCustomize')}
      </ActionButton>
    </SettingsRow>
  );
}
