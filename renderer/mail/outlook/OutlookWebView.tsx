/*
 * Shows Outlook on the web inside the app and, where the mail access is configured, a switch to
 * the mailbox built from the messages themselves. The site opens by itself the first time its tab
 * is on screen with a network; after that, commands reload it, clear its session or open it
 * outside. Failures from opening, from commands and from the site's own state come together in one
 * issue, which decides the status text and whether the site is placed at all. The buttons are
 * drawn through a portal into a place the parent provides.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { createPortal } from 'react-dom';
import type { EmbeddedCommand, EmbeddedSiteState } from '../../../bridge/sites';
import { ActionButton } from '../../kit/ActionButton';
import { ConfirmDialog } from '../../kit/ConfirmDialog';
import { Icon } from '../../kit/Icon';
import { IconButton } from '../../kit/IconButton';
import { Notice } from '../../kit/Notice';
import { Segmented } from '../../kit/Segmented';
import { Said } from '../../kit/Said';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { SiteStage } from '../../sites/SiteStage';
import { useEmbeddedState } from '../../sites/useEmbeddedState';
import { useOutlook } from '../../workspace/outlookStore';
import { OutlookView } from './OutlookView';
import styles from './OutlookWebView.module.css';
import { useOnline } from './useOnline';

interface OutlookWebViewProps {
  /** The tab is on screen. */
  readonly active: boolean;
  /** Where its buttons stand, once that is there. */
  readonly actionsPlace: HTMLElement | null;
}

/** Microsoft has pages of their own for signing in. */
const isSignInPage = (host: string | null): boolean => /^(?:login|account)\./.test(host ?? '');

/**
 * The order matters: a closed site is 'start' whatever else it says, and a loading one is not
 * judged by its host yet. An open, loaded site at login.outlook.test gives 'authentication', one
 * at outlook.test gives 'page', and so does a missing host.
 */
function statusOf({ open, loading, host }: EmbeddedSiteState): 'start' | 'loading' | 'authentication' | 'page' {
  if (!open) return 'start';
  if (loading) return 'loading';
  return isSignInPage(host) ? 'authentication' : 'page';
}

/**
 * Outlook on the web, which the app shows and reads nothing in; where there is a way to the mails themselves, also the
 * mailbox made of them.
 */
