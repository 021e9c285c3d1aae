import { useEffect, useEffectEvent, useState } from 'react';
import type { IpcResult } from '../../bridge';

/**
 * Follows a state of the main process: first its notifications, then one question for what it is now. An answer that
 * comes after a notification is older than it and is dropped.
 */
export function useFollowed<State, Initial>(
  initial: Initial,
  subscribe: (take: (state: State) => void) => () => void,
  read: () => Promise<IpcResult<State>>,
): readonly [state: State | Initial, set: (state: State) => void] {
  const [state, set] = useState<State | Initial>(initial);
  const follow = useEffectEvent((take: (next: State) => void) => subscribe(take));
  const ask = useEffectEvent(() => read());
  useEffect(() => {
    let known = false;
    const take = (next: State) => {
      known = true;
      set(() => next);
    };
    const unsubscribe = follow(take);
    void ask().then((answer) => {
      if (answer.ok && !known) take(answer.data);
    });
    return () => {
      known = true;
      unsubscribe();
    };
  }, []);
  return [state, set];
}
