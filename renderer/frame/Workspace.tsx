import { ActionButton } from '../kit/ActionButton';
import { DesignBrand } from '../kit/DesignBrand';
import { useTexts } from '../kit/texts';
import type { SettingsInputs } from '../shell/SettingsInputs';
import { SessionNotice } from '../shell/workspace/SessionNotice';
import styles from './Workspace.module.css';

/** The signed-in window, while it has no areas yet: what concerns the sign-in and the app itself. */
export function Workspace({
  leaving,
  leaveDisabled,
  onCheckForUpdates,
  onOpenChangelog,
  onSignOut,
  onDeleteLocalData,
}: SettingsInputs) {
  const t = useTexts();
  return (
    <div className={styles.workspace}>
      <header>
        <DesignBrand />
      </header>
      <SessionNotice />
      <main>
        <h1>{t('settings.title')}</h1>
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
    </div>
  );
}
