import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { SessionStatus } from '../../bridge';
import { UnsavedWorkGate } from './UnsavedWorkGate';
import { UnsavedWorkPrompt } from './UnsavedWorkPrompt';
import { UnsavedWorkRegistry } from './UnsavedWorkRegistry';
import type { UnsavedWorkKind, UnsavedWorkStatus } from './unsavedWork';

const unsaved: UnsavedWorkStatus = { state: 'unsaved', autosave: false, canSave: true };

/** A screen that saves when told to; `finish` ends the saving. */
class Screen {
  status: UnsavedWorkStatus;
  #finish: ((saved: boolean) => void) | undefined;

  constructor(
    readonly registry: UnsavedWorkRegistry,
    readonly kind: UnsavedWorkKind = 'berichtsheft',
    status: Partial<UnsavedWorkStatus> = {},
  ) {
    // The partial status overrides the defaults, so a test names only what differs from an unsaved
    // screen that can save but does not do so by itself.
    this.status = { ...unsaved, ...status };
    registry.register({ kind, status: () => this.status, save: () => this.save() });
  }

  /**
   * The promise stays open until finish is called, so a test can look at the situation in the
   * middle of a save.
   */
  save(): Promise<boolean> {
    this.become('saving');
    return new Promise((resolve) => {
      this.#finish = resolve;
    });
  }

  /**
   * The state changes before the promise settles, so the gate already finds the new state when it
   * goes on after the save.
   */
  finish(saved: boolean): void {
    this.become(saved ? 'clean' : 'unsaved');
    this.#finish?.(saved);
  }

  /**
   * The registry reads the status through a function and cannot notice a new one, so it has to be
   * told.
   */
  become(state: UnsavedWorkStatus['state']): void {
    this.status = { ...this.status, state };
    this.registry.changed();
  }
}

/**
 * Everything is built anew for each call, which lets a test loop over cases without sharing a
 * registry. The session stays the same for the whole case.
 */
function setUp(session: SessionStatus = 'signed-in') {
  const registry = new UnsavedWorkRegistry();
  const prompt = new UnsavedWorkPrompt();
  const signIn = vi.fn();
  const gate = new UnsavedWorkGate(registry, { session: () => session, prompt, signIn });
  const leave = vi.fn(() => Promise.resolve('gone'));
  return { registry, prompt, gate, signIn, leave, situation: () => prompt.situation.get() };
}

/**
 * Advancing by 0 ms runs what is due and lets waiting promise steps go on, so the gate gets to its
 * question while no time passes.
 */
const settled = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

