/*
 * Lets someone write a mail and either send it or save it as a draft. What is written lives in one
 * composition state, with chosen recipients kept apart from text still being typed. Submitting
 * first turns that text into recipients, then fetches the role handles, and only then calls the
 * bridge; a progress toast follows the attempt to its end. Closing by button, Escape or the
 * browser goes through one check that refuses while busy and asks before changes are lost. Success
 * and a confirmed discard skip that check.
 */
import { useEffect, useEffectEvent, useId, useLayoutEffect, useRef, useState } from 'react';
import type { IpcResult } from '../../../bridge';
import type { MailContact } from '../../../bridge/contacts';
import type { MailSendResult } from '../../../bridge/mail';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { ConfirmDialog } from '../../kit/ConfirmDialog';
import { openDialog, topmostDialog } from '../../kit/page/dialogs';
import { errorText } from '../../kit/texts/errorText';
import { Icon } from '../../kit/Icon';
import { IconButton } from '../../kit/IconButton';
import { Modal } from '../../kit/Modal';
import { Notice } from '../../kit/Notice';
import { ProductTextArea } from '../../kit/ProductTextArea';
import { useTexts } from '../../kit/texts/texts';
import { useRetryAfterSignIn } from '../../kit/session/useRetryAfterSignIn';
import { useToast } from '../../kit/useToast';
import { useWindowKeys } from '../../kit/page/useWindowKeys';
import { useUnsavedWork } from '../../unsaved/useUnsavedWork';
import { composeRecipientOf, isRole, roleName, type Recipient } from '../../workspace/recipients';
import { SessionNotice } from '../../workspace/SessionNotice';
import styles from './ComposeDialog.module.css';
import { begun, isChanged, recipientFields, rolesIn, type Composition, type RecipientFieldName } from './composition';
import type { ComposeDraft } from './drafts';
import { RecipientField } from './RecipientField';
import { SubjectField } from './SubjectField';
import { contactOf, resolvePending } from './typedRecipients';
import { useRoleHandles } from './useRoleHandles';

export interface ComposeDialogProps {
  readonly draft: ComposeDraft;
  /** Null until it is known. */
  readonly signature: string | null;
  /** The address book's answer; null while it loads. */
  readonly contacts: IpcResult<readonly MailContact[]> | null;
  readonly onRetryContacts: () => void;
  readonly onClose: () => void;
}

type Purpose = 'send' | 'draft';

/**
 * One shared empty list, so that the book keeps its identity between renders while there is no
 * address book.
 */
const nobody: readonly MailContact[] = [];

/**
 * Text keys for each purpose. A failure and an unconfirmed answer are kept apart because the
 * latter must not claim that nothing was sent or saved.
 */
const texts = {
  send: {
    running: 'compose.sending',
    failed: 'compose.sendFailed',
    unconfirmed: 'compose.sendUnconfirmed',
    status: 'compose.statusSending',
  },
  draft: {
    running: 'compose.savingDraft',
    failed: 'compose.draftFailed',
    unconfirmed: 'compose.draftUnconfirmed',
    status: 'compose.statusSaving',
  },
} as const;

