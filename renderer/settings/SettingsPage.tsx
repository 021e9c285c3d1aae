import { ActionButton } from '../kit/ActionButton';
import { PageHeader } from '../kit/PageHeader';
import { RowList } from '../kit/RowList';
import { useTexts } from '../kit/texts';
import { TopBarContent } from '../kit/TopBarContent';
import { useWindowTitle } from '../kit/useWindowTitle';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import { DisplayNameForm } from './DisplayNameForm';
import { PresenceRow } from './PresenceRow';
import styles from './SettingsPage.module.css';

interface SettingsPageProps extends SettingsInputs {
  readonly active: boolean;
}

/** What concerns the sign-in and the app itself. */
export function SettingsPage({
  active,
  leaving,
  leaveDisabled,
  presence,
  onSetPresenceEnabled,
  onCheckForUpdates,
  onOpenChangelog,
  onSignOut,
  onDeleteLocalData,
}: SettingsPageProps) {
  const t = useTexts();
  const title = t('settings.title');
  useWindowTitle(active, [title]);
  return (
    <main className={styles.page}>
      <TopBarContent path={[{ key: 'settings', label: title, icon: 'settings' }]} />
      <PageHeader title={title} />
      <RowList>
        <DisplayNameForm />
        <PresenceRow presence={presence} onSetPresenceEnabled={onSetPresenceEnabled} />
      </RowList>
      <div className={styles.actions}>
        <ActionButton type="button" onClick={onOpenChangelog}>
          {t('settings.changelog')}
        </ActionButton>
        <ActionButton type="button" onClick={onCheckForUpdates}>
          {t('settings.checkForUpdates')}
        </ActionButton>
        <ActionButton type="button" disabled={leaveDisabled} onClick={onSignOut}>
          {t(leaving === 'sign-out' ? 'settings.signingOut' : 'settings.signOut')}
        </ActionButton>
        <ActionButton type="button" className="btn-danger" disabled={leaveDisabled} onClick={onDeleteLocalData}>
          {t(leaving === 'delete' ? 'settings.deletingData' : 'settings.deleteData')}
        </ActionButton>
      </div>
    </main>
  );
}
