/*
 * Greets the user, with one more line for an existing user, and lets the language be chosen before
 * the setup goes on.
 */
import { Icon } from '../../kit/Icon';
import { changeAppLanguage, useTexts } from '../../kit/texts/texts';
import { LanguageChoice } from '../../workspace/LanguageChoice';
import type { Setup } from '../Setup';
import type { SetupState } from '../setupState';
import styles from './Steps.module.css';

interface StepProps {
  readonly setup: Setup;
  readonly state: SetupState;
}

/** What the setup is for, in the language that one wants. */
export function WelcomeStep({ setup, state }: StepProps) {
  const t = useTexts();
  const choose = async (language: 'de' | 'en') => {
    // The choice is kept first, and the texts change only when `keep` reports success. In the
    // other order, a failed save would leave the window in a language that was not kept.
    if (await setup.keep({ language })) await changeAppLanguage(language);
  };
  return (
    <>
      <div className={styles.greeting}>
        <Icon name="calendar" size={28} />
        <strong>{t('firstRun.welcomeCourse')}</strong>
        <p>{t('firstRun.welcomePrivacy')}</p>
        {state.existingUser && <p>{t('firstRun.existingUser')}</p>}
      </div>
      <div className={styles.field}>
        <strong>{t('firstRun.language')}</strong>
        <LanguageChoice onChange={(language) => void choose(language)} />
      </div>
    </>
  );
}
