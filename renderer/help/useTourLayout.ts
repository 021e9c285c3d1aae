/*
 * Measures in each animation frame where the step's element stands and works out from it the boxes
 * of spotlight and card. It looks again and again because an element can move through scrolling,
 * loading or a resize without any one event that tells of it. State changes only when the layout
 * does, so a still page costs measuring but no rendering.
 */
import { useLayoutEffect, useState, type RefObject } from 'react';
import { contentBox, findTarget } from './onScreen';
import { placeCard, sameLayout, spotlightBox, type TourLayout } from './placeCard';
import type { TourStep } from './tours';

function measure({ target, hug, side }: TourStep, stage: HTMLElement, card: HTMLElement): TourLayout {
  const { left, top, width, height } = stage.getBoundingClientRect();
  const viewport = { width, height };
  const element = target && findTarget(target);
  const box = element && (hug ? contentBox(element) : element.getBoundingClientRect());
  // Element boxes are relative to the browser window, the spotlight to the stage: an element at
  // 300 on a stage that begins at 20 stands at 280.
  const spotlight = box
    ? spotlightBox({ left: box.left - left, top: box.top - top, width: box.width, height: box.height }, viewport)
    : null;
  return {
    spotlight,
    card: placeCard(spotlight, { width: card.offsetWidth, height: card.offsetHeight }, viewport, side),
    missing: target !== undefined && !spotlight,
  };
}

/** Where spotlight and card stand: they follow the element wherever it goes. Null until it is known. */
export function useTourLayout(
  step: TourStep,
  stage: RefObject<HTMLElement | null>,
  card: RefObject<HTMLElement | null>,
): TourLayout | null {
  const [layout, setLayout] = useState<TourLayout | null>(null);
  useLayoutEffect(() => {
    // Lives in the effect, so each new step starts without a known layout and its first
    // measurement is always set.
    let known: TourLayout | null = null;
    let frame = 0;
    const follow = () => {
      // Asked for before the early returns, so the loop goes on when an element is not mounted yet
      // or nothing has moved.
      frame = requestAnimationFrame(follow);
      if (!stage.current || !card.current) return;
      const now = measure(step, stage.current, card.current);
      // What stands still is not drawn anew.
      if (known && sameLayout(known, now)) return;
      known = now;
      setLayout(now);
    };
    // The first measurement runs at once within the layout effect, so the card can be in place
    // before the browser paints.
    follow();
    return () => cancelAnimationFrame(frame);
  }, [step, stage, card]);
  return layout;
}
