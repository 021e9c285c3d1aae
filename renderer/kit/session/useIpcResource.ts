import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import type { IpcResult } from '../../../bridge';
import { awaitsSignIn } from './sessionRules';
import { useRetryAfterSignIn } from './useRetryAfterSignIn';

interface Options<Data> {
  /** Load again by itself after a new sign-in, when the session had expired. */
  readonly retryAfterSignIn?: boolean | undefined;
  /** Sees each answer before the screen does. */
  readonly onResult?: ((result: IpcResult<Data>) => void) | undefined;
}

interface IpcResource<Data> {
  /** The last answer; null while it loads. */
  readonly result: IpcResult<Data> | null;
  readonly reload: () => void;
  /** Replaces the answer, after a change that the screen made itself. */
  readonly set: (result: IpcResult<Data>) => void;
}

/** What one request to the main process answers: asked when the screen comes up and again after each reload. */
export function useIpcResource<Data>(
  load: () => Promise<IpcResult<Data>>,
  { retryAfterSignIn = true, onResult }: Options<Data> = {},
): IpcResource<Data> {
  const [round, setRound] = useState(0);
  const [result, set] = useState<IpcResult<Data> | null>(null);
  const reload = useCallback(() => {
    set(null);
    setRound((last) => last + 1);
  }, []);
  const ask = useEffectEvent(load);
  const take = useEffectEvent((answer: IpcResult<Data>) => {
    // Someone signed in again while this was on its way.
    if (retryAfterSignIn && !answer.ok && answer.code === 'session-changed') {
      reload();
      return;
    }
    onResult?.(answer);
    set(answer);
  });

  useEffect(() => {
    let wanted = true;
    void ask().then((answer) => {
      if (wanted) take(answer);
    });
    return () => {
      wanted = false;
    };
  }, [round]);
  useRetryAfterSignIn(retryAfterSignIn && awaitsSignIn(result), reload);
  return { result, reload, set };
}
