/*
 * Checks the pure geometry of a tour with plain numbers: the spotlight's frame, and the card's
 * side, position and arrow.
 */
import { expect, test } from 'vitest';
import { placeCard, spotlightBox, type Box, type CardLayout, type Side } from './placeCard';

const viewport = { width: 1000, height: 600 };
const card = { width: 300, height: 200 };
const box = (left: number, top: number, width: number, height: number): Box => ({ left, top, width, height });

// Over two edges: the left side, -46 with the halo, is held at 2 and the right one is 66, so the
// width is 64. With only the halo inside, 596 to 598 leaves a height of 2, too thin to draw.
test.each<[of: string, box: Box, spotlight: Box | null]>([
  ['inside', box(100, 100, 50, 20), box(94, 94, 62, 32)],
  ['over two edges', box(-40, 580, 100, 100), box(2, 574, 64, 24)],
  ['outside', box(100, -200, 50, 100), null],
  ['only its halo inside', box(100, 602, 50, 40), null],
])('the spotlight on an element %s', (_, element, spotlight) => {
  expect(spotlightBox(element, viewport)).toEqual(spotlight);
});

// For the wished right side, 100 pixels are left beside the element but the card needs 300 plus
// gap and margin. On the left there are 600, so it starts at 600 - 16 - 300 = 284.
test.each<[of: string, spot: Box | null, wished: Side, layout: CardLayout]>([
  ['at the wished side', box(400, 100, 100, 40), 'bottom', { placement: 'bottom', left: 300, top: 156, arrow: 150 }],
  ['opposite before below', box(600, 200, 300, 40), 'right', { placement: 'left', left: 284, top: 120, arrow: 100 }],
  [
    'below where neither side has room',
    box(100, 50, 800, 40),
    'left',
    { placement: 'bottom', left: 350, top: 106, arrow: 150 },
  ],
  [
    'kept from the edge, its arrow from the corner',
    box(2, 100, 20, 40),
    'bottom',
    { placement: 'bottom', left: 12, top: 156, arrow: 22 },
  ],
  [
    'in the middle where all is lit',
    box(2, 2, 996, 596),
    'top',
    { placement: 'center', left: 350, top: 200, arrow: null },
  ],
  ['in the middle without an element', null, 'top', { placement: 'center', left: 350, top: 200, arrow: null }],
])('the card %s', (_, spot, wished, layout) => {
  expect(placeCard(spot, card, viewport, wished)).toEqual(layout);
});

// Centring would give (600 - 900) / 2 = -150, which is raised to the margin of 12 so that the
// card's beginning stays visible.
test('a card that is larger than the window begins at its edge', () => {
  const layout = placeCard(box(10, 10, 50, 50), { width: 900, height: 700 }, { width: 600, height: 400 }, 'right');
  expect(layout).toEqual({ placement: 'center', left: 12, top: 12, arrow: null });
});
