/*
 * Draws a small consumer inside the provider and checks what reaches the root element, the storage
 * and the stubbed window API. Storage, viewport and root element are shared by the tests, so the
 * first two are reset after each one. The tests on folding and window size depend on the order in
 * which events and answers arrive, and control it themselves.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { IpcResult, WindowSizingState } from '../../../bridge';
import { storedAccent, storedFontSize, storedSidebar, storedTheme } from './appearance';
import { renderInWindow } from '../testing/renderInWindow';
import { useAppearance } from './useAppearance';

const root = document.documentElement;

afterEach(async () => {
  localStorage.clear();
  // 1280 px is above the 960 px fold limit, so the next test starts with a wide window.
  await page.viewport(1280, 800);
});

/** The size is there before the window is told of it, and a size that is gone by then is never told. */
async function resizedTo(width: number): Promise<void> {
  // Listening begins before the viewport changes, since the event could otherwise pass unheard.
  // Events at another width are ignored.
  const told = new Promise<void>((resolve) => {
    const listen = () => {
      if (window.innerWidth !== width) return;
      window.removeEventListener('resize', listen);
      resolve();
    };
    window.addEventListener('resize', listen);
  });
  await page.viewport(width, 800);
  await told;
}

function Choices() {
  const { chooseTheme, chooseSidebar, windowSizing } = useAppearance();
  return (
    <>
      <button onClick={() => chooseTheme('dark')}>dark</button>
      <button onClick={() => chooseSidebar('expanded')}>expand</button>
      <output>{windowSizing ? String(windowSizing.fullscreen) : 'unknown'}</output>
    </>
  );
}

test('what was stored and is not known starts with its default', () => {
  // "odd" is in none of the lists, so the fallbacks apply; for the sidebar, whatever is not
  // "collapsed" means expanded.
  for (const setting of ['theme', 'accent', 'fontSize', 'sidebar']) localStorage.setItem(`tovilo.${setting}`, 'odd');
  expect([storedTheme(), storedAccent(), storedFontSize(), storedSidebar()]).toEqual([
    'system',
    'orange',
    'standard',
    'expanded',
  ]);
});

test('a chosen theme shows at once, is stored, and the main process hears of it', () => {
  const setNativeTheme = vi.fn(() => Promise.resolve({ ok: true, data: null } as const));
  renderInWindow(<Choices />, { api: { setNativeTheme } });
  fireEvent.click(screen.getByText('dark'));
  expect(root.dataset).toMatchObject({ theme: 'dark', resolvedTheme: 'dark' });
  expect(storedTheme()).toBe('dark');
  // The first call comes from mounting with empty storage, the second from the click.
  expect(setNativeTheme.mock.calls).toEqual([['system'], ['dark']]);
});

test('a narrow window folds the sidebar until the person opens it there', async () => {
  await page.viewport(900, 800);
  renderInWindow(<Choices />);
  expect(root.dataset.sidebar).toBe('collapsed');
  fireEvent.click(screen.getByText('expand'));
  expect(root.dataset.sidebar).toBe('expanded');
  // The provider must see 1200 px before the window narrows again. If it met only 900 px, the fold
  // would stay expanded and the last check would fail.
  await resizedTo(1200);
  await page.viewport(900, 800);
  await waitFor(() => expect(root.dataset.sidebar).toBe('collapsed'));
});

test("the window's size as it was reported is newer than the answer to the first question", async () => {
  let answer: (result: IpcResult<WindowSizingState>) => void = () => undefined;
  let report: (state: WindowSizingState) => void = () => undefined;
  renderInWindow(<Choices />, {
    api: {
      getWindowSizing: () => new Promise((resolve) => (answer = resolve)),
      onWindowSizingChanged: (listener) => {
        report = listener;
        return () => undefined;
      },
    },
  });
  expect(screen.getByRole('status')).toHaveTextContent('unknown');
  act(() => report({ fullscreen: true }));
  await act(async () => {
    answer({ ok: true, data: { fullscreen: false } });
    // Lets the answer's handlers run inside act, so that a late false would have had its chance to
    // replace the reported true.
    await Promise.resolve();
  });
  expect(screen.getByRole('status')).toHaveTextContent('true');
  expect(root).toHaveClass('is-fullscreen');
});
