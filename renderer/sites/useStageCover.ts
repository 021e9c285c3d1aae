import { useEffect, useState, type RefObject } from 'react';
import type { EmbeddedSite } from '../../bridge/sites';
import { stageCovered } from './stageCovered';

/** Not every change of what is on screen changes the page: some things only move. */
const everyMs = 400;

const attributeFilter = ['open', 'hidden', 'class', 'style', 'aria-expanded', 'data-state'];

/** What was painted before is on screen after the second frame. */
const nextFrames = (): Promise<void> =>
  new Promise((painted) => requestAnimationFrame(() => requestAnimationFrame(() => painted())));

/**
 * Makes a site give way to menus, dialogs and toasts over its stage. Answers the last picture of it, as a data address,
 * which stands in its place meanwhile.
 */
export function useStageCover(
  site: EmbeddedSite,
  active: boolean,
  ref: RefObject<HTMLElement | null>,
): string | undefined {
  const [picture, setPicture] = useState<string>();

  useEffect(() => {
    const stage = ref.current;
    if (!active || !stage) return;
    let covered = false;
    /** Rises with each change: what an older one still waits for no longer counts. */
    let change = 0;
    let frame: number | undefined;

    const follow = async (): Promise<void> => {
      const own = ++change;
      if (covered && site !== 'outlook') {
        const answer = await window.api.captureEmbedded(site);
        if (own !== change) return;
        if (answer.ok && answer.data !== null) {
          setPicture(answer.data);
          await nextFrames();
          if (own !== change) return;
        }
      }
      void window.api.setEmbeddedCovered(site, covered);
    };
    const look = () => {
      frame = undefined;
      const now = stageCovered(stage);
      if (now === covered) return;
      covered = now;
      void follow();
    };
    const lookSoon = () => {
      frame ??= requestAnimationFrame(look);
    };

    lookSoon();
    const changes = new MutationObserver(lookSoon);
    changes.observe(document, { subtree: true, childList: true, attributes: true, attributeFilter });
    const timer = setInterval(lookSoon, everyMs);
    return () => {
      changes.disconnect();
      clearInterval(timer);
      if (frame !== undefined) cancelAnimationFrame(frame);
      change++;
      void window.api.setEmbeddedCovered(site, false);
    };
  }, [site, active, ref]);

  return picture;
}
