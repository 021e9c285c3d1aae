/*
 * Checks which element a step finds, how its box is measured, what a wheel turn scrolls and which
 * steps a tour keeps, on small pages drawn for each case.
 */
import { afterEach, expect, test } from 'vitest';
import { contentBox, findTarget, scrollerOf, stepsOnScreen } from './onScreen';

// Leftovers of one test would otherwise be found by the selectors of the next, and the last test
// relies on an empty page.
afterEach(() => document.body.replaceChildren());

/**
 * The fixed frame fills the window, so the body's margin does not shift the coordinates that are
 * compared below.
 */
function draw(html: string): void {
  document.body.innerHTML = `<div style="position: fixed; inset: 0">${html}</div>`;
}

const block = (id: string, rest = '') => `<p id="${id}" ${rest}>Text</p>`;

test.each<[what: string, html: string, found: string | null]>([
  ['the first in the page', block('a') + block('b'), 'a'],
  ['what a hidden part holds', `<div hidden>${block('a')}</div>${block('b')}`, 'b'],
  ['what can be seen but not used', `<div inert>${block('a')}</div>`, null],
  ['what is kept from being heard', `<div aria-hidden="true">${block('a')}</div>`, null],
  ['what is see-through', block('a', 'style="opacity: 0"') + block('b', 'style="visibility: hidden"'), null],
  ['what has no size', block('a', 'style="height: 1px; overflow: hidden"'), null],
])('a step looks for %s', (_, html, found) => {
  draw(html);
  // The first selector makes querySelectorAll throw and the second matches nothing; both must be
  // passed over for the search to reach the paragraphs.
  expect(findTarget([':unknown-to-this-browser', 'em', 'p'])?.id ?? null).toBe(found);
});

test('a box is drawn around what is shown in an element, however large that is', () => {
  draw(
    '<div id="bar" style="width: 500px; height: 40px"><i hidden>x</i><b style="position: absolute; left: 30px; top: 5px; width: 60px; height: 20px"></b></div>',
  );
  const bar = document.querySelector('#bar') ?? document.body;
  expect(contentBox(bar)).toMatchObject({ left: 30, top: 5, width: 60, height: 20 });
  // Without children to measure, the element's own box counts.
  bar.replaceChildren();
  expect(contentBox(bar)).toMatchObject({ width: 500, height: 40 });
});

test('a turn of the wheel reaches what scrolls around the element, else the sheet', () => {
  draw(
    '<div class="app-main"><div id="short" style="overflow: auto"><i></i></div><div id="long" style="overflow: auto; height: 20px"><div style="height: 90px"><i></i></div></div></div>',
  );
  const scroller = (selector: string) => scrollerOf(document.querySelector(selector));
  expect(scroller('#long i')?.id).toBe('long');
  // Its overflow would allow scrolling, but its content is no higher than itself, so the search
  // goes on upwards.
  expect(scroller('#short i')).toHaveClass('app-main');
  expect(scroller('#nothing')).toHaveClass('app-main');
});

test('a tour leaves out what is not on screen, but not what always belongs to it', () => {
  // With nothing on the page, only steps that are not optional or have no target remain.
  expect(stepsOnScreen('mail')).toEqual([]);
  expect(stepsOnScreen('class').map(({ id }) => id)).toEqual(['tabs']);
  expect(stepsOnScreen('chatgpt').map(({ id }) => id)).toEqual(['privacy']);
  expect(stepsOnScreen('onboarding')).toHaveLength(7);
});
