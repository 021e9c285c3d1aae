/*
 * Sends one of two requests, signing out or deleting the local data, through the gate for unsaved
 * work and tells the outcome in a toast. Both take the same path and differ only in their entry in
 * the table.
 */
import { useState } from 'react';
import { useTexts } from '../kit/texts/texts';
import { useToast } from '../kit/useToast';
import type { UnsavedWorkGate } from '../unsaved/UnsavedWorkGate';
import type { Leaving } from '../workspace/SettingsInputs';

/**
 * The keys are the values of Leaving. Each pair of texts holds the title first and the detail
 * second, and leave reads them by that position.
 */
const ways = {
  'sign-out': {
    request: () => window.api.signOut(),
    done: ['leave.signedOut', 'leave.signedOutDetail'],
    failed: ['leave.signOutFailed', 'leave.signOutFailedDetail'],
  },
  delete: {
    request: () => window.api.deleteLocalData(),
    done: ['leave.deleted', 'leave.deletedDetail'],
    failed: ['leave.deleteFailed', 'leave.deleteFailedDetail'],
  },
} as const;

/** Signs out or deletes the local data, and says how it went. Unsaved work comes first. */
export function useLeaving(gate: UnsavedWorkGate): {
  /** What is under way. */
  readonly leaving: Leaving | null;
  readonly leave: (how: Leaving) => Promise<void>;
} {
  const t = useTexts();
  const toast = useToast();
  const [leaving, setLeaving] = useState<Leaving | null>(null);

  const leave = async (how: Leaving) => {
    const { request, done, failed } = ways[how];
    // The gate decides whether the callback runs at all, so leaving is set only around the request
    // and not while the gate is still deciding.
    const left = await gate.protect(how, async () => {
      setLeaving(how);
      const answer = await request();
      setLeaving(null);
      return answer;
    });
    // Two ends stay silent: the gate did not proceed, or the request answered 'cancelled'. The
    // result is read only after proceeded is known to be true.
    if (!left.proceeded || (!left.result.ok && left.result.code === 'cancelled')) return;
    if (left.result.ok) {
      toast.success(t(done[0]), { detail: t(done[1]) });
    } else {
      // The raw error goes to the console only; the toast shows translated texts.
      console.warn(`[Leave] ${how} did not finish: ${left.result.error}`);
      toast.error(t(failed[0]), { detail: t(failed[1]) });
    }
  };
  return { leaving, leave };
}
