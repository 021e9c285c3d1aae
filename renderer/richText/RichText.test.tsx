/*
 * Renders rich text in a window and checks what comes out: which markup survives, how markers
 * become widgets, and when images are fetched. The helper render wraps the content in a container,
 * htmlOf reads the markup from it, and show builds a text with numbered image markers under a
 * given sign-in and fetch table. Handing the same table to several show calls is what lets the
 * image tests see sharing, clearing and repeated requests.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import type { Api, IpcResult } from '../../bridge';
import { SessionGenerationContext } from '../kit/session/sessionContexts';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { ExamImageFetches, ExamImageFetchesContext } from './examImages';
import { RichText } from './RichText';

const png =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

const render = (ui: ReactNode, api: Partial<Api> = {}) =>
  renderInWindow(<div data-testid="text">{ui}</div>, { language: 'en', api });
/**
 * The first child is RichText's own outer element, so its innerHTML leaves out that wrapper and
 * its class names.
 */
const htmlOf = (ui: ReactNode): string => {
  render(ui);
  return screen.getByTestId('text').firstElementChild?.innerHTML ?? '';
};

// The link and the span lose their tags but keep their text, while script and svg go with their
// content. The h2 leaves a bare g because documentHeadings is not set. Blank text directly inside
// table parts is dropped, yet the space after f stays because a cell is no such container; the
// tbody is added by the HTML parser.
test('only known elements are rebuilt, without anything they carried', () => {
  expect(
    htmlOf(
      <RichText
        html={
          '<p style="color:red" onclick="x()">a<a href="https://x">b</a><span>c</span><script>d</script><svg>e</svg></p>' +
          '<img src="x"><table> <tr> <td>f </td> </tr> </table><h2>g</h2><!-- h -->'
        }
      />,
    ),
  ).toBe('<p>abc</p><table><tbody><tr><td>f </td></tr></tbody></table>g');
});

test('a text of very many lines is drawn to its end', () => {
  // One paragraph gets 70,000 texts, as many breaks and a last text, 140,001 child nodes in all.
  // Code that passed such a list as separate call arguments could exceed the engine's limit.
  const html = htmlOf(<RichText html={`<p>${'Zeile<br>'.repeat(70_000)}Ende</p>`} />);
  expect(html.slice(-12)).toBe('<br>Ende</p>');
});

// Each level moves down by one, h1 to h2, but h6 stays because HTML has no lower heading.
test('a document’s headings stand below those of the page', () => {
  expect(htmlOf(<RichText documentHeadings html="<h1>a</h1><h6>b</h6>" />)).toBe(
    '<h2 class="doc-heading">a</h2><h6 class="doc-heading">b</h6>',
  );
});

test('an address in a table stays in one piece; a table that is too wide scrolls', () => {
  const row = ['192.168.10.0', '255.255.255.240', '192.168.10.17'].map((address) => `<td>${address}</td>`).join('');
  render(
    <div style={{ width: 240 }}>
      <RichText html={`<table><tr>${row}</tr></table>`} />
    </div>,
  );
  const linesOf = (cell: HTMLElement): number => {
    // A range over text yields a rectangle for each line it covers, so an address broken across
    // two lines would count more than 1.
    const range = document.createRange();
    range.selectNodeContents(cell);
    return range.getClientRects().length;
  };
  expect(screen.getAllByRole('cell').map(linesOf)).toEqual([1, 1, 1]);
  const table = screen.getByRole('table');
  // The table keeps the 240 pixels of its parent while its content is wider, so the overflow
  // belongs to the table and not to the page around it.
  expect(table.clientWidth).toBe(240);
  expect(table.scrollWidth).toBeGreaterThan(240);
});

// The semicolons make places that draw nothing visible. Gap x is not a number and picture 12345
// has more than the four digits allowed, so neither callback runs for them; 3 and 2 arrive as
// numbers, and the text Plan arrives trimmed.
test('places for gaps and pictures are drawn by the text’s owner', () => {
  const text = (
    <RichText
      html={
        '<span data-gap="3"></span>;<span data-gap="x"></span>;' +
        '<span data-docx-image="2"> Plan </span>;<span data-docx-image="12345"></span>'
      }
      renderGap={(gap) => `gap ${gap}`}
      renderImage={(index, alt) => `${alt} ${index}`}
    />
  );
  expect(htmlOf(text)).toBe('gap 3;;Plan 2;');
});

// The parser decodes the entity in the attribute, so the address is opened with a plain ampersand.
test('a link opens where links of notices do', () => {
  const openNoticeLink = vi.fn<Api['openNoticeLink']>(() => Promise.resolve({ ok: true, data: null }));
  render(<RichText html={'Meldet euch <span data-link="https://a.test/?b=1&amp;c=2">hier</span> an'} />, {
    openNoticeLink,
  });
  fireEvent.click(screen.getByRole('link', { name: 'hier' }));
  expect(openNoticeLink).toHaveBeenCalledExactlyOnceWith('https://a.test/?b=1&c=2');
});

