/*
 * Runs the whole preview page against a faked bridge, with real PDF, Markdown and document views
 * below it. The helper show renders one item and hands back the spies, and a test can then render
 * another item in the same window. The tests follow an answer from the request to what a person
 * reads: summary, refusals, notes, fallbacks without formatting, cancelling, and repeated attempts
 * after failures.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { StrictMode } from 'react';
import { expect, test, vi } from 'vitest';
import type { Api, IpcResult } from '../../bridge';
import type { FilePreview, PreviewItem } from '../../bridge/preview';
import { pdfOf } from '../../dev/files/pdf';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { MaterialPreviewView } from './MaterialPreviewView';

// Its time limit is for people: here a busy machine may take longer to start a thread.
vi.mock(import('../markdown/readMarkdown'), async (importOriginal) => {
  // The real reader still does the work; only its second argument, the limit in milliseconds, is
  // raised to a minute.
  const { readMarkdown } = await importOriginal();
  return { readMarkdown: (text) => readMarkdown(text, 60_000) };
});

const item: PreviewItem = {
  id: '7',
  type: 'file',
  title: 'Plan.pdf',
  downloadUrl: 'https://zudirav.test/7',
  fileSizeHuman: '2 MB',
};
const png =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';
const plain = (text: string): FilePreview => ({
  kind: 'text',
  byteLength: text.length,
  text,
  format: 'plain',
  encoding: 'utf-8',
  encodingGuessed: false,
});

/**
 * The entries of api are spread last, so a test that brings its own previewMaterial replaces the
 * one made here. The answer and the returned previewMaterial then play no part, and the test has
 * to look at its own spy.
 */
function show(answer: IpcResult<FilePreview>, more: Partial<PreviewItem> = {}, api: Partial<Api> = {}) {
  const onLoaded = vi.fn();
  const previewMaterial = vi.fn<Api['previewMaterial']>(() => Promise.resolve(answer));
  const view = <MaterialPreviewView item={{ ...item, ...more }} onLoaded={onLoaded} />;
  const window = renderInWindow(view, { language: 'en', generation: 4, api: { previewMaterial, ...api } });
  return { ...window, view, onLoaded, previewMaterial };
}
const shown = (preview: FilePreview): IpcResult<FilePreview> => ({ ok: true, data: preview });

// The size comes from the answer, not from the list: 2048 bytes read as 2 KB although the item
// says 2 MB. The page count is added once the viewer has opened the file.
test('a PDF is shown with what it is, and read from its heading', async () => {
  const data = pdfOf({ pages: 3 });
  const { onLoaded, previewMaterial } = show(shown({ kind: 'pdf', byteLength: 2048, data }));
  expect(await screen.findByText('PDF · 2 KB · 3 pages')).toBeTruthy();
  expect(document.activeElement).toBe(screen.getByRole('heading', { name: 'Plan.pdf' }));
  // The call carries the item's id, an id for this one request, and the generation 4 that show
  // gave to the window.
  expect(previewMaterial).toHaveBeenCalledExactlyOnceWith('7', expect.any(String), 4);
  expect(onLoaded).toHaveBeenCalledOnce();
});

// The first three rows are refused by the answer itself. The others arrive as successful answers,
// so the page has to turn them into a refusal on its own, the locked PDF and the cut-off PNG among
// them.
test.each<readonly [string, FilePreview, string]>([
  ['too large', { kind: 'unsupported', reason: 'too-large' }, 'This file is too large to preview'],
  ['broken', { kind: 'unsupported', reason: 'malformed' }, 'it is damaged or not what its name says'],
  ['of another type', { kind: 'unsupported', reason: 'type' }, 'There is no preview for this file'],
  ['locked', { kind: 'pdf', byteLength: 1, data: pdfOf({ pages: 1, locked: true }) }, 'protected with a password'],
  [
    'an unsafe picture',
    { kind: 'image', byteLength: 1, contentType: 'image/svg+xml', width: 1, height: 1, dataUrl: 'data:image/svg+xml,' },
    'it is damaged or not what its name says',
  ],
  [
    'a picture that cannot be drawn',
    { kind: 'image', byteLength: 1, contentType: 'image/png', width: 1, height: 1, dataUrl: `${png.slice(0, 60)}==` },
    'it is damaged or not what its name says',
  ],
])('a file that is %s says so, and can be downloaded', async (_, preview, text) => {
  const downloadFile = vi.fn<Api['downloadFile']>(() => Promise.resolve({ ok: false, code: 'offline', error: '' }));
  show(shown(preview), {}, { downloadFile });
  expect(await screen.findByText(text, { exact: false })).toBeTruthy();
  // Two buttons have this name. The first is in the page header, so the second, which belongs to
  // the refusal, is taken here.
  const [, download] = screen.getAllByRole('button', { name: 'Download' });
  if (download) fireEvent.click(download);
  expect(await screen.findByText('Plan.pdf could not be downloaded.')).toBeTruthy();
  expect(downloadFile).toHaveBeenCalledExactlyOnceWith('7');
});

