import { useContext, useEffect, useRef, useState } from 'react';
import type { ReportDayPreview } from '../../../bridge/berichtsheft';
import { SessionGenerationContext } from '../../kit/session/sessionContexts';

export type KeptPreview = ReportDayPreview | { readonly kind: 'unavailable' };

/** Whoever only moves the pointer along asks for nothing. */
const delayMs = 450;
const mostPreviews = 84;

/** What the Berichtsheft says of the days that were pointed at; a day that failed is asked for again next time. */
export function useDayPreviews(pointed: string | null): ReadonlyMap<string, KeptPreview> {
  const generation = useContext(SessionGenerationContext);
  const [previews, setPreviews] = useState<ReadonlyMap<string, KeptPreview>>(new Map());
  const asking = useRef(new Set<string>());
  const known = pointed !== null && (previews.get(pointed)?.kind ?? 'unavailable') !== 'unavailable';

  useEffect(() => {
    if (pointed === null || known || generation === null) return;
    const ask = async () => {
      if (asking.current.has(pointed)) return;
      asking.current.add(pointed);
      const answer = await window.api.getBerichtsheftDayPreview(pointed, generation);
      asking.current.delete(pointed);
      setPreviews((before) => {
        const next = new Map(before);
        next.delete(pointed);
        next.set(pointed, answer.ok ? answer.data : { kind: 'unavailable' });
        return new Map([...next].slice(-mostPreviews));
      });
    };
    const timer = setTimeout(() => void ask(), delayMs);
    return () => clearTimeout(timer);
  }, [pointed, known, generation]);
  return previews;
}
