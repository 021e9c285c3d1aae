import type { SessionLease } from '../app/session';
import { assertOperationId } from './guards';

/** By these the window knows which of its long operations a report of progress belongs to. */
export interface OperationHandle {
  readonly operationId: string;
  readonly generation: number;
}

/** Passes progress on while the sign-in that it belongs to is current. */
export function progressRelay<Progress extends object>(
  lease: SessionLease,
  operationId: unknown,
  send: (progress: Progress & OperationHandle) => void,
): (progress: Progress) => void {
  assertOperationId(operationId);
  return (progress) => {
    if (lease.isCurrent()) send({ ...progress, operationId, generation: lease.generation });
  };
}
