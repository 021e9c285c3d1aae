/*
 * Shows the dialog for writing one Outlook message and turns what the user does there into calls
 * on a Composition. That object holds the state of the draft. The component watches it, draws
 * fields, notices, editor and footer from it, and sends edits, uploads, saves and sending back to
 * it. Only matters of display live in React state, such as the dialog's size, the fields for
 * copies and the status last read aloud. Closing, sending and discarding each wait for the
 * composition's consent, and only then tell the owner that the mailbox has changed and the
 * composer can go.
 */
import { useEffect, useEffectEvent, useId, useRef, useState, type ClipboardEvent } from 'react';
import { longestOutlookSubject, type OutlookMessage } from '../../../../bridge/outlook';
import { ActionButton } from '../../../kit/ActionButton';
import { BusyIcon } from '../../../kit/BusyIcon';
import { classWords } from '../../../kit/classWords';
import { ConfirmDialog } from '../../../kit/ConfirmDialog';
import { Icon } from '../../../kit/Icon';
import { IconButton } from '../../../kit/IconButton';
import { Modal } from '../../../kit/Modal';
import { Notice } from '../../../kit/Notice';
import { openDialog, topmostDialog } from '../../../kit/page/dialogs';
import { useWindowKeys } from '../../../kit/page/useWindowKeys';
import { ProductTextInput } from '../../../kit/ProductTextInput';
import { SaidOnce } from '../../../kit/SaidOnce';
import { useTexts } from '../../../kit/texts/texts';
import { useToast } from '../../../kit/useToast';
import { useWatched } from '../../../kit/watched';
import { useUnsavedWork } from '../../../unsaved/useUnsavedWork';
import { useOutlook, useOutlookStore } from '../../../workspace/outlookStore';
import { SessionNotice } from '../../../workspace/SessionNotice';
import composeStyles from '../../compose/ComposeDialog.module.css';
import { ReconnectNotice } from '../ReconnectNotice';
import { AttachedFiles } from './AttachedFiles';
import { addressFields, Composition, isUnsaved, split, type AddressField, type CompositionState } from './Composition';
import { Place, typeText } from './editing';
import { MessageEditor } from './MessageEditor';
import styles from './OutlookComposer.module.css';

interface OutlookComposerProps {
  readonly initial: OutlookMessage | undefined;
  /** The mailbox has made it a moment ago, for an answer. */
  readonly isAnswer: boolean;
  /** The account's own. */
  readonly address: string;
  /** Hidden, it keeps all that stands in it. */
  readonly open: boolean;
  /**
   * Offered as the button beside an error, and disabled while the composition is busy.
   */
  readonly onKeep: () => void;
  /** The mailbox holds something else now. */
  readonly onChanged: () => void;
  /**
   * Called directly after onChanged once closing, sending or discarding has succeeded, and not
   * when one of them was refused.
   */
  readonly onClose: () => void;
}

