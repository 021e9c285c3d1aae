/*
 * Plays a browser session and its downloads with bare event emitters, and asks between the events
 * whether something still runs. Following has to begin before the session is announced, or its
 * downloads go unseen.
 */
import { EventEmitter } from 'node:events';
import { setImmediate as afterEvents } from 'node:timers/promises';
import { app } from 'electron';
import { expect, test, vi } from 'vitest';
import { followBrowserDownloads } from './browserDownloads';

vi.mock('electron', () => ({ app: new EventEmitter() }));

test('an update waits for what a person downloads, as long as something arrives', async () => {
  const downloading = followBrowserDownloads();
  const browser = new EventEmitter();
  app.emit('session-created', browser);
  const begin = (defaultPrevented = false): EventEmitter => {
    const item = new EventEmitter();
    browser.emit('will-download', { defaultPrevented }, item);
    return item;
  };
  const [finished, broken] = [begin(), begin()];
  begin(true);
  // The prevented download is dropped in a setImmediate callback; without this wait it could still
  // count where false is expected.
  await afterEvents();
  finished.emit('done');
  expect(downloading()).toBe(true);
  broken.emit('updated', {}, 'interrupted');
  expect(downloading()).toBe(false);
  broken.emit('updated', {}, 'progressing');
  expect(downloading()).toBe(true);
});
