import { expect, test } from 'vitest';
import { LocalDataDeletion } from './localDataDeletion';
import { runSteps } from '../steps';

/** As the file system tells it, with whose computer it is. */
const path = 'C:\\Users\\amira\\schedule.json';
const held = Object.assign(new Error(`EBUSY: resource busy or locked, unlink '${path}'`), { path });

function deletion(fails: readonly string[]) {
  const scene = { marked: false, note: '', stays: [] as unknown[], done: [] as string[], fails: new Set(fails) };
  const step = (name: string) => ({
    name,
    run: () => {
      scene.done.push(name);
      return scene.fails.has(name) ? Promise.reject(held) : Promise.resolve();
    },
  });
  const data = new LocalDataDeletion({
    marker: {
      set: (note = '') => void Object.assign(scene, { marked: true, note }),
      clear: () => void (scene.marked = false),
      exists: () => scene.marked,
      note: () => scene.note,
    },
    signOut: () => runSteps([step('sign-out')]),
    deleteData: (writtenBefore) => {
      scene.stays.push(writtenBefore());
      return runSteps([step('mail'), step('plan'), step('notes')]);
    },
    log: () => undefined,
  });
  return { data, scene };
}

test('a step that fails keeps none of the others from running, and the next start tries again', async () => {
  const { data, scene } = deletion(['plan']);
  const running = data.run();
  expect([data.running, scene.marked]).toEqual([true, true]);
  expect(await running).toEqual(["plan: EBUSY: resource busy or locked, unlink '…'"]);
  expect([data.running, scene.marked, scene.done]).toEqual([false, true, ['sign-out', 'mail', 'plan', 'notes']]);

  scene.fails.clear();
  scene.done.length = 0;
  data.resume();
  await data.settle(60_000);
  expect([scene.marked, scene.done]).toEqual([false, ['mail', 'plan', 'notes']]);
  data.resume();
  expect(scene.done).toHaveLength(3);
});

test('what could not be deleted is tried again until it is gone, and what is new since a sign-in stays', async () => {
  const { data, scene } = deletion(['plan']);
  const running = data.run();
  await data.finish(60_000);
  expect([(await running).length, scene.marked]).toEqual([1, true]);
  data.keepSince(1000);
  // The older sign-in's data must stay, too.
  data.keepSince(2000);

  const nextStart = deletion(['plan']);
  Object.assign(nextStart.scene, { marked: true, note: scene.note });
  nextStart.data.resume();
  await nextStart.data.finish(60_000);
  nextStart.scene.fails.clear();
  await nextStart.data.finish(60_000);
  expect([scene.stays, nextStart.scene.stays, nextStart.scene.marked]).toEqual([
    [undefined, undefined],
    [1000, 1000, 1000],
    false,
  ]);

  await data.run();
  expect(scene.stays.at(-1)).toBeUndefined();
});
