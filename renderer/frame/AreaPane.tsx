import { Suspense, useEffect, useMemo, useRef, type ReactNode, type RefObject } from 'react';
import type { Area } from '../../bridge/navigation';
import { TopBarSlotsContext } from '../kit/topBarSlots';
import { AreaBoundary } from './AreaBoundary';
import { topBarSlots } from './topBar/TopBar';

interface AreaPaneProps {
  readonly area: Area;
  readonly active: boolean;
  /** The top bar, once it is there. */
  readonly bar: HTMLElement | null;
  /** Someone came here from elsewhere: what reads the screen aloud begins with its heading. */
  readonly headingWanted: boolean;
  readonly onHeadingFocused: () => void;
  readonly children: ReactNode;
}

/** Holds one area's screen, which stays as it was left while another area is on screen. */
export function AreaPane({ area, active, bar, headingWanted, onHeadingFocused, children }: AreaPaneProps) {
  const view = useRef<HTMLDivElement>(null);
  const slots = useMemo(() => topBarSlots(bar, area), [bar, area]);
  return (
    <div ref={view} className="view" hidden={!active}>
      <TopBarSlotsContext value={slots}>
        <AreaBoundary>
          <Suspense fallback={null}>
            {children}
            {headingWanted && <HeadingFocus view={view} onFocused={onHeadingFocused} />}
          </Suspense>
        </AreaBoundary>
      </TopBarSlotsContext>
    </div>
  );
}

interface HeadingFocusProps {
  readonly view: RefObject<HTMLElement | null>;
  readonly onFocused: () => void;
}

/** Comes on screen together with the area's own content, which may have had to load first. */
function HeadingFocus({ view, onFocused }: HeadingFocusProps) {
  useEffect(() => {
    const regions = [...(view.current?.querySelectorAll('main') ?? [])];
    const heading = regions.find((region) => region.checkVisibility())?.querySelector('h1');
    heading?.focus({ preventScroll: true });
    onFocused();
  }, [view, onFocused]);
  return null;
}
