import { EventEmitter } from 'node:events';
import type { WebContents } from 'electron';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Presses } from './presses';

const app = vi.hoisted(() => ({ accessibilitySupportEnabled: false }));
vi.mock('electron', () => ({ app }));

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  app.accessibilitySupportEnabled = false;
  vi.useRealTimers();
});

function start(focusedFrame: object | null = null) {
  const page = Object.assign(new EventEmitter(), { focusedFrame }) as unknown as WebContents;
  const presses = new Presses();
  presses.follow(page);
  return {
    /** How many windows a page gets that wants this many at once. */
    open: (wanted: number): number => Array.from({ length: wanted }, () => presses.spend(page)).filter(Boolean).length,
    press: (type: string, ...modifiers: string[]) => page.emit('input-event', {}, { type, modifiers }),
  };
}

test('a page opens one window for each press or key in it, and none untouched', () => {
  const { open, press } = start();
  press('mouseMove');
  expect(open(5)).toBe(0);
  for (const kind of ['mouseDown', 'rawKeyDown', 'touchEnd']) {
    press(kind);
    expect(open(5)).toBe(1);
  }
  press('rawKeyDown', 'isautorepeat');
  expect(open(5)).toBe(0);
});

test.each(['a frame of another site', 'a screen reader'])(
  'a press by %s, which nobody tells, opens a window',
  (who) => {
    app.accessibilitySupportEnabled = who === 'a screen reader';
    const { open } = start(who === 'a screen reader' ? null : { parent: {} });
    expect(open(5)).toBe(1);
    expect(open(5)).toBe(0);
    vi.advanceTimersByTime(5000);
    expect(open(5)).toBe(1);
  },
);
