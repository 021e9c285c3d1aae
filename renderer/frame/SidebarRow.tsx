/*
 * Draws one button of the sidebar with its symbol, name, hint and unread count. A hint goes before
 * the unread count where only one of them can be told, which is in the colour of the dot and in
 * the text for the rail. Outside the rail both can stand side by side.
 */
import { CountBadge } from '../kit/CountBadge';
import { badgeCount } from '../kit/formats';
import { Icon } from '../kit/Icon';
import { useTexts } from '../kit/texts';
import { areaRows } from './areaRows';
import type { Destination } from './search';
import { hintText, navTone, type Hint } from './statusHints';

interface SidebarRowProps {
  readonly row: Destination;
  readonly current: boolean;
  readonly hint?: Hint | null | undefined;
  readonly unread?: number | undefined;
  readonly disabled?: boolean | undefined;
  /** Only the symbol can be seen. */
  readonly inRail: boolean;
  readonly onClick: () => void;
}

/**
 * The default for `hint` replaces undefined only, but null passes through with the same meaning:
 * no hint.
 */
export function SidebarRow({
  row,
  current,
  hint = null,
  unread = 0,
  disabled = false,
  inRail,
  onClick,
}: SidebarRowProps) {
  const t = useTexts();
  const { icon, label } = areaRows[row];
  const name = t(label);
  // Without a hint, 3 unread give 'accent' and 0 give 'plain', which draws no dot.
  const tone = hint ? navTone(hint) : unread > 0 ? 'accent' : 'plain';
  const unreadText = unread > 0 ? t('nav.unread', { count: unread }) : null;
  // The first entry is the name, the second may be null and is dropped. In the rail the rest
  // becomes the button's spoken name and its tooltip; otherwise the visible content names the
  // button, and both attributes are left off.
  const told = [name, hint ? hintText(hint, t) : unreadText].filter((part) => part !== null);
  // The badge is an image to screen readers, so that they read the whole unread text and not the
  // bare number.
  return (
    <button
      type="button"
      className="sidebar-item"
      data-nav={row}
      aria-current={current ? 'page' : undefined}
      aria-label={inRail ? told.join(', ') : undefined}
      title={inRail ? told.join(' · ') : undefined}
      disabled={disabled}
      onClick={onClick}
    >
      <span className="sidebar-icon">
        <Icon name={icon} />
        {tone !== 'plain' && <i className="sidebar-dot" data-tone={tone} />}
      </span>
      <span className="sidebar-label">{name}</span>
      {hint && (
        <span className="sidebar-hint" data-tone={tone}>
          {hintText(hint, t)}
        </span>
      )}
      {unreadText !== null && (
        <span
          className="sidebar-count"
          role="img"
          aria-label={unreadText}
          title={t('outlook.sidebarCount', { count: unread })}
        >
          <CountBadge>{badgeCount(unread)}</CountBadge>
        </span>
      )}
    </button>
  );
}
