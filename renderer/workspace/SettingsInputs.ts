import type { AppInfo } from '../../bridge';
import type { PresenceState } from '../../bridge/presence';
import type { UpdateState } from '../../bridge/updates';

export type Leaving = 'sign-out' | 'delete';

/** What the shell hands through the workspace to the settings. */
export interface SettingsInputs {
  /** Null until it is read. */
  readonly info: AppInfo | null;
  readonly update: UpdateState;
  readonly checkingUpdates: boolean;
  /** What is under way. */
  readonly leaving: Leaving | null;
  /** Signing out and deleting have to wait. */
  readonly leaveDisabled: boolean;
  /** Null until it is known. */
  readonly presence: PresenceState | null;
  readonly onCheckForUpdates: () => void;
  readonly onRestartForUpdate: () => void;
  readonly onOpenChangelog: () => void;
  readonly onSetPresenceEnabled: (enabled: boolean) => void;
  readonly onSignOut: () => void;
  /** Asks before anything is deleted. */
  readonly onDeleteLocalData: () => void;
}
