import type { OutlookStatus } from './outlook';

/** What the window shows of the app itself. */
export interface AppInfo {
  readonly version: string;
  /** False in a development build. */
  readonly packaged: boolean;
  readonly outlook: OutlookStatus;
  /** False in the portable app, which does nothing in the background. */
  readonly backgroundChecks: boolean;
  readonly community: { readonly discord: string | null };
}

/** Whether the maker still supports the running version. */
export type VersionPolicyDecision =
  | { readonly status: 'checking' }
  | { readonly status: 'allowed' }
  | { readonly status: 'update-required'; readonly minimumVersion: string };

export type LeaveAction = 'quit' | 'update';

/** Before the app goes, the window is asked whether something in it is unsaved. */
export interface UnsavedWorkCheck {
  /** Rises with every question; the answer carries it back. */
  readonly id: number;
  readonly action: LeaveAction;
}

/**
 * "received" at once; "asking" while the person decides, for as long as it takes; then "proceed" or "cancel".
 */
export const unsavedWorkAnswers = ['received', 'asking', 'proceed', 'cancel'] as const;
export type UnsavedWorkAnswer = (typeof unsavedWorkAnswers)[number];

export interface WindowSizingState {
  readonly fullscreen: boolean;
}

export const colourSchemes = ['light', 'dark', 'system'] as const;
export type ColourScheme = (typeof colourSchemes)[number];
