/** How far the app is with bringing itself up to date. */
export interface UpdateState {
  readonly phase: 'idle' | 'downloading' | 'ready' | 'applying' | 'failed';
  /** What is downloaded, ready, installed or failed; null when idle. */
  readonly version: string | null;
  /** While "applying": whether the window shows the download or the installation. */
  readonly step: 'download' | 'install' | null;
  readonly percent: number | null;
  /** The download's size in bytes. */
  readonly total: number | null;
}

export const idleUpdate: UpdateState = { phase: 'idle', version: null, step: null, percent: null, total: null };

/** What a look for a newer version found. */
export type UpdateCheckResult =
  | { readonly status: 'available'; readonly version: string }
  /** With the running version. */
  | { readonly status: 'up-to-date'; readonly version: string }
  | { readonly status: 'disabled'; readonly reason: 'development' | 'inactive' };
