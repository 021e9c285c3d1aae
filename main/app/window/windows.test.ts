import { EventEmitter } from 'node:events';
import type { BrowserWindow, Rectangle } from 'electron';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OtherWindows } from '../leaving/otherWindows';
import { fixedWindowBounds, onSomeDisplay } from './windowBounds';
import { WindowSizing } from './windowSizing';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const workArea = { x: 0, y: 0, width: 1920, height: 1040 };

/** As much of a window as closing and sizing ask for. */
class FakeWindow extends EventEmitter {
  readonly webContents = new EventEmitter() as unknown as Electron.WebContents;
  bounds: Rectangle = { x: 320, y: 120, width: 1280, height: 800 };
  fullscreen = false;
  resizable = false;
  destroyed = false;
  closes = true;
  /** How often the system puts another size back. */
  stubborn = 0;

  readonly window = this as unknown as BrowserWindow;
  readonly isDestroyed = () => this.destroyed;
  readonly isMinimized = () => false;
  readonly isFullScreen = () => this.fullscreen;
  readonly getBounds = () => this.bounds;
  readonly setResizable = (resizable: boolean) => (this.resizable = resizable);
  readonly setBounds = (bounds: Rectangle) => {
    if (this.stubborn-- <= 0) this.bounds = bounds;
  };
  readonly setFullScreen = (wanted: boolean) => {
    setTimeout(() => {
      this.fullscreen = wanted;
      this.bounds = wanted ? { x: 0, y: 0, width: 1920, height: 1080 } : { ...this.bounds, width: 1900 };
      this.emit(wanted ? 'enter-full-screen' : 'leave-full-screen');
    }, 100);
  };
  readonly close = () => {
    if (this.closes) this.destroy();
  };
  readonly destroy = () => {
    this.destroyed = true;
    this.emit('closed');
  };
}

function sized(fake: FakeWindow) {
  const told: boolean[] = [];
  const sizing = new WindowSizing({
    window: fake.window,
    workAreaOf: () => workArea,
    publish: ({ fullscreen }) => told.push(fullscreen),
  });
  return { sizing, told };
}

test('the window has its one size, in the middle of where it was and on the display', () => {
  expect(fixedWindowBounds({ ...workArea, width: 1366, height: 728 })).toEqual({
    x: 43,
    y: 0,
    width: 1280,
    height: 728,
  });
  expect(fixedWindowBounds(workArea, { x: 900, y: -30, width: 1280, height: 800 })).toMatchObject({ x: 640, y: 0 });
});

test('a place counts as long as enough of the window could be taken hold of there', () => {
  const left = { x: -1920, y: 0, width: 1920, height: 1080 };
  const at = (x: number, y: number) => onSomeDisplay({ x, y, width: 1280, height: 800 }, [left, workArea]);
  expect([at(1720, 940), at(1721, 0), at(0, 941), at(-3000, -700), at(-3001, 0), at(-3000, -701)]).toEqual([
    true,
    false,
    false,
    true,
    false,
    false,
  ]);
});

test('the window fills the screen and comes back to its one size, however often the system interferes', async () => {
  const fake = new FakeWindow();
  const { sizing, told } = sized(fake);
  const filling = sizing.toggleFullscreen();
  await expect(sizing.toggleFullscreen()).rejects.toThrow('The window is already changing size.');
  await vi.runAllTimersAsync();
  expect(await filling).toEqual({ fullscreen: true });
  fake.stubborn = 3;
  const back = sizing.toggleFullscreen();
  await vi.runAllTimersAsync();
  expect(await back).toEqual({ fullscreen: false });
  expect([fake.bounds.width, fake.bounds.height, fake.resizable, told]).toEqual([1280, 800, false, [true, false]]);
});

test('a page that fills the screen is told as it is, though Windows tells of it before the window has changed', async () => {
  const fake = new FakeWindow();
  const { told } = sized(fake);
  fake.emit('enter-full-screen');
  // Windows holds one that is not resizable at the size that it has.
  expect(fake.resizable).toBe(true);
  Object.assign(fake, { fullscreen: true, bounds: { x: 0, y: 0, width: 1920, height: 1080 } });
  await vi.runAllTimersAsync();
  expect([told, fake.bounds.width, fake.resizable]).toEqual([[true], 1920, false]);
  fake.emit('leave-full-screen');
  Object.assign(fake, { fullscreen: false });
  await vi.runAllTimersAsync();
  expect([told, fake.bounds.width]).toEqual([[true, false], 1280]);
});

test('a window that was hidden on a display that is gone comes back in sight; where somebody puts it, it stays', () => {
  const fake = new FakeWindow();
  const { sizing } = sized(fake);
  const gone = { x: 2240, y: 120, width: 1280, height: 800 };
  fake.bounds = gone;
  fake.emit('moved');
  expect(fake.bounds).toEqual(gone);
  sizing.fitToDisplay({ intoSight: true });
  expect(fake.bounds).toEqual({ ...gone, x: 640 });
  fake.bounds = { ...gone, x: 1700 };
  sizing.fitToDisplay({ intoSight: true });
  expect(fake.bounds.x).toBe(1700);
});

test('a system that does not fill the screen is told of, and the window stays as it is', async () => {
  const fake = new FakeWindow();
  const { sizing, told } = sized(fake);
  Object.assign(fake, { setFullScreen: () => undefined });
  const failing = expect(sizing.toggleFullscreen()).rejects.toThrow('The window could not change full screen mode.');
  await vi.runAllTimersAsync();
  await failing;
  expect([fake.resizable, told]).toEqual([false, [false]]);
});

test('other windows close, are closed after a while, or keep the app by refusing', async () => {
  const others = new OtherWindows();
  const [quick, silent, refusing] = [new FakeWindow(), new FakeWindow(), new FakeWindow()];
  silent.closes = refusing.closes = false;

  const closing = others.close([quick.window, silent.window]);
  expect([quick.destroyed, silent.destroyed]).toEqual([true, false]);
  await vi.advanceTimersByTimeAsync(5000);
  expect([await closing, silent.destroyed]).toEqual([undefined, true]);

  const another = new FakeWindow();
  another.closes = false;
  const refused = others.close([quick.window, refusing.window, another.window]);
  const refuse = () => [quick, refusing, another].map(({ webContents }) => others.refused(webContents));
  expect(refuse()).toEqual([undefined, 'first', 'later']);
  expect(await refused).toBe(refusing.window);
  await vi.advanceTimersByTimeAsync(5000);
  expect([refusing.destroyed, another.destroyed, ...refuse()]).toEqual([false, false, undefined, undefined, undefined]);
});
