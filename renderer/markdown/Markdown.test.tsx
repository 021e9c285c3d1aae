/*
 * Checks Markdown as the window draws it, and the reading of a file's text by a worker. The
 * drawing tests go through render, which wraps the component in a marked div so that shown can
 * pick out the component's own root. The worker tests call readMarkdown directly, first with its
 * default worker and then with a hand-made one that misbehaves.
 */
import { screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import type { Api } from '../../bridge';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { Markdown } from './Markdown';
import { readMarkdown, type MarkdownWorker } from './readMarkdown';

const render = (ui: ReactNode, api: Partial<Api> = {}) =>
  renderInWindow(<div data-testid="text">{ui}</div>, { language: 'en', api });
const shown = () => screen.getByTestId('text').firstElementChild ?? document.body;

test('text is drawn as text, and a link opens outside the app', () => {
  const openExternal = vi.fn();
  render(
    <Markdown text={'# Netze\n\n<img src=x> ![Plan](https://x.de/p.png) [hier](https://x.de) [dort](http://x.de)'} />,
    { openExternal },
  );
  expect(screen.getByRole('heading', { level: 3 }).textContent).toBe('Netze');
  expect(shown().querySelector('img')).toBeNull();
  expect(shown().textContent).toContain('<img src=x> Plan');

  // The query throws on more than one match, so it also proves that the http address did not
  // become a link.
  const link = screen.getByRole('link');
  link.click();
  expect(link.textContent).toBe('hier');
  // The slash at the end comes from safeHref, which answers the parsed URL's href and not the
  // typed text.
  expect(openExternal).toHaveBeenCalledExactlyOnceWith('https://x.de/');
});

test('blocks say what they are, with their numbers and alignments', () => {
  render(<Markdown text={'3. a\n4. b\n\n```sql\nSELECT 1\n```\n\na|b\n:-:|-\n1|2'} />);
  expect(screen.getByRole('list')).toHaveProperty('start', 3);
  expect(screen.getByRole('region', { name: 'Code block (sql)' }).textContent).toBe('SELECT 1');
  expect(getComputedStyle(screen.getByRole('cell', { name: '1' })).textAlign).toBe('center');
});

// Empty text has the mark directly in the root. A table without rows has it in the last head cell,
// and one with rows in the last cell of the last row.
test.each([
  ['', 'DIV: '],
  ['a', 'P: a'],
  ['a\n\n- b\n- c', 'DIV: c'],
  ['a|b\n-|-', 'TH: b'],
  ['a|b\n-|-\n1|2\n3|4', 'TD: 4'],
])('while %j grows, its end is marked', (text, end) => {
  render(<Markdown text={text} streaming />);
  const marks = [...shown().querySelectorAll('span[aria-hidden]')];
  expect(marks.map(({ parentElement: parent }) => `${parent?.tagName}: ${parent?.textContent}`)).toEqual([end]);
  expect(marks[0]?.nextSibling).toBeNull();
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
  // The limit of 1 lets the last case, in which act does nothing, run out of time quickly.
  const { blocks, stop } = readMarkdown('a', 1, () => worker);
  act(worker, stop);
  expect(await blocks).toBeNull();
  expect(terminate).toHaveBeenCalled();
});
