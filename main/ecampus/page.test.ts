/*
 * Holds the page index against Cheerio: for each selector, first and all must give what the page's
 * own $ finds, in the whole document and within each row. A second test parses a page longer than
 * one slice whose bold tags stay open, so that indexing it must cope with deep nesting.
 */
import { expect, test } from 'vitest';
import { readPage } from './page';

const html = `
  <div id="top" class="row a"><p class="x">1<ul class="menu"><li class="x"><a href="?a,b=1">2</a><li><a>3</a></ul>
    <span class="x  y" data-action="go">4</span></div>
  <div class="row"><p class="x y">5</p><button class="x" data-action="go" title="a b">6</button></div><a class="x größe sm:x">7</a>`;

test.each([
  '.x',
  '.row .x, .menu a, a',
  'a[href], [data-action]',
  'a[href*="a,b"], .missing .x',
  '#top > .x',
  '.row:not(.a) .x',
  ':is(.menu, .row) > .y',
  'button[title="a b"]',
  'li + li a',
  '.größe',
  '.sm\\:x',
])('finds what the selector "%s" means, in the whole page and in a part of it', async (selector) => {
  const page = await readPage(html);
  const { $ } = page;
  expect(page.all(selector)).toEqual($(selector).get());
  expect(page.first(selector)).toBe($(selector).get(0));
  for (const row of page.all('.row')) expect(page.all(selector, row)).toEqual($(row).find(selector).get());
});

test('reads a page in slices as it does in one piece, however deep its open tags nest', async () => {
  const page = await readPage('<div class="ä">😀</div><b>'.repeat(12_000));
  expect(page.all('.ä')).toHaveLength(12_000);
  // One repetition has 26 UTF-16 units, so 12,000 make 312,000; below 262,144 the parser would get
  // a single slice.
  expect(page.html.length).toBeGreaterThan(262_144);
});
