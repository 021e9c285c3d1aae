/*
 * Loads the signature of the connected account, lets the user edit it and saves it on request. The
 * stored text and the edited one are kept apart, and from their difference come the save button,
 * the guard for unsaved work and the reported save state. The form and that guard both save
 * through the same function.
 */
import { useEffect, useId, useState } from 'react';
import { longestOutlookSignature } from '../../../bridge/outlook';
import { ActionButton } from '../../kit/ActionButton';
import { useKeptFocus } from '../../kit/page/useKeptFocus';
import { ProductTextArea } from '../../kit/ProductTextArea';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { useReportSaveState } from '../../settings/saveStates';
import { useUnsavedWork } from '../../unsaved/useUnsavedWork';
import { useOutlook } from '../../workspace/outlookStore';
import styles from './OutlookConnection.module.css';
import { outlookError } from './outlookError';

/** What stands under new messages of this account. */
export function OutlookSignature() {
  const t = useTexts();
  const id = useId();
  const { state } = useOutlook();
  // A moment without a network ends no connection, and the signature lies on this computer.
  const isConnected = state === 'connected' || state === 'offline';
  // Null until the first successful answer, which keeps the field disabled and blocks saving; an
  // empty string is a signature that was loaded and is empty.
  const [saved, setSaved] = useState<string | null>(null);
  // Null means untouched, so an emptied field still counts as an edit.
  const [draft, setDraft] = useState<string | null>(null);
  const [saving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const field = useKeptFocus<HTMLTextAreaElement>(saving);
  const text = draft ?? saved ?? '';
  // With 'A' saved, typing 'AB' makes this true, and deleting the 'B' makes it false again.
  const changed = draft !== null && draft !== saved;

  // Until the account is connected again, nobody can say what it is.
  useEffect(() => {
    // Going from offline to connected leaves isConnected true, so the signature is not read again
    // then.
    if (!isConnected) return;
    void window.api.outlookSignature().then((answer) => {
      setError(answer.ok ? null : outlookError(answer));
      if (answer.ok) setSaved(answer.data);
    });
  }, [isConnected]);

  // Resolves to true only once the text is stored, so that whoever asked for the save knows
  // whether the edit is still pending.
  const save = async (): Promise<boolean> => {
    if (saving || saved === null) return false;
    setSaving(true);
    setError(null);
    const answer = await window.api.outlookSignature(text);
    setSaving(false);
    if (!answer.ok) {
      setError(outlookError(answer));
      return false;
    }
    setSaved(answer.data);
    // Drops the edit only if it is still the text that was sent; a newer one stays and remains
    // unsaved.
    setDraft((last) => (last === text ? null : last));
    return true;
  };

  useUnsavedWork(
    'mail',
    () => ({
      state: saving ? 'saving' : changed ? 'unsaved' : 'clean',
      autosave: false,
      canSave: saved !== null && isConnected && !saving,
      label: t('outlook.signatureLabel'),
    }),
    save,
  );
  // An error is reported only while there is an edit to lose; a failed load alone reports nothing.
  useReportSaveState(
    'outlookSignature',
    saving ? 'saving' : error !== null && changed ? 'error' : changed ? 'unsaved' : null,
  );

  return (
    <form
      className={styles.signature}
      onSubmit={(event) => {
        event.preventDefault();
        void save();
      }}
    >
      <label htmlFor={id}>{t('outlook.signature')}</label>
      <ProductTextArea
        ref={field}
        id={id}
        rows={4}
        lang="de"
        spellCheck
        maxLength={longestOutlookSignature}
        disabled={saved === null || saving}
        value={text}
        onChange={(event) => setDraft(event.target.value)}
      />
      <div className={styles.signatureEnd}>
        {error !== null && isConnected && <p role="alert">{error}</p>}
        <ActionButton disabled={!changed || saving || !isConnected}>
          {saving && <Spinner />}
          {t('outlook.saveSignature')}
        </ActionButton>
      </div>
    </form>
  );
}
