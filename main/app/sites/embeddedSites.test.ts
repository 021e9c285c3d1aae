import { expect, test } from 'vitest';
import { EmbeddedSites } from './embeddedSites';
import { OutlookWebAccess } from './outlookWebAccess';

/** What the sites stand on, with a record of what happened to it. */
function ground() {
  const scene = {
    owner: null as string | null,
    done: [] as string[],
    wipes: true,
    /** Holds up the next look at whose sign-ins they are. */
    slow: undefined as Promise<void> | undefined,
  };
  const surface = (site: string) => {
    let ended = false;
    scene.done.push(`show ${site}`);
    return {
      isDestroyed: () => ended,
      destroy: () => {
        if (!ended) scene.done.push(`end ${site}`);
        ended = true;
      },
    };
  };
  const wipe = (): void => {
    scene.done.push('wipe');
    if (!scene.wipes) throw new Error('1 cookie left');
  };
  const notes = {
    owner: async () => {
      await scene.slow;
      return scene.owner;
    },
    setOwner: (mark: string) => Promise.resolve(void (scene.owner = mark)),
    clearOwner: () => Promise.resolve(void (scene.owner = null)),
  };
  const sites = new EmbeddedSites({
    ...notes,
    forgetSignIns: () => Promise.resolve().then(wipe),
    cleared: () => Promise.resolve(),
    createSurface: surface,
  });
  let clean = true;
  const outlook = new OutlookWebAccess({
    ...notes,
    create: () => surface('outlook'),
    wipe: {
      announce: () => void scene.done.push('announce'),
      start: () => {
        scene.done.push('wipe');
        clean = scene.wipes;
        return Promise.resolve({ clean, failures: clean ? [] : ['1 cookie left'] });
      },
      ready: () => Promise.resolve((clean ||= scene.wipes)),
    },
  });
  const done = (): readonly string[] => scene.done.splice(0);
  return { scene, sites, outlook, done };
}

const yes = (): boolean => true;

test('sites find the sign-ins of their account, and nobody else’s', async () => {
  const { sites, done } = ground();
  sites.follow(1);
  expect(await sites.open('simpleclub', 'amira', yes)).toBe(true);
  expect(done()).toEqual(['wipe', 'show simpleclub']);
  // Two presses, and another site at the same time.
  await Promise.all([
    sites.open('techchat', 'amira', yes),
    sites.open('techchat', 'amira', yes),
    sites.open('lernzeitkonto', 'amira', yes),
  ]);
  expect(done()).toEqual(['show techchat', 'show lernzeitkonto']);

  sites.follow(1);
  expect(done()).toEqual([]);
  sites.follow(2);
  expect(done()).toEqual(['end simpleclub', 'end techchat', 'end lernzeitkonto']);
  await sites.open('techchat', 'jonas', yes);
  await sites.open('simpleclub', null, yes);
  expect(done()).toEqual(['wipe', 'show techchat', 'end techchat', 'wipe', 'show simpleclub']);
});

test('a wipe that fails shows no site, and the next opening tries again', async () => {
  const { scene, sites, done } = ground();
  scene.owner = 'amira';
  scene.wipes = false;
  await expect(sites.open('simpleclub', 'jonas', yes)).rejects.toThrow('1 cookie left');
  expect(sites.current('simpleclub')).toBeNull();
  scene.wipes = true;
  expect(await sites.open('simpleclub', 'jonas', yes)).toBe(true);
  expect(done()).toEqual(['wipe', 'wipe', 'show simpleclub']);
});

test('an opening that comes too late changes nothing, and keeps the next person’s from nothing', async () => {
  const { scene, sites, done } = ground();
  scene.owner = 'amira';
  let wake = (): void => undefined;
  scene.slow = new Promise((resolve) => (wake = resolve));
  sites.follow(1);
  let current = true;
  const late = sites.open('simpleclub', 'jonas', () => current);
  current = false;
  sites.follow(2);
  const next = sites.open('simpleclub', 'amira', yes);
  wake();
  expect(await Promise.all([late, next])).toEqual([false, true]);
  expect([scene.owner, ...done()]).toEqual(['amira', 'show simpleclub']);
});

test('Outlook keeps its sign-in until it is cleared or somebody else comes', async () => {
  const { outlook, done } = ground();
  outlook.follow(1);
  await outlook.open('amira', yes);
  outlook.close();
  await outlook.open('amira', yes);
  expect(done()).toEqual(['wipe', 'show outlook', 'end outlook', 'show outlook']);
  outlook.follow(2);
  await outlook.open('jonas', yes);
  expect(done()).toEqual(['end outlook', 'wipe', 'show outlook']);
  await outlook.clear();
  expect(done()).toEqual(['end outlook', 'announce', 'wipe']);
});

test('Outlook is not shown while a sign-in is left that should be gone', async () => {
  const { scene, outlook, done } = ground();
  scene.wipes = false;
  expect(await outlook.signOut()).toEqual(['The Outlook Web sign-in was not removed: 1 cookie left']);
  await expect(outlook.open('jonas', yes)).rejects.toThrow('could not be removed from this computer');
  expect(outlook.current).toBeUndefined();
  scene.wipes = true;
  expect(await outlook.open('jonas', yes)).toBe(true);
  expect(done()).toEqual(['announce', 'wipe', 'wipe', 'show outlook']);
});

test('clearing waits for an opening that is under way, and ends what it opened', async () => {
  const { scene, outlook, done } = ground();
  scene.owner = 'amira';
  const opening = outlook.open('amira', yes);
  await outlook.clear();
  expect(await opening).toBe(true);
  expect(done()).toEqual(['announce', 'show outlook', 'end outlook', 'wipe']);
});
