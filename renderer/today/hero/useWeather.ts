/*
 * Polls the weather once a minute while it is wanted and keeps the last reading together with the
 * preferences it was asked for. A change of preferences, of `wanted` or of the resumes context
 * tears the timer down and starts again with an immediate request. Hidden pages cancel instead of
 * asking.
 */
import { useContext, useEffect, useState } from 'react';
import type { NamedDailyPreferences, WeatherReading } from '../../../bridge/today';
import { ResumesContext } from '../../kit/session/sessionContexts';
import { awaitsSignIn } from '../../kit/session/sessionRules';

const everyMs = 60_000;
const unavailable: WeatherReading = { state: 'unavailable', observation: null };

interface Kept {
  readonly preferences: NamedDailyPreferences;
  readonly reading: WeatherReading;
}

/** The weather of the chosen place, asked for only while the page that shows it can be seen. */
export function useWeather(active: boolean, preferences: NamedDailyPreferences | null): WeatherReading | null {
  const resumes = useContext(ResumesContext);
  const [kept, setKept] = useState<Kept | null>(null);
  const wanted = active && preferences?.weather === true && preferences.city !== null;

  useEffect(() => {
    if (!wanted) return;
    let running = true;
    let last = 0;
    const refresh = async () => {
      // Even a call that only cancels takes a new number, so an answer overtaken by a later call
      // is dropped below.
      const number = ++last;
      if (document.visibilityState !== 'visible') {
        await window.api.cancelDailyWeather();
        return;
      }
      const answer = await window.api.getDailyWeather();
      // While the sign-in is expired, what was measured only grows old.
      if (!running || number !== last || awaitsSignIn(answer)) return;
      setKept({ preferences, reading: answer.ok ? answer.data : unavailable });
    };
    const again = () => void refresh();
    again();
    const timer = setInterval(again, everyMs);
    document.addEventListener('visibilitychange', again);
    return () => {
      running = false;
      clearInterval(timer);
      document.removeEventListener('visibilitychange', again);
      void window.api.cancelDailyWeather();
    };
  }, [wanted, preferences, resumes]);
  // Compared by identity: after a change the old place's reading is withheld until a new one
  // arrives.
  return kept?.preferences === preferences ? kept.reading : null;
}
