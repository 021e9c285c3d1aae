/*
 * Shows a notice in place of the chat, either because consent is wanted or because the chat
 * failed. Both cases give their icon, title, text and buttons to the one `ChatNotice`, which adds
 * the line about a kept draft. No state is held here: a press goes out through `onRecheck`,
 * `onRetry` or `window.api`.
 */
import type { ReactNode } from 'react';
import { ActionButton } from '../kit/ActionButton';
import { classWords } from '../kit/classWords';
import { zuzChatErrorText } from '../kit/texts/errorText';
import { Icon } from '../kit/Icon';
import type { IconName } from '../kit/icons';
import { useTexts } from '../kit/texts/texts';
import styles from './ChatGptView.module.css';
import { waitsForSignIn, type ChatFailure } from './model/conversation';

interface NoticeProps {
  readonly icon: IconName;
  readonly title: string;
  /**
   * Sets the look and also `role="alert"`, by which screen readers announce the notice at once.
   * Left out, it counts as false.
   */
  readonly failed?: boolean;
  /** A question was written; it must not seem lost. */
  readonly draftKept: boolean;
  /**
   * A falsy value leaves the whole row out, so `ChatProblem` can pass plain `false`.
   */
  readonly actions?: ReactNode;
  readonly children: ReactNode;
}

/** Stands in the chat's place while it cannot be used. */
function ChatNotice({ icon, title, failed = false, draftKept, actions, children }: NoticeProps) {
  const t = useTexts();
  return (
    <section className={classWords(styles.notice, failed && styles.failed)} role={failed ? 'alert' : undefined}>
      <Icon name={icon} size={28} />
      <h1 tabIndex={-1}>{title}</h1>
      {children}
      {draftKept && <p>{t('chatgpt.draftKept')}</p>}
      {actions && <div className={styles.actions}>{actions}</div>}
    </section>
  );
}

/**
 * Shared by both notices. The result is not waited for, and coming back from the page checks
 * nothing here; that takes a press on recheck or retry.
 */
const openInEcampus = () => void window.api.openZuzChatInEcampus();

interface ChatConsentProps {
  readonly draftKept: boolean;
  readonly onRecheck: () => void;
}

/** The terms are decided on the platform's own page, never here. */
export function ChatConsent({ draftKept, onRecheck }: ChatConsentProps) {
  const t = useTexts();
  return (
    <ChatNotice
      icon="shield"
      title={t('chatgpt.consentTitle')}
      draftKept={draftKept}
      actions={
        <>
          <ActionButton type="button" className="btn-primary" onClick={openInEcampus}>
            <Icon name="externalLink" />
            {t('common.openInEcampus')}
          </ActionButton>
          <ActionButton type="button" onClick={onRecheck}>
            {t('chatgpt.recheck')}
          </ActionButton>
        </>
      }
    >
      <p>{t('chatgpt.consentText')}</p>
      <p className={styles.quiet}>{t('chatgpt.consentHow')}</p>
    </ChatNotice>
  );
}

interface ChatProblemProps {
  readonly failure: ChatFailure;
  readonly draftKept: boolean;
  readonly onRetry: () => void;
}

export function ChatProblem({ failure, draftKept, onRetry }: ChatProblemProps) {
  const t = useTexts();
  // A missing sign-in is not shown as a failure: it gets the lock, the plain chat title, no alert
  // role and no buttons. The text made from `failure` appears in both cases.
  const waits = waitsForSignIn(failure);
  return (
    <ChatNotice
      icon={waits ? 'lock' : 'alert'}
      title={t(waits ? 'nav.chatgpt' : 'chatgpt.unavailableTitle')}
      failed={!waits}
      draftKept={draftKept}
      actions={
        !waits && (
          <>
            <ActionButton type="button" onClick={onRetry}>
              {t('common.retry')}
            </ActionButton>
            <ActionButton type="button" className="ghost" onClick={openInEcampus}>
              <Icon name="externalLink" />
              {t('common.openInEcampus')}
            </ActionButton>
          </>
        )
      }
    >
      <p>{zuzChatErrorText(failure)}</p>
    </ChatNotice>
  );
}
