import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startTexts } from '../kit/texts';
import { Markdown } from './Markdown';
import { readMarkdown, type MarkdownWorker } from './readMarkdown';

beforeEach(() => {
  localStorage.setItem('tovilo_language', 'en');
  startTexts();
});

afterEach(cleanup);

test('text is drawn as text, and a link opens outside the app', () => {
  const openExternal = vi.fn();
  vi.stubGlobal('api', { openExternal });
  const { container } = render(
    <Markdown text={'# Netze\n\n<img src=x> ![Plan](https://x.de/p.png) [hier](https://x.de) [dort](http://x.de)'} />,
  );
  expect(screen.getByRole('heading', { level: 3 }).textContent).toBe('Netze');
  expect(container.querySelector('img')).toBeNull();
  expect(container.textContent).toContain('<img src=x> Plan');

  const link = screen.getByRole('link');
  link.click();
  expect(link.textContent).toBe('hier');
  expect(openExternal).toHaveBeenCalledExactlyOnceWith('https://x.de/');
});

test('blocks say what they are, with their numbers and alignments', () => {
  render(<Markdown text={'3. a\n4. b\n\n```sql\nSELECT 1\n```\n\na|b\n:-:|-\n1|2'} />);
  expect(screen.getByRole('list')).toHaveProperty('start', 3);
  expect(screen.getByRole('region', { name: 'Code block (sql)' }).textContent).toBe('SELECT 1');
  expect(getComputedStyle(screen.getByRole('cell', { name: '1' })).textAlign).toBe('center');
});

test.each([
  ['', 'DIV'],
  ['a', 'P'],
  ['a\n\n- b\n- c', 'DIV'],
  ['a|b\n-|-', 'TH'],
  ['a|b\n-|-\n1|2', 'TD'],
])('while %j grows, its end is marked', (text, parent) => {
  const { container } = render(<Markdown text={text} streaming />);
  const marks = container.querySelectorAll('span[aria-hidden]');
  expect(Array.from(marks, (mark) => mark.parentElement?.tagName)).toEqual([parent]);
  expect(marks[0]?.compareDocumentPosition(container.lastElementChild ?? container)).toBe(
    Node.DOCUMENT_POSITION_PRECEDING | Node.DOCUMENT_POSITION_CONTAINS,
  );
});

test('a file’s text is read by the worker', async () => {
  const { blocks } = readMarkdown('*a*', 60_000);
  expect(await blocks).toEqual([
    { type: 'paragraph', children: [{ type: 'em', children: [{ type: 'text', text: 'a' }] }] },
  ]);
});

test.each<readonly [string, (worker: MarkdownWorker, stop: () => void) => void]>([
  ['no list', (worker) => worker.onmessage?.(new MessageEvent('message', { data: 'x' }))],
  ['an error', (worker) => worker.onerror?.(new ErrorEvent('error'))],
  [
    'nothing before it is stopped',
    (_, stop) => {
      stop();
    },
  ],
  ['nothing in time', () => undefined],
])('a worker that answers with %s is ended without blocks', async (_, act) => {
  const terminate = vi.fn();
  const worker: MarkdownWorker = { onmessage: null, onerror: null, postMessage: vi.fn(), terminate };
  const { blocks, stop } = readMarkdown('a', 1, () => worker);
  act(worker, stop);
  expect(await blocks).toBeNull();
  expect(terminate).toHaveBeenCalled();
});
