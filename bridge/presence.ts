/** The anonymous count of running apps. */
export interface PresenceState {
  readonly enabled: boolean;
  /** Null while it is unknown. */
  readonly online: number | null;
}
