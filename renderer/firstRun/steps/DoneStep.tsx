/*
 * Says that the setup is finished and offers a tour of the app, while the footer of the dialog
 * holds the button that merely closes.
 */
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { startTour } from '../../workspace/startTour';
import type { Setup } from '../Setup';
import { SetupAction } from '../SetupAction';
import styles from './Steps.module.css';

/** The app is set up, and can show itself. */
export function DoneStep({ setup }: { readonly setup: Setup }) {
  const t = useTexts();
  const showAround = () => {
    // Closes first, so that the tour does not start beneath a modal dialog.
    setup.close();
    startTour();
  };
  return (
    <div className={styles.greeting}>
      <Icon name="checkCircle" size={28} />
      <strong>{t('firstRun.ready')}</strong>
      <p>{t('firstRun.doneHint')}</p>
      <SetupAction label={t('firstRun.tour')} busy={false} action={showAround} />
    </div>
  );
}
