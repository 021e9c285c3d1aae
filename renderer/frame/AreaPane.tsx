import { useCallback, useEffect, useRef, useState, type ReactNode, type RefObject } from 'react';
import type { Area } from '../../bridge/navigation';
import { TopBarSlotsContext, type TopBarSlots } from '../kit/page/topBarSlots';
import { AreaBoundary } from './AreaBoundary';
import { headingIn, keepHeadingFocus } from './headingFocus';
import { topBarSlots } from './topBar/TopBar';

interface AreaPaneProps {
  readonly area: Area;
  readonly active: boolean;
  readonly bar: RefObject<HTMLElement | null>;
  /** Someone came here from elsewhere: what reads the screen aloud begins with its heading. */
  readonly headingWanted: boolean;
  readonly onHeadingFocused: () => void;
  readonly children: ReactNode;
}

/** Holds one area's screen, which stays as it was left while another area is on screen. */
export function AreaPane({ area, active, bar, headingWanted, onHeadingFocused, children }: AreaPaneProps) {
  const view = useRef<HTMLDivElement>(null);
  const [slots, setSlots] = useState<TopBarSlots>({ location: null, actions: null });
  // The bar is there when the view is. Only what stands in it is drawn again for it, and not the whole workspace.
  const attach = useCallback(
    (element: HTMLDivElement | null) => {
      view.current = element;
      if (element) setSlots(topBarSlots(bar.current, area));
    },
    [bar, area],
  );
  return (
    <div ref={attach} className="view" hidden={!active}>
      <TopBarSlotsContext value={slots}>
        <AreaBoundary>
          {children}
          {headingWanted && <HeadingFocus view={view} onFocused={onHeadingFocused} />}
        </AreaBoundary>
      </TopBarSlotsContext>
    </div>
  );
}

interface HeadingFocusProps {
  readonly view: RefObject<HTMLElement | null>;
  readonly onFocused: () => void;
}

/** Waits for the heading, since the area's code may have to load first. */
function HeadingFocus({ view, onFocused }: HeadingFocusProps) {
  useEffect(() => {
    const area = view.current;
    if (!area) return;
    const focusHeading = () => {
      const heading = headingIn(area);
      if (!heading) return;
      heading.focus({ preventScroll: true });
      keepHeadingFocus(area, heading);
      onFocused();
    };
    const changes = new MutationObserver(focusHeading);
    changes.observe(area, { childList: true, subtree: true });
    focusHeading();
    return () => changes.disconnect();
  }, [view, onFocused]);
  return null;
}
