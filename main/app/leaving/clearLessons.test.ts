import { existsSync, readFileSync } from 'node:fs';
import { beforeEach, expect, test, vi } from 'vitest';
import { answerViewRequest } from '../pages/viewScheme';
import { forgetOriginalViewStorage } from './clearLessons';

interface Scene {
  files: string[];
  destroyed: number;
  load: (page: string) => void;
}
const scene = vi.hoisted((): Scene => ({ files: [], destroyed: 0, load: () => undefined }));
vi.mock('electron', () => ({
  BrowserWindow: class {
    loadFile(file: string): Promise<void> {
      scene.files.push(file);
      return Promise.resolve().then(() => scene.load(file));
    }
    destroy(): void {
      scene.destroyed++;
    }
  },
}));
beforeEach(() => void Object.assign(scene, { files: [], destroyed: 0, load: () => undefined }));

const hosts = (...names: readonly string[]) => ({ storageHosts: () => Promise.resolve(names) });

test('each origin is asked to forget, and answers only while it is', async () => {
  const forgetting = new Set<string>();
  const statuses = (page: string) =>
    [...page.matchAll(/src="([^"]+)"/g)].map(
      ([, url = '']) => answerViewRequest({ method: 'GET', url }, forgetting).status,
    );
  let page = '';
  scene.load = (file) => {
    page = readFileSync(file, 'utf8');
    expect(statuses(page)).toEqual([200, 200]);
  };
  await forgetOriginalViewStorage(hosts('day-1', 'day-2'), forgetting);
  expect([statuses(page), scene.destroyed, existsSync(scene.files[0] ?? '')]).toEqual([[404, 404], 1, false]);

  await forgetOriginalViewStorage(hosts(), forgetting);
  expect(scene.files).toHaveLength(1);
});

test('a page that cannot be loaded is a failure, and is tidied up all the same', async () => {
  const forgetting = new Set<string>();
  scene.load = () => {
    throw new Error('ERR_FAILED');
  };
  await expect(forgetOriginalViewStorage(hosts('day-1'), forgetting)).rejects.toThrow('ERR_FAILED');
  expect([forgetting.size, scene.destroyed, existsSync(scene.files[0] ?? '')]).toEqual([0, 1, false]);
});
