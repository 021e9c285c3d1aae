import type { BrowserWindow } from 'electron';
import { expect, test } from 'vitest';
import { applyUpdateWhenAllowed, exitApp, type ExitSteps } from './exitApp';
import { QuitCoordinator } from './quitCoordinator';

function leaving(changes: Partial<ExitSteps> = {}) {
  const done: string[] = [];
  const note = (text: string) => () => {
    done.push(text);
    return Promise.resolve(undefined);
  };
  const steps: ExitSteps = {
    closeOtherWindows: note('close'),
    settleLocalData: note('settle'),
    install: () => {
      done.push('install');
      return Promise.resolve({ started: true });
    },
    quit: () => done.push('quit'),
    log: () => undefined,
    ...changes,
  };
  const quit = new QuitCoordinator({
    ask: () => false,
    reveal: () => undefined,
    unsavedWork: () => false,
    confirm: () => Promise.resolve(false),
    log: () => undefined,
  });
  return { done, quit, steps };
}

test('the app goes only after it was agreed, with everything settled before', async () => {
  const { done, quit, steps } = leaving();
  expect(await exitApp(quit, 'quit', steps)).toEqual({ kind: 'cancelled' });
  await quit.request('quit');
  expect(await exitApp(quit, 'quit', steps)).toBeUndefined();
  expect(done).toEqual(['close', 'settle', 'quit']);
});

test('a second wish to quit does not cut short what is still being written', async () => {
  const heldBack: boolean[] = [];
  const quitAgain = (): void => {
    let prevented = false;
    quit.beforeQuit({ preventDefault: () => (prevented = true) }, expect.unreachable);
    heldBack.push(prevented);
  };
  const step = () => {
    quitAgain();
    return Promise.resolve(undefined);
  };
  const install = () => {
    quitAgain();
    return Promise.resolve({ started: true } as const);
  };
  const { quit, steps } = leaving({ closeOtherWindows: step, settleLocalData: step, install, quit: quitAgain });
  await quit.request('update');
  await exitApp(quit, 'update', steps);
  expect(heldBack).toEqual([true, true, true, false]);
});

test('a window that refuses to close is shown, and the app runs on', async () => {
  let shown = 0;
  const refusing = { show: () => shown++ } as unknown as BrowserWindow;
  const { done, quit, steps } = leaving({ closeOtherWindows: () => Promise.resolve(refusing) });
  await quit.request('quit');
  expect(await exitApp(quit, 'quit', steps)).toEqual({ kind: 'window-refused' });
  expect([shown, done, quit.quitting]).toEqual([1, [], false]);
});

test('an installer that does not start leaves the app running', async () => {
  const failing = leaving({ install: () => Promise.resolve({ started: false, error: '' }) });
  expect(await applyUpdateWhenAllowed(failing.quit, () => failing.done.push('prepare'), failing.steps)).toEqual({
    result: 'failed',
    error: 'The installer did not start.',
  });
  expect([failing.done, failing.quit.quitting]).toEqual([['prepare', 'close', 'settle'], false]);
  // It was given back to the student before the installer could start: nothing has failed.
  const late = leaving({ install: () => Promise.resolve({ started: false, error: null }) });
  expect(await applyUpdateWhenAllowed(late.quit, () => undefined, late.steps)).toEqual({ result: 'kept' });
  const working = leaving();
  expect(await applyUpdateWhenAllowed(working.quit, () => undefined, working.steps)).toEqual({ result: 'restarting' });
  expect([working.done, working.quit.installing]).toEqual([['close', 'settle', 'install', 'quit'], true]);
});
