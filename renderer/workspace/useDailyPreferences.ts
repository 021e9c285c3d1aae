import { createContext, useContext } from 'react';
import type { DailyPreferences, NamedDailyPreferences } from '../../bridge/today';

export interface DailyPreferencesState {
  /** Null until they are known. */
  readonly preferences: NamedDailyPreferences | null;
  /** They could not be read; those that were known stay. */
  readonly failed: boolean;
  readonly reload: () => void;
  /** Answers whether they are saved. */
  readonly save: (preferences: DailyPreferences) => Promise<boolean>;
}

export const DailyPreferencesContext = createContext<DailyPreferencesState>({
  preferences: null,
  failed: false,
  reload: () => undefined,
  save: () => Promise.resolve(false),
});

/** How the trainee set up Today. */
export const useDailyPreferences = (): DailyPreferencesState => useContext(DailyPreferencesContext);
