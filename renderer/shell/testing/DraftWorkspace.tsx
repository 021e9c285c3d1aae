import { useState } from 'react';
import type { SettingsInputs } from '../../workspace/SettingsInputs';
import { useUnsavedWork } from '../../unsaved/useUnsavedWork';
import { SessionNotice } from '../../workspace/SessionNotice';

/** A workspace of one field: what is written there is unsaved until it is saved. */
export function Workspace({ leaving, leaveDisabled, onSignOut, onDeleteLocalData, onOpenChangelog }: SettingsInputs) {
  const [draft, setDraft] = useState('');
  const [saved, setSaved] = useState('');
  useUnsavedWork(
    'berichtsheft',
    () => ({ state: draft === saved ? 'clean' : 'unsaved', autosave: false, canSave: true, label: 'KW 12' }),
    () => {
      setSaved(draft);
      return Promise.resolve(true);
    },
  );
  return (
    <>
      <SessionNotice />
      <input aria-label="Bericht" value={draft} onChange={(event) => setDraft(event.target.value)} />
      <output>{leaving ?? saved}</output>
      <button disabled={leaveDisabled} onClick={onSignOut}>
        Abmelden
      </button>
      <button disabled={leaveDisabled} onClick={onDeleteLocalData}>
        Löschen
      </button>
      <button onClick={onOpenChangelog}>Neuigkeiten</button>
    </>
  );
}
