/*
 * Picks what the entry area shows from the version policy decision: a waiting screen while the
 * version is being checked, a blocking screen when an update is required, or the children once the
 * version is allowed. The blocking screen can look for an update itself, but the answer changes
 * only its notice and its button. Nothing in here opens the gate: that takes a new decision from
 * the parent.
 */
import { useState, type ReactNode } from 'react';
import type { VersionPolicyDecision } from '../../../bridge';
import { ActionButton } from '../../kit/ActionButton';
import { BrandMark } from '../../kit/BrandMark';
import { BusyIcon } from '../../kit/BusyIcon';
import { classWords } from '../../kit/classWords';
import { Notice } from '../../kit/Notice';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { downloadPage, openInBrowser } from '../../kit/addresses';
import { EntryFrame } from '../EntryFrame';
import styles from './VersionGate.module.css';

interface VersionGateProps {
  readonly decision: VersionPolicyDecision;
  readonly children: ReactNode;
}

/** Lets only a supported version of the app sign in. */
export function VersionGate({ decision, children }: VersionGateProps) {
  // The children are mounted only under 'allowed'. Should the decision change to another status
  // later, they unmount and lose whatever state they hold.
  switch (decision.status) {
    case 'checking':
      return <CheckingScreen />;
    case 'update-required':
      return <BlockedScreen minimumVersion={decision.minimumVersion} />;
    case 'allowed':
      return children;
  }
}

const GateCard = ({
  className,
  children,
}: {
  readonly className?: string | undefined;
  readonly children: ReactNode;
}) => (
  <EntryFrame brand={<BrandMark size={48} />}>
    <h1 className={className}>Tovilo</h1>
    {children}
  </EntryFrame>
);

function CheckingScreen() {
  const t = useTexts();
  return (
    <GateCard className={styles.late}>
      <p className={classWords(styles.checking, styles.late)} role="status">
        <Spinner />
        {t('versionGate.checking')}
      </p>
    </GateCard>
  );
}

/**
 * 'idle' stands before the first look and again once an update was found, 'checking' lasts from
 * the press to the answer, 'unavailable' means a successful look without an update, and 'failed'
 * covers a failed or disabled look.
 */
type Look = 'idle' | 'checking' | 'unavailable' | 'failed';

function BlockedScreen({ minimumVersion }: { readonly minimumVersion: string }) {
  const t = useTexts();
  const [look, setLook] = useState<Look>('idle');

  const lookAgain = async () => {
    // Set before the request goes out, so the button is disabled for as long as the answer takes
    // and a notice from the last look disappears.
    setLook('checking');
    const answer = await window.api.checkForUpdates();
    // A disabled check answers with ok, yet it counts as failed here: only the 'failed' notice
    // offers the download page, which leads on without the check.
    if (!answer.ok || answer.data.status === 'disabled') setLook('failed');
    // An update that was found downloads now, and the update screen takes over.
    else setLook(answer.data.status === 'available' ? 'idle' : 'unavailable');
  };

  const labels = { idle: 'settings.checkForUpdates', checking: 'settings.checkingUpdates' } as const;
  // The first look and the running one have texts of their own. After 'unavailable' or 'failed'
  // the button asks to check again, so idle, checking, unavailable goes through three labels.
  const label = look === 'idle' || look === 'checking' ? labels[look] : 'versionGate.checkAgain';
  return (
    <GateCard>
      <p className={styles.title}>{t('versionGate.title')}</p>
      <p className={styles.lead}>{t('versionGate.body')}</p>
      <p>{t('versionGate.instruction')}</p>
      <p className={styles.hint}>{t('versionGate.minimumVersion', { version: minimumVersion })}</p>
      {look === 'unavailable' && (
        <Notice tone="warning" icon="info" className={styles.notice}>
          {t('versionGate.notYetAvailable')}
        </Notice>
      )}
      {look === 'failed' && (
        <Notice
          tone="error"
          icon="alert"
          className={styles.notice}
          action={
            <ActionButton type="button" onClick={() => openInBrowser(downloadPage)}>
              {t('update.downloadPage')}
            </ActionButton>
          }
        >
          {t('update.checkFailed')}
        </Notice>
      )}
      <ActionButton
        type="button"
        className={`btn-primary btn-lg ${styles.button}`}
        disabled={look === 'checking'}
        onClick={() => void lookAgain()}
      >
        <BusyIcon busy={look === 'checking'} icon="download" />
        {t(label)}
      </ActionButton>
    </GateCard>
  );
}