export function OutlookWebView({ active, actionsPlace }: OutlookWebViewProps) {
  const t = useTexts();
  const online = useOnline();
  // The state is null until it is first known; refresh reads it again after a command.
  const [state, refresh] = useEmbeddedState('outlook');
  // Set by the first automatic opening and not reset, so a failed one is not repeated in a loop;
  // from then on the user retries.
  const [asked, setAsked] = useState(false);
  // Kept beside the site's own failed flag, because a site that could not be opened may have
  // nothing to report.
  const [openFailed, setOpenFailed] = useState(false);
  const [running, setRunning] = useState(false);
  const [failedCommand, setFailedCommand] = useState<EmbeddedCommand | null>(null);
  const [clearing, setClearing] = useState(false);
  const [access, setAccess] = useState<'web' | 'graph'>('web');
  // Stays true once set, so the mailbox is built only when first chosen and afterwards is hidden,
  // not unmounted, keeping its state.
  const [graphSeen, setGraphSeen] = useState(false);
  const isConfigured = useOutlook().state !== 'unconfigured';
  // If the configuration goes away while the mailbox is chosen, this falls back to the web page.
  const inGraph = isConfigured && access === 'graph';
  const inWeb = active && !inGraph;

  // Compares with false, since an unknown state is no reason to open the site.
  const opensItself = inWeb && online && state?.open === false && !asked;
  // As an effect event it sees the latest refresh without being a dependency, so the effect below
  // runs only when opensItself changes.
  const openByItself = useEffectEvent(async () => {
    setAsked(true);
    const answer = await window.api.openEmbedded('outlook');
    setOpenFailed(!answer.ok);
    if (answer.ok) await refresh();
  });
  // The opening waits for a microtask so that a cleanup can still cancel it. When StrictMode
  // mounts, unmounts and mounts again at once, only the second run opens the site.
  useEffect(() => {
    if (!opensItself) return;
    let wanted = true;
    queueMicrotask(() => {
      if (wanted) void openByItself();
    });
    return () => {
      wanted = false;
    };
  }, [opensItself]);

  // Runs one command and turns its answer into what the page shows; running locks clearing and
  // reloading meanwhile.
  const run = async (command: EmbeddedCommand) => {
    setRunning(true);
    const { ok } = await window.api.embeddedCommand('outlook', command);
    setFailedCommand(ok ? null : command);
    // A reload settles the question of opening either way. A cleared session removes an old
    // failure, but a failed clearing says nothing about whether the site opens, and opening
    // outside does not touch it.
    if (command === 'reload' || (command === 'clear-session' && ok)) setOpenFailed(!ok);
    if (ok) await refresh();
    setRunning(false);
  };

  const open = state?.open === true;
  // Having no network outranks everything else, then comes the site's own issue, then the general
  // failure. Online with issue 'unsupported' and failed set, the result is 'unsupported'; with no
  // issue but openFailed set, it is 'unavailable'.
  const issue = online ? (state?.issue ?? (state?.failed || openFailed ? 'unavailable' : null)) : 'offline';
  // An issue hides the normal status, and an unknown state reads as 'start'.
  const status = issue ?? (state ? statusOf(state) : 'start');
  const statusText = t(`outlookWeb.${status}`);
  // Clearing the session needs no network check, so its button looks at running alone.
  const canReload = online && !running;

  const actions = (
    <>
      {isConfigured && (
        <div className={styles.access}>
          <Segmented
            label={t('outlookWeb.access')}
            value={access}
            options={[
              { value: 'web', label: t('outlookWeb.name') },
              { value: 'graph', label: t('outlookWeb.graph') },
            ]}
            onChange={(chosen) => {
              setAccess(chosen);
              if (chosen === 'graph') setGraphSeen(true);
            }}
          />
        </div>
      )}
      {!inGraph && (
        <>
          <ActionButton type="button" disabled={running} onClick={() => setClearing(true)}>
            {t('outlookWeb.clear')}
          </ActionButton>
          <ActionButton type="button" disabled={!canReload} onClick={() => void run('reload')}>
            {t('embedded.reloadAction')}
          </ActionButton>
        </>
      )}
      {inGraph ? (
        <IconButton icon="externalLink" label={t('embedded.external')} onClick={() => void run('external')} />
      ) : (
        <ActionButton type="button" className="btn-primary" onClick={() => void run('external')}>
          <Icon name="externalLink" />
          {t('embedded.external')}
        </ActionButton>
      )}
    </>
  );

  // Both views stay side by side and are switched by hidden, so going back and forth does not
  // rebuild the page.
  return (
    <>
      {actionsPlace && createPortal(actions, actionsPlace)}
      {graphSeen && (
        <div className={styles.graph} hidden={!inGraph}>
          <OutlookView active={active && inGraph} actionsPlace={actionsPlace} />
        </div>
      )}
      <div className={styles.page} hidden={inGraph}>
        <div className={styles.about}>
          {failedCommand && (
            <Notice tone="error" icon="alert">
              {t(failedCommand === 'clear-session' ? 'outlookWeb.clearFailed' : 'outlookWeb.actionFailed')}
            </Notice>
          )}
          <p role="status">
            {/* Where the site would be, the same stands larger. */}
            {issue || !open ? <Said>{statusText}</Said> : [statusText, state.host].filter(Boolean).join(' · ')}
          </p>
          <p>{t('outlookWeb.policy')}</p>
        </div>
        <div className={styles.site}>
          <SiteStage
            // A view that has just opened knows no place yet.
            key={String(open)}
            site="outlook"
            active={inWeb && issue === null}
            failed={issue !== null}
          >
            <div className={styles.note}>
              {issue ? <Icon name="alert" size={28} /> : status === 'loading' && <Spinner />}
              <strong>{statusText}</strong>
              {issue && <p>{t('outlookWeb.fallback')}</p>}
              {(!open || issue) && (
                <ActionButton type="button" disabled={!canReload} onClick={() => void run('reload')}>
                  {t('outlookWeb.retry')}
                </ActionButton>
              )}
            </div>
          </SiteStage>
        </div>
        <ConfirmDialog
          open={clearing}
          icon="trash"
          tone="danger"
          title={t('outlookWeb.clear')}
          confirmLabel={t('outlookWeb.clear')}
          onCancel={() => setClearing(false)}
          onConfirm={() => {
            // Closes the question first, so a failure shows in the notice on the page and not
            // behind the dialog.
            setClearing(false);
            void run('clear-session');
          }}
        >
          {t('outlookWeb.clearWarning')}
        </ConfirmDialog>
      </div>
    </>
  );
}
