import { useEffect, useMemo, useState } from 'react';
import type { Area } from '../../../bridge/navigation';

const narrowWindow = '(max-width: 1080px)';

export interface Drawer {
  /** The window has no room for the whole sidebar beside the area. */
  readonly narrow: boolean;
  /** The sidebar lies above the area. */
  readonly open: boolean;
  readonly setOpen: (open: boolean) => void;
}

/** In a narrow window the whole sidebar comes as a drawer, which goes with the area below it or when the window gets wide. */
export function useDrawer(current: Area): Drawer {
  const [narrow, setNarrow] = useState(() => matchMedia(narrowWindow).matches);
  const [open, setOpen] = useState(false);
  const [below, setBelow] = useState(current);
  if (below !== current) {
    setBelow(current);
    setOpen(false);
  }
  useEffect(() => {
    const query = matchMedia(narrowWindow);
    const changed = () => {
      setNarrow(query.matches);
      setOpen(false);
    };
    query.addEventListener('change', changed);
    return () => query.removeEventListener('change', changed);
  }, []);
  return useMemo(() => ({ narrow, open, setOpen }), [narrow, open]);
}
