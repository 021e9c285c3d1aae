/*
 * Checks the page helpers in a real browser, against a drawn window where they need one. The title
 * and the clock are read after redraws and after faked time has passed. The scroller is asked
 * first without a scrolling element and then with a small one, and the last test sends real double
 * clicks, because it depends on what lies under the pointer.
 */
import { act, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import {
  appScrolledToEnd,
  appScrollShows,
  appScrollTop,
  appScrollViewportTop,
  onAppScroll,
  scrollAppTo,
} from './page/appScroller';
import { renderInWindow } from './testing/renderInWindow';
import { useMinuteClock } from './page/useMinuteClock';
import { useWindowTitle } from './page/useWindowTitle';

// Faked timers left in place would stall every later test that waits for a real timeout.
afterEach(() => vi.useRealTimers());

function Area({ active, parts }: { readonly active: boolean; readonly parts: readonly string[] }) {
  useWindowTitle(active, parts);
  return null;
}

test('the window is named after the area that is shown', () => {
  // Both areas stay mounted and only their active flags swap, so the title left by one area's
  // cleanup must not outlast the title set by the other.
  const areas = (exams: boolean, mail: boolean) => (
    <>
      <Area active={exams} parts={['ITS1', 'Prüfungen']} />
      <Area active={mail} parts={['Posteingang']} />
    </>
  );
  const { show } = renderInWindow(areas(false, true));
  expect(document.title).toBe('Posteingang – Tovilo');
  show(areas(true, false));
  expect(document.title).toBe('ITS1 – Prüfungen – Tovilo');
  show(areas(false, false));
  expect(document.title).toBe('Tovilo');
});

test('a clock shows each new minute', () => {
  // Two seconds before ten o'clock the hook sets its timer to 2,000 ms: after 1,999 ms the old
  // minute still stands, and one more millisecond turns it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: new Date(2026, 2, 4, 9, 59, 58) });
  function Clock() {
    const now = useMinuteClock();
    return <time>{`${now.getHours()}:${now.getMinutes()}`}</time>;
  }
  renderInWindow(<Clock />);
  act(() => void vi.advanceTimersByTime(1_999));
  expect(screen.getByRole('time')).toHaveTextContent('9:59');
  act(() => void vi.advanceTimersByTime(1));
  expect(screen.getByRole('time')).toHaveTextContent('10:0');
  // A full minute on shows that the hook sets a new timer after each tick.
  act(() => void vi.advanceTimersByTime(60_000));
  expect(screen.getByRole('time')).toHaveTextContent('10:1');
});

test('the scroller tells what can be seen, also where there is none', async () => {
  expect([appScrollTop(), appScrollViewportTop(), appScrolledToEnd()]).toEqual([0, 0, true]);
  renderInWindow(
    <div className="app-main" style={{ height: 100, overflow: 'auto', marginTop: 20 }}>
      <p style={{ height: 60 }}>oben</p>
      <p style={{ height: 60 }}>unten</p>
    </div>,
  );
  const seen = () => ['oben', 'unten'].map((text) => appScrollShows(screen.getByText(text)));
  // The box is 100 high and its content 120, so 20 are left to scroll. The second paragraph ends
  // at 120 and does not count as shown while it is cut off; a tolerance of 20 already counts as
  // the end.
  expect([seen(), appScrolledToEnd(), appScrolledToEnd(20)]).toEqual([[true, false], false, true]);
  // The listener must be there before the scrolling starts, or its event could be missed.
  const scrolled = new Promise<void>((resolve) => onAppScroll(resolve));
  scrollAppTo({ top: 20 });
  await scrolled;
  expect([seen(), appScrollTop(), appScrolledToEnd()]).toEqual([[false, true], 20, true]);
});

test('a double click presses nothing that its first click has brought under the pointer', async () => {
  const [open, choose] = [vi.fn(), vi.fn()];
  function Today() {
    const [isInbox, setIsInbox] = useState(false);
    return (
      <>
        {isInbox ? (
          <button key="mail" onClick={open}>
            Raumplan
          </button>
        ) : (
          <button key="inbox" onClick={() => setIsInbox(true)}>
            Posteingang
          </button>
        )}
        <label>
          <input type="checkbox" onChange={choose} /> Ungelesene
        </label>
      </>
    );
  }
  renderInWindow(<Today />);
  // The first click swaps the buttons, so the second one lands on the new button in the same place
  // and must not reach its handler.
  await userEvent.dblClick(screen.getByRole('button', { name: 'Posteingang' }));
  expect(open).not.toHaveBeenCalled();
  await userEvent.click(screen.getByRole('button', { name: 'Raumplan' }));
  expect(open).toHaveBeenCalledOnce();
  // What stays where it is takes both.
  await userEvent.dblClick(screen.getByText('Ungelesene'));
  expect(choose).toHaveBeenCalledTimes(2);
});
