/*
 * Renders one row whose button calls startTour. It needs no props, so any category can place it as
 * it is.
 */
import { ActionButton } from '../kit/ActionButton';
import { useTexts } from '../kit/texts/texts';
import { startTour } from '../workspace/startTour';
import { SettingsRow } from './SettingsRow';

export function TourRow() {
  const t = useTexts();
  return (
    <SettingsRow icon="help" label={t('firstRun.helpTitle')} hint={t('firstRun.helpHint')}>
      <ActionButton type="button" onClick={startTour}>
        {t('firstRun.tour')}
      </ActionButton>
    </SettingsRow>
  );
}
