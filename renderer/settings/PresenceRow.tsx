/*
 * Shows presence as a switch and hands each flip to onSetPresenceEnabled, keeping no state of its
 * own. The position follows the presence passed in. While that is null the switch looks off, but
 * it is disabled and cannot be flipped.
 */
import { Switch } from '@fluentui/react-components';
import { useTexts } from '../kit/texts/texts';
import type { SettingsInputs } from '../workspace/SettingsInputs';
import { SettingsRow } from './SettingsRow';

/** Whether this app counts among those that are online. */
export function PresenceRow({
  presence,
  onSetPresenceEnabled,
}: Pick<SettingsInputs, 'presence' | 'onSetPresenceEnabled'>) {
  const t = useTexts();
  return (
    <SettingsRow icon="users" label={t('settings.presence')} hint={t('settings.presenceHint')}>
      <Switch
        aria-label={t('settings.presence')}
        checked={presence?.enabled ?? false}
        disabled={presence === null}
        onChange={(_, { checked }) => onSetPresenceEnabled(checked)}
      />
    </SettingsRow>
  );
}