/** Writes an Outlook message. It lies among the drafts while it is being written. */
export function OutlookComposer({
  initial,
  isAnswer,
  address,
  open,
  onKeep,
  onChanged,
  onClose,
}: OutlookComposerProps) {
  const t = useTexts();
  const toasts = useToast();
  const store = useOutlookStore();
  const { state: connection } = useOutlook();
  const id = useId();
  // Serves to tell whether this dialog lies on top when a key is pressed, and to open it again
  // when it was closed from elsewhere.
  const dialog = useRef<HTMLDialogElement>(null);
  const picker = useRef<HTMLInputElement>(null);
  const editor = useRef<HTMLDivElement>(null);
  // The initializer runs on mounting only, so later values of initial and isAnswer have no effect
  // on a composer that is already there. Another message needs a newly mounted one, for example
  // through another key.
  const [composition] = useState(() => new Composition({ initial, isAnswer }, store));
  const [place] = useState(() => new Place());
  const state = useWatched(composition.state);
  const { busy, saving, uncertain, pending, subject, error } = state;
  // An uncertain outcome locks writing, attaching, saving and sending just as being busy does.
  // Closing and discarding look at busy alone, so that the user can still leave a message in that
  // condition.
  const locked = busy || uncertain !== null;
  const [expanded, setExpanded] = useState(false);
  // A draft that already has copies starts with their fields shown. The button that folds them is
  // disabled while either holds text, so a filled field cannot be folded away.
  const [copies, setCopies] = useState(state.cc !== '' || state.bcc !== '');
  const [discarding, setDiscarding] = useState(false);
  const status = statusOf(state);
  /** The draft saves itself after each pause: only the first time and after a wish or a problem is that worth hearing. */
  const [heard, setHeard] = useState<typeof status | null>(status);
  // An error clears what was heard, a passing status leaves it as it was, and a settled one
  // replaces it. After "saved", a pass through "unsaved" and "saving" back to "saved" therefore
  // changes nothing and stays silent. After an error the same pass starts from null, and the final
  // "saved" is heard again. Setting the state during rendering is allowed here because it happens
  // only on a difference, which the next pass no longer finds.
  const toHear = error !== null ? null : isPassing(status) ? heard : status;
  if (toHear !== heard) setHeard(toHear);

  // Ends the composition on unmounting. Setting open to false does not come here, so a hidden
  // composer keeps its composition running.
  useEffect(() => () => composition.end(), [composition]);
  const canSave = connection === 'connected' || connection === 'offline';
  // Runs again when canSave changes, not on a switch between connected and offline, since both
  // allow saving.
  useEffect(() => {
    if (!canSave) return;
    // The function is also handed to the window without its object, so it must work without a
    // receiver. It must stay the same function too, or the cleanup would not remove the listener.
    composition.connected();
    // The browser knows when a network comes back. That there is none it also says where the mailbox can be reached.
    window.addEventListener('online', composition.connected);
    return () => window.removeEventListener('online', composition.connected);
  }, [composition, canSave]);

  // Pending entries count as unsaved even when the text itself is saved, and they rule out saving
  // for as long as they last. A save that yields undefined is reported as failed. A subject of
  // blanks only falls back to the general name.
  useUnsavedWork(
    'mail',
    () => ({
      state: busy || saving > 0 ? 'saving' : isUnsaved(state) || pending.length > 0 ? 'unsaved' : 'clean',
      autosave: true,
      canSave: !locked && pending.length === 0,
      label: subject.trim() || t('outlook.name'),
    }),
    async () => (await composition.save()) !== undefined,
  );

  const finish = () => {
    onChanged();
    onClose();
  };
  // Serves the close button and Escape alike. If the composition refuses, the dialog stays as it
  // is.
  const close = async () => {
    if (await composition.mayClose()) finish();
  };
  // The keyboard shortcut comes here without passing the button's disabled state, so the result of
  // composition.send alone decides whether success is shown and the composer closes.
  const send = async () => {
    if (!(await composition.send())) return;
    toasts.success(t('outlook.accepted'));
    finish();
  };
  // The question goes away before the work begins, so it cannot be confirmed a second time while
  // the first discard is running.
  const discard = async () => {
    setDiscarding(false);
    if (await composition.discard()) finish();
  };

  useWindowKeys(open, (event) => {
    // Enter and Escape also belong to an input method while it composes a character. With another
    // dialog on top, such as the question about discarding, Escape must not close the composer
    // beneath it.
    if (event.isComposing || topmostDialog() !== dialog.current) return;
    if (event.key === 'Escape') void close();
    else if (event.key === 'Enter' && (event.ctrlKey || event.metaKey)) void send();
    else return;
    // Reached only for the keys handled above; others have returned and keep their usual effect.
    event.preventDefault();
  });

  return (
    <Modal
      open={open}
      ref={dialog}
      labelledBy={`${id}title`}
      className={classWords(composeStyles.dialog, styles.dialog, expanded && styles.expanded)}
      closedBy="none"
      onClose={() => {
        // Nobody here has closed it.
        if (open && dialog.current) openDialog(dialog.current);
      }}
    >
      <header className={composeStyles.head}>
        <h2 id={`${id}title`}>
          <Icon name="compose" />
          {t('outlook.compose')}
        </h2>
        <div className={styles.window}>
          <IconButton
            icon={expanded ? 'minimize' : 'maximize'}
            label={t(expanded ? 'outlook.reduce' : 'outlook.expand')}
            onClick={() => setExpanded(!expanded)}
          />
          <IconButton
            icon="close"
            label={t('common.close')}
            title={t('common.closeHint')}
            disabled={busy}
            onClick={() => void close()}
          />
        </div>
        <p>
          {t('outlook.from')}: <strong>{address}</strong>
        </p>
      </header>
      <div className={composeStyles.session}>
        <SessionNotice />
        <ReconnectNotice className={styles.notice} onPressed={() => editor.current?.focus({ preventScroll: true })} />
        {uncertain !== null && (
          <Notice tone="warning" icon="alert" role="alert" className={styles.notice}>
            {uncertain}
          </Notice>
        )}
        {error !== null && (
          <Notice
            tone="error"
            icon="alert"
            className={styles.notice}
            action={
              <ActionButton type="button" className="btn-sm" disabled={busy} onClick={onKeep}>
                {t('outlook.keepLocal')}
              </ActionButton>
            }
          >
            {error}
          </Notice>
        )}
      </div>
      <div className={composeStyles.content}>
        <Fields composition={composition} state={state} locked={locked} copies={copies} onCopies={setCopies} />
        {/* Whoever answers begins with the text, and hears with it to whom. */}
        <span id={`${id}whom`} hidden>
          {state.to !== '' && `${t('outlook.to')}: ${state.to}`}
        </span>
        <MessageEditor
          editor={editor}
          describedBy={`${id}whom`}
          html={state.html}
          given={state.given}
          readOnly={locked}
          // Who answers begins with the text.
          autoFocus={state.to !== '' && state.subject !== ''}
          place={place}
          onEdit={() => composition.edit({})}
          onText={composition.follow}
          onFiles={(files) => void composition.upload(files)}
        />
        <AttachedFiles composition={composition} state={state} />
        <p className={styles.privacy}>{t('outlook.htmlPrivacy')}</p>
      </div>
      <footer>
        <p className={composeStyles.status}>{t(status)}</p>
        <SaidOnce sentence={heard && t(heard)} />
        <input
          ref={picker}
          type="file"
          multiple
          hidden
          aria-hidden
          tabIndex={-1}
          onChange={(event) => {
            // Copied into an array first, because the input's own list is emptied when its value
            // is reset.
            const files = [...(event.target.files ?? [])];
            // Else the same file could not be chosen again.
            event.target.value = '';
            void composition.upload(files);
          }}
        />
        <IconButton
          icon="paperclip"
          label={t('outlook.attach')}
          disabled={locked}
          onClick={() => picker.current?.click()}
        />
        <IconButton icon="trash" label={t('outlook.discard')} disabled={busy} onClick={() => setDiscarding(true)} />
        <ActionButton
          type="button"
          disabled={locked}
          onClick={() => {
            // Forgetting what was heard lets the status that follows this save be announced, even
            // if "saved" was already the last one heard.
            void composition.save(true);
            setHeard(null);
          }}
        >
          {t('outlook.save')}
        </ActionButton>
        <ActionButton
          type="button"
          className="btn-primary"
          disabled={locked || pending.length > 0}
          onClick={() => void send()}
        >
          <BusyIcon busy={busy} icon="send" />
          {t('outlook.send')}
        </ActionButton>
      </footer>
      <ConfirmDialog
        open={discarding}
        icon="trash"
        tone="danger"
        title={t('outlook.discard')}
        confirmLabel={t('outlook.discard')}
        onCancel={() => setDiscarding(false)}
        onConfirm={() => void discard()}
      >
        {t('outlook.discardWarning')}
      </ConfirmDialog>
    </Modal>
  );
}

