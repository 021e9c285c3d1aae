/*
 * Measures the stage and sends its rectangle to the main process, first at once and then on
 * changes of size or visibility. A hidden window and the end of the effect both send null, which
 * withdraws the place.
 */
import { useLayoutEffect, type RefObject } from 'react';
import type { EmbeddedSite, EmbeddedStage } from '../../bridge/sites';

/** Keeps a site where its stage is, for as long as the screen is active and somebody can see the window. */
export function useStagePlace(site: EmbeddedSite, active: boolean, ref: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const stage = ref.current;
    if (!active || !stage) return;
    let sent: string | undefined;
    const report = () => {
      const { x, y, width, height } = stage.getBoundingClientRect();
      const place: EmbeddedStage | null = document.hidden ? null : { x, y, width, height };
      const text = JSON.stringify(place);
      // Several events can report the same layout, and the observer also fires once on its own at
      // the start; an unchanged place is not sent twice.
      if (text === sent) return;
      sent = text;
      void window.api.setEmbeddedStage(site, place);
    };
    report();
    const sizes = new ResizeObserver(report);
    sizes.observe(stage);
    window.addEventListener('resize', report);
    document.addEventListener('visibilitychange', report);
    // When `site` changes, the old one loses its place before the new one gets its own.
    return () => {
      sizes.disconnect();
      window.removeEventListener('resize', report);
      document.removeEventListener('visibilitychange', report);
      void window.api.setEmbeddedStage(site, null);
    };
  }, [site, active, ref]);
}
