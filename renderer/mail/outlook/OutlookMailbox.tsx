/*
 * Joins the folders, the message list, the reader and the composer of one Outlook account. A
 * single `OutlookMails` holds the mail state and talks to the bridge; this component watches it,
 * derives the visible rows and passes both down. Loading starts once the mailbox has been on
 * screen and is connected, and again after a lost sign-in is restored. The message being written
 * and the one waiting for confirmed deletion are kept here, apart from the mail state. Much of the
 * rest moves focus on when a pressed button disappears.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import type { OutlookMessage, OutlookReplyKind } from '../../../bridge/outlook';
import { ActionButton } from '../../kit/ActionButton';
import { ConfirmDialog } from '../../kit/ConfirmDialog';
import { Icon } from '../../kit/Icon';
import { Notice } from '../../kit/Notice';
import { RefreshButton } from '../../kit/RefreshButton';
import { useTexts } from '../../kit/texts/texts';
import { useToast } from '../../kit/useToast';
import { useWatched } from '../../kit/watched';
import { useOutlook, useOutlookStore } from '../../workspace/outlookStore';
import boxStyles from '../EcampusMailbox.module.css';
import { useMailKeys } from '../list/useMailKeys';
import { FolderColumn } from './FolderColumn';
import { OutlookComposer } from './composer/OutlookComposer';
import { OutlookList } from './OutlookList';
import styles from './OutlookMailbox.module.css';
import { OutlookMails } from './OutlookMails';
import { visibleRows } from './outlookRows';
import { OutlookReader } from './OutlookReader';
import { ReconnectNotice } from './ReconnectNotice';

interface OutlookMailboxProps {
  /** It is on screen. */
  readonly active: boolean;
  /** The account's own. */
  readonly address: string;
  /** Where its buttons stand, once that is there. */
  readonly actionsPlace: HTMLElement | null;
}

/** The one message that is being written. */
interface Writing {
  /**
   * The composer's React key. A new one mounts a fresh composer; keeping it while hiding and
   * showing preserves what was typed.
   */
  readonly key: string;
  /** What it starts from; nothing for a new message. */
  readonly initial: OutlookMessage | undefined;
  /**
   * Cannot be told from `initial`, which is also set when an existing draft is edited.
   */
  readonly isAnswer: boolean;
  /**
   * False hides the composer but leaves it mounted.
   */
  readonly shown: boolean;
}

const timeToUndoMs = 8000;

