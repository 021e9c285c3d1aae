/*
 * Describes what can be asked about the workspace: snapshots of the background sources, marks for
 * what was seen, the daily preferences and weather, learning time, names and feedback. The
 * interface gives a request its arguments and its answer, and the table below it gives the same
 * name a channel. A request is therefore added or renamed in both places, and `satisfies` checks
 * the table against the interface at compile time. Only the table exists at run time, as the
 * imports bring in nothing but types.
 */
import type { ClassNotices } from '../class';
import type { ChannelsOf } from '../contract';
import type { LearningContext, LearningTimeTotals } from '../learningTime';
import type { NavigationRequest } from '../navigation';
import type { DisplayNames, FeedbackStatus, SetDisplayNameAnswer } from '../profile';
import type { DailyPreferences, NamedDailyPreferences, WeatherReading } from '../today';
import type { CheckNowResult, OnboardingState, Source, WorkspaceSnapshots } from '../workspace';

/** The classroom feedback is turned off: these refuse whatever is sent with them. */
type TurnedOff = (...args: readonly unknown[]) => unknown;

export interface WorkspaceRequests {
  getSnapshots(): WorkspaceSnapshots;
  /**
   * A check that does not start is still an answer: `started` is false, and `reason` tells why,
   * such as "checking" or "recent".
   */
  checkNow(source: Source): CheckNowResult;
  retryMaterials(): CheckNowResult;
  openTarget(target: string): NavigationRequest;
  markTargetSeen(target: string): null;
  markAllSeen(): null;
  /**
   * Takes no "new": that state occurs only in the account's snapshot.
   */
  setOnboarding(state: OnboardingState): null;
  getDailyPreferences(): NamedDailyPreferences;
  /**
   * The city goes in as an id; the answer can carry its name too.
   */
  setDailyPreferences(preferences: DailyPreferences): NamedDailyPreferences;
  /**
   * A "stale" reading still has its observation; with "unavailable", "off" or "no-city" it is
   * null.
   */
  getDailyWeather(): WeatherReading;
  cancelDailyWeather(): null;
  getClassNotices(): ClassNotices;
  getLearningTime(): LearningTimeTotals;
  /** What somebody learns with now; null when nothing of it is on screen. */
  setLearningContext(context: LearningContext | null): null;
  /** Marks a day "2026-03-04" up to today, or takes the mark back. */
  setLocalAttendance(day: string, present: boolean, generation: number): null;
  getDisplayName(): DisplayNames;
  getOwnFirstName(): string | null;
  setDisplayName(name: string | null): SetDisplayNameAnswer;
  /** The person's picture as a data address. */
  fetchImage(userId: string): string | null;
  getDailyFeedback: TurnedOff;
  getFeedbackStatus(): FeedbackStatus;
  submitFeedback: TurnedOff;
  deleteFeedback: TurnedOff;
}

/**
 * `as const` keeps the literal channel names, which `satisfies` checks without widening them.
 */
export const workspaceChannels = {
  getSnapshots: 'workspace:getSnapshots',
  checkNow: 'workspace:checkNow',
  retryMaterials: 'workspace:retryMaterials',
  openTarget: 'workspace:openTarget',
  markTargetSeen: 'workspace:markTargetSeen',
  markAllSeen: 'workspace:markAllSeen',
  setOnboarding: 'workspace:setOnboarding',
  getDailyPreferences: 'workspace:getDailyPreferences',
  setDailyPreferences: 'workspace:setDailyPreferences',
  getDailyWeather: 'workspace:getDailyWeather',
  cancelDailyWeather: 'workspace:cancelDailyWeather',
  getClassNotices: 'workspace:getClassNotices',
  getLearningTime: 'workspace:getLearningTime',
  setLearningContext: 'workspace:setLearningContext',
  setLocalAttendance: 'workspace:setLocalAttendance',
  getDisplayName: 'workspace:getDisplayName',
  getOwnFirstName: 'workspace:getOwnFirstName',
  setDisplayName: 'workspace:setDisplayName',
  fetchImage: 'workspace:fetchImage',
  getDailyFeedback: 'workspace:getDailyFeedback',
  getFeedbackStatus: 'workspace:getFeedbackStatus',
  submitFeedback: 'workspace:submitFeedback',
  deleteFeedback: 'workspace:deleteFeedback',
} as const satisfies ChannelsOf<WorkspaceRequests>;
