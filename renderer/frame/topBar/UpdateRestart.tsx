/*
 * Shows a restart button while the update is in phase 'ready' with a version, and renders nothing
 * otherwise; the restart itself is left to the caller's onRestart.
 */
import type { UpdateState } from '../../../bridge/updates';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts';

interface UpdateRestartProps {
  readonly update: UpdateState;
  readonly onRestart: () => void;
}

/** Offers the restart for as long as a new version is ready. */
export function UpdateRestart({ update: { phase, version }, onRestart }: UpdateRestartProps) {
  const t = useTexts();
  // Both conditions must hold, since the hint names the version.
  if (phase !== 'ready' || version === null) return null;
  return (
    <ActionButton type="button" className="btn-sm" title={t('update.restartHint', { version })} onClick={onRestart}>
      <Icon name="refresh" />
      {t('update.restart')}
    </ActionButton>
  );
}