/**
 * The first match wins: with busy set and one save running, the status is "working". With nothing
 * running or unsaved, the count of saves decides, so 0 gives "new draft" and 1 gives "saved".
 */
function statusOf(state: CompositionState) {
  if (state.busy) return 'outlook.working';
  if (state.saving > 0) return 'outlook.saving';
  if (isUnsaved(state)) return 'outlook.unsaved';
  return state.saved > 0 ? 'outlook.saved' : 'outlook.newDraft';
}

/**
 * These two come and go while someone types. "Working" is not among them and is therefore read
 * aloud.
 */
const isPassing = (status: ReturnType<typeof statusOf>): boolean =>
  status === 'outlook.saving' || status === 'outlook.unsaved';

/** Addresses from a table's column stand one below the other; the field would make a single one of them. */
function pasteAddresses(event: ClipboardEvent<HTMLInputElement>): void {
  // Trimming drops the line break that often follows a single copied cell, so one address alone
  // takes the browser's normal way of pasting.
  const pasted = event.clipboardData.getData('text').trim();
  if (event.currentTarget.readOnly || !pasted.includes('\n')) return;
  event.preventDefault();
  // Two cells that arrive as "one" and "two" on separate lines go in as "one; two".
  typeText(split(pasted).join('; '));
}

interface FieldsProps {
  readonly composition: Composition;
  readonly state: CompositionState;
  /**
   * Makes the inputs read-only rather than disabled, so their text can still be focused and
   * copied.
   */
  readonly locked: boolean;
  /** Whether the fields for copies are there. */
  readonly copies: boolean;
  /**
   * The choice is kept by the composer, which sets its starting value from the draft.
   */
  readonly onCopies: (shown: boolean) => void;
}