/** Writes a mail. What stands in it stays until it is sent, saved, or thrown away on purpose. */
export function ComposeDialog({ draft, signature, contacts, onRetryContacts, onClose }: ComposeDialogProps) {
  const t = useTexts();
  const toasts = useToast();
  const id = useId();
  const dialog = useRef<HTMLDialogElement>(null);
  // The draft is read once for this state. Another draft passed in later does not replace what was
  // written, though the starting message and the check for changes use the current one.
  const [composition, setComposition] = useState(() => begun(draft));
  // A row is open from the start if the draft has recipients for it or typed text other than
  // spaces. Nothing closes a row again.
  const [shown, setShown] = useState(() => ({
    cc: draft.cc.length > 0 || Boolean(draft.ccText?.trim()),
    bcc: draft.bcc.length > 0 || Boolean(draft.bccText?.trim()),
  }));
  const [busy, setBusy] = useState<Purpose | null>(null);
  // A ref besides the busy state, because two key presses can come before the next render and
  // would both still see busy as null.
  const submitting = useRef(false);
  /** The platform may have the mail already: nobody sends it twice. */
  const [sendBlocked, setSendBlocked] = useState(false);
  const [problem, setProblem] = useState<string | null>(null);
  /** What was typed and may be a name as well as a login: only the address book can tell. */
  const [unclear, setUnclear] = useState<string | null>(null);
  const [discardOpen, setDiscardOpen] = useState(false);
  const [wanted, setWanted] = useState<Wanted | null>(null);

  const inputs = {
    to: useRef<HTMLInputElement>(null),
    cc: useRef<HTMLInputElement>(null),
    bcc: useRef<HTMLInputElement>(null),
  };
  const subjectInput = useRef<HTMLInputElement>(null);
  const area = useRef<HTMLTextAreaElement>(null);

  // Empty while loading and after a failure alike. Where the difference matters, contacts itself
  // has to be checked.
  const book = contacts?.ok ? contacts.data : nobody;
  const { recipients, pending, subject } = composition;
  // As long as composition.message is null, the text is worked out anew on each render, so a late
  // signature appears by itself. The first edit stores the whole text, and from then on neither
  // signature nor draft touches it.
  const startingMessage = draft.message(signature ?? '');
  const message = composition.message ?? startingMessage;
  const changed = isChanged(composition, draft, startingMessage);
  const change = (changes: Partial<Composition>) => setComposition((last) => ({ ...last, ...changes }));
  const roles = rolesIn(composition);
  // Gives a function that post awaits just before the mail goes out. A draft may carry handles
  // from before a new sign-in, so its own are not relied on.
  const roleHandles = useRoleHandles(roles);

  // Reports the state but offers no saving from outside: canSave is false and the last callback
  // answers false. Sending or saving happens only through submit.
  useUnsavedWork(
    'mail',
    () => ({
      state: busy ? 'saving' : changed ? 'unsaved' : 'clean',
      autosave: false,
      canSave: false,
      label: subject.trim() || undefined,
    }),
    () => Promise.resolve(false),
  );

  // What stood in the way is gone.
  useRetryAfterSignIn(problem !== null, () => setProblem(null));

  const toStart = () => {
    area.current?.setSelectionRange(0, 0);
    if (area.current) area.current.scrollTop = 0;
  };
  // Puts the focus on the first thing still to be filled in: recipients, then subject, then
  // message. In the recipient field, prefilled text gets selected so that typing replaces it.
  const opened = () => {
    if (draft.to.length === 0) inputs.to.current?.select();
    else if (draft.subject === '') subjectInput.current?.focus();
    else {
      area.current?.focus();
      toStart();
    }
  };
  // A signature that comes late moves the caret behind itself.
  const signatureCame = useEffectEvent(() => {
    // Only an untouched message in focus is affected. Once something is written, the caret is the
    // writer's own.
    if (composition.message === null && document.activeElement === area.current) toStart();
  });
  // A layout effect runs when the new text is in the page but not yet painted, so the caret is not
  // seen to jump.
  useLayoutEffect(() => signatureCame(), [startingMessage]);

  /** A field that is only now shown takes the focus once it is there. */
  const focusField = (field: RecipientFieldName) => {
    // A row for cc or bcc may not exist yet, so the focus cannot be set here. Both state changes
    // lead to one render, and the effect on wanted finds the input afterwards.
    if (field !== 'to') setShown((last) => ({ ...last, [field]: true }));
    setWanted({ field });
  };
  const focusWanted = useEffectEvent(() => {
    if (wanted) inputs[wanted.field].current?.focus();
  });
  useEffect(() => focusWanted(), [wanted]);

  const requestClose = () => {
    // A running attempt may still fail, and then the text must be here to try again.
    if (busy) return;
    if (changed) setDiscardOpen(true);
    else onClose();
  };

  /** The recipients with what was only typed; nothing when that cannot be told. */
  const resolved = (): Composition['recipients'] | null => {
    // A copy, so that a field that fails leaves the others untouched. If "to" resolves and "cc"
    // does not, neither changes and all typed text stays.
    const all = { ...recipients };
    setProblem(null);
    setUnclear(null);
    for (const field of recipientFields) {
      // Applies only while the address book loads. After a failed load contacts is not null, and
      // the text is resolved against the empty book.
      if (!contacts && pending[field].trim() !== '') {
        setUnclear(pending[field].trim());
        focusField(field);
        return null;
      }
      // Answers either with the full list for the field or with an object whose key and text
      // describe what is wrong. Fields are tried in order, and the first problem ends the search
      // and takes the focus.
      const found = resolvePending(book, recipients[field], pending[field]);
      if ('key' in found) {
        setProblem(t(found.key, { text: found.text }));
        focusField(field);
        return null;
      }
      all[field] = found;
    }
    return all;
  };

  // Asked only for sending; a draft may lack recipient and subject. It takes the resolved
  // recipients as an argument because the state does not hold them yet.
  const isComplete = ({ to }: Composition['recipients']): boolean => {
    if (to.length === 0) {
      setProblem(t('compose.needRecipient'));
      focusField('to');
      return false;
    }
    if (subject.trim() === '') {
      setProblem(t('compose.needSubject'));
      subjectInput.current?.focus();
      return false;
    }
    return true;
  };

  // Falls back to the login itself when the book has no entry or is not there.
  const nameOf = (recipient: Recipient): string =>
    isRole(recipient) ? roleName(recipient) : (contactOf(book, recipient)?.name ?? recipient);

  const post = async (purpose: Purpose, whom: Composition['recipients']): Promise<IpcResult<MailSendResult>> => {
    // Failing to get the handles counts as a failure of the whole attempt, and the bridge is not
    // called. It is returned in the same shape, so submit needs no case of its own.
    const handles = await roleHandles();
    if (!handles.ok) return handles;
    const outgoing = (list: readonly Recipient[]) => list.map((one) => composeRecipientOf(one, handles.data));
    const [to, cc, bcc] = [outgoing(whom.to), outgoing(whom.cc), outgoing(whom.bcc)];
    const mail = { to, cc, bcc, subject: subject.trim(), message };
    return purpose === 'send' ? window.api.sendMail(mail) : window.api.saveMailDraft(mail);
  };

  const submit = async (purpose: Purpose) => {
    // The block concerns sending only; a mail that may have gone out can still be saved as a
    // draft.
    if (submitting.current || (purpose === 'send' && sendBlocked)) return;
    const whom = resolved();
    if (!whom || (purpose === 'send' && !isComplete(whom))) return;
    // Nothing is awaited between the check above and this line, so no second call can slip in. It
    // is set after the checks, so a refused attempt does not lock the dialog.
    submitting.current = true;
    // The typed text becomes recipients for good, even if the attempt fails. This render still
    // sees the old state, so post gets them as an argument.
    change({ recipients: whom, pending: { to: '', cc: '', bcc: '' } });
    // Makes the fields read-only and disables the buttons, so that what is on screen stays what is
    // being sent.
    setBusy(purpose);
    // It takes the place of what an earlier try has said.
    const toast = toasts.progress(t(texts[purpose].running), { key: id, detail: undefined });
    // Everything used after this wait, such as whom, comes from the render in which submit was
    // called.
    const answer = await post(purpose, whom);
    submitting.current = false;
    setBusy(null);

    if (answer.ok) {
      const [text, detail] =
        purpose === 'send'
          ? [t('compose.sent'), t('compose.sentTo', { names: whom.to.map(nameOf).join(', ') })]
          : [t('compose.draftSaved'), t('compose.draftSavedDetail')];
      toasts.update(toast, { tone: 'success', text, detail });
      // Calls onClose directly, since requestClose would ask about changes that are now sent or
      // saved.
      onClose();
      return;
    }
    // The platform may or may not have acted. For a draft this is shown as an ordinary problem and
    // can be tried again; for sending it blocks another try.
    const isOpen = answer.reason === 'unconfirmed';
    const why = isOpen ? t(texts[purpose].unconfirmed) : errorText(answer);
    if (isOpen && purpose === 'send') {
      // Nothing sets this back, so the block lasts as long as this dialog is mounted.
      setSendBlocked(true);
      // The button that was pressed stays disabled, and cannot take the focus back.
      if (document.activeElement?.matches('body, :disabled')) area.current?.focus();
    } else setProblem(why);
    // Nobody knows whether it has failed.
    toasts.update(
      toast,
      isOpen ? { tone: 'error', text: why } : { tone: 'error', text: t(texts[purpose].failed), detail: why },
    );
  };

  useWindowKeys(true, (event) => {
    // A hint that Escape puts away has prevented it, and what needs it for itself does not let it come here.
    if (event.isComposing || topmostDialog() !== dialog.current) return;
    // While the discard question lies on top, the check above has already returned, so Escape does
    // not start a second request to close.
    if (event.key === 'Escape') requestClose();
    else if (event.key === 'Enter' && (event.ctrlKey || event.metaKey)) void submit('send');
    else return;
    // Reached only for keys that were acted on; others keep their usual effect.
    event.preventDefault();
  });

  // The unclear name comes first but counts only while the address book loads, so it disappears by
  // itself when an answer comes. The notice about a blocked send comes last: it returns whenever
  // another problem is cleared, for instance by a new sign-in.
  const shownProblem =
    unclear !== null && !contacts
      ? t('compose.bookAwaited', { text: unclear })
      : (problem ?? (sendBlocked ? t('compose.sendUnconfirmed') : null));
  // Those still closed are offered as buttons beside the first row, and each button goes once its
  // row is open.
  const hidden = (['cc', 'bcc'] as const).filter((field) => !shown[field]);
  return (
    <Modal
      open
      ref={dialog}
      labelledBy={`${id}title`}
      className={styles.dialog}
      closedBy="none"
      onClose={() => {
        // Nobody here has closed it.
        if (dialog.current) openDialog(dialog.current);
        // The dialog is open again by now. Busy leaves it so, changes bring up the question, and
        // without changes onClose is called.
        requestClose();
      }}
    >
      <header className={styles.head}>
        <h2 id={`${id}title`}>
          <Icon name={draft.kind === 'reply' ? 'reply' : 'compose'} />
          {t(draft.kind === 'reply' ? 'mail.reply' : 'compose.newMessage')}
        </h2>
        <IconButton
          icon="close"
          label={t('common.close')}
          title={t('common.closeHint')}
          disabled={busy !== null}
          onClick={requestClose}
        />
        <p>{draft.sourceNote ?? t('mailManage.composeNote')}</p>
      </header>
      <div className={styles.session}>
        <SessionNotice />
      </div>
      <div className={styles.content}>
        {recipientFields.map(
          (field) =>
            (field === 'to' || shown[field]) && (
              <div key={field} className={styles.row}>
                <label htmlFor={id + field}>{t(`compose.field.${field}`)}</label>
                <RecipientField
                  id={id + field}
                  label={t(`compose.field.${field}`)}
                  recipients={recipients[field]}
                  text={pending[field]}
                  book={book}
                  contacts={contacts}
                  readOnly={busy !== null}
                  input={inputs[field]}
                  onChange={(list) =>
                    setComposition((last) => ({ ...last, recipients: { ...last.recipients, [field]: list } }))
                  }
                  onTextChange={(text) =>
                    setComposition((last) => ({ ...last, pending: { ...last.pending, [field]: text } }))
                  }
                />
                {field === 'to' &&
                  hidden.map((other) => (
                    <ActionButton
                      key={other}
                      type="button"
                      className="ghost btn-sm"
                      title={t(`compose.${other}Hint`)}
                      disabled={busy !== null}
                      onClick={() => focusField(other)}
                    >
                      {t(`compose.field.${other}`)}
                    </ActionButton>
                  ))}
              </div>
            ),
        )}
        <div className={styles.row}>
          <label htmlFor={`${id}subject`}>{t('compose.subject')}</label>
          <SubjectField
            id={`${id}subject`}
            input={subjectInput}
            value={subject}
            readOnly={busy !== null}
            onChange={(text) => change({ subject: text })}
          />
        </div>
        {contacts?.ok === false && (
          <Notice
            tone="warning"
            icon="alert"
            className={styles.note}
            action={
              <ActionButton type="button" className="btn-sm" onClick={onRetryContacts}>
                {t('common.retry')}
              </ActionButton>
            }
          >
            {t('compose.bookFailed')}
          </Notice>
        )}
        {roles.length > 0 && (
          <p className={styles.roleNote}>
            <Icon name="info" />
            {t('compose.roleNote')}
          </p>
        )}
        <ProductTextArea
          ref={area}
          label={t('mail.message')}
          className="compose-message"
          lang="de"
          spellCheck
          placeholder={t('compose.messagePlaceholder')}
          readOnly={busy !== null}
          value={message}
          onChange={(event) => change({ message: event.target.value })}
        />
      </div>
      <footer>
        <p
          className={styles.status}
          data-problem={shownProblem === null ? undefined : ''}
          role={shownProblem === null ? 'status' : 'alert'}
        >
          {shownProblem ?? t(busy ? texts[busy].status : 'compose.shortcut')}
        </p>
        <ActionButton
          type="button"
          title={t('compose.draftHint')}
          disabled={busy !== null}
          onClick={() => void submit('draft')}
        >
          {busy === 'draft' && <BusyIcon busy icon="save" />}
          {t('compose.saveDraft')}
        </ActionButton>
        <ActionButton
          type="button"
          className="btn-primary"
          disabled={busy !== null || sendBlocked}
          onClick={() => void submit('send')}
        >
          <BusyIcon busy={busy === 'send'} icon="send" />
          {t('compose.send')}
        </ActionButton>
      </footer>
      <ConfirmDialog
        open={discardOpen}
        icon="trash"
        tone="danger"
        title={t('compose.discardTitle')}
        confirmLabel={t('common.discard')}
        onCancel={() => setDiscardOpen(false)}
        onConfirm={onClose}
      >
        {t('compose.discardText')}
      </ConfirmDialog>
      <Opened onOpened={opened} />
    </Modal>
  );
}

/** A new one for each wish, so that the same field can be wanted again. */
interface Wanted {
  readonly field: RecipientFieldName;
}

/** The dialog's content comes after the dialog has opened; only then can a field take the focus. */
function Opened({ onOpened }: { readonly onOpened: () => void }) {
  // The callback is new on each render, but the effect runs on mounting alone. Otherwise later
  // renders would pull the focus away from where someone is writing.
  const tell = useEffectEvent(onOpened);
  useEffect(() => tell(), []);
  return null;
}
