/*
 * Offers the switch between the fixed window size and the full screen, and shows a notice when it
 * fails. The current state comes from useAppearance; only the running request and its failure are
 * kept here.
 */
import { useState } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { Notice } from '../kit/Notice';
import { useTexts } from '../kit/texts/texts';
import { useAppearance } from '../kit/look/useAppearance';
import { Choice } from './Choice';
import styles from './WindowSizingControls.module.css';

/** The window has one size; only the whole screen is another. */
const windowSize = { width: 1280, height: 800 };

export function WindowSizingControls() {
  const t = useTexts();
  const { windowSizing, changeWindowSizing } = useAppearance();
  const [busy, setBusy] = useState(false);
  const [failed, setFailed] = useState(false);

  // An earlier failure is cleared before the request, so its notice does not stand while a new
  // attempt runs. A falsy answer counts as failure.
  const toggle = async () => {
    setBusy(true);
    setFailed(false);
    setFailed(!(await changeWindowSizing('toggle-fullscreen')));
    setBusy(false);
  };
  // While windowSizing is unknown the button offers the full screen but is disabled. The notice
  // follows the row as a sibling, outside its control.
  return (
    <>
      <Choice
        icon="panel"
        label={t('settings.appearance.windowSize')}
        hint={t('settings.appearance.windowSizeHint', windowSize)}
      >
        <ActionButton type="button" disabled={!windowSizing || busy} onClick={() => void toggle()}>
          {t(
            windowSizing?.fullscreen
              ? 'settings.appearance.windowLeaveFullscreen'
              : 'settings.appearance.windowFullscreen',
          )}
        </ActionButton>
      </Choice>
      {failed && (
        <Notice tone="error" icon="alert" className={styles.failure}>
          {t('settings.appearance.windowSizeFailed')}
        </Notice>
      )}
    </>
  );
}
