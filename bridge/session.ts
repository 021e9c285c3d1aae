export type SessionStatus = 'signed-out' | 'signed-in' | 'expired';

/** The sign-in as the window sees it. */
export interface SessionState {
  readonly status: SessionStatus;
  /** Rises with every change of the sign-in. */
  readonly generation: number;
  /** Survives an expiry and a new sign-in with the same account. */
  readonly workspace: number;
}
