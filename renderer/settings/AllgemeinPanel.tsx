/*
 * Renders the settings rows for updates, the changelog, the language and presence. The panel keeps
 * no state: the whole set of inputs goes on to the update and presence rows, and presses travel
 * back through the callbacks in it. The language is the exception, because the choice goes
 * straight to changeAppLanguage.
 */
import type { UpdateState } from '../../bridge/updates';
import { ActionButton } from '../kit/ActionButton';
import { BusyIcon } from '../kit/BusyIcon';
import { Icon } from '../kit/Icon';
import { Spinner } from '../kit/Spinner';
import { changeAppLanguage, useTexts } from '../kit/texts/texts';
import { LanguageChoice } from '../workspace/LanguageChoice';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import { PresenceRow } from './PresenceRow';
import { Rows } from './Rows';
import { SettingsRow } from './SettingsRow';

/** Updates, the language and whether the app counts among those online. */
export function AllgemeinPanel(inputs: SettingsInputs) {
  const t = useTexts();
  return (
    <Rows lead={t('settings.allgemeinLead')}>
      <UpdateRow {...inputs} />
      <SettingsRow icon="history" label={t('settings.changelog')}>
        <ActionButton type="button" onClick={inputs.onOpenChangelog}>
          {t('settings.changelogShow')}
        </ActionButton>
      </SettingsRow>
      <SettingsRow icon="globe" label={t('settings.language')}>
        <LanguageChoice onChange={(language) => void changeAppLanguage(language)} />
      </SettingsRow>
      <PresenceRow {...inputs} />
    </Rows>
  );
}

/**
 * A null percent adds nothing to the label, while 40 gives " 40 %". The leading space belongs here
 * because the result is appended directly to the translated text.
 */
const loadingText = ({ percent }: UpdateState): string => (percent === null ? '' : ` ${percent} %`);

/**
 * Phase and version together choose one of three rows. Both early cases also need a version, since
 * their label names it, so 'ready' with a null version still ends at the manual check.
 */
function UpdateRow({ update, checkingUpdates, onCheckForUpdates, onRestartForUpdate }: SettingsInputs) {
  const t = useTexts();
  const { phase, version } = update;
  if (phase === 'ready' && version !== null) {
    return (
      <SettingsRow icon="download" label={t('settings.updateReady', { version })}>
        <ActionButton type="button" className="btn-primary" onClick={onRestartForUpdate}>
          <Icon name="refresh" />
          {t('update.restart')}
        </ActionButton>
      </SettingsRow>
    );
  }
  if (phase === 'downloading' && version !== null) {
    const text = t('settings.updateLoading', { version }) + loadingText(update);
    return <SettingsRow icon={<Spinner />} label={text} live />;
  }
  // Whatever the two cases above leave over lands here. The button stays disabled while
  // checkingUpdates is true, so a second check cannot be started from this row.
  return (
    <SettingsRow icon="refresh" label={t('settings.checkForUpdates')} hint={t('settings.checkForUpdatesHint')}>
      <ActionButton type="button" disabled={checkingUpdates} onClick={onCheckForUpdates}>
        <BusyIcon busy={checkingUpdates} icon="refresh" />
        {t('settings.checkNow')}
      </ActionButton>
    </SettingsRow>
  );
}