/**
 * The inputs keep no text of their own: each change goes to the composition as an edit of that one
 * field, and the new value comes back through state.
 */
function Fields({ composition, state, locked, copies, onCopies }: FieldsProps) {
  const t = useTexts();
  const id = useId();
  // Keyed like the address fields, so that a fault's field finds its input directly. The entries
  // for copies are null while those are folded away.
  const inputs = {
    to: useRef<HTMLInputElement>(null),
    cc: useRef<HTMLInputElement>(null),
    bcc: useRef<HTMLInputElement>(null),
  };
  const { fault } = state;
  // The check against AddressField makes a missing name a type error when another address field is
  // added.
  const names = { to: t('outlook.to'), cc: 'Cc', bcc: 'Bcc' } satisfies Record<AddressField, string>;

  // The dialog's content comes after the dialog has opened; only then can a field take the focus.
  const lookAgain = useEffectEvent((field: AddressField) => inputs[field].current?.focus());
  // The counterpart of the editor's autoFocus, which asks for both recipient and subject. With a
  // recipient but no subject, this field takes the focus and the editor does not.
  const begin = useEffectEvent(() => {
    if (state.to === '' || state.subject === '') lookAgain('to');
  });
  // Once on mounting only: run after each edit, it would pull the focus back to the recipients
  // while the subject is still empty.
  useEffect(() => begin(), []);
  // Depends on the fault object itself. Typing with the same fault standing does not move the
  // focus, while a new fault object does, even for the same field.
  useEffect(() => {
    if (fault) lookAgain(fault.field);
  }, [fault]);

  return (
    <>
      {addressFields.map(
        (field) =>
          (field === 'to' || copies) && (
            <div key={field} className={composeStyles.row}>
              <label htmlFor={id + field}>{names[field]}</label>
              <ProductTextInput
                ref={inputs[field]}
                id={id + field}
                label={names[field]}
                autoComplete="off"
                autoCapitalize="none"
                spellCheck={false}
                readOnly={locked}
                aria-invalid={fault?.field === field}
                value={state[field]}
                onPaste={pasteAddresses}
                onChange={(event) => composition.edit({ [field]: event.target.value })}
              />
              {field === 'to' && (
                <ActionButton
                  type="button"
                  className="ghost btn-sm"
                  aria-expanded={copies}
                  disabled={locked || state.cc !== '' || state.bcc !== ''}
                  onClick={() => onCopies(!copies)}
                >
                  {t('outlook.ccBcc')}
                </ActionButton>
              )}
            </div>
          ),
      )}
      <div className={composeStyles.row}>
        <label htmlFor={`${id}subject`}>{t('outlook.subject')}</label>
        <ProductTextInput
          id={`${id}subject`}
          label={t('outlook.subject')}
          lang="de"
          spellCheck
          maxLength={longestOutlookSubject}
          readOnly={locked}
          value={state.subject}
          onChange={(event) => composition.edit({ subject: event.target.value })}
        />
      </div>
    </>
  );
}
