/*
 * Fixes the icon and the translated label of an IconButton, so that callers pass only the click
 * handler and the disabled and busy states.
 */
import { IconButton } from './IconButton';
import { useTexts } from './texts/texts';

interface RefreshButtonProps {
  readonly onClick: () => void;
  readonly disabled?: boolean | undefined;
  readonly busy?: boolean | undefined;
}

export function RefreshButton({ onClick, disabled, busy }: RefreshButtonProps) {
  const t = useTexts();
  return <IconButton icon="refresh" label={t('common.refresh')} onClick={onClick} disabled={disabled} busy={busy} />;
}
