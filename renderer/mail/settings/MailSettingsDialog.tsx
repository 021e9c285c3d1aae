/*
 * Loads the mail settings, collects edits beside them and sends only what differs. What has
 * changed, how much and whether it can be saved is worked out from both at each drawing, not
 * stored. Cancel, the button in the head, Escape and the element's own close event all run through
 * one request to close, which waits for a running save and asks before changes are lost. A save
 * that succeeds reports the answer and closes; a refused one leaves dialog and edits as they are.
 */
import { useId, useRef, useState } from 'react';
import type { MailSettings, MailSettingsChanges } from '../../../bridge/mail';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { ConfirmDialog } from '../../kit/ConfirmDialog';
import { DialogHead } from '../../kit/DialogHead';
import { openDialog, topmostDialog } from '../../kit/page/dialogs';
import { errorText } from '../../kit/texts/errorText';
import { Modal } from '../../kit/Modal';
import { StateMessage } from '../../kit/StateMessage';
import { translate, useTexts } from '../../kit/texts/texts';
import { useIpcResource } from '../../kit/session/useIpcResource';
import { useToast } from '../../kit/useToast';
import { useWindowKeys } from '../../kit/page/useWindowKeys';
import { useUnsavedWork } from '../../unsaved/useUnsavedWork';
import { SessionNotice } from '../../workspace/SessionNotice';
import styles from './MailSettingsDialog.module.css';
import { MailSettingsForm } from './MailSettingsForm';
import { changesOf, isTooLong } from './settingsChanges';

interface MailSettingsDialogProps {
  /**
   * Gets the settings as the platform answered them, not the edits that were sent.
   */
  readonly onSaved: (settings: MailSettings) => void;
  readonly onClose: () => void;
}

/** The three settings that the platform keeps for somebody's mails. */
export function MailSettingsDialog({ onSaved, onClose }: MailSettingsDialogProps) {
  const t = useTexts();
  const toasts = useToast();
  const heading = useId();
  const dialog = useRef<HTMLDialogElement>(null);
  const { result, reload } = useIpcResource(() => window.api.getMailSettings(), { retryAfterSignIn: false });
  // Holds each field that was touched, even one that has been put back since, so it must not be
  // taken for the list of changes.
  const [edits, setEdits] = useState<MailSettingsChanges>({});
  const [saving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [discardOpen, setDiscardOpen] = useState(false);

  const settings = result?.ok ? result.data : null;
  // With "Amira" stored, typing "Neu" and then "Amira" again leaves a signature in the edits but
  // none in the changes, and the count is 0. Until the settings are there, nothing counts as
  // changed.
  const changes = settings ? changesOf(settings, edits) : {};
  const count = Object.keys(changes).length;
  // The length is checked on the signature as it would stand, edited or not. An emptied one is an
  // edit too, as only undefined falls back to the stored text.
  const canSave = settings !== null && !saving && count > 0 && !isTooLong(edits.signature ?? settings.signature);

  // Tells the rest of the window that something is unsaved, but offers no saving from there:
  // canSave is false and the callback answers false. Saving goes through the dialog's own button.
  useUnsavedWork(
    'mailSettings',
    () => ({
      state: saving ? 'saving' : count > 0 ? 'unsaved' : 'clean',
      autosave: false,
      canSave: false,
      changes: count || undefined,
    }),
    () => Promise.resolve(false),
  );

  const requestClose = () => {
    // The answer to a running save decides whether the dialog closes, so nobody can leave before
    // it is there.
    if (saving) return;
    if (count > 0) setDiscardOpen(true);
    else onClose();
  };
  useWindowKeys(true, (event) => {
    // With another dialog on top, such as the question about discarding, Escape is not meant for
    // this one.
    if (event.key !== 'Escape' || topmostDialog() !== dialog.current) return;
    // Keeps the browser from acting on the key itself, which would pass by the question.
    event.preventDefault();
    requestClose();
  });

  const save = async () => {
    if (!canSave) return;
    // Locks the fields, the buttons and each way out until the answer is there, so what was sent
    // stays what is shown.
    setSaving(true);
    setError(null);
    const toast = toasts.progress(t('mailSettings.saving'), {
      // What an earlier try has said no longer holds.
      key: 'mail-settings',
      detail: t('mailSettings.savingDetail'),
    });
    const answer = await window.api.saveMailSettings(changes);
    // Comes before the look at the answer, so that after a refusal the form can be edited and
    // saved again.
    setSaving(false);
    if (!answer.ok) {
      const detail = errorText(answer);
      setError(detail);
      toasts.update(toast, { tone: 'error', text: t('mailSettings.saveFailed'), detail });
      return;
    }
    // The count belongs to the same drawing as the changes that were sent, so the toast names the
    // number really saved.
    const detail = t('mailSettings.savedDetail', { count });
    toasts.update(toast, { tone: 'success', text: t('mailSettings.saved'), detail });
    onSaved(answer.data);
    onClose();
  };

  return (
    <Modal
      open
      ref={dialog}
      labelledBy={heading}
      className={styles.dialog}
      closedBy="none"
      onClose={() => {
        // Nobody here has closed it.
        if (dialog.current) openDialog(dialog.current);
        // The dialog is open again by now, so the edits stay in sight behind the question, and a
        // running save keeps its dialog.
        requestClose();
      }}
    >
      <DialogHead
        id={heading}
        icon="sliders"
        tint="indigo"
        title={t('mailSettings.title')}
        lead={t('mailSettings.lead')}
        closeDisabled={saving}
        onClose={requestClose}
      />
      <div className={styles.session}>
        <SessionNotice />
      </div>
      <div className={styles.body}>
        {settings ? (
          <MailSettingsForm
            settings={settings}
            edits={edits}
            saving={saving}
            onEdit={(edit) => setEdits((last) => ({ ...last, ...edit }))}
          />
        ) : result?.ok === false ? (
          <StateMessage
            icon="alert"
            tone="error"
            text={t('mailSettings.loadFailed')}
            detail={errorText(result)}
            action={{ label: t('common.retry'), onClick: reload }}
          />
        ) : (
          <SettingsSkeleton />
        )}
      </div>
      <footer>
        {error !== null && (
          <p className={styles.error} role="alert">
            {error}
          </p>
        )}
        <ActionButton type="button" disabled={saving} onClick={requestClose}>
          {t('common.cancel')}
        </ActionButton>
        <ActionButton type="button" className="btn-primary" disabled={!canSave} onClick={() => void save()}>
          <BusyIcon busy={saving} icon="check" />
          {t('common.save')}
        </ActionButton>
      </footer>
      <ConfirmDialog
        open={discardOpen}
        icon="alert"
        tone="danger"
        title={t('common.discardTitle')}
        confirmLabel={t('common.discard')}
        onCancel={() => setDiscardOpen(false)}
        onConfirm={onClose}
      >
        {t('mailSettings.discardText', { count })}
      </ConfirmDialog>
    </Modal>
  );
}

/**
 * Takes the place of the form until there is a result, either settings or a failure.
 */
const SettingsSkeleton = () => (
  <div className={styles.skeleton} role="status" aria-busy aria-label={translate('mailSettings.loading')}>
    <span className="skeleton is-line" />
    {[1, 2, 3].map((card) => (
      <span key={card} className={`skeleton ${styles.card ?? ''}`} />
    ))}
    <span className="skeleton is-line" />
    <span className={`skeleton ${styles.area ?? ''}`} />
  </div>
);
