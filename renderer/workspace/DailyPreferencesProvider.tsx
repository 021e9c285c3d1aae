/*
 * Holds the preferences of Today and hands them down with a way to reload and to save. An effect
 * reads them as soon as the account is known and again for each new round. Saves and reads both
 * end in the same state, and a count of saves decides which of two overlapping ones wins.
 */
import { useCallback, useEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import type { IpcResult } from '../../bridge';
import type { DailyPreferences, NamedDailyPreferences } from '../../bridge/today';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { DailyPreferencesContext, type DailyPreferencesState } from './useDailyPreferences';
import { useSnapshots } from './useSnapshots';

/**
 * Reads the preferences of Today, once for each workspace. They stay while the sign-in is expired: a page that is set up
 * must not rearrange itself.
 */
export function DailyPreferencesProvider({ children }: { readonly children: ReactNode }) {
  const accountKnown = Boolean(useSnapshots()?.account);
  const [round, setRound] = useState(0);
  const [preferences, setPreferences] = useState<NamedDailyPreferences | null>(null);
  const [answer, setAnswer] = useState<IpcResult<NamedDailyPreferences> | null>(null);
  // Counts successful saves. As a ref it can be compared when a read answers: a read that began at
  // 0 and finds 1 is out of date.
  const changes = useRef(0);

  useEffect(() => {
    if (!accountKnown) return;
    let wanted = true;
    const before = changes.current;
    void window.api.getDailyPreferences().then((read) => {
      // What was saved meanwhile is newer.
      if (!wanted || changes.current !== before) return;
      setAnswer(read);
      // A failed read changes only the answer, so the last good preferences stay beside the
      // failure.
      if (read.ok) setPreferences(read.data);
    });
    return () => {
      wanted = false;
    };
  }, [accountKnown, round]);

  const reload = useCallback(() => setRound((last) => last + 1), []);
  useRetryAfterSignIn(awaitsSignIn(answer), reload);

  const save = useCallback(async (chosen: DailyPreferences): Promise<boolean> => {
    const saved = await window.api.setDailyPreferences(chosen);
    // A refused save leaves everything as it was; failed speaks only of reading, and the caller
    // learns of the refusal from false.
    if (!saved.ok) return false;
    changes.current += 1;
    setAnswer(saved);
    setPreferences(saved.data);
    return true;
  }, []);

  const failed = answer?.ok === false;
  const state = useMemo<DailyPreferencesState>(
    () => ({ preferences, failed, reload, save }),
    [preferences, failed, reload, save],
  );
  return <DailyPreferencesContext value={state}>{children}</DailyPreferencesContext>;
}
