import { useContext, type ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { Location } from './Location';
import type { PathEntry } from './path';
import { TopBarSlotsContext } from './page/topBarSlots';
import './TopBarContent.css';

interface TopBarContentProps {
  readonly path: readonly PathEntry[];
  readonly summary?: string | undefined;
  /** While something must not be left, the location leads nowhere. */
  readonly locked?: boolean | undefined;
  readonly actions?: ReactNode;
}

/** Puts a screen's location and actions into the top bar, or here when the screen has no place there. */
export function TopBarContent({ path, summary, locked, actions }: TopBarContentProps) {
  const slots = useContext(TopBarSlotsContext);
  const group = actions && <div className="topbar-actions">{actions}</div>;
  if (!slots) {
    return (
      <>
        <Location path={path} locked={locked} />
        {group}
      </>
    );
  }
  return (
    <>
      {slots.location && createPortal(<Location path={path} locked={locked} summary={summary} />, slots.location)}
      {slots.actions && createPortal(group, slots.actions)}
    </>
  );
}
