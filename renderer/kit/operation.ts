/** A long request, so that its progress can be told from that of others. */
export interface OperationHandle {
  readonly operationId: string;
  readonly generation: number;
}

export const startOperation = (generation: number): OperationHandle => ({
  operationId: crypto.randomUUID(),
  generation,
});

export const isProgressOf = (operation: OperationHandle | null | undefined, progress: OperationHandle): boolean =>
  operation?.operationId === progress.operationId && operation.generation === progress.generation;
