/*
 * Plays whole runs of joinPlans against a scripted simpleclub, then checks how a choice of plans
 * is validated. Each case supplies a function from the moment (pages opened, presses, looks) to
 * what the page shows, and the page asks it anew for every address check and script. Sleeping only
 * advances the look counter, so the real limits on looks apply without real waiting. A run's
 * outcomes, progress and visited addresses are then compared.
 */
import { expect, test } from 'vitest';
import { libraryUrl, planLinkUrl } from '../content/feed/planLinks';
import { joinPlans, type PlanPage } from './joinPlans';
import { pressScript, type Look } from './pageScripts';
import { selectedPlanIds, selectPlans } from './planChoice';

const plans = ['A', 'B', 'C'].map((title) => ({ id: title.repeat(20), title }));
const [first] = plans;
if (!first) throw new Error('There is no plan.');

interface Moment {
  /** How often the plan's page was opened, and its button pressed. */
  readonly opened: number;
  readonly pressed: number;
  /** Looks since then. */
  readonly look: number;
}
/** What a look finds; "away" is another address, and nothing a page that never answers. */
type Play = (moment: Moment) => Partial<Look> | 'away' | 'error' | undefined;

/** simpleclub for as many runs as needed, on a clock that never waits. */
function simpleclub(play: Play, { loads = () => true }: { readonly loads?: (address: string) => boolean } = {}) {
  // Both counts are kept by address and outlast a reload, so a play can tell a plan's page opened
  // again after the press from the first visit.
  const [opened, pressed] = [new Map<string, number>(), new Map<string, number>()];
  const times = (map: Map<string, number>) => map.get(address) ?? 0;
  let address = '';
  let look = 0;
  const visited: string[] = [];
  const now = () => play({ opened: times(opened), pressed: times(pressed), look });
  const page: PlanPage = {
    load: (to) => {
      visited.push(to);
      // The address stays as it was, and the failed visit is still listed.
      if (!loads(to)) return Promise.reject(new Error('ERR_CONNECTION_RESET'));
      address = to;
      opened.set(to, times(opened) + 1);
      look = 0;
      return Promise.resolve();
    },
    url: () => (now() === 'away' ? 'https://simpleclub.test/login' : address),
    run: (script) => {
      const found = now();
      // A promise that never settles is what a crashed page gives; only the abort signal can end
      // the wait for it.
      if (found === undefined) return new Promise(() => undefined);
      if (found === 'error') return Promise.reject(new Error('No such frame'));
      if (script !== pressScript) return Promise.resolve({ nodes: 60, join: false, waits: false, ...Object(found) });
      pressed.set(address, times(pressed) + 1);
      look = 0;
      return Promise.resolve(true);
    },
  };
  const ending = new AbortController();
  const progress: string[] = [];
  const join = (chosen = plans, onProgress?: (index: number) => void) =>
    joinPlans(page, chosen, {
      signal: ending.signal,
      // The run sleeps before it looks, so the first look after a load or a press is number 1, not
      // 0.
      sleep: () => Promise.resolve(look++),
      onProgress: ({ index, total, title }) => {
        progress.push(`${index}/${total} ${title}`);
        onProgress?.(index);
      },
    });
  return { join, ending, progress, visited };
}

const button = { join: true };
/**
 * Twice 8 is less than the 60 elements seen before the press, so a missing button proves nothing
 * yet and the plan's page is opened again.
 */
const few = { nodes: 8 };

