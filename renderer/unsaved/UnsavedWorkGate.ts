/*
 * Decides whether an action that would lose unsaved work may go ahead. protect and check both
 * start a run through #decideOn: screens that save by themselves get a moment, then #decide asks,
 * saves and asks again until nothing is unsaved or an answer ends it. #run holds the decision
 * under way and #leaving the sign-out or deletion that follows; while either is set, another
 * protect is refused. Only check may cut a protect's decision short.
 */
import type { LeaveAction, SessionStatus } from '../../bridge';
import type { LosingAction, UnsavedWorkChoice, UnsavedWorkSituation } from './unsavedWork';
import type { UnsavedWorkRegistry } from './UnsavedWorkRegistry';

/** How long screens that save by themselves get before anyone is asked. */
const graceMs = 1500;
/** A screen that has saved says so once it has drawn. */
const drawnMs = 500;
/**
 * Conditions may also rest on things the registry does not announce, so waits look again at this
 * interval.
 */
const pollMs = 250;

interface Options {
  readonly session: () => SessionStatus;
  readonly prompt: {
    /** Shows the situation, in place of the last one, and answers what the person chose. */
    readonly ask: (situation: UnsavedWorkSituation) => Promise<UnsavedWorkChoice>;
    readonly close: () => void;
  };
  readonly signIn: () => void;
}

interface Run {
  readonly action: LosingAction;
  readonly preempted: AbortController;
  /** Settles once the run is over and another may begin. */
  readonly ended: Promise<boolean>;
}

type Protected<Result> = { readonly proceeded: true; readonly result: Result } | { readonly proceeded: false };

/** Stands before every action that would lose unsaved work. */
export class UnsavedWorkGate {
  readonly #registry: UnsavedWorkRegistry;
  readonly #options: Options;
  #run: Run | undefined;
  #leaving: Promise<unknown> | undefined;

  constructor(registry: UnsavedWorkRegistry, options: Options) {
    this.#registry = registry;
    this.#options = options;
  }

  readonly isBusy = (): boolean => this.#run !== undefined || this.#leaving !== undefined;

  /**
   * Once the leaving has begun, the work has been decided on and no longer counts.
   */
  readonly hasUnsaved = (): boolean => !this.#leaving && this.#registry.hasUnsaved();

