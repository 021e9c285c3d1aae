import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { UnsavedWorkAnswer } from '../../../bridge';
import { QuitCoordinator } from './quitCoordinator';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

/** A window and a student that do as they are told, and all that was seen meanwhile. */
class Scene {
  readonly seen: string[] = [];
  unsaved = true;
  page: 'there' | 'gone' | 'broken' = 'there';
  student: () => Promise<boolean> = () => new Promise(() => undefined);
  readonly quit = new QuitCoordinator({
    ask: ({ action }) => {
      if (this.page === 'broken') throw new Error('gone');
      if (this.page === 'there') this.seen.push(`ask ${action}`);
      return this.page === 'there';
    },
    reveal: () => this.seen.push('reveal'),
    unsavedWork: () => this.unsaved,
    confirm: (_action, signal) => {
      this.seen.push('dialog');
      signal.addEventListener('abort', () => this.seen.push('dialog taken back'));
      return this.student();
    },
    log: () => undefined,
  });

  answer(answer: UnsavedWorkAnswer): void {
    this.quit.answer(1, answer);
  }

  readonly pass = (ms: number): Promise<unknown> => vi.advanceTimersByTimeAsync(ms);
}

interface Case {
  readonly does: (scene: Scene) => unknown;
  readonly goes: boolean | 'waits';
  readonly seen: readonly string[];
}

const cases: Readonly<Record<string, Case>> = {
  'there is no window': { does: () => undefined, goes: true, seen: [] },
  'the window has nothing to ask': {
    does: (scene) => {
      scene.answer('received');
      scene.answer('proceed');
    },
    goes: true,
    seen: ['ask quit'],
  },
  'the student takes a minute and stays': {
    does: async (scene) => {
      scene.answer('received');
      scene.answer('asking');
      await scene.pass(60_000);
      scene.answer('cancel');
    },
    goes: false,
    seen: ['ask quit', 'reveal'],
  },
  'the window hangs with nothing unsaved': {
    does: (scene) => {
      scene.unsaved = false;
      return scene.pass(5000);
    },
    goes: true,
    seen: ['ask quit'],
  },
  'the window hangs after it received the question': {
    does: async (scene) => {
      scene.answer('received');
      await scene.pass(14_999);
      scene.seen.push('patience');
      await scene.pass(1);
    },
    goes: 'waits',
    seen: ['ask quit', 'patience', 'dialog'],
  },
  'the student leaves without saving': {
    does: (scene) => {
      scene.student = () => Promise.resolve(true);
      return scene.pass(5000);
    },
    goes: true,
    seen: ['ask quit', 'dialog'],
  },
  'the student cannot be asked': {
    does: (scene) => {
      scene.student = () => Promise.reject(new Error('no display'));
      return scene.pass(5000);
    },
    goes: false,
    seen: ['ask quit', 'dialog'],
  },
  'the window answers again while the dialog is up': {
    does: async (scene) => {
      await scene.pass(5000);
      scene.answer('received');
      scene.answer('asking');
      scene.answer('proceed');
    },
    goes: true,
    seen: ['ask quit', 'dialog', 'dialog taken back', 'reveal'],
  },
  'the window hangs while it asks, and comes back': {
    does: (scene) => {
      scene.answer('asking');
      scene.quit.rendererUnresponsive();
      scene.quit.rendererResponsive();
      scene.answer('cancel');
    },
    goes: false,
    seen: ['ask quit', 'reveal', 'dialog', 'dialog taken back'],
  },
  'the page crashes while it asks': {
    does: (scene) => {
      scene.answer('asking');
      scene.quit.rendererGone();
    },
    goes: true,
    seen: ['ask quit', 'reveal'],
  },
  'the question cannot be sent although something is unsaved': {
    does: (scene) => scene.pass(5000),
    goes: 'waits',
    seen: ['dialog'],
  },
};

test.each(Object.entries(cases))('%s', async (name, { does, goes, seen }) => {
  const scene = new Scene();
  if (name === 'there is no window') scene.page = 'gone';
  if (name.startsWith('the question cannot be sent')) scene.page = 'broken';
  let outcome: boolean | 'waits' = 'waits';
  void scene.quit.request('quit').then((go) => (outcome = go));
  await does(scene);
  await scene.pass(0);
  expect([outcome, scene.seen]).toEqual([goes, seen]);
  expect(scene.quit.quitting).toBe(goes === true);
});

test('every way out asks once, and the way out that was agreed is free', async () => {
  const scene = new Scene();
  const held: string[] = [];
  const leaveBy = (way: string): void =>
    scene.quit.beforeQuit({ preventDefault: () => held.push(way) }, () => held.push(`${way} goes on`));
  leaveBy('tray');
  leaveBy('log-off');
  scene.answer('proceed');
  await scene.pass(0);
  scene.quit.letGo();
  leaveBy('before-quit');
  expect(held).toEqual(['tray', 'log-off', 'tray goes on']);
  expect(scene.seen).toEqual(['ask quit', 'reveal']);
});

test('an app that did not go after all asks again, unless an installer has started', async () => {
  const scene = new Scene();
  scene.page = 'gone';
  await scene.quit.request('quit');
  await scene.pass(20_000);
  expect(scene.quit.quitting).toBe(false);
  await scene.quit.request('update');
  scene.quit.commit();
  await scene.pass(20_000);
  scene.quit.aborted();
  expect([scene.quit.quitting, scene.quit.installing]).toEqual([true, true]);
});
