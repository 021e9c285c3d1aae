import { useCallback, useEffect, useRef, useState } from 'react';
import type { LearnSpaceStart } from '../../bridge/learnSpace';
import type { TextKey } from '../../texts';
import { errorText } from '../kit/texts/errorText';
import { useTexts } from '../kit/texts/texts';
import { useToast } from '../kit/useToast';

/** Starts the virtual classroom and ends when it is there, or could not be started. */
export type LaunchLearnSpace = (refId: string, title: string) => Promise<void>;

/** A start of the virtual classroom that is under way. */
export interface LearnSpaceLaunchStatus {
  /** The room's. */
  readonly title: string;
  /** It takes longer than people expect. */
  readonly delayed: boolean;
}

const delayMs = 4000;

function outcomeOf({ windowSeen }: LearnSpaceStart): { readonly tone: 'success' | 'info'; readonly text: TextKey } {
  if (windowSeen === true) return { tone: 'success', text: 'courses.learnSpaceOpening' };
  return { tone: 'info', text: windowSeen === false ? 'courses.learnSpaceNotSeen' : 'courses.learnSpaceHandoff' };
}

/** Starts the virtual classroom, one room at a time, and says how it went. */
export function useLearnSpaceLaunch(): {
  readonly launch: LaunchLearnSpace;
  readonly status: LearnSpaceLaunchStatus | null;
  /** Hides the status; the start goes on. */
  readonly dismiss: () => void;
} {
  const t = useTexts();
  const toast = useToast();
  const [status, setStatus] = useState<LearnSpaceLaunchStatus | null>(null);
  const launching = useRef(false);
  const open = useRef(true);
  useEffect(() => {
    open.current = true;
    return () => void (open.current = false);
  }, []);

  const launch = useCallback(
    async (refId: string, title: string) => {
      if (launching.current) return;
      launching.current = true;
      setStatus({ title, delayed: false });
      const timer = setTimeout(() => setStatus((now) => now && { ...now, delayed: true }), delayMs);
      try {
        const answer = await window.api.launch3DSpace(refId);
        if (!open.current) return;
        if (answer.ok) {
          const { text, tone } = outcomeOf(answer.data);
          const detail = answer.data.requiresClientSideSso ? { detail: t('courses.learnSpaceSignIn') } : undefined;
          toast[tone](t(text, { title }), detail);
        } else {
          toast.error(t('courses.learnSpaceFailed'), { detail: errorText(answer) });
        }
      } catch {
        if (open.current) toast.error(t('courses.learnSpaceFailed'));
      } finally {
        clearTimeout(timer);
        launching.current = false;
        setStatus(null);
      }
    },
    [t, toast],
  );
  const dismiss = useCallback(() => setStatus(null), []);
  return { launch, status, dismiss };
}
