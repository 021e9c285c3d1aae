/*
 * Types the one-way messages from the main process to the window. An interface ties each name to a
 * tuple of the values sent with it, and a constant table ties the same name to its channel string.
 * Only that table exists at run time; nothing here sends or listens.
 */
import type { UnsavedWorkCheck, VersionPolicyDecision, WindowSizingState } from './app';
import type { ZuzChatStreamEvent } from './chat';
import type { FolderDownloadProgress } from './downloads';
import type { PlanJoinProgress } from './classPlans';
import type { LearningTimeTotals } from './learningTime';
import type { LearnSpaceStatus } from './learnSpace';
import type { ExamsProgress } from './exams';
import type { NavigationRequest } from './navigation';
import type { NewsItem } from './news';
import type { OperationHandle } from './operation';
import type { PracticeProgress } from './practice';
import type { PresenceState } from './presence';
import type { SessionState } from './session';
import type { EmbeddedSite, EmbeddedSiteState } from './sites';
import type { UpdateState } from './updates';
import type { WorkspaceSnapshots } from './workspace';

/** Every notification the main process pushes to the window, with what it carries. */
export interface Notifications {
  sessionChanged: [state: SessionState];
  updateState: [state: UpdateState];
  /**
   * The handle is merged into the progress object, so the payload stays one value and a receiver
   * can match operationId and generation to its own request.
   */
  downloadProgress: [progress: FolderDownloadProgress & OperationHandle];
  examsProgress: [progress: ExamsProgress & OperationHandle];
  practiceProgress: [progress: PracticeProgress & OperationHandle];
  presenceUpdate: [presence: PresenceState];
  windowSizingChanged: [sizing: WindowSizingState];
  learnSpaceStatus: [status: LearnSpaceStatus];
  /**
   * The one entry with two values: their order in the tuple matters, site first and then state.
   */
  embeddedState: [site: EmbeddedSite, state: EmbeddedSiteState];
  planJoinProgress: [progress: PlanJoinProgress];
  /**
   * The request's target is optional; without it only the section is named.
   */
  navigate: [request: NavigationRequest];
  /**
   * One message carries a whole list, which the type allows to be empty.
   */
  notify: [news: readonly NewsItem[]];
  unsavedWorkCheck: [question: UnsavedWorkCheck];
  snapshotsChanged: [snapshots: WorkspaceSnapshots];
  learningTimeChanged: [totals: LearningTimeTotals];
  versionPolicyChanged: [decision: VersionPolicyDecision];
  zuzChatStream: [event: ZuzChatStreamEvent];
}

/**
 * Derived from the interface, so a new entry there makes `satisfies` reject the channel table
 * below until it has the same key.
 */
export type NotificationName = keyof Notifications;

/** The channel of each notification; the order is part of the contract. */
export const notificationChannels = {
  sessionChanged: 'on:sessionChanged',
  updateState: 'on:updateState',
  downloadProgress: 'on:downloadProgress',
  examsProgress: 'on:examsProgress',
  practiceProgress: 'on:practiceProgress',
  presenceUpdate: 'on:presenceUpdate',
  windowSizingChanged: 'on:windowSizingChanged',
  learnSpaceStatus: 'on:learnSpaceStatus',
  embeddedState: 'on:embeddedState',
  planJoinProgress: 'on:planJoinProgress',
  navigate: 'on:navigate',
  notify: 'on:notify',
  unsavedWorkCheck: 'on:unsavedWorkCheck',
  snapshotsChanged: 'on:snapshotsChanged',
  learningTimeChanged: 'on:learningTimeChanged',
  versionPolicyChanged: 'on:versionPolicyChanged',
  zuzChatStream: 'on:zuzChatStream',
} as const satisfies Readonly<Record<NotificationName, string>>;
