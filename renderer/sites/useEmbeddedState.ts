import { useCallback, useEffect, useRef, useState } from 'react';
import type { IpcResult } from '../../bridge';
import { siteClosed, type EmbeddedSite, type EmbeddedSiteState } from '../../bridge/sites';

const stateIn = (answer: IpcResult<EmbeddedSiteState>): EmbeddedSiteState => (answer.ok ? answer.data : siteClosed);

/** What becomes of a site, null until it is known, and a way to ask for it. */
export function useEmbeddedState(site: EmbeddedSite): readonly [EmbeddedSiteState | null, () => Promise<void>] {
  const [state, setState] = useState<EmbeddedSiteState | null>(null);
  /** Rises with everything that is told unasked, which is newer than an answer still on its way. */
  const told = useRef(0);

  const refresh = useCallback(async () => {
    const asked = told.current;
    const answer = await window.api.getEmbeddedState(site);
    if (told.current === asked) setState(stateIn(answer));
  }, [site]);

  useEffect(() => {
    const stop = window.api.onEmbeddedState((about, now) => {
      if (about !== site) return;
      told.current += 1;
      setState(now);
    });
    void refresh();
    return () => {
      told.current += 1;
      stop();
    };
  }, [site, refresh]);

  return [state, refresh];
}
