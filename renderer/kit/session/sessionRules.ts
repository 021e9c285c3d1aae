import type { IpcResult, SessionState } from '../../../bridge';

/** Whether a failure waits for a new sign-in; a screen then offers no retry. */
export const awaitsSignIn = (result: IpcResult<unknown> | null | undefined): boolean =>
  result?.ok === false && result.code === 'session-expired';

/** Whether a state may take the place of the current one. */
export const isNewerSession = (current: SessionState | null | undefined, next: SessionState): boolean =>
  !current || next.generation >= current.generation;

/** Whether someone signed in again to the workspace that is open. */
export const isResumption = (current: SessionState | null | undefined, next: SessionState): boolean =>
  next.status === 'signed-in' && current?.workspace === next.workspace && next.generation > current.generation;
