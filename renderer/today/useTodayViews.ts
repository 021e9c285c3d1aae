import { useEffect, useRef, useState, type RefObject } from 'react';
import { appScrollTop, scrollAppTo } from '../kit/page/appScroller';
import type { ClassSection, OpenRequests } from '../workspace/openRequests';

interface State {
  readonly view: 'home' | 'class';
  /** The class's page was open once and stays as it was left. */
  readonly classMounted: boolean;
  readonly classTab: ClassSection;
  readonly focusRequest: { readonly id: number } | null;
  /** The last requests that were taken. */
  readonly opened: number;
  readonly home: number;
}

interface Inputs {
  readonly openRequest: OpenRequests['today'];
  readonly homeRequest: number;
  /** The class's group on the platform; null until it is known. */
  readonly classRefId: string | null;
}

/** What follows from requests that came since the last drawing; each is taken once, whatever becomes of it. */
function requested(state: State, { openRequest, homeRequest, classRefId }: Inputs): State {
  let next = state;
  if (homeRequest !== next.home) next = { ...next, home: homeRequest, view: 'home' };
  if (openRequest && openRequest.id !== next.opened) {
    next = { ...next, opened: openRequest.id };
    if (openRequest.refId === classRefId) {
      next = {
        ...next,
        view: 'class',
        classMounted: true,
        classTab: openRequest.focus ?? 'members',
        focusRequest: { id: (next.focusRequest?.id ?? 0) + 1 },
      };
    }
  }
  return next;
}

/** Where Today was left for the class's page. */
interface HomePlace {
  readonly top: number;
  readonly focused: Element | null;
}

export interface TodayViews extends Pick<State, 'view' | 'classMounted' | 'classTab' | 'focusRequest'> {
  readonly showHome: () => void;
  readonly chooseClassTab: (tab: ClassSection) => void;
  /** Call it before something on Today leads to the class's page: coming back leads to the same place. */
  readonly rememberHome: () => void;
}

/** The two views of Today, and the way between them. */
export function useTodayViews(inputs: Inputs, homeHeading: RefObject<HTMLElement | null>): TodayViews {
  const [state, setState] = useState<State>(() => ({
    view: 'home',
    classMounted: false,
    classTab: 'members',
    focusRequest: null,
    opened: 0,
    home: inputs.homeRequest,
  }));
  const current = requested(state, inputs);
  if (current !== state) setState(current);
  const { view } = current;

  const place = useRef<HomePlace>({ top: 0, focused: null });
  const drawn = useRef(view);
  useEffect(() => {
    if (drawn.current === view) return;
    drawn.current = view;
    if (view === 'class') {
      scrollAppTo({ top: 0, behavior: 'instant' });
      return;
    }
    const { top, focused } = place.current;
    place.current = { top: 0, focused: null };
    scrollAppTo({ top, behavior: 'instant' });
    const target = focused?.isConnected && focused.checkVisibility() ? focused : homeHeading.current;
    if (target instanceof HTMLElement) target.focus({ preventScroll: true });
  }, [view, homeHeading]);

  return {
    ...current,
    showHome: () => setState((last) => ({ ...last, view: 'home' })),
    chooseClassTab: (classTab) => setState((last) => ({ ...last, classTab })),
    rememberHome: () => {
      place.current = { top: appScrollTop(), focused: document.activeElement };
    },
  };
}
