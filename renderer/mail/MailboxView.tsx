/*
 * Shows two mailboxes under one page head and lets tabs choose between them. The choice is held by
 * useProvider, which receives the incoming requests and also supplies the setter for the tabs.
 * EcampusMailbox is mounted from the start and OutlookWebView once it is first chosen; from then
 * on a switch only hides one and shows the other. The head belongs to this page, so its empty
 * elements are kept in state and passed down to be filled.
 */
import { useState } from 'react';
import { PageHeader } from '../kit/PageHeader';
import { useWindowTitle } from '../kit/page/useWindowTitle';
import { Tabs } from '../kit/Tabs';
import { useTexts } from '../kit/texts/texts';
import { TopBarContent } from '../kit/TopBarContent';
import type { ComposeRequest } from '../workspace/handovers';
import type { OpenRequests } from '../workspace/openRequests';
import { EcampusMailbox } from './EcampusMailbox';
import styles from './MailboxView.module.css';
import { OutlookWebView } from './outlook/OutlookWebView';
import { useProvider } from './outlook/useProvider';

export interface MailboxViewProps {
  readonly active: boolean;
  /** Someone is to be written to. */
  readonly composeRequest: ComposeRequest | null;
  readonly openRequest: OpenRequests['mail'];
  /** Rises with each wish to see the mails as they are now. */
  readonly refreshRequest: number;
  /** Rises with each wish to see Outlook. */
  readonly openOutlookRequest: number;
}

/** Where the mailbox on screen writes into the page's head; each is null while there is no such place. */
export interface HeadPlaces {
  /**
   * Goes back to null while Outlook is chosen, as does the summary, because the head then has no
   * element for it.
   */
  readonly title: HTMLElement | null;
  readonly summary: HTMLElement | null;
  /**
   * Stays an element even while Outlook is chosen, since its container is hidden and not removed.
   */
  readonly actions: HTMLElement | null;
}

/** The page of all mailboxes: its head with the switch between them, and below it the one that was chosen. */
export function MailboxView({ active, openOutlookRequest, ...requests }: MailboxViewProps) {
  const t = useTexts();
  const [provider, setProvider] = useProvider({ ...requests, openOutlookRequest });
  const inOutlook = provider === 'outlook';
  const [outlookSeen, setOutlookSeen] = useState(false);
  // Set while rendering, so React renders again before it shows anything; the check of outlookSeen
  // keeps this from looping. Nothing sets it back, which keeps the Outlook panel mounted.
  if (inOutlook && !outlookSeen) setOutlookSeen(true);
  // State setters serve as refs here: when an element comes or goes, the page renders again and
  // passes the current one down. A ref object would change without a render.
  const [title, setTitle] = useState<HTMLElement | null>(null);
  const [summary, setSummary] = useState<HTMLElement | null>(null);
  const [actions, setActions] = useState<HTMLElement | null>(null);
  const [outlookActions, setOutlookActions] = useState<HTMLElement | null>(null);
  useWindowTitle(active && inOutlook, [t('outlook.name'), t('nav.mail')]);

  return (
    <main className={`mail-page ${styles.page ?? ''}`} data-provider={provider}>
      {inOutlook && (
        <TopBarContent path={[{ key: 'mail', label: t('nav.mail'), icon: 'inbox' }]} summary={t('outlookWeb.lead')} />
      )}
      <PageHeader
        className={styles.head}
        title={inOutlook ? t('outlook.name') : <span ref={setTitle} />}
        inBar={inOutlook}
        summary={inOutlook ? undefined : <span ref={setSummary} />}
        actions={
          <>
            <Tabs
              className={styles.switch}
              label={t('outlook.providers')}
              value={provider}
              tabs={[
                { value: 'ecampus', label: 'zUdirav', panel: 'mail-ecampus' },
                { value: 'outlook', label: t('outlook.name'), panel: 'mail-outlook' },
              ]}
              onChange={setProvider}
            />
            <div ref={setOutlookActions} className={styles.actions} hidden={!inOutlook} />
            <div ref={setActions} className={styles.actions} hidden={inOutlook} />
          </>
        }
      />
      {outlookSeen && (
        <div id="mail-outlook" role="tabpanel" aria-label={t('outlook.name')} hidden={!inOutlook}>
          <OutlookWebView active={active && inOutlook} actionsPlace={outlookActions} />
        </div>
      )}
      <EcampusMailbox
        {...requests}
        active={active && !inOutlook}
        shown={!inOutlook}
        head={{ title, summary, actions }}
      />
    </main>
  );
}
