import { expect, test } from 'vitest';
import { runSteps } from '../steps';
import { deletionSteps } from './deletionSteps';

test.each([
  ['nobody has signed in since', undefined, ['setup', 'lessons', 'all of report-lines', 'all of schedule.json']],
  ['somebody has', 1000, ['older course-setup.json', 'lessons', 'older report-lines', 'older schedule.json']],
])('a service deletes more than its files, also later where it says so; %s', async (_when, signedIn, expected) => {
  const done: string[] = [];
  const note = (what: string) => () => Promise.resolve(void done.push(what));
  const nothing = () => Promise.resolve();
  const steps = deletionSteps({
    files: {
      remove: (place) => note(`all of ${place}`)(),
      removeOlder: (place, time) => note(time === 1000 ? `older ${place}` : 'wrong time')(),
      removeCopies: nothing,
    },
    browser: () => ({ clearStorageData: nothing, clearCache: nothing, clearAuthCache: nothing }),
    signOutOfOutlookWeb: nothing,
    writtenBefore: () => signedIn,
    services: {
      'course setup and curriculum assignments': { all: note('setup') },
      'learning content': { all: note('lessons'), afterSignIn: note('lessons') },
    },
  });
  expect(await runSteps(steps)).toEqual([]);
  expect(done).toEqual(expect.arrayContaining(expected));
  expect(done).toHaveLength(11);
});
