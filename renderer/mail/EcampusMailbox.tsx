/*
 * Joins one Mailbox, which holds the mail state and does the work, to everything drawn around it.
 * The component watches that state, derives the visible mails, groups and counts from it, and
 * hands the mailbox's methods to the folder list, mail list and reader. Requests from elsewhere
 * arrive as props with ids or counters, and effects follow each of them once. Title, summary and
 * actions are drawn into the page's head through portals, while writing, deleting and settings
 * have dialogs of their own.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import type { MailSummary } from '../../bridge/mail';
import { ActionButton } from '../kit/ActionButton';
import { ConfirmDialog } from '../kit/ConfirmDialog';
import { errorText } from '../kit/texts/errorText';
import { FailedState } from '../kit/FailedState';
import { Icon } from '../kit/Icon';
import { IconButton } from '../kit/IconButton';
import { Notice } from '../kit/Notice';
import { RefreshButton } from '../kit/RefreshButton';
import { queryTerms } from '../kit/texts/searchWords';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { Spinner } from '../kit/Spinner';
import { translate, useTexts } from '../kit/texts/texts';
import { TopBarContent } from '../kit/TopBarContent';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { useToast } from '../kit/useToast';
import { useWatched } from '../kit/watched';
import { useWindowTitle } from '../kit/page/useWindowTitle';
import { ComposeDialog } from './compose/ComposeDialog';
import { draftCopy, forwardDraft, newDraft, replyDraft } from './compose/drafts';
import { useComposing } from './compose/useComposing';
import { FolderList } from './list/FolderList';
import { MailList } from './list/MailList';
import { MailSearch } from './list/MailSearch';
import { MailSkeletons } from './list/MailSkeletons';
import { useListTime } from './list/useListTime';
import { useMailKeys } from './list/useMailKeys';
import { Mailbox } from './Mailbox';
import styles from './EcampusMailbox.module.css';
import type { HeadPlaces, MailboxViewProps } from './MailboxView';
import { groupMessages } from './model/groups';
import { folderOf } from './model/mailboxState';
import { answeredBy } from './model/reply';
import { favouritesIn, visibleMails } from './model/visibleMails';
import { MailActions } from './reader/MailActions';
import { Reader } from './reader/Reader';
import { MailSettingsDialog } from './settings/MailSettingsDialog';

interface EcampusMailboxProps extends Pick<MailboxViewProps, 'composeRequest' | 'openRequest' | 'refreshRequest'> {
  /** It is on screen. */
  readonly active: boolean;
  /** It is the one that was chosen of the page's mailboxes. */
  readonly shown: boolean;
  /**
   * Elements of the page's head to draw into. Each is skipped while it is missing.
   */
  readonly head: HeadPlaces;
}

const timeToUndoMs = 8000;

