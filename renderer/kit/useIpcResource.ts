import { useCallback, useContext, useEffect, useEffectEvent, useState } from 'react';
import type { IpcResult } from '../../bridge';
import { ResumesContext } from './sessionContexts';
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
  const resumes = useContext(ResumesContext);
  const reload = useCallback(() => {
    set(null);
    setRound((last) => last + 1);
  }, []);

  const ask = useEffectEvent(() => ({ signIn: resumes, asked: load() }));
  const take = useEffectEvent((answer: IpcResult<Data>, signIn: number) => {
    // The sign-in that was asked has ended, and the new one can be asked already.
    if (retryAfterSignIn && awaitsSignIn(answer) && signIn !== resumes) {
      reload();
      return;
    }
    onResult?.(answer);
    set(answer);
  });

  useEffect(() => {
    let wanted = true;
    const { signIn, asked } = ask();
    void asked.then((answer) => {
      if (wanted) take(answer, signIn);
    });
    return () => {
      wanted = false;
    };
  }, [round]);

  useRetryAfterSignIn(retryAfterSignIn && awaitsSignIn(result), reload);
  return { result, reload, set };
}
