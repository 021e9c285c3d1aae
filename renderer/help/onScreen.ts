import { appScroller } from '../kit/page/appScroller';
import type { Box } from './placeCard';
import { tours, type TourId, type TourStep } from './tours';

const smallest = 2;
const faintest = 0.05;

/** Whether a person can see the element, be it only after scrolling. */
export function isShown(element: Element): element is HTMLElement | SVGElement {
  if (!(element instanceof HTMLElement || element instanceof SVGElement)) return false;
  if (element.closest('[hidden], [inert], [aria-hidden="true"]')) return false;
  const { width, height } = element.getBoundingClientRect();
  if (width < smallest || height < smallest || element.getClientRects().length === 0) return false;
  const { visibility, display, opacity } = getComputedStyle(element);
  return visibility !== 'hidden' && display !== 'none' && Number(opacity) > faintest;
}

function matches(selector: string, root: ParentNode): readonly Element[] {
  try {
    return [...root.querySelectorAll(selector)];
  } catch {
    // A browser that does not know a selector refuses it.
    return [];
  }
}

/** What the selectors find on screen; an earlier one goes before a later one. */
export function findTarget(selectors: readonly string[], root: ParentNode = document): Element | null {
  for (const selector of selectors) {
    const found = matches(selector, root).find(isShown);
    if (found) return found;
  }
  return null;
}

const isThere = ({ target }: TourStep): boolean => target === undefined || findTarget(target) !== null;

/** The steps that a tour would have now. */
export const stepsOnScreen = (tour: TourId, test: (step: TourStep) => boolean = isThere): readonly TourStep[] =>
  tours[tour].steps.filter((step) => !step.optional || step.target === undefined || test(step));

/** The smallest box around what is shown in the element. */
export function contentBox(element: Element): Box {
  const boxes = [...element.children].filter(isShown).map((child) => child.getBoundingClientRect());
  if (boxes.length === 0) return element.getBoundingClientRect();
  const left = Math.min(...boxes.map((box) => box.left));
  const top = Math.min(...boxes.map((box) => box.top));
  const right = Math.max(...boxes.map((box) => box.right));
  const bottom = Math.max(...boxes.map((box) => box.bottom));
  return { left, top, width: right - left, height: bottom - top };
}

/** What scrolls when a person turns the wheel over the element. */
export function scrollerOf(element: Element | null): HTMLElement | null {
  for (let above = element?.parentElement; above; above = above.parentElement) {
    const { overflowY } = getComputedStyle(above);
    if ((overflowY === 'auto' || overflowY === 'scroll') && above.scrollHeight > above.clientHeight + 1) return above;
  }
  return appScroller();
}
