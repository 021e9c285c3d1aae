import { useCallback, useEffect, useState } from 'react';
import type { IpcResult } from '../../bridge';
import { siteClosed, type EmbeddedSite, type EmbeddedSiteState } from '../../bridge/sites';

const stateIn = (answer: IpcResult<EmbeddedSiteState>): EmbeddedSiteState => (answer.ok ? answer.data : siteClosed);

/** What becomes of a site, null until it is known, and a way to ask for it. */
export function useEmbeddedState(site: EmbeddedSite): readonly [EmbeddedSiteState | null, () => Promise<void>] {
  const [state, setState] = useState<EmbeddedSiteState | null>(null);

  useEffect(() => {
    let isNewest = true;
    const stop = window.api.onEmbeddedState((told, now) => {
      if (told !== site) return;
      isNewest = false;
      setState(now);
    });
    void window.api.getEmbeddedState(site).then((answer) => {
      if (isNewest) setState(stateIn(answer));
    });
    return () => {
      isNewest = false;
      stop();
    };
  }, [site]);

  const refresh = useCallback(async () => setState(stateIn(await window.api.getEmbeddedState(site))), [site]);
  return [state, refresh];
}