// Index 7 is well formed, but no images are given, so it names nothing. That span has no text
// either, which is why its label falls back to the general word.
test('verdicts, choices and images that cannot be shown say what they are', () => {
  render(
    <RichText
      html={
        '<span data-verdict="partial"></span><span data-choice="selected"></span>' +
        '<span data-choice="unselected"></span><span data-image="">Plan</span><span data-image="7"></span>'
      }
    />,
  );
  expect(screen.getAllByRole('img').map((image) => image.getAttribute('aria-label'))).toEqual([
    'Partly correct',
    'Selected',
    'Not selected',
    'Plan',
    'Image',
  ]);
});

/**
 * Each marker's index is the position of its source in the list. The name Plan that the tests look
 * for comes from the marker's text.
 */
function show(generation: number, fetches: ExamImageFetches, sources: readonly string[]) {
  return (
    <ExamImageFetchesContext value={fetches}>
      <SessionGenerationContext value={generation}>
        <RichText
          html={sources.map((_, index) => `<span data-image="${index}">Plan</span>`).join('')}
          images={sources.map((src) => ({ src, alt: '' }))}
        />
      </SessionGenerationContext>
    </ExamImageFetchesContext>
  );
}

test('an image of the platform is asked for once a sign-in, and can be enlarged', async () => {
  const fetchExamImage = vi.fn<Api['fetchExamImage']>(() => Promise.resolve({ ok: true, data: png }));
  const fetches = new ExamImageFetches();
  const window = render(show(1, fetches, ['/plan.png', '/plan.png', png]), { fetchExamImage });
  const buttons = () => screen.queryAllByRole('button', { name: 'Enlarge image: Plan' });
  // Two places share one address and the third carries its image in the text, so three buttons
  // need a single request.
  await waitFor(() => expect(buttons()).toHaveLength(3));
  expect(fetchExamImage).toHaveBeenCalledExactlyOnceWith('/plan.png');

  // Generation 2 clears the table and remounts the image, so the same address is asked for a
  // second time.
  window.show(show(2, fetches, ['/plan.png']));
  const open = await screen.findByRole('button');
  expect(fetchExamImage).toHaveBeenCalledTimes(2);

  fireEvent.click(open);
  const dialog = await screen.findByRole('dialog', { name: 'Plan' });
  expect(dialog.querySelector('img')?.src).toBe(png);
  fireEvent.click(await screen.findByRole('button', { name: 'Close image view' }));
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('an image whose address is signed anew with each page is asked for until it comes, and stays on screen', async () => {
  const fetchExamImage = vi.fn<Api['fetchExamImage']>(() => Promise.resolve({ ok: true, data: png }));
  const fetches = new ExamImageFetches();
  const signed = (token: string) =>
    show(1, fetches, [`/plan.png?il_wac_token=${token}&il_wac_ttl=3&il_wac_ts=${token}`]);
  fetchExamImage.mockResolvedValueOnce({ ok: false, code: 'offline', error: '' });
  const window = renderInWindow(signed('1'), { api: { fetchExamImage } });
  // A loading placeholder has no img role, so finding one means that the first request has already
  // failed.
  await screen.findByRole('img');
  // The new token leaves the key unchanged, so the same component sees a new source and leaves its
  // failed state to ask again.
  window.show(signed('2'));
  const image = await screen.findByRole('button');
  window.show(signed('3'));
  // Being the very same element proves that the third address caused no remount; the count stays
  // at 2 because the image was already shown.
  expect(screen.getByRole('button')).toBe(image);
  expect(fetchExamImage).toHaveBeenCalledTimes(2);
});

test('an image that the connection has cost is asked for again when its text is shown anew', async () => {
  const fetchExamImage = vi.fn<Api['fetchExamImage']>(() => Promise.resolve({ ok: true, data: png }));
  fetchExamImage.mockResolvedValueOnce({ ok: false, code: 'offline', error: '' });
  const fetches = new ExamImageFetches();
  const window = render(show(1, fetches, ['/plan.png']), { fetchExamImage });
  expect(await screen.findByRole('img', { name: 'Plan' })).toBeVisible();
  // Drawing nothing unmounts the image. The failed answer has left the table by then, so the new
  // component sends a fresh request instead of getting the old result.
  window.show(null);
  window.show(show(1, fetches, ['/plan.png']));
  expect(await screen.findByRole('button', { name: 'Enlarge image: Plan' })).toBeVisible();
});

// The first two answers succeed as calls but are turned down when their data URL is checked: one
// is SVG, the other has PNG bytes declared as GIF. The third never yields data.
test.each<readonly [string, IpcResult<string>]>([
  ['another type', { ok: true, data: 'data:image/svg+xml;base64,PHN2Zz4=' }],
  ['bytes of another type', { ok: true, data: png.replace('png', 'gif') }],
  ['a failure', { ok: false, code: 'offline', error: '' }],
])('an image that comes as %s shows its label instead', async (_, answer) => {
  render(show(1, new ExamImageFetches(), ['/plan.png']), { fetchExamImage: () => Promise.resolve(answer) });
  expect(await screen.findByRole('img', { name: 'Plan' })).not.toBeNull();
  // Only an image that can be shown is wrapped in a button, so its absence confirms the failed
  // state.
  expect(screen.queryByRole('button')).toBeNull();
});
