import { ActionButton } from '../kit/ActionButton';
import { useTexts } from '../kit/texts/texts';
import { SettingsRow } from './SettingsRow';

/** A tour points at the window, and nothing may lie over it. */
function startTour(): void {
  for (const dialog of document.querySelectorAll<HTMLDialogElement>('dialog[open]')) dialog.close();
  window.dispatchEvent(new Event('tovilo:start-app-tour'));
}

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
