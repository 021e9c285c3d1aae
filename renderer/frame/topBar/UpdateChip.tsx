/*
 * Renders a small restart button once the update's phase is 'ready' and its version is known, and
 * nothing before that; a click goes straight to the caller's onRestart.
 */
import type { UpdateState } from '../../../bridge/updates';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';

interface UpdateChipProps {
  readonly update: UpdateState;
  readonly onRestart: () => void;
}

/** Offers the restart once an update is ready. */
export function UpdateChip({ update: { phase, version }, onRestart }: UpdateChipProps) {
  const t = useTexts();
  // The null check also narrows version to what the hint text needs.
  if (phase !== 'ready' || version === null) return null;
  return (
    <ActionButton
      type="button"
      className="btn-sm update-chip"
      title={t('update.restartHint', { version })}
      onClick={onRestart}
    >
      <Icon name="refresh" />
      {t('update.restart')}
    </ActionButton>
  );
}
