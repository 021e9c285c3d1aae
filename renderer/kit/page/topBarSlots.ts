import { createContext, useContext } from 'react';

/** Where an area's screen puts its location and its actions in the top bar; null until they are there. */
export interface TopBarSlots {
  readonly location: HTMLElement | null;
  readonly actions: HTMLElement | null;
}

export const TopBarSlotsContext = createContext<TopBarSlots | null>(null);

/** Whether the screen belongs to an area with a place in the top bar; a dialog's content does not. */
export const useInTopBar = (): boolean => useContext(TopBarSlotsContext) !== null;
