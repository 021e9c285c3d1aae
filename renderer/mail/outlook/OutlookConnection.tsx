/*
 * Shows how the Outlook mailbox is connected and offers the steps that fit. The state and account
 * from useOutlook decide the status line and the buttons, while the presses call the store, whose
 * promises are not awaited here: the outcome shows once useOutlook gives a new state. The only
 * state kept here is whether the question before disconnecting is open.
 */
import { useId, useState } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { microsoftAccountPage, openInBrowser } from '../../kit/addresses';
import { ConfirmDialog } from '../../kit/ConfirmDialog';
import { Icon } from '../../kit/Icon';
import { RowList } from '../../kit/RowList';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { SettingsRow } from '../../settings/SettingsRow';
import { useOutlook, useOutlookStore } from '../../workspace/outlookStore';
import styles from './OutlookConnection.module.css';
import { OutlookSignature } from './OutlookSignature';

/**
 * In the settings the heading is left out, and a row that opens the Microsoft account page is
 * added.
 */
interface OutlookConnectionProps {
  /** The page around it names it already. */
  readonly inSettings?: boolean;
}

/** Connects the Outlook mailbox, and parts with it. */
export function OutlookConnection({ inSettings = false }: OutlookConnectionProps) {
  const t = useTexts();
  const heading = useId();
  const store = useOutlookStore();
  const { state, account, refusedOther } = useOutlook();
  const [disconnecting, setDisconnecting] = useState(false);
  const connecting = state === 'connecting';
  // In these two states the connect button is disabled, and its title gives the state's text as
  // the reason.
  const canConnect = state !== 'unconfigured' && state !== 'storage-unavailable';
  // A refused other account adds a second sentence to the state's own, naming the address that is
  // connected here, or an empty one without an account.
  const status = [
    t(`outlook.state.${state}`),
    ...(refusedOther ? [t('outlook.refusedOther', { address: account?.address ?? '' })] : []),
  ].join(' ');

  // The order of the cases matters: while connecting, cancelling is the one action, even if an
  // account is already known. With an account there is disconnecting, joined by reconnecting
  // unless the state is connected; without one, only connecting. A press by keyboard has detail 0
  // and so passes the test for double clicks.
  const actions = connecting ? (
    <ActionButton
      type="button"
      // The second press of a double click was meant for the button that connects.
      onClick={({ detail }) => detail < 2 && void store.giveUpOutlook()}
    >
      {t('common.cancel')}
    </ActionButton>
  ) : account ? (
    <>
      <ActionButton type="button" onClick={() => setDisconnecting(true)}>
        {t('outlook.disconnect')}
      </ActionButton>
      {state !== 'connected' && (
        <ActionButton type="button" className="btn-primary" onClick={() => void store.connectOutlook()}>
          {t('outlook.reconnect')}
        </ActionButton>
      )}
    </>
  ) : (
    <ActionButton
      type="button"
      className="btn-primary"
      disabled={!canConnect}
      title={canConnect ? undefined : t(`outlook.state.${state}`)}
      onClick={() => void store.connectOutlook()}
    >
      {t('outlook.connect')}
    </ActionButton>
  );

  // The signature is keyed by the account's id, so another account mounts it afresh and nothing
  // held in it carries over.
  return (
    <section className={styles.connection} aria-label={t('outlook.connection')}>
      {!inSettings && <h2 id={heading}>{t('outlook.connection')}</h2>}
      <p className={styles.lead}>{t('outlook.optional')}</p>
      <RowList>
        <SettingsRow
          icon={connecting ? <Spinner /> : 'mail'}
          label={account?.address ?? t('outlook.name')}
          hint={status}
          live
        >
          {actions}
        </SettingsRow>
        {account && <OutlookSignature key={account.id} />}
        {inSettings && (
          <SettingsRow icon="user" label={t('outlook.microsoftAccount')}>
            <ActionButton type="button" onClick={() => openInBrowser(microsoftAccountPage)}>
              <Icon name="externalLink" />
              {t('outlook.openMicrosoftAccount')}
            </ActionButton>
          </SettingsRow>
        )}
      </RowList>
      {state === 'unconfigured' && <p className={styles.note}>{t('outlook.configuration')}</p>}
      <ConfirmDialog
        open={disconnecting}
        icon="mail"
        title={t('outlook.disconnect')}
        confirmLabel={t('outlook.disconnect')}
        onCancel={() => setDisconnecting(false)}
        onConfirm={() => {
          // The dialog closes at once and does not wait for the disconnecting, so it cannot be
          // confirmed a second time meanwhile.
          setDisconnecting(false);
          void store.disconnectOutlook();
        }}
      >
        {t('outlook.disconnectWarning')}
      </ConfirmDialog>
    </section>
  );
}
