/*
 * Marks a piece of work with a fresh random id and the caller's generation; progress belongs to it
 * only when both match.
 */
import type { OperationHandle } from '../../../bridge/operation';

export type { OperationHandle };

export const startOperation = (generation: number): OperationHandle => ({
  operationId: crypto.randomUUID(),
  generation,
});

export const isProgressOf = (operation: OperationHandle | null | undefined, progress: OperationHandle): boolean =>
  operation?.operationId === progress.operationId && operation.generation === progress.generation;
