import { expect, test } from 'vitest';
import { LocalDataDeletion } from './localDataDeletion';
import { runSteps } from '../steps';

function deletion(fails: readonly string[]) {
  const scene = { marked: false, done: [] as string[], fails: new Set(fails) };
  const step = (name: string) => ({
    name,
    run: () => {
      scene.done.push(name);
      return scene.fails.has(name) ? Promise.reject(new Error('held by another program')) : Promise.resolve();
    },
  });
  const data = new LocalDataDeletion({
    marker: {
      set: () => void (scene.marked = true),
      clear: () => void (scene.marked = false),
      exists: () => scene.marked,
    },
    signOut: () => runSteps([step('sign-out')]),
    deleteData: () => runSteps([step('mail'), step('plan'), step('notes')]),
    log: () => undefined,
  });
  return { data, scene };
}

test('a step that fails keeps none of the others from running, and the next start tries again', async () => {
  const { data, scene } = deletion(['plan']);
  const running = data.run();
  expect([data.running, scene.marked]).toEqual([true, true]);
  expect(await running).toEqual(['plan: held by another program']);
  expect([data.running, scene.marked, scene.done]).toEqual([false, true, ['sign-out', 'mail', 'plan', 'notes']]);

  scene.fails.clear();
  scene.done.length = 0;
  data.resume();
  await data.settle(60_000);
  expect([scene.marked, scene.done]).toEqual([false, ['mail', 'plan', 'notes']]);
  data.resume();
  expect(scene.done).toHaveLength(3);
});

test('what could not be deleted is tried again before a sign-in, and then never deletes what is new', async () => {
  const { data, scene } = deletion(['plan']);
  const running = data.run();
  await data.finish(60_000);
  expect([(await running).length, scene.marked]).toEqual([1, true]);
  expect(scene.done).toEqual(['sign-out', 'mail', 'plan', 'notes', 'mail', 'plan', 'notes']);
  data.forget();
  data.resume();
  expect(scene.done).toHaveLength(7);

  scene.fails.clear();
  await data.run();
  await data.finish(60_000);
  expect([scene.marked, scene.done.length]).toEqual([false, 11]);
});
