import { expect, test } from 'vitest';
import { LocalDataDeletion } from './localDataDeletion';
import { runSteps } from './steps';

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