// The first half checks the note about a guessed encoding, the second a document with images left
// out.
test('texts and documents say what is missing in them', async () => {
  const { show: next } = show(shown({ ...plain('Größe'), encodingGuessed: true } as FilePreview));
  expect(await screen.findByText('Größe')).toBeTruthy();
  expect(screen.getByRole('note').textContent).toContain('which character encoding');

  // The markup has places for images 0 and 1, but only image 0 is supplied. Place 1 therefore
  // keeps its name without a picture, while the note counts just the 3 in omittedImages.
  const docx: FilePreview = {
    kind: 'docx',
    byteLength: 1,
    html: '<h1>Netze</h1><p><span data-docx-image="0">Plan</span><span data-docx-image="1">Foto</span></p>',
    images: [{ contentType: 'image/png', width: 30, height: 20, dataUrl: png }],
    omittedImages: 3,
  };
  const known = { ok: true, data: docx } as const;
  // The new id gives the view a fresh start, and initial supplies the answer without a request.
  next(<MaterialPreviewView item={{ ...item, id: '8' }} initial={known} onLoaded={vi.fn()} />);
  expect(await screen.findByRole('heading', { level: 2, name: 'Netze' })).toBeTruthy();
  expect(screen.getByRole('note').textContent).toBe('3 images of the document are not shown here.');
  expect(screen.getByRole('img', { name: 'Plan' }).getAttribute('width')).toBe('30');
  expect(screen.getByRole('img', { name: 'Foto' }).tagName).toBe('SPAN');
});

test('Markdown keeps its formatting, unless that would keep the window from answering', async () => {
  const markdown = (text: string): FilePreview => ({ ...plain(text), format: 'markdown' }) as FilePreview;
  const { show: next } = show(shown(markdown('# Netze')));
  expect(await screen.findByRole('heading', { level: 3, name: 'Netze' })).toBeTruthy();

  // This makes 200,000 characters with 50,000 emphasised letters, far too much to draw with
  // formatting. The text must still appear, under a note that says what was left out.
  const known = { ok: true, data: markdown('x*a*'.repeat(50_000)) } as const;
  next(<MaterialPreviewView item={{ ...item, id: '8' }} initial={known} onLoaded={vi.fn()} />);
  expect((await screen.findByRole('note')).textContent).toContain('its text is shown without formatting');
});

// With 1500 paragraphs the last one must turn up as a real paragraph, which shows that the drawing
// in parts reaches the end. With 60,000 the formatting is given up, and each paragraph becomes a
// line of plain text with its no-break space kept.
test('a Word document of any length is shown: in parts, or without its formatting', async () => {
  const lines = (count: number): string => Array.from({ length: count }, (_, at) => `<p>Zeile&nbsp;${at}</p>`).join('');
  const document = (count: number) =>
    shown({ kind: 'docx', byteLength: 1, html: lines(count), images: [], omittedImages: 0 });
  const { show: next } = show(document(1500));
  const last = await screen.findByText(/^Zeile.1499$/);
  expect(last.tagName).toBe('P');

  next(<MaterialPreviewView item={{ ...item, id: '8' }} initial={document(60_000)} onLoaded={vi.fn()} />);
  const note = await screen.findByRole('note');
  expect(note.textContent).toContain('its text is shown without formatting');
  expect(note.nextElementSibling?.textContent.split('\n').slice(0, 2)).toEqual(['Zeile\u00a00', 'Zeile\u00a01']);
});

test('leaving before the answer ends its preparation, once', async () => {
  // This promise never settles, so the request is still open when the view goes away.
  const previewMaterial = vi.fn<Api['previewMaterial']>(() => new Promise(() => undefined));
  const cancelPreview = vi.fn<Api['cancelPreview']>(() => Promise.resolve({ ok: true, data: null }));
  const view = <MaterialPreviewView item={item} onLoaded={vi.fn()} />;
  // In strict mode the view leaves and comes back at once.
  const { unmount } = renderInWindow(<StrictMode>{view}</StrictMode>, { api: { previewMaterial, cancelPreview } });
  // A timer's turn lets work that was put off until after the strict remount run before the spies
  // are read.
  const nextTurn = () => act(() => new Promise((resolve) => setTimeout(resolve)));
  await nextTurn();
  expect(previewMaterial).toHaveBeenCalledOnce();
  expect(cancelPreview).not.toHaveBeenCalled();
  unmount();
  await nextTurn();
  // There is one cancellation, and it names the same request id that previewMaterial received as
  // its second argument.
  expect(cancelPreview.mock.calls).toEqual([[previewMaterial.mock.lastCall?.[1]]]);
});

// The answers are used up in order. The click on Try again fetches the second, session-changed,
// which is followed by another request without a click; that one finds the session expired, making
// three calls. The view then waits until the window is rendered with another generation.
test('a failure can be tried again, an ended session by itself after the next sign-in', async () => {
  const answers: IpcResult<FilePreview>[] = [
    { ok: false, code: 'offline', error: '' },
    { ok: false, code: 'session-changed', error: '' },
    { ok: false, code: 'session-expired', error: '' },
    shown(plain('Endlich')),
  ];
  const previewMaterial = vi.fn<Api['previewMaterial']>(() => Promise.resolve(answers.shift() ?? shown(plain(''))));
  const { view, onLoaded, show: again } = show(shown(plain('')), {}, { previewMaterial });
  fireEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  await screen.findByText(/Your zUdirav session has expired/);
  expect(previewMaterial).toHaveBeenCalledTimes(3);
  again(view, 1);
  expect(await screen.findByText('Endlich')).toBeTruthy();
  // An answer for a sign-in that has changed is not worth keeping.
  expect(onLoaded).toHaveBeenCalledTimes(3);
});
