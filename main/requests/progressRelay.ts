import type { OperationHandle } from '../../bridge/operation';
import type { SessionLease } from '../session';
import { assertOperationId } from './guards';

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