describe('signing out', () => {
  it('goes ahead unasked when nothing is unsaved', async () => {
    const { gate, leave, prompt } = setUp();
    const asked = vi.fn();
    prompt.situation.subscribe(asked);
    expect(await gate.protect('sign-out', leave)).toEqual({ proceeded: true, result: 'gone' });
    expect(asked).not.toHaveBeenCalled();
    expect(gate.isBusy()).toBe(false);
  });

  // The gate's grace is 1500 ms. At 1400 the screen is still being waited for and nothing is
  // shown; at 1500 the wait ends and the question comes up as waiting. Finishing the save then
  // lets the sign-out go ahead with no answer given.
  it('waits unasked for a screen that saves by itself in time, and asks when it takes longer', async () => {
    for (const inTime of [true, false]) {
      const { registry, gate, leave, situation } = setUp();
      const report = new Screen(registry, 'berichtsheft', { autosave: true });
      const left = gate.protect('sign-out', leave);
      await vi.advanceTimersByTimeAsync(inTime ? 1400 : 1500);
      expect(situation()).toEqual(inTime ? null : expect.objectContaining({ waiting: true, canSave: false }));
      report.finish(true);
      expect(await left).toMatchObject({ proceeded: true });
      expect(situation()).toBeNull();
    }
  });

  it('goes back, discards or saves as the person says', async () => {
    const { registry, gate, leave, prompt, situation } = setUp();
    const mail = new Screen(registry, 'mail', { canSave: false });
    const report = new Screen(registry);

    const back = gate.protect('sign-out', leave);
    await settled();
    // The mail was registered first but is listed second, so the order of items is not that of
    // registration.
    expect(situation()?.items.map(({ kind }) => kind)).toEqual(['berichtsheft', 'mail']);
    prompt.choose('cancel');
    expect(await back).toEqual({ proceeded: false });

    const saving = gate.protect('sign-out', leave);
    await settled();
    prompt.choose('save');
    await settled();
    expect(situation()).toMatchObject({ saving: true, waiting: false });
    // A failed save does not end protect: the same call asks again, now with saveFailed set, and a
    // second save may be chosen.
    report.finish(false);
    await settled();
    expect(situation()).toMatchObject({ saveFailed: true, canSave: true });
    prompt.choose('save');
    await settled();
    report.finish(true);
    await settled();
    // The mail cannot be saved from here and still stands in the way.
    expect(situation()).toMatchObject({ canSave: false, saveFailed: false });
    expect(leave).not.toHaveBeenCalled();
    prompt.choose('discard');
    expect(await saving).toMatchObject({ proceeded: true });
    // Discarding only lets the action through; the gate does not touch the screen's own state.
    expect(mail.status.state).toBe('unsaved');
  });

  // The save resolves at once, but the screen reports clean only 30 ms later. The gate must bridge
  // that gap on both ways: in the grace period with autosave, and after a chosen save without it.
  // A second question would get no answer here, and left would never settle.
  it('asks once although a screen says that it is saved only after it has drawn', async () => {
    for (const autosave of [false, true]) {
      const { registry, gate, leave, prompt, situation } = setUp();
      let state: UnsavedWorkStatus['state'] = 'unsaved';
      const draw = () => {
        state = 'clean';
        registry.changed();
      };
      const save = () => {
        setTimeout(draw, 30);
        return Promise.resolve(true);
      };
      registry.register({ kind: 'mail', status: () => ({ ...unsaved, autosave, state }), save });
      const left = gate.protect('sign-out', leave);
      await settled();
      expect(situation()).toEqual(autosave ? null : expect.objectContaining({ canSave: true }));
      if (!autosave) prompt.choose('save');
      await vi.advanceTimersByTimeAsync(40);
      expect(await left).toMatchObject({ proceeded: true });
    }
  });

  // Although the screen saves by itself, no save is tried without a signed-in session, so the
  // question comes without the grace period being used up. Choosing the sign-in ends the sign-out.
  it('offers a new sign-in instead of saving once the session has expired', async () => {
    const { registry, gate, leave, prompt, signIn, situation } = setUp('expired');
    new Screen(registry, 'berichtsheft', { autosave: true });
    const left = gate.protect('sign-out', leave);
    await settled();
    expect(situation()).toMatchObject({ expired: true, canSave: false });
    prompt.choose('signIn');
    expect(await left).toEqual({ proceeded: false });
    expect(signIn).toHaveBeenCalledOnce();
  });
});

describe('quitting', () => {
  it('takes the place of an open question about signing out', async () => {
    const { registry, gate, leave, prompt, situation } = setUp();
    new Screen(registry);
    const signingOut = gate.protect('sign-out', leave);
    await settled();
    const asking = vi.fn();
    const quitting = gate.check('quit', asking);
    await settled();
    // The sign-out has to be answered as not proceeded before the question about quitting stands
    // in its place.
    expect(await signingOut).toEqual({ proceeded: false });
    expect(situation()?.action).toBe('quit');
    expect(asking).toHaveBeenCalledOnce();
    // One more question at the same time is refused.
    expect(await gate.check('update', asking)).toBe(false);
    prompt.choose('discard');
    expect(await quitting).toBe(true);
    expect(leave).not.toHaveBeenCalled();
  });

  // Nothing is unsaved, so the sign-out starts directly and stays open until signedOut is called.
  // 5000 ms is longer than the gate's timed waits, so an answer still missing then shows that
  // check waits for the sign-out itself.
  it('waits for a sign-out that is under way', async () => {
    const { gate } = setUp();
    let signedOut = (): void => undefined;
    const left = gate.protect('sign-out', () => new Promise<void>((resolve) => (signedOut = resolve)));
    await settled();
    let go: boolean | undefined;
    const quitting = gate.check('quit', vi.fn()).then((answer) => (go = answer));
    await vi.advanceTimersByTimeAsync(5000);
    expect(go).toBeUndefined();
    signedOut();
    await quitting;
    expect(go).toBe(true);
    await left;
  });
});
