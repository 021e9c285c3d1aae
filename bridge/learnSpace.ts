import type { BuildingKey } from './buildings';

/** What is known of the classroom's program on this computer. */
export interface LearnSpaceStatus {
  readonly running: boolean;
  /** The label of the server that it was started for. */
  readonly server: string | null;
  readonly building: BuildingKey | null;
  /** When the program started. */
  readonly since: number | null;
}

export const learnSpaceClosed: LearnSpaceStatus = { running: false, server: null, building: null, since: null };

export interface LearnSpaceStart {
  /** The program will ask the person to sign in itself. */
  readonly requiresClientSideSso: boolean;
  /** Whether the program's window appeared; null where nobody could look. */
  readonly windowSeen: boolean | null;
}
