import { createContext, useContext } from 'react';
import type { WindowSizingState } from '../../../bridge';
import type { Accent, AppearanceValues, FontSize, SidebarChoice, ThemeChoice } from './appearance';

export interface Appearance extends AppearanceValues {
  readonly chooseTheme: (theme: ThemeChoice) => void;
  readonly chooseAccent: (accent: Accent) => void;
  readonly chooseFontSize: (fontSize: FontSize) => void;
  readonly chooseSidebar: (sidebar: SidebarChoice) => void;
  /** Null until the main process has told it. */
  readonly windowSizing: WindowSizingState | null;
  /** Whether the window did it. */
  readonly changeWindowSizing: (action: 'toggle-fullscreen') => Promise<boolean>;
}

export const AppearanceContext = createContext<Appearance | null>(null);

/** How the window looks, and what changes it. */
export function useAppearance(): Appearance {
  const appearance = useContext(AppearanceContext);
  if (!appearance) throw new Error('useAppearance outside AppearanceProvider');
  return appearance;
}
