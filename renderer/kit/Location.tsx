/*
 * Shows the current place with a back button, the path's menu and an optional summary. Going back
 * calls the previous entry's own onSelect; the button is disabled when locked or when there is no
 * such handler.
 */
import { IconButton } from './IconButton';
import './Location.css';
import type { PathEntry } from './path';
import { PathMenu } from './PathMenu';
import { useTexts } from './texts/texts';

interface LocationProps {
  /** From the root to the current place. */
  readonly path: readonly PathEntry[];
  readonly locked?: boolean | undefined;
  readonly summary?: string | undefined;
}

/** Where the screen is, and the way back. */
export function Location({ path, locked = false, summary }: LocationProps) {
  const t = useTexts();
  // The last entry is the current place: Kurse, Klasse, Woche 3 gives Klasse, and a single entry
  // gives undefined.
  const before = path.at(-2);
  return (
    <nav className="location" aria-label={t('nav.location')}>
      <IconButton
        icon="back"
        label={before ? t('nav.backTo', { title: before.label }) : t('nav.back')}
        title={before ? t('nav.backToTooltip', { title: before.label }) : t('nav.backTooltip')}
        disabled={locked || !before?.onSelect}
        onClick={before?.onSelect}
      />
      <PathMenu path={path} locked={locked} />
      {summary && <p className="location-summary">{summary}</p>}
    </nav>
  );
}
