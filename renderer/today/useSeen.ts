import { useLayoutEffect, useRef, useState } from 'react';
import type { WorkspaceSnapshots } from '../../bridge/workspace';
import { appScrollTop, scrollAppTo } from '../kit/page/appScroller';
import { useTexts } from '../kit/texts/texts';
import { useToast } from '../kit/useToast';

/** Marks all that is new as seen. It leaves the screen at once, and comes back when that fails. */
export function useSeen(snapshots: WorkspaceSnapshots | null): {
  readonly seen: boolean;
  readonly markAllSeen: () => void;
} {
  const t = useTexts();
  const toast = useToast();
  const [seenSnapshots, setSeenSnapshots] = useState<WorkspaceSnapshots | null>(null);
  const seen = snapshots !== null && snapshots === seenSnapshots;
  const place = useRef<number | null>(null);

  // The button that was pressed has gone, and the page is shorter.
  useLayoutEffect(() => {
    if (!seen || place.current === null) return;
    document.getElementById('today-agenda')?.focus({ preventScroll: true });
    scrollAppTo({ top: place.current, behavior: 'instant' });
    place.current = null;
  }, [seen]);

  const mark = async () => {
    place.current = appScrollTop();
    setSeenSnapshots(snapshots);
    const answer = await window.api.markAllSeen();
    if (answer.ok) return;
    setSeenSnapshots(null);
    toast.error(t('today.allSeenFailed'));
  };
  return { seen, markAllSeen: () => void mark() };
}
