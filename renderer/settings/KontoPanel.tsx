/*
 * Gathers the rows for the account: first-run setup, display name, schedule and tour. None of them
 * receives props; the schedule comes from the profile hook, and the setup row reaches the rest of
 * the app through a window event. The hint of the schedule row is worked out apart from its
 * markup.
 */
import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import { appLanguage, currentLocale, useTexts } from '../kit/texts/texts';
import { planDate } from '../workspace/plan/events';
import { scheduleModules } from '../workspace/plan/modules';
import { useProfile, type Profile } from '../workspace/useProfile';
import type { Translate } from '../../texts';
import { DisplayNameForm } from './DisplayNameForm';
import { Rows } from './Rows';
import { SettingsRow } from './SettingsRow';
import { TourRow } from './TourRow';

/** Who the trainee is to others, and where the app gets their plan. */
export const KontoPanel = () => (
  <Rows>
    <SetupRow />
    <DisplayNameForm />
    <ScheduleItem />
    <TourRow />
  </Rows>
);

/**
 * The event name is the whole contract with whoever opens the setup. The event carries no data and
 * nothing comes back, so a renamed string would leave the button without effect.
 */
function SetupRow() {
  const t = useTexts();
  return (
    <SettingsRow icon="graduationCap" label={t('firstRun.settingsTitle')} hint={t('firstRun.settingsHint')}>
      <ActionButton type="button" onClick={() => window.dispatchEvent(new Event('tovilo:open-first-run'))}>
        {t('firstRun.start')}
      </ActionButton>
    </SettingsRow>
  );
}

/**
 * Without a schedule, the hint depends on whether an earlier plan is hidden. With one, it gives
 * the number of modules, and adds the date of issue, in the app's language, only if the plan has
 * one.
 */
function planHint({ schedule, earlierPlanHidden }: Pick<Profile, 'schedule' | 'earlierPlanHidden'>, t: Translate) {
  if (!schedule) return t(earlierPlanHidden ? 'settings.scheduleHintEarlier' : 'settings.scheduleHintNone');
  const count = scheduleModules(schedule).length;
  if (schedule.issued === undefined) return t('settings.scheduleHintUndated', { count });
  return t('settings.scheduleHint', { count, issued: planDate(schedule.issued, appLanguage(currentLocale())) });
}

function ScheduleItem() {
  const t = useTexts();
  const profile = useProfile();
  // Only undefined disables the import. A null schedule would leave it open, although planHint
  // treats both alike.
  return (
    <SettingsRow icon="calendar" label={t('settings.schedule')} hint={planHint(profile, t)}>
      <ActionButton type="button" disabled={profile.schedule === undefined} onClick={profile.importSchedule}>
        <Icon name="calendar" />
        {t('settings.import')}
      </ActionButton>
    </SettingsRow>
  );
}
