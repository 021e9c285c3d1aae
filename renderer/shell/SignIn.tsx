import { useId, useState } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { makerSite, makerSiteName, openInBrowser } from '../kit/addresses';
import { DesignBrand } from '../kit/DesignBrand';
import { Icon } from '../kit/Icon';
import { Notice } from '../kit/Notice';
import { Spinner } from '../kit/Spinner';
import { useTexts } from '../kit/texts/texts';
import { EntryFrame } from './EntryFrame';
import styles from './SignIn.module.css';
import { signInProblem } from './signInProblem';

interface SignInProps {
  /** False in the portable app. */
  readonly backgroundChecks: boolean;
  /** Someone was led here, rather than starting here. */
  readonly focused: boolean;
  readonly onSignedIn: () => void;
}

/** Where everyone starts: one button that leads to the platform's own sign-in. */
export function SignIn({ backgroundChecks, focused, onSignedIn }: SignInProps) {
  const t = useTexts();
  const [waiting, setWaiting] = useState(false);
  const [problem, setProblem] = useState<string | null>(null);
  const problemId = useId();

  const signIn = async () => {
    setWaiting(true);
    setProblem(null);
    // The workspace's code comes while the platform answers.
    void import('./SignedIn');
    const answer = await window.api.login();
    setWaiting(false);
    if (answer.ok) onSignedIn();
    else setProblem(signInProblem(answer));
  };

  return (
    <EntryFrame
      brand={<DesignBrand size="lg" revealOnHover keptAtFirst />}
      footer={
        <ActionButton
          type="button"
          className="ghost btn-sm"
          title={t('common.openWebsite')}
          onClick={() => openInBrowser(makerSite)}
        >
          {`${t('common.madeBy')} ${makerSiteName}`}
        </ActionButton>
      }
    >
      <h1>{t('design.signIn.title')}</h1>
      <p className={styles.subtitle}>{t('signIn.subtitle')}</p>
      <p className={styles.lead}>{t(backgroundChecks ? 'signIn.lead' : 'signIn.leadPortable')}</p>
      {problem !== null && (
        <Notice tone="error" icon="alert" className={styles.problem}>
          <span id={problemId}>{problem}</span>
        </Notice>
      )}
      <ActionButton
        type="button"
        id="sign-in"
        // The alert comes while the platform's window closes, and nobody hears it; the button is read out right after.
        aria-describedby={problem === null ? undefined : problemId}
        autoFocus={focused}
        className={`btn-primary btn-lg ${styles.button}`}
        disabled={waiting}
        onClick={() => void signIn()}
      >
        {waiting && <Spinner />}
        {t(waiting ? 'signIn.waiting' : 'signIn.button')}
        {!waiting && <Icon name="arrow" size={18} />}
      </ActionButton>
      <p className={styles.hint}>
        <Icon name="lock" />
        {t('signIn.hint')}
      </p>
    </EntryFrame>
  );
}
