export type Side = 'top' | 'bottom' | 'left' | 'right';

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** In pixels from the window's upper left corner. */
export interface Box extends Size {
  readonly left: number;
  readonly top: number;
}

export interface CardLayout {
  readonly placement: Side | 'center';
  readonly left: number;
  readonly top: number;
  /** Where the arrow stands on the edge that faces the element. */
  readonly arrow: number | null;
}

export interface TourLayout {
  readonly spotlight: Box | null;
  readonly card: CardLayout;
  /** The step has an element, but it is not to be seen. */
  readonly missing: boolean;
}

/** From the card to the window's edge. */
const margin = 12;
/** From the card to the spotlight. */
const gap = 16;
/** From the arrow to the card's corner. */
const corner = 22;
/** From the element to the spotlight's edge. */
const halo = 6;
const edge = 2;
const thinnest = 4;

/** The frame around an element, as far as it is in the window; null where nothing of it is. */
export function spotlightBox({ left, top, width, height }: Box, viewport: Size): Box | null {
  const from = { left: Math.max(edge, left - halo), top: Math.max(edge, top - halo) };
  const right = Math.min(viewport.width - edge, left + width + halo);
  const bottom = Math.min(viewport.height - edge, top + height + halo);
  const size = { width: right - from.left, height: bottom - from.top };
  return size.width < thinnest || size.height < thinnest ? null : { ...from, ...size };
}

/** Where it fits nowhere, the low end counts. */
const clamp = (value: number, low: number, high: number): number => Math.max(low, Math.min(value, high));

const opposite: Readonly<Record<Side, Side>> = { top: 'bottom', bottom: 'top', left: 'right', right: 'left' };

function fits(side: Side, spot: Box, card: Size, viewport: Size): boolean {
  const room = {
    top: spot.top,
    bottom: viewport.height - spot.top - spot.height,
    left: spot.left,
    right: viewport.width - spot.left - spot.width,
  }[side];
  const isUpright = side === 'top' || side === 'bottom';
  const [across, along] = isUpright ? (['height', 'width'] as const) : (['width', 'height'] as const);
  return room - margin >= card[across] + gap && card[along] <= viewport[along] - 2 * margin;
}

/** Puts the card beside the spotlight, at the wished side if it fits there, else at another, else in the middle. */
export function placeCard(spot: Box | null, card: Size, viewport: Size, wished: Side): CardLayout {
  const sides = [wished, opposite[wished], 'bottom', 'right', 'top', 'left'] as const;
  const side = spot && sides.find((one) => fits(one, spot, card, viewport));
  if (!spot || !side) {
    const middle = (extent: 'width' | 'height') => Math.max(margin, Math.round((viewport[extent] - card[extent]) / 2));
    return { placement: 'center', left: middle('width'), top: middle('height'), arrow: null };
  }
  if (side === 'top' || side === 'bottom') {
    const center = spot.left + spot.width / 2;
    const left = clamp(Math.round(center - card.width / 2), margin, viewport.width - margin - card.width);
    const top = side === 'bottom' ? spot.top + spot.height + gap : spot.top - gap - card.height;
    const arrow = clamp(Math.round(center - left), corner, card.width - corner);
    return { placement: side, left, top: Math.round(top), arrow };
  }
  const center = spot.top + spot.height / 2;
  const top = clamp(Math.round(center - card.height / 2), margin, viewport.height - margin - card.height);
  const left = side === 'right' ? spot.left + spot.width + gap : spot.left - gap - card.width;
  const arrow = clamp(Math.round(center - top), corner, card.height - corner);
  return { placement: side, left: Math.round(left), top, arrow };
}

const sameBox = (one: Box | null, other: Box | null): boolean =>
  one === other ||
  (one !== null &&
    other !== null &&
    one.left === other.left &&
    one.top === other.top &&
    one.width === other.width &&
    one.height === other.height);

/** Whether nothing has moved. */
export const sameLayout = (one: TourLayout, other: TourLayout): boolean =>
  one.missing === other.missing &&
  sameBox(one.spotlight, other.spotlight) &&
  one.card.placement === other.card.placement &&
  one.card.left === other.card.left &&
  one.card.top === other.card.top &&
  one.card.arrow === other.card.arrow;
