import { load } from 'cheerio';
import { describe, expect, test } from 'vitest';
import { inlineHtml, plainText, type InlineHtmlOptions } from './inlineHtml';

const nodesOf = (html: string) => load(html, null, false).root()[0]?.children ?? [];
const clean = (html: string, options?: InlineHtmlOptions) => inlineHtml(nodesOf(html), options).html;

test.each([
  ['attributes', '<p onclick="x()" style="color:red" id="a">Text</p>', '<p>Text</p>'],
  ['scripts and styles', 'a<script>alert(1)</script><style>b{}</style><svg><text>c</text></svg>', 'a'],
  ['unknown elements', '<section><a href="https://x">Link</a> &lt;b&gt;</section>', 'Link &lt;b&gt;'],
  ['comments', 'a<!-- b -->', 'a'],
  ['old tags', '<b>a</b><i>b</i><del>c</del><tt>d</tt>', '<strong>a</strong><em>b</em><s>c</s><code>d</code>'],
  ['white space', ' \n a \t\n b<pre>c  \n d</pre><br> ', 'a b<pre>c  \n d</pre>'],
  ['one wish for bold twice', '<b style="font-weight: 700">a</b>', '<strong>a</strong>'],
  ['styles', '<span style="TEXT-DECORATION: underline; font-weight:bold">x</span>', '<strong><u>x</u></strong>'],
  ['styles of nothing', 'a<span style="font-weight:bold"> </span>b', 'a b'],
  ['empty paragraphs', '<p>a</p><p></p><p>&nbsp;</p><div><p> </p></div>', '<p>a</p>'],
  ['empty emphasis', 'a<strong> </strong>b<strong></strong>', 'a b'],
  ['headings', '<h2>Titel</h2><h3> </h3>', '<p><strong>Titel</strong></p>'],
  ['formulas', '<span class="ilc latex">x < <i>y</i></span>', '<code>x &lt; y</code>'],
  ['text areas', '<textarea>a <b></textarea>', '<pre>a &lt;b&gt;</pre>'],
  ['text fields', '<input value=" 42 "><input type="hidden" value="7"><input>', '<code>42</code>'],
  [
    'boxes',
    '<input type="radio" checked><input type="CHECKBOX">',
    '<span data-choice="selected"></span><span data-choice="unselected"></span>',
  ],
  ['a list with one choice', '<select><option>a</option></select>', '<code>a</code>'],
  ['a list without a choice', '<select><option>a</option><option>b</option></select>', ''],
  [
    'a list with a choice',
    '<select><optgroup><option>a</option><option selected>b</option></optgroup></select>',
    '<code>b</code>',
  ],
])('%s become plain markup', (_, html, expected) => {
  expect(clean(html)).toBe(expected);
});

test('kept headings stay what they are, unless they are empty', () => {
  expect(clean('<h2>a</h2><h3>&nbsp;</h3>', { keepHeadings: true })).toBe('<h2>a</h2>');
});

test('what the caller puts in an element’s place stands as it is', () => {
  expect(
    clean('<p>a<input name="gap"></p>', {
      replace: ({ name }) => (name === 'input' ? '<span data-gap="1"></span>' : undefined),
    }),
  ).toBe('<p>a<span data-gap="1"></span></p>');
});

test('nesting without end costs neither the text nor the process', () => {
  expect(plainText(nodesOf(clean(`${'<div>'.repeat(20_000)}unten`)))).toBe('unten');
});

describe('images', () => {
  const png = 'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAAB';

  test.each([
    ['img/icon_mostly_ok.svg?v=3', '<span data-verdict="partial"></span>'],
    ['ICON_NOT_OK.png', '<span data-verdict="wrong"></span>'],
    ['/a/radiobutton_unchecked.gif#x', '<span data-choice="unselected"></span>'],
    ['my_icon_ok.svg', '<span data-image="0"></span>'],
    ['templates/default/images/enlarge.svg', ''],
  ])('%s is read as what it says', (src, expected) => {
    expect(clean(`<img src="${src}">`)).toBe(expected);
  });

  test('are numbered; a source that leads nowhere safe leaves only its label', () => {
    const sources = [
      png,
      '/data/plan.png',
      png.replace('png', 'gif'),
      'data:image/svg+xml;base64,PHN2Zz4=',
      '//other.example/x.png',
      'javascript:alert(1)',
      'https://x.example/a b.png',
    ];
    const result = inlineHtml(nodesOf(sources.map((src) => `<img src="${src}" alt="Der Plan">`).join('')));
    expect(result.images).toEqual(sources.slice(0, 2).map((src) => ({ src, alt: 'Der Plan' })));
    expect(result.hasImages).toBe(true);
    expect(result.html).toBe(
      ['0', '1', '', '', '', '', ''].map((index) => `<span data-image="${index}">Der Plan</span>`).join(''),
    );
  });

  test.each([
    ['Netzplan  der\nFirma', 'Netzplan der Firma'],
    ['x'.repeat(141), ''],
    ['mob_4711', ''],
    ['../plan.png', ''],
    ['https://x.example', ''],
    ['iVBORw0KGgoAAA', ''],
    ['Uebertragungsrate', 'Uebertragungsrate'],
    ['aGVsbG8gd29ybGQ=', ''],
  ])('the label %j is worth %j', (alt, expected) => {
    expect(clean(`<img src="a.png" alt="${alt}">`)).toBe(`<span data-image="0">${expected}</span>`);
  });
});
