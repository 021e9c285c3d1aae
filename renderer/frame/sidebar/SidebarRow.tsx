/*
 * Draws one way to an area as a button, whole or, in the rail, as a symbol with a dot. The hint
 * and the unread count become texts and one tone, which the dot takes in both forms. The whole row
 * sets the texts beside the label, while the rail joins them for the tooltip and the accessible
 * name.
 */
import { Tooltip } from '@fluentui/react-components';
import { useState } from 'react';
import { CountBadge } from '../../kit/CountBadge';
import { badgeCount } from '../../kit/texts/formats';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { areaRows, type Destination } from '../../workspace/areaRows';
import { hintText, navTone, type Hint } from './statusHints';

interface SidebarRowProps {
  readonly row: Destination;
  readonly current: boolean;
  readonly hint: Hint | null;
  readonly unread: number;
  /** Why there is no way yet; null where there is one. */
  readonly closed: string | null;
  /** Only the symbol can be seen. */
  readonly inRail: boolean;
  readonly onClick: () => void;
}

/** One way to go, with what is new there. */
export function SidebarRow({ row, current, hint, unread, closed, inRail, onClick }: SidebarRowProps) {
  const t = useTexts();
  const [named, setNamed] = useState(false);
  // Else it would come back over the next area.
  if (named && current) setNamed(false);
  const { icon, label } = areaRows[row];
  const name = t(label);
  // Null stays null here, which the filter and the check before the hint's element rely on.
  const hinted = hint && hintText(hint, t);
  const unreadText = unread > 0 ? t('nav.unread', { count: unread }) : null;
  // The hint decides before the unread count: an overdue hint with 3 unread gives 'danger', and 3
  // unread alone give 'accent'.
  const tone = hint ? navTone(hint) : unread > 0 ? 'accent' : 'plain';
  // The unread text is told only where there is no hint, whereas the whole row shows both. Parts
  // that are null drop out, so no separator is left over.
  const told = [name, hinted ?? unreadText, closed].filter((part) => part !== null);
  const button = (
    <button
      type="button"
      className="sidebar-item"
      data-nav={row}
      aria-current={current ? 'page' : undefined}
      aria-label={inRail ? told.join(', ') : undefined}
      title={inRail ? undefined : (closed ?? undefined)}
      disabled={closed !== null}
      onClick={onClick}
    >
      <span className="sidebar-icon">
        <Icon name={icon} />
        {tone !== 'plain' && <i className="sidebar-dot" data-tone={tone} />}
      </span>
      {!inRail && (
        <>
          <span className="sidebar-label">{name}</span>
          {hinted !== null && (
            <span className="sidebar-hint" data-tone={tone}>
              {hinted}
            </span>
          )}
          {unreadText !== null && (
            <Tooltip content={t('outlook.sidebarCount', { count: unread })} relationship="inaccessible">
              <span className="sidebar-count" role="img" aria-label={unreadText}>
                <CountBadge>{badgeCount(unread)}</CountBadge>
              </span>
            </Tooltip>
          )}
        </>
      )}
    </button>
  );
  // The whole row has its label on screen and the reason for being closed in its title.
  if (!inRail) return button;
  return (
    <Tooltip
      content={told.join(' · ')}
      relationship="inaccessible"
      positioning="after"
      visible={named}
      onVisibleChange={(_, { visible }) => setNamed(visible)}
    >
      {button}
    </Tooltip>
  );
}
