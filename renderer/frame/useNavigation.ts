import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { appScrollTop, scrollAppTo, scrollAreaToTop } from '../kit/page/appScroller';
import { useWatched } from '../kit/watched';
import { Navigation } from './Navigation';
import type { NavigationState } from './navigationState';

/** The workspace's navigation, which also goes where the main process asks. */
export function useNavigation(): readonly [Navigation, NavigationState] {
  const [navigation] = useState(() => new Navigation({ scrollTop: appScrollTop, scrollToTop: scrollAreaToTop }));
  const state = useWatched(navigation.state);
  const { current } = state;
  useEffect(() => window.api.onNavigate((request) => navigation.goTo(request)), [navigation]);
  const shown = useRef(current);
  // Before it is painted, so that nobody sees the area jump.
  useLayoutEffect(() => {
    // The first one is where it belongs, and scrolling would lay the whole page out an additional time.
    if (shown.current === current) return;
    shown.current = current;
    scrollAppTo({ top: navigation.offsetOf(current) });
  }, [navigation, current]);
  return [navigation, state];
}
