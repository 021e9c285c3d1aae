import type { BerichtsheftEntry } from '../../../bridge/berichtsheft';
import { StatusPill } from '../../kit/StatusPill';
import { useTexts } from '../../kit/texts/texts';
import { statusText, statusTint } from '../reportTexts';

/** How far a week is on its way to being accepted. */
export function StatusBadge({ entry }: { readonly entry: BerichtsheftEntry }) {
  const t = useTexts();
  return <StatusPill tint={statusTint(entry)}>{statusText(entry, t)}</StatusPill>;
}
