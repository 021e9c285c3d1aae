/*
 * Plays the main process for one embedded site, so that tests can run the window's code without
 * it. The calls in `api` record the window's wishes in mocks and, on opening and closing, change
 * one shared state through `become`, which tells the subscribed listeners. A test can also call
 * `become` itself, or give a mock another answer to make a call fail.
 */
import { act } from '@testing-library/react';
import { vi } from 'vitest';
import type { Api, IpcResult } from '../../../bridge';
import {
  siteClosed,
  type EmbeddedCommand,
  type EmbeddedSite,
  type EmbeddedSiteState,
  type EmbeddedStage,
} from '../../../bridge/sites';

const done: IpcResult<null> = { ok: true, data: null };
export const unreachable: IpcResult<never> = { ok: false, code: 'unknown', error: 'Gone.' };

/** A site as the main process keeps it: opened, placed, covered and ended as the window asks. */
export function fakeSite(site: EmbeddedSite, host: string) {
  let state = siteClosed;
  const listeners = new Set<(site: EmbeddedSite, state: EmbeddedSiteState) => void>();
  const shown: EmbeddedSiteState = { open: true, host, loading: false, failed: false };
  /** Something became of the site without the window's doing. */
  const become = (next: Partial<EmbeddedSiteState>): void =>
    act(() => {
      // The fields given are laid over the old state in a new object, so React notices the change.
      // Listeners hear the whole state, not the part that changed.
      state = { ...state, ...next };
      for (const listener of listeners) listener(site, state);
    });

  /** The window's wishes, as a test looks back on them. */
  const placed = vi.fn<(stage: EmbeddedStage | null) => void>();
  const covered = vi.fn<(covered: boolean) => void>();
  const commanded = vi.fn<(command: EmbeddedCommand) => Promise<IpcResult<null>>>(() => Promise.resolve(done));
  const opened = vi.fn<() => Promise<IpcResult<null>>>(() => Promise.resolve(done));
  const captured = vi.fn<() => Promise<IpcResult<string | null>>>(() =>
    Promise.resolve({ ok: true, data: 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=' }),
  );

  const api: Partial<Api> = {
    // The site opens only if the mock answers ok, and listeners hear of it before the caller has
    // its answer. A refused opening leaves the state as it was.
    openEmbedded: async () => {
      const answer = await opened();
      if (answer.ok) become(shown);
      return answer;
    },
    getEmbeddedState: () => Promise.resolve({ ok: true, data: state }),
    onEmbeddedState: (listener) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    setEmbeddedStage: (_site, stage) => {
      placed(stage);
      return Promise.resolve(done);
    },
    setEmbeddedCovered: (_site, now) => {
      covered(now);
      return Promise.resolve(done);
    },
    captureEmbedded: () => captured(),
    embeddedCommand: async (_site, command) => {
      const answer = await commanded(command);
      // Closing is the one command that changes the state; others are just recorded.
      if (answer.ok && command === 'close') become(siteClosed);
      return answer;
    },
  };
  return { api, become, placed, covered, commanded, opened, captured };
}
