/** A long request, so that its progress can be told from that of others. */
export interface OperationHandle {
  readonly operationId: string;
  readonly generation: number;
}
