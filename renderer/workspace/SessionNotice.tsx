import { useContext, useEffect } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import { focusHeading } from '../kit/page/focusHeading';
import { Spinner } from '../kit/Spinner';
import { useTexts } from '../kit/texts/texts';
import styles from './SessionNotice.module.css';
import { SignInNoticeContext } from './signInNotice';

const besideWork = '.topbar, .sidebar, [data-session-notice]';

function goOnIn(work: HTMLElement): void {
  work.focus({ preventScroll: true });
  const isField = work instanceof HTMLTextAreaElement || work instanceof HTMLInputElement;
  // What was marked to be copied before would be written over.
  if (isField && work.selectionEnd !== null) work.setSelectionRange(work.selectionEnd, work.selectionEnd);
}

/** The notice goes with its button, which has the focus then: the person goes on in the work they were in. */
function useReturnToWork(expired: boolean): void {
  useEffect(() => {
    if (!expired) return;
    let work = document.activeElement;
    const follow = ({ target }: FocusEvent) => {
      if (target instanceof Element && !target.closest(besideWork)) work = target;
    };
    document.addEventListener('focusin', follow);
    return () => {
      document.removeEventListener('focusin', follow);
      if (document.activeElement !== document.body) return;
      if (work instanceof HTMLElement && work !== document.body && work.checkVisibility()) goOnIn(work);
      else focusHeading();
    };
  }, [expired]);
}

/** Stands under the top bar while the sign-in has expired, and renews it. */
export function SessionNotice() {
  const t = useTexts();
  const notice = useContext(SignInNoticeContext);
  useReturnToWork(notice !== null);
  if (!notice) return null;
  const { pending, problem, backgroundChecks, signIn } = notice;
  return (
    <div className={styles.notice} role="status" data-session-notice>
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