// With a steady 60 elements, look 1 only sets the number to compare with and looks 2 to 7 are the
// six quiet ones. A button at look 7 is still found, because it is checked before the quiet looks
// are counted; one at look 8 comes too late. After a press that leads to a dialog or elsewhere,
// the second visit decides: a button there means failed, a quiet page without one means joined.
test.each<readonly [string, Play, string]>([
  ['its button is gone after the press', ({ pressed }) => (pressed ? {} : button), 'joined'],
  ['it has come and has no button', () => ({}), 'already'],
  // The second look is the first that finds the same as the one before.
  ['its button comes after five quiet looks', ({ pressed, look }) => (pressed || look < 7 ? {} : button), 'joined'],
  ['it has been quiet for six looks', ({ look }) => (look < 8 ? {} : button), 'already'],
  ['it never comes to rest', ({ look }) => ({ nodes: 60 + (look % 2) }), 'unclear'],
  ['it stays nearly empty', () => ({ nodes: 39 }), 'unclear'],
  ['it cannot be read', () => 'error', 'unclear'],
  ['its button stays', () => button, 'failed'],
  [
    'its button can be pressed later',
    ({ pressed, look }) => (pressed ? {} : look < 9 ? { waits: true } : button),
    'joined',
  ],
  ['its button can never be pressed', () => ({ waits: true }), 'unclear'],
  [
    'the button waits for the server',
    ({ pressed, look }) => (!pressed ? button : look < 9 ? { waits: true } : {}),
    'joined',
  ],
  ['a dialog refuses', ({ pressed, opened }) => (pressed && opened === 1 ? few : button), 'failed'],
  ['a dialog tells of the new plan', ({ pressed, opened }) => (!pressed ? button : opened === 1 ? few : {}), 'joined'],
  ['the press leads elsewhere', ({ pressed, opened }) => (!pressed ? button : opened === 1 ? 'away' : {}), 'joined'],
])('a plan: %s', async (_what, play, outcome) => {
  const { join, visited } = simpleclub(play);
  expect(await join([first])).toEqual({ plans: [{ title: 'A', outcome }], stopped: null });
  expect([visited[0], visited.at(-1)]).toEqual([planLinkUrl(first.id), libraryUrl]);
});

const outcomes = ({ plans: tried }: Awaited<ReturnType<typeof joinPlans>>) => tried.map(({ outcome }) => outcome);
const joins: Play = ({ pressed }) => (pressed ? {} : button);

test('a run stops where simpleclub cannot be reached or nobody is signed in, and tries nothing more', async () => {
  const lost = simpleclub(joins, { loads: (address) => !address.includes('BBB') });
  const result = await lost.join();
  expect([outcomes(result), result.stopped]).toEqual([['joined', 'skipped', 'skipped'], 'unreachable']);
  // Progress is reported before the page loads, so B appears although it ends as skipped. The
  // library is not opened after a run that was stopped.
  expect([lost.progress, lost.visited]).toEqual([
    ['0/3 A', '1/3 B'],
    plans.slice(0, 2).map(({ id }) => planLinkUrl(id)),
  ]);

  // Four looks in a row at another address end the run during the first plan.
  const signedOut = await simpleclub(() => 'away').join();
  expect([outcomes(signedOut), signedOut.stopped]).toEqual([['skipped', 'skipped', 'skipped'], 'signed-out']);
});

test('a run can be stopped at any moment, also while the page does not answer', async () => {
  const { ending, join } = simpleclub(joins);
  const result = await join(plans, (index) => {
    // This falls between the check at the top of the loop and the loading of B, so the abort has
    // to win the race inside the run.
    if (index === 1) ending.abort();
  });
  expect([outcomes(result), result.stopped]).toEqual([['joined', 'skipped', 'skipped'], 'cancelled']);

  const crashed = simpleclub(() => undefined);
  const asked = crashed.join();
  // Lets all pending promise steps finish first, so that the run is already waiting for the script
  // when the abort comes.
  await new Promise((resolve) => setImmediate(resolve));
  crashed.ending.abort();
  expect((await asked).stopped).toBe('cancelled');
});

test('only plans that are listed can be chosen, each once', () => {
  const ids = plans.map(({ id }) => id);
  // The ids go in reversed and the plans come out in the order of the list.
  expect(selectPlans(plans, [...selectedPlanIds(ids.toReversed())])).toEqual(plans);
  const many = Array.from({ length: 61 }, (_, at) => String(at).padStart(20, '0'));
  // Anything that is not an array, such as the bare 'A', is treated as an empty choice and refused
  // like one.
  for (const wrong of [[], [ids[0], ids[0]], ['../library'], many, 'A'])
    expect(() => selectedPlanIds(wrong)).toThrow('Choose one or more distinct published course modules.');
  expect(() => selectPlans(plans.slice(1), ids)).toThrow('The course module selection changed. Open the list again.');
});