/** The platform's mail: folders, the mails of one of them, and the open one. */
export function EcampusMailbox({
  active,
  shown,
  head,
  composeRequest,
  openRequest,
  refreshRequest,
}: EcampusMailboxProps) {
  const t = useTexts();
  const toasts = useToast();
  // Made once and kept for the component's whole life. Its callbacks stay those of the first
  // drawing, so they use translate rather than t, which can change later.
  const [mailbox] = useState(
    () =>
      new Mailbox({
        onRefreshFailed: (failure) => {
          // The window says elsewhere that somebody has to sign in.
          if (awaitsSignIn(failure) || failure.code === 'session-changed') return;
          toasts.error(translate('mail.refreshFailed'), { detail: errorText(failure) });
        },
        onMarkReadFailed: (failure) => toasts.error(translate('mail.markReadFailed'), { detail: errorText(failure) }),
        onFavouriteFailed: (failure) => toasts.error(translate('mail.favorite.failed'), { detail: errorText(failure) }),
      }),
  );
  const state = useWatched(mailbox.state);
  const { listing, folders, folderId, loading, loadFailure, selectedId, query, busy, changeFailure, changes } = state;
  // The id of the mail whose deletion waits for a confirmation. While it is set, the dialog is
  // open and the mail keys are off.
  const [toDelete, setToDelete] = useState<string | null>(null);
  const composing = useComposing();
  const { write } = composing;
  const [settingsOpen, setSettingsOpen] = useState(false);
  const listHeading = useRef<HTMLHeadingElement>(null);
  const panel = useRef<HTMLDivElement>(null);

  // Kept between drawings, because the visible mails and the groups are worked out again whenever
  // this list is a new one.
  const terms = useMemo(() => queryTerms(query), [query]);
  const { favourites, favouritesOnly } = state;
  const listTime = useListTime(state.readAt);
  const visible = useMemo(
    () => visibleMails({ listing, favourites, favouritesOnly }, terms),
    [listing, favourites, favouritesOnly, terms],
  );
  // A search shows one flat list: with terms there are no groups, and the order for the keys comes
  // from the visible mails instead.
  const groups = useMemo(
    () => (terms.length === 0 ? groupMessages(visible, listTime, t) : []),
    [terms, visible, listTime, t],
  );
  const favouriteCount = useMemo(() => favouritesIn({ listing, favourites }).length, [listing, favourites]);
  // Counts in the whole listing, whatever the search or the favourites filter hides.
  const unread = useMemo(() => listing?.messages.filter(({ isRead }) => !isRead).length ?? 0, [listing]);
  // Looked up in the present listing, so an id that is not in it counts as no open mail, and the
  // reader stays empty.
  const selected = listing?.messages.find(({ id }) => id === selectedId);
  const detail = selected && state.details.get(selected.id);
  // Known once the mail's text has been read; while it loads or after a failure it is undefined.
  const answered = selected && detail?.ok ? answeredBy(folderOf(state)?.type, selected, detail.data) : undefined;

  useEffect(() => mailbox.start(), [mailbox]);
  useRetryAfterSignIn(true, mailbox.showInbox);

  // Starts with the present refresh counter, so coming up is not taken for a refresh. The open id
  // starts at 0, so a request that is already there is followed at once.
  const followed = useRef({ refresh: refreshRequest, open: 0 });
  useEffect(() => {
    const last = followed.current;
    const isRefresh = refreshRequest !== last.refresh;
    // Noted before anything is done. When the open request goes away its last id is kept, so the
    // same request does not count as new if it comes back.
    followed.current = { refresh: refreshRequest, open: openRequest?.id ?? last.open };
    // The inbox goes first: when both requests arrive together, the mail is opened after it.
    if (isRefresh) mailbox.showInbox();
    if (openRequest && openRequest.id !== last.open) mailbox.openFromElsewhere(openRequest.mailId);
  }, [mailbox, refreshRequest, openRequest]);

  const written = useRef(0);
  useEffect(() => {
    // The id is remembered, so a later run of this effect with the same request does not open a
    // second draft.
    if (!composeRequest || composeRequest.id === written.current) return;
    written.current = composeRequest.id;
    write(newDraft(composeRequest));
  }, [write, composeRequest]);

  const endWriting = () => {
    composing.close();
    // Whoever began elsewhere has no place there to come back to.
    requestAnimationFrame(() => {
      // Focus on the body means that nothing has it. Anything else was chosen and is left alone.
      if (document.activeElement !== document.body) return;
      panel.current?.closest('main')?.querySelector('h1')?.focus({ preventScroll: true });
    });
  };

  // The open and close that come back are used for the list, the path and the reader's way back
  // too, so mouse and keys take the same route.
  const { open, close } = useMailKeys({
    panel,
    listHeading,
    enabled: active && toDelete === null,
    // Must match the order on screen, or the keys would jump: the groups one after the other, or
    // the flat list when there are none.
    inOrder: () => (groups.length > 0 ? groups.flatMap(({ messages }) => messages) : visible),
    openId: selected?.id,
    hasText: detail?.ok === true,
    changes,
    onOpen: mailbox.open,
    onClose: mailbox.close,
  });
  // Undefined while no mail is open, and the window's title is then just the section's name. A
  // mail without a subject gets a general word.
  const shownMail = selected && (selected.subject || t('mail.message'));
  useWindowTitle(active, [...(shownMail ? [shownMail] : []), t('nav.mail')]);

  const move = async (message: MailSummary, targetId: string) => {
    // Taken from the drawing in which the move began, so undo leads to the folder the mail left,
    // even if another one is chosen meanwhile.
    const source = folderOf(state);
    // A move that did not succeed ends here, without a message of success.
    if (!(await mailbox.move(message.id, targetId))) return;
    // Nothing can be moved into the drafts, nor right into the folder that holds one's own.
    const canReturn = source && source.type !== 'drafts' && source.type !== 'local';
    // Also the case when the source folder is not known: the move is told, but without an undo.
    if (!canReturn) {
      toasts.success(t('mailManage.moved'));
      return;
    }
    // Refers to the toast declared below it, which works because it runs on a press, after the
    // toast exists. The toast goes first, so undo cannot be pressed again while the mail moves
    // back.
    const undo = () => {
      toasts.dismiss(toast);
      void mailbox.undoMove(message.id, source.id);
    };
    const toast = toasts.success(t('mailManage.moved'), {
      action: { label: t('mailManage.undo'), onClick: undo },
      duration: timeToUndoMs,
    });
  };

  const isInbox = folderId === undefined;
  // An undefined folder id stands for the inbox. For others the listing's title comes first; until
  // it has loaded, the folder list supplies the name.
  const title = isInbox
    ? t('nav.mail')
    : (listing?.title ?? folders.find(({ id }) => id === folderId)?.title ?? t('nav.mail'));
  // Twelve mails with three unread give both counts, joined by a dot; with none unread the second
  // part is left out. A search tells how many of the twelve match instead.
  const summary = (): string => {
    if (!listing) return t(loading ? 'mail.reading' : 'mail.lead');
    const count = listing.messages.length;
    if (terms.length > 0) return t('mail.matching', { visible: visible.length, count });
    return [t('mail.messages', { count }), ...(unread > 0 ? [t('nav.unread', { count: unread })] : [])].join(' · ');
  };

  // The panel stays in the page while another mailbox is shown and is just hidden, so its state
  // survives. A listing that is there stays visible during a reload. A failure takes its place
  // only when there is no listing and nothing loads, and the reader's column is then left out;
  // otherwise placeholders stand in. The compose dialog has a key, so a different one starts with
  // fresh fields.
  return (
    <>
      {shown && (
        <TopBarContent
          path={[
            { key: 'mail', label: t('nav.mail'), icon: 'inbox', onSelect: close },
            ...(selected
              ? [{ key: 'open', label: selected.subject || t('mail.noSubject'), icon: 'mail', inPage: true } as const]
              : []),
          ]}
          actions={
            <>
              <MailSearch value={query} onChange={mailbox.search} />
              <IconButton icon="sliders" label={t('mailSettings.title')} onClick={() => setSettingsOpen(true)} />
              <RefreshButton disabled={loading} busy={loading} onClick={mailbox.refresh} />
            </>
          }
        />
      )}
      {head.title && createPortal(title, head.title)}
      {head.summary && createPortal(summary(), head.summary)}
      {head.actions &&
        createPortal(
          <>
            <p role="status" className={styles.busy}>
              {busy && (
                <>
                  <Spinner />
                  {t('mailManage.saving')}
                </>
              )}
            </p>
            <ActionButton
              type="button"
              className="btn-primary mail-compose"
              title={t('mail.composeHint')}
              onClick={() => write(newDraft())}
            >
              <Icon name="compose" />
              {t('mail.compose')}
            </ActionButton>
          </>,
          head.actions,
        )}
      <div
        ref={panel}
        id="mail-ecampus"
        role="tabpanel"
        aria-label="zUdirav"
        className={styles.mailbox}
        hidden={!shown}
      >
        <div className={styles.failure}>
          {changeFailure && (
            <Notice tone="error" icon="alert">
              {errorText(changeFailure)}
            </Notice>
          )}
        </div>
        <div className={styles.columns} data-reading={selected ? '' : undefined}>
          <FolderList
            folders={folders}
            currentId={listing?.folderId ?? folderId ?? folders.find(({ type }) => type === 'inbox')?.id}
            unread={unread}
            disabled={busy}
            onChoose={mailbox.chooseFolder}
          />
          {listing ? (
            <MailList
              state={state}
              terms={terms}
              visible={visible}
              groups={groups}
              now={listTime}
              favourites={favouriteCount}
              isInbox={isInbox}
              headingRef={listHeading}
              onOpen={open}
              onFavourites={mailbox.showFavourites}
              onClearSearch={() => mailbox.search('')}
            />
          ) : loadFailure && !loading ? (
            <div className={styles.failed}>
              <FailedState failure={loadFailure} what={t('mail.loadFailed')} onRetry={mailbox.refresh} />
            </div>
          ) : (
            <section className={`mail-list-pane ${styles.loading ?? ''}`}>
              <h2>{t('mail.messagesHeader')}</h2>
              <MailSkeletons />
            </section>
          )}
          {!(loadFailure && !listing && !loading) && (
            <div className={`mail-reader ${styles.reader ?? ''}`}>
              {listing && (
                <Reader
                  message={selected}
                  detail={detail}
                  onRetry={mailbox.readTextAgain}
                  onBack={close}
                  actions={
                    selected && (
                      <MailActions
                        mailbox={mailbox}
                        state={state}
                        message={selected}
                        detail={detail}
                        answered={answered}
                        onMove={(message, targetId) => void move(message, targetId)}
                        onDelete={setToDelete}
                        onForward={(mail) => write(forwardDraft(mail, t))}
                        onEditCopy={(mail) => write(draftCopy(mail, t))}
                        onReply={(mail) => write(replyDraft(mail, t, answered))}
                      />
                    )
                  }
                />
              )}
            </div>
          )}
        </div>
      </div>
      <ConfirmDialog
        open={toDelete !== null}
        icon="trash"
        tone="danger"
        title={t('mailManage.delete')}
        confirmLabel={t('mailManage.delete')}
        onCancel={() => setToDelete(null)}
        onConfirm={() => {
          // Closes the dialog with the next drawing. In this handler toDelete keeps its old value,
          // so the line below still has the id.
          setToDelete(null);
          if (toDelete !== null) void mailbox.deleteForGood(toDelete);
        }}
      >
        {t('mailManage.deleteWarning')}
      </ConfirmDialog>
      {composing.open && (
        <ComposeDialog
          key={composing.open.key}
          draft={composing.open.draft}
          signature={composing.signature}
          contacts={composing.contacts}
          onRetryContacts={composing.loadContacts}
          onClose={endWriting}
        />
      )}
      {settingsOpen && (
        <MailSettingsDialog
          onSaved={({ signature }) => composing.takeSignature(signature)}
          onClose={() => setSettingsOpen(false)}
        />
      )}
    </>
  );
}