/** The mails of the connected Outlook account: folders, the messages of one of them, and the open one. */
export function OutlookMailbox({ active, address, actionsPlace }: OutlookMailboxProps) {
  const t = useTexts();
  const toasts = useToast();
  const store = useOutlookStore();
  const { state: connection } = useOutlook();
  // Created once per mount, because its counters for recognising late answers have to survive
  // rendering.
  const [mails] = useState(() => new OutlookMails(store));
  const state = useWatched(mails.state);
  const { folders, folderId, messages, search, open, loading, busy, error, changes } = state;
  // Depends on single fields rather than the whole state, so a change to `busy` or `saving` does
  // not rebuild the rows.
  const rows = useMemo(
    () => visibleRows({ folders, folderId, messages, search }, address),
    [folders, folderId, messages, search, address],
  );
  const [writing, setWriting] = useState<Writing | null>(null);
  // The id of the message whose deletion waits for confirmation. While it is set, the dialog is
  // open and the mail keys are off.
  const [toDelete, setToDelete] = useState<string | null>(null);
  const panel = useRef<HTMLDivElement>(null);
  const listHeading = useRef<HTMLHeadingElement>(null);
  const composeButton = useRef<HTMLButtonElement>(null);

  // A moment without a network ends no connection: whoever asks again then has the mails.
  const canAsk = connection === 'connected' || connection === 'offline';
  const [begun, setBegun] = useState(false);
  // Turns true the first time the mailbox is on screen and stays so. Setting state while rendering
  // is fine here, since the condition is false on the next pass.
  if (active && !begun) setBegun(true);
  // Says that a load is due. Going from connected to offline and back leaves it false, so nothing
  // is reloaded; going through a lost sign-in sets it again.
  const isNew = useRef(true);
  useEffect(() => {
    if (!canAsk) isNew.current = true;
    if (!begun || connection !== 'connected' || !isNew.current) return;
    isNew.current = false;
    void mails.load();
    // The button that has connected is gone.
    if (document.activeElement === document.body) listHeading.current?.focus();
  }, [mails, begun, canAsk, connection]);

  const keys = useMailKeys({
    panel,
    listHeading,
    enabled: active && toDelete === null,
    // The visible order, so messages hidden by the search are left out.
    inOrder: () => rows.map(({ mail }) => mail),
    openId: open?.id,
    hasText: open?.html !== undefined,
    changes,
    onOpen: mails.openRow,
    onClose: mails.close,
  });

  // Offers an undo only when the move was done and answered an id, since without one the message
  // cannot be addressed again.
  const move = async (message: OutlookMessage, folderId: string) => {
    const moved = await mails.act(message.id, { kind: 'move', folderId });
    const { id } = moved ?? {};
    if (!id) return;
    const undo = () => {
      // `toast` is declared further down, but this runs on a click, when it is already set.
      // Dismissing first keeps the undo from being pressed twice.
      toasts.dismiss(toast);
      // Passing the message makes `act` wait for a running change and puts the message back in its
      // place by date.
      void mails.act(id, { kind: 'move', folderId: message.folderId }, message);
    };
    const toast = toasts.success(t('mailManage.moved'), {
      action: { label: t('mailManage.undo'), onClick: undo },
      duration: timeToUndoMs,
    });
  };

  // A message already being written is shown again as it is, and the arguments are ignored. The
  // updater sees the latest value, which matters because `answer` gets here after a wait.
  const write = (initial?: OutlookMessage, isAnswer = false) =>
    setWriting((last) =>
      last ? { ...last, shown: true } : { key: crypto.randomUUID(), initial, isAnswer, shown: true },
    );
  const answer = async (kind: OutlookReplyKind) => {
    if (writing) write();
    else {
      // Nothing comes back when the request failed or another change is running, and then no
      // composer opens.
      const draft = await mails.reply(kind);
      if (draft) write(draft, true);
    }
  };

  return (
    <div ref={panel} className={styles.mailbox}>
      {actionsPlace &&
        createPortal(
          <>
            <RefreshButton disabled={loading || busy || !canAsk} busy={loading} onClick={() => void mails.load()} />
            <ActionButton
              ref={composeButton}
              type="button"
              className="btn-primary mail-compose"
              disabled={busy}
              onClick={() => write()}
            >
              <Icon name="compose" />
              {t(writing ? 'outlook.resumeDraft' : 'outlook.compose')}
            </ActionButton>
          </>,
          actionsPlace,
        )}
      <div className={styles.account}>
        <strong>{address}</strong>
        <span role="status">{loading ? rows.length > 0 && t('outlook.loading') : busy && t('outlook.working')}</span>
        <ReconnectNotice className={styles.notice} />
        {error !== null && canAsk && (
          <Notice
            tone="error"
            icon="alert"
            className={styles.notice}
            action={
              <ActionButton
                type="button"
                className="btn-sm"
                disabled={loading || busy}
                onClick={() => {
                  // This button goes at once.
                  listHeading.current?.focus({ preventScroll: true });
                  // Without arguments this reloads the current folder, and also fetches the open
                  // message's text if that is missing.
                  void mails.load();
                }}
              >
                {t('outlook.retry')}
              </ActionButton>
            }
          >
            {error}
          </Notice>
        )}
      </div>
      <div className={boxStyles.columns} data-reading={open ? '' : undefined}>
        <FolderColumn mails={mails} state={state} />
        <OutlookList mails={mails} state={state} rows={rows} headingRef={listHeading} onOpen={keys.open} />
        <div className={`mail-reader ${boxStyles.reader ?? ''}`}>
          <OutlookReader
            mails={mails}
            state={state}
            address={address}
            onBack={keys.close}
            onAnswer={(kind) => void answer(kind)}
            onEdit={(draft) => write(draft)}
            onMove={(message, folderId) => void move(message, folderId)}
            onDelete={setToDelete}
          />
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
          // Closes the dialog at once. `toDelete` keeps its value within this render, so the next
          // line still has the id.
          setToDelete(null);
          if (toDelete !== null) void mails.act(toDelete, { kind: 'delete' });
        }}
      >
        {t('mailManage.deleteWarning')}
      </ConfirmDialog>
      {writing && (
        <OutlookComposer
          key={writing.key}
          initial={writing.initial}
          isAnswer={writing.isAnswer}
          address={address}
          open={writing.shown}
          onKeep={() => setWriting({ ...writing, shown: false })}
          onChanged={() => {
            // The open message may be the one that was just changed, so the reader is closed
            // rather than left with an old text.
            mails.close();
            // `undefined` stands for the current folder, and `true` keeps older messages that were
            // already loaded.
            void mails.load(undefined, true);
          }}
          onClose={() => {
            setWriting(null);
            // Waits a frame so that the composer is gone before focus returns to the button.
            requestAnimationFrame(() => composeButton.current?.focus());
          }}
        />
      )}
    </div>
  );
}
