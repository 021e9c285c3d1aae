import { expect, test } from 'vitest';
import { safeMailHtml, textHtml } from './mailHtml';

test.each([
  ['<p onclick="x()">Hallo <b style="x">du</b></p>', '<p>Hallo <b>du</b></p>'],
  ['<b style="font-weight:normal;" id="x"><span>Hallo</span></b>', '<span>Hallo</span>'],
  ['<script>x()</script><img src="https://a.test/reader?id=1"><button>x</button><svg><a>x</a></svg>', ''],
  // What stands in a form is text like any other.
  [
    '<form action="https://a.test"><input value=x><select><option>Alle</select><p>Ergebnis</p><button>Weiter</button></form>Gruß',
    '<div><p>Ergebnis</p></div>Gruß',
  ],
  // A whole document: its title is no text, and its head may never be closed.
  ['<html><head><title>Neu</title><style>p{}</style><body bgcolor=red>Text</html>', 'Text'],
  [
    '<table><tr><td>Montag</td><td>08:00</td></tr><tr><td>Dienstag<td>Raum 12</table><h1>Neu</h1>Text',
    '<div>Montag 08:00 </div><div>Dienstag Raum 12 </div><div>Neu</div>Text',
  ],
  ['<pre>eins\nzwei</pre><center>drei</center>', '<div>eins<br>zwei</div><div>drei</div>'],
  ['<pre>if x:\n  y\n\tz</pre>', '<div>if x:<br>\u00a0 y<br>\u00a0\u00a0\u00a0 z</div>'],
  ['<a href=" https://a.test/?b=1&c=2 " target=x>gut</a>', '<a href="https://a.test/?b=1&amp;c=2">gut</a>'],
  [
    '<a href="http://a.test">1</a><a href="https://me:pw@a.test">2</a><a href="javascript:x()">3</a>',
    '<a>1</a><a>2</a><a>3</a>',
  ],
  [
    '<span style=" color: #AAbb0c ; ">1</span><span style="color:#aabb0c;top:0">2</span>',
    '<span style="color:#AAbb0c">1</span><span>2</span>',
  ],
  [`<p>e${'&#769;'.repeat(5000)}</p>`, `<p>e${'\u0301'.repeat(30)}</p>`],
  ['1 < 2 &lt;script&gt; "&amp;"<o:p>&nbsp;</o:p>', '1 &lt; 2 &lt;script&gt; &quot;&amp;&quot;\u00a0'],
])('%j becomes %j', (html, clean) => {
  expect(safeMailHtml(html)).toBe(clean);
});

test.each([
  ['a million breaks', '<br>'.repeat(250_000)],
  ['too many elements to draw', '<p>x</p>'.repeat(9000)],
  ['more text than anybody writes', 'x'.repeat(400_001)],
])('%s are left to the mail’s plain text', (_, html) => {
  expect(safeMailHtml(html)).toBeUndefined();
});

test('what lies too deep is kept as text', () => {
  const html = safeMailHtml(`${'<div>'.repeat(10_000)}tief<i>er</i>`);
  expect(html).toContain('tiefer');
  expect(html?.match(/<div>/g)).toHaveLength(400);
});

test('plain text keeps its lines, but not a page of empty ones', () => {
  expect(textHtml('Hallo,\r\n\r\n\r\n1 < 2  \r\n\r\n')).toBe('<p>Hallo,<br><br>1 &lt; 2</p>');
  expect(textHtml(`e${'\u0301'.repeat(5000)}`)).toBe(`<p>e${'\u0301'.repeat(30)}</p>`);
  const long = textHtml('x\n'.repeat(200_000)).split('<br>');
  expect(long.length).toBeLessThan(5000);
  expect(Math.max(...long.map((line) => line.length))).toBeLessThan(2000);
});

test('of a mail that turns its direction without end, in however many pieces, the rest stays away; other text does not', () => {
  const hostile = 'aب'.repeat(4000);
  const clean = safeMailHtml(`<b>${hostile}</b><i>${hostile}</i>${hostile}<p>Viele Grüße</p>`) ?? '';
  expect(clean).toMatch(/ …<p>Viele Grüße<\/p>$/);
  expect(clean.length).toBeLessThan(12_000);
  expect(safeMailHtml(clean)).toBe(clean);
  expect(textHtml(hostile.repeat(3)).length).toBeLessThan(12_000);
});
