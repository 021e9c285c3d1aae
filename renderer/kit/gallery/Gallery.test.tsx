import { screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { fontScales } from '../look/appearance';
import { renderInWindow } from '../testing/renderInWindow';
import { Gallery } from './Gallery';
import { lengthenTexts } from './longTexts';

// The font size is kept in localStorage and would otherwise carry over into the next test.
afterEach(() => localStorage.clear());

/**
 * Turns an element into a short line such as "BUTTON Deutsch", so that a failure names the
 * culprits.
 */
const describe = (element: Element | null) =>
  `${element?.tagName ?? ''} ${element?.getAttribute('aria-label') ?? element?.textContent ?? ''}`;

test('everything has a name, and the keyboard alone reaches it', async () => {
  renderInWindow(<Gallery />);
  // getAllByRole throws when a role is missing, so the gallery must hold at least one control of
  // each of the five.
  const controls = (['button', 'textbox', 'searchbox', 'radio', 'tab'] as const).flatMap((role) =>
    screen.getAllByRole(role),
  );
  for (const control of controls) expect(control).toHaveAccessibleName();

  // The arrow keys walk through a group of choices, so Tab stops there once.
  const passed = ':disabled, [tabindex="-1"], [type="radio"]:not(:checked), [role="tab"][aria-selected="false"]';
  const stops = controls.filter((control) => !control.matches(passed));
  const reached = new Set<Element | null>();
  // Tab is pressed until the focus comes to an element for the second time. The size is a second
  // limit, in case the focus never returns to one already seen.
  while (!reached.has(document.activeElement) && reached.size <= controls.length) {
    reached.add(document.activeElement);
    await userEvent.keyboard('{Tab}');
  }
  expect(stops.filter((stop) => !reached.has(stop)).map(describe)).toEqual([]);
});

test.each(Object.keys(fontScales).flatMap((size) => [[size, 'de'] as const, [size, 'en'] as const]))(
  'longer texts have room in the font size "%s" in "%s"',
  (fontSize, language) => {
    localStorage.setItem('tovilo.fontSize', fontSize);
    // The first drawing takes the short texts. The other key further down makes React build the
    // gallery anew, so that no text from before is kept.
    const { container, show } = renderInWindow(<Gallery key="short" />, { language });
    lengthenTexts();
    show(<Gallery key="long" />);
    // Content that is wider than its box sticks out or is cut: 130 pixels of text in a box of 120
    // counts, 120 in 120 does not.
    const cut = [...container.querySelectorAll('.gallery, button, h1, h2, .chip, .status-pill, .notice')].filter(
      (element) => element.scrollWidth > element.clientWidth,
    );
    expect(cut.map(describe)).toEqual([]);
  },
);
