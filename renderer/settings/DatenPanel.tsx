/*
 * Offers signing out and deleting local data, each as a row with one button. Both actions run in
 * the caller, which reports through leaving which of them is under way. The rows only turn that
 * into labels and busy icons.
 */
import { ActionButton } from '../kit/ActionButton';
import { BusyIcon } from '../kit/BusyIcon';
import { useTexts } from '../kit/texts/texts';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import { Rows } from './Rows';
import { SettingsRow } from './SettingsRow';

/** Signing out, and deleting what the app keeps on this computer. */
export function DatenPanel({ leaving, leaveDisabled, onSignOut, onDeleteLocalData }: SettingsInputs) {
  const t = useTexts();
  // Leaving holds a single value, so at most one of the two flags is true. With 'delete', only the
  // trash row changes its label and shows itself busy, yet leaveDisabled locks both buttons
  // together.
  const [signingOut, deleting] = [leaving === 'sign-out', leaving === 'delete'];
  return (
    <Rows lead={t('settings.datenLead')}>
      <SettingsRow
        icon="signout"
        label={t(signingOut ? 'settings.signingOut' : 'settings.signOut')}
        hint={t('settings.signOutHint')}
      >
        <ActionButton type="button" disabled={leaveDisabled} onClick={onSignOut}>
          <BusyIcon busy={signingOut} icon="signout" />
          {t('settings.signOut')}
        </ActionButton>
      </SettingsRow>
      <SettingsRow
        icon="trash"
        label={t(deleting ? 'settings.deletingData' : 'settings.deleteData')}
        hint={t('settings.deleteDataHint')}
      >
        <ActionButton type="button" className="btn-danger" disabled={leaveDisabled} onClick={onDeleteLocalData}>
          <BusyIcon busy={deleting} icon="trash" />
          {t('settings.deleteData')}
        </ActionButton>
      </SettingsRow>
    </Rows>
  );
}