  /** Signs out or deletes, once nothing unsaved stands against it. */
  async protect<Result>(action: 'sign-out' | 'delete', leave: () => Promise<Result>): Promise<Protected<Result>> {
    if (this.isBusy()) return { proceeded: false };
    // Set only if the run allows the action. It is awaited after the run, so an error from leave
    // reaches protect's caller.
    let left: Promise<Result> | undefined;
    await this.#decideOn(action, {
      allowed: () => {
        left = this.#leave(leave);
      },
    });
    return left ? { proceeded: true, result: await left } : { proceeded: false };
  }

  /** Whether the app may quit or restart. A decision about signing out or deleting gives way to this one. */
  async check(action: LeaveAction, onAsk: () => void): Promise<boolean> {
    // Quitting and updating do not displace each other. A sign-out or deletion is aborted, and its
    // end awaited so that its cleanup cannot clear the new run.
    if (this.#run) {
      const { action: running, preempted, ended } = this.#run;
      if (running === 'quit' || running === 'update') return false;
      preempted.abort();
      await ended;
    }
    // Also reached when the displaced run had just allowed its action. A rejection is swallowed
    // here because protect passes it on.
    if (this.#leaving) {
      await this.#leaving.catch(() => undefined);
      return true;
    }
    // Two checks may have awaited the same end; the first to go on starts its run and the other
    // gets false.
    return !this.#run && this.#decideOn(action, { onAsk });
  }

  async #leave<Result>(leave: () => Promise<Result>): Promise<Result> {
    const leaving = leave();
    this.#leaving = leaving;
    try {
      return await leaving;
    } finally {
      this.#leaving = undefined;
      this.#registry.changed();
    }
  }

  #decideOn(action: LosingAction, events: { onAsk?: () => void; allowed?: () => void }): Promise<boolean> {
    const preempted = new AbortController();
    const decide = async () => {
      try {
        const go = await this.#decide(action, preempted.signal, events.onAsk);
        // Called before #run is cleared, so #leaving is already set by then and isBusy shows no
        // gap between deciding and leaving.
        if (go) events.allowed?.();
        return go;
      } finally {
        this.#run = undefined;
        this.#registry.changed();
      }
    };
    // Runs as far as its first await before #run is set. #decide awaits the grace period even when
    // nothing is pending, so the cleanup above comes after the assignment below.
    const ended = decide();
    this.#run = { action, preempted, ended };
    this.#registry.changed();
    return ended;
  }

  async #decide(action: LosingAction, preempted: AbortSignal, onAsk?: () => void): Promise<boolean> {
    const { prompt, session, signIn } = this.#options;
    await this.#letScreensSave(preempted);
    let saveAll: Promise<boolean> | undefined;
    let saveFailed = false;
    let asked = false;
    try {
      while (!preempted.aborted) {
        // While a save is running its outcome comes first, even if nothing is listed as unsaved
        // any more.
        if (!saveAll && !this.#registry.hasUnsaved()) return true;
        if (!asked) onAsk?.();
        asked = true;
        const situation = this.#situation(action, saveAll !== undefined, saveFailed);
        const answered = new AbortController();
        // The first of these moves the loop on: an answer, a displacement, the end of the save, or
        // screens that have stopped saving by themselves.
        const next = await Promise.race([
          prompt.ask(situation),
          aborted(preempted, answered.signal).then(() => 'cancel' as const),
          ...(saveAll ? [saveAll.then((saved) => ({ saved }))] : []),
          ...(situation.waiting
            ? [this.#until(() => !this.#isSaving(), answered.signal).then(() => 'look again' as const)]
            : []),
        ]);
        // Ends the losing waits, so that no timer or listener piles up from one question to the
        // next.
        answered.abort();
        if (typeof next === 'object') {
          saveAll = undefined;
          saveFailed = !next.saved;
        } else if (next === 'cancel') return false;
        else if (saveAll) continue;
        else if (next === 'discard') return true;
        else if (next === 'save' && situation.canSave) {
          saveFailed = false;
          saveAll = this.#saveAll();
        } else if (next === 'signIn' && session() === 'expired') {
          signIn();
          return false;
        }
      }
      return false;
    } finally {
      prompt.close();
    }
  }

  /** Lets the screens that save by themselves finish, for a moment. */
  async #letScreensSave(preempted: AbortSignal): Promise<void> {
    // Sources whose save was started here. A successful one stays in the set, so the wait lasts
    // until it is no longer pending; a failed one is removed and left to the question.
    const started = new Set<unknown>();
    if (this.#options.session() === 'signed-in') {
      for (const { source, status } of this.#registry.pending()) {
        if (status.state !== 'unsaved' || !status.autosave || !status.canSave) continue;
        started.add(source);
        void source
          .save()
          .catch(() => false)
          .then((saved) => saved || started.delete(source));
      }
    }
    const isDone = () =>
      !this.#registry.pending().some(({ source, status }) => status.state === 'saving' || started.has(source));
    await this.#soon(isDone, graceMs, preempted);
  }

  #isSaving(): boolean {
    return this.#registry.pending().some(({ status }) => status.state === 'saving');
  }

  /** Waits until the condition holds, but no longer than this. */
  async #soon(condition: () => boolean, ms: number, signal?: AbortSignal): Promise<void> {
    const patience = new AbortController();
    const timer = setTimeout(() => patience.abort(), ms);
    // Ends in the same way whether the condition held or the time ran out, so callers look at the
    // registry again.
    await this.#until(condition, signal ? AbortSignal.any([signal, patience.signal]) : patience.signal);
    clearTimeout(timer);
  }

  /** Waits until the condition holds, or until the signal fires. */
  #until(condition: () => boolean, signal: AbortSignal): Promise<void> {
    return new Promise((resolve) => {
      if (signal.aborted || condition()) {
        resolve();
        return;
      }
      const stop = () => {
        clearInterval(timer);
        unsubscribe();
        resolve();
      };
      const look = () => {
        if (condition()) stop();
      };
      const timer = setInterval(look, pollMs);
      const unsubscribe = this.#registry.subscribe(look);
      signal.addEventListener('abort', stop, { once: true });
    });
  }

  /**
   * Saving means the gate's own #saveAll, waiting means screens that save by themselves; never
   * both. A report in state saving gives waiting true and canSave false, but with #saveAll running
   * it gives saving true and waiting false.
   */
  #situation(action: LosingAction, saving: boolean, saveFailed: boolean): UnsavedWorkSituation {
    const items = this.#registry.pending().map(({ source, status }) => ({ ...status, kind: source.kind }));
    const waiting = !saving && items.some(({ state }) => state === 'saving');
    const session = this.#options.session();
    return {
      action,
      items,
      waiting,
      saving,
      canSave:
        !saving &&
        !waiting &&
        session === 'signed-in' &&
        items.some(({ state, canSave }) => state === 'unsaved' && canSave),
      expired: session === 'expired',
      saveFailed,
    };
  }

  /** Saves one after the other and stops at the first failure. */
  async #saveAll(): Promise<boolean> {
    for (const { source, status } of this.#registry.pending()) {
      if (status.state !== 'unsaved' || !status.canSave) continue;
      // Asked before each save, as the session may expire while an earlier one runs.
      if (this.#options.session() !== 'signed-in') return false;
      if (!(await source.save().catch(() => false))) return false;
      // Without this pause a screen that has saved but not yet drawn would still be pending, and
      // #decide would ask about it again.
      await this.#soon(() => !this.#registry.pending().some((one) => one.source === source), drawnMs);
    }
    return true;
  }
}

/**
 * If until fires first, the listener is removed and the promise stays open, which does no harm in
 * a race that is already settled.
 */
const aborted = (signal: AbortSignal, until: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    if (signal.aborted) resolve();
    else signal.addEventListener('abort', () => resolve(), { once: true, signal: until });
  });
