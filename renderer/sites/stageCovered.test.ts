/*
 * Checks stageCovered against real layout, with fixed boxes laid over a stage in a browser window.
 */
import { afterEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { stageCovered } from './stageCovered';

afterEach(() => document.body.replaceChildren());

function box(style: string, parent: Element = document.body): Element {
  const made = document.createElement('div');
  made.style.cssText = style;
  parent.append(made);
  return made;
}

// The toast spans x 716 to 776. The grid's last column is at 696, so it is found by the extra
// probe at 774, 6 px inside the stage's right edge.
test.each([
  ['nothing', '', 400, false],
  ['a toast at the right edge', 'right: 24px; bottom: 40px; width: 60px; height: 40px', 400, true],
  ['a menu that hangs over the upper edge', 'left: 300px; top: 60px; width: 200px; height: 60px', 400, true],
  ['what stands beside it', 'left: 0; top: 0; width: 800px; height: 90px', 400, false],
  ['a dialog, though nothing of the site would be seen anyway', 'inset: 0', 7, false],
])('%s over the stage', async (_, over, height, covered) => {
  await page.viewport(800, 500);
  const stage = box(`position: fixed; left: 20px; top: 90px; width: 760px; height: ${height}px`);
  // The stage's own content must not count as something over it.
  box('width: 100%; height: 100%', stage);
  if (over) box(`position: fixed; ${over}`);
  expect(stageCovered(stage)).toBe(covered);
});
