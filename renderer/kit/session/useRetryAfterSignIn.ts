import { useContext, useEffect, useEffectEvent, useRef } from 'react';
import { ResumesContext } from './sessionContexts';

/** Tries again each time the workspace goes on after a new sign-in, if something waits for it at that moment. */
export function useRetryAfterSignIn(waiting: boolean, retry: () => void): void {
  const resumes = useContext(ResumesContext);
  const seen = useRef(resumes);
  const resumed = useEffectEvent(() => {
    if (waiting) retry();
  });
  useEffect(() => {
    if (seen.current === resumes) return;
    seen.current = resumes;
    resumed();
  }, [resumes]);
}
