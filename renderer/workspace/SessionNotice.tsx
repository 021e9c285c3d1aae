import { useContext } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import { Spinner } from '../kit/Spinner';
import { useTexts } from '../kit/texts';
import styles from './SessionNotice.module.css';
import { SignInNoticeContext } from './signInNotice';

/** Stands under the top bar while the sign-in has expired, and renews it. */
export function SessionNotice() {
  const t = useTexts();
  const notice = useContext(SignInNoticeContext);
  if (!notice) return null;
  const { pending, problem, backgroundChecks, signIn } = notice;
  return (
    <div className={styles.notice} role="status">
      <Icon name="lock" />
      <div>
        <strong>{t('session.expiredTitle')}</strong>
        <p>{t(backgroundChecks ? 'session.expiredText' : 'session.expiredTextPortable')}</p>
        {problem !== null && (
          <p className={styles.problem} role="alert">
            {problem}
          </p>
        )}
      </div>
      <ActionButton type="button" className="btn-primary" disabled={pending} onClick={signIn}>
        {pending && <Spinner />}
        {t(pending ? 'session.signingIn' : 'session.signInAgain')}
      </ActionButton>
    </div>
  );
}
