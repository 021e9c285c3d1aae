import { expect, test } from 'vitest';
import { safeEditorHtml } from './safeEditorHtml';

test.each([
  [
    '<p onclick="x()">Hallo <b style="x">du</b></p><script>x()</script><img src=x onerror="x()">',
    '<p>Hallo <b>du</b></p>',
  ],
  ['Film:<video src="x.mp4">Dein Browser kann das nicht.</video><noscript>Schalte Skripte ein.</noscript>', 'Film:'],
  // What online editors put around everything that is copied.
  ['<b style="font-weight: 400" id="x"><span>Hallo</span> <b>du</b></b>', '<span>Hallo</span> <b>du</b>'],
  // What an office program puts on the clipboard.
  [
    '<html><head><title>Plan</title><style>p{}</style></head><body><!--StartFragment--><table><tr><td>Montag</td><td>08:00</td></tr></table><h1>Neu</h1><!--EndFragment--></body></html>',
    '<div>Montag 08:00 </div><div>Neu</div>',
  ],
  // The browser hands over the form around what was copied: most of the platform's tables stand in one.
  [
    '<form><table><tr><td>Note</td><td>2</td></tr></table><input></form><p>Gruß</p>',
    '<div><div>Note 2 </div></div><p>Gruß</p>',
  ],
  ['<pre>eins\r\nzwei\n</pre>', '<div>eins\r<br>zwei<br></div>'.replace('\r', '')],
  ['<pre>if x:\n  y\n\tz\n</pre>', '<div>if x:<br>&nbsp; y<br>&nbsp;&nbsp;&nbsp; z<br></div>'],
  [
    '<a href="https://a.test" target=x>1</a><a href="http://a.test">2</a><a href="https://me:pw@a.test">3</a>',
    '<a href="https://a.test/">1</a><a>2</a><a>3</a>',
  ],
  [
    '<span style="color: #AABBCC;">1</span><span style="color:red">2</span>',
    '<span style="color:#AABBCC">1</span><span>2</span>',
  ],
])('%j becomes %j', (html, clean) => {
  expect(safeEditorHtml(html).replace(/<!--.*?-->/g, '')).toBe(clean);
});

test('a page of a hundred thousand breaks is pasted as well', () => {
  expect(safeEditorHtml(`<font>${'<br>'.repeat(150_000)}</font>`)).toHaveLength(600_000);
});
