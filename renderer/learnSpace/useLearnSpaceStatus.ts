import { useEffect, useState } from 'react';
import type { LearnSpaceStatus } from '../../bridge/learnSpace';

/** Whether the virtual classroom runs on this computer; null until that is known. */
export function useLearnSpaceStatus(): LearnSpaceStatus | null {
  const [status, setStatus] = useState<LearnSpaceStatus | null>(null);
  useEffect(() => {
    let asking = true;
    const stop = window.api.onLearnSpaceStatus((next) => {
      asking = false;
      setStatus(next);
    });
    void window.api.getLearnSpaceStatus().then((answer) => {
      // A notification that came first is newer than the answer.
      if (asking && answer.ok) setStatus(answer.data);
    });
    return () => {
      asking = false;
      stop();
    };
  }, []);
  return status;
}
