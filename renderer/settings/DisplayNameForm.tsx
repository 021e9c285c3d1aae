/*
 * Lets the trainee edit, save or discard the display name. Typed text lives in a draft, submitting
 * hands it to saveDisplayName from the profile, and the answer becomes a message that takes the
 * place of the hint. A null draft means that the stored name is shown; an accepted save and a
 * discard both return to it. Saving state, failure and unsaved changes are also reported to the
 * surrounding settings.
 */
import { useId, useState, type SyntheticEvent } from 'react';
import type { IpcResult } from '../../bridge';
import { longestDisplayName, type SetDisplayNameAnswer } from '../../bridge/profile';
import type { Translate } from '../../texts';
import { ActionButton } from '../kit/ActionButton';
import { errorText } from '../kit/texts/errorText';
import { ProductTextInput } from '../kit/ProductTextInput';
import { Spinner } from '../kit/Spinner';
import { useTexts } from '../kit/texts/texts';
import { useKeptFocus } from '../kit/page/useKeptFocus';
import { displayNameProblem } from '../workspace/displayNameProblem';
import { useProfile, type Profile } from '../workspace/useProfile';
import styles from './DisplayNameForm.module.css';
import { useOnSettingsPage, useReportSaveState } from './saveStates';
import { SettingsRow } from './SettingsRow';

/**
 * The outcome of the last save. It stands until the next edit, discard or answer, and failed also
 * marks the field as invalid.
 */
interface Message {
  readonly failed: boolean;
  readonly text: string;
}

/** As the main process keeps it. */
const normalized = (name: string): string => name.normalize('NFC').replace(/\s+/g, ' ').trim();

/**
 * A save can fail in two ways: the call itself goes wrong, or it succeeds and the answer refuses
 * the name. The check of ok has to come first, because data is read only after it. On success the
 * text names the one now in effect, taken from the answer and not from the field.
 */
function messageOf(answer: IpcResult<SetDisplayNameAnswer>, t: Translate): Message {
  if (!answer.ok) return { failed: true, text: t('settings.displayNameFailed', { error: errorText(answer) }) };
  if (answer.data.saved) {
    return { failed: false, text: t('settings.displayNameSaved', { name: answer.data.names.name }) };
  }
  return { failed: true, text: displayNameProblem(answer.data.problem, t) };
}

/**
 * The first match wins, so an unsaved draft hides the other hints. With displayName 'Ami' but name
 * 'Amira Z.', the hint says that 'Ami' is stored while 'Amira Z.' is in use. Without names,
 * namesFailed tells a failure from loading.
 */
function hintOf({ names, namesFailed }: Pick<Profile, 'names' | 'namesFailed'>, draftStays: boolean, t: Translate) {
  if (draftStays) return t('settings.displayNameUnsaved');
  if (names?.displayName && names.name !== names.displayName) {
    return t('settings.displayNameUnused', { name: names.displayName, active: names.name });
  }
  if (names) return t('settings.displayNameHint', { name: names.eCampusName });
  return t(namesFailed ? 'settings.displayNameUnavailable' : 'settings.displayNameLoading');
}

/** What the class calls the trainee. */
export function DisplayNameForm() {
  const t = useTexts();
  const { names, namesFailed, saveDisplayName } = useProfile();
  const hintId = useId();
  const [draft, setDraft] = useState<string | null>(null);
  const [saving, setSaving] = useState(false);
  const [message, setMessage] = useState<Message | null>(null);
  // The input is disabled during a save, and a disabled element cannot keep the focus, so the hook
  // has to know about saving.
  const field = useKeptFocus<HTMLInputElement>(saving);
  const current = names?.displayName ?? '';
  // An emptied field is '' and not null, so it stays empty and does not jump back to the stored
  // name.
  const shown = draft ?? current;
  // Only the normalised draft counts: with 'Ami' stored, ' Ami ' is no change, while '' is one and
  // can be saved.
  const changed = draft !== null && normalized(draft) !== current;

  // In the dialog the draft goes with its category, so nothing is promised there.
  const onPage = useOnSettingsPage();
  // The order ranks the states: a running save hides an earlier failure, and a failure hides the
  // unsaved draft that caused it. Null means there is nothing to report.
  useReportSaveState('displayName', saving ? 'saving' : message?.failed ? 'error' : changed ? 'unsaved' : null);

  // An edit also drops the last message, so a refusal never stands beside a name it was not about.
  // Passing null discards the draft.
  const change = (next: string | null) => {
    setDraft(next);
    setMessage(null);
  };
  const save = async () => {
    setSaving(true);
    const answer = await saveDisplayName(shown);
    setSaving(false);
    // A refused or failed save keeps the draft, so the trainee can correct the name without typing
    // it again.
    if (answer.ok && answer.data.saved) setDraft(null);
    setMessage(messageOf(answer, t));
  };
  const submit = (event: SyntheticEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    if (names && changed && !saving) void save();
  };

  return (
    <SettingsRow
      icon="user"
      label={t('settings.displayName')}
      hint={message?.text ?? hintOf({ names, namesFailed }, changed && onPage, t)}
      hintId={hintId}
      failed={message?.failed ?? false}
    >
      <form className={styles.form} onSubmit={submit}>
        <ProductTextInput
          ref={field}
          label={t('settings.displayName')}
          value={shown}
          maxLength={longestDisplayName}
          placeholder={names?.eCampusName}
          disabled={!names || saving}
          autoComplete="off"
          spellCheck={false}
          aria-describedby={hintId}
          aria-invalid={message?.failed ?? false}
          onChange={(event) => change(event.target.value)}
        />
        <ActionButton className="btn-primary" disabled={!names || saving || !changed}>
          {saving && <Spinner />}
          {t(saving ? 'settings.displayNameSaving' : 'common.save')}
        </ActionButton>
        {changed && !saving && (
          <ActionButton type="button" className="ghost" onClick={() => change(null)}>
            {t('settings.displayNameDiscard')}
          </ActionButton>
        )}
      </form>
    </SettingsRow>
  );
}
