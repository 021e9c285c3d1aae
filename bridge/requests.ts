/*
 * Joins the areas' request interfaces into one type and their channel tables into one object. The
 * preload script loops over that object to build the window's functions, so a request reaches the
 * window by standing in its area's table. A new area has to be added twice, to the `extends` list
 * and to the spreads. Names must be unique across areas, because a later spread silently replaces
 * an earlier entry of the same name.
 */
import { appChannels, type AppRequests } from './requests/app';
import { berichtsheftChannels, type BerichtsheftRequests } from './requests/berichtsheft';
import { chatChannels, type ChatRequests } from './requests/chat';
import { classPlansChannels, type ClassPlansRequests } from './requests/classPlans';
import { coursesChannels, type CoursesRequests } from './requests/courses';
import { examsChannels, type ExamsRequests } from './requests/exams';
import { learnSpaceChannels, type LearnSpaceRequests } from './requests/learnSpace';
import { mailChannels, type MailRequests } from './requests/mail';
import { outlookChannels, type OutlookRequests } from './requests/outlook';
import { planChannels, type PlanRequests } from './requests/plan';
import { playerChannels, type PlayerRequests } from './requests/player';
import { practiceChannels, type PracticeRequests } from './requests/practice';
import { sitesChannels, type SitesRequests } from './requests/sites';
import { workspaceChannels, type WorkspaceRequests } from './requests/workspace';
import type { ChannelsOf } from './contract';

/** Every request the window can make, by its name. */
export interface Requests
  extends
    AppRequests,
    WorkspaceRequests,
    CoursesRequests,
    MailRequests,
    OutlookRequests,
    ExamsRequests,
    PlayerRequests,
    PracticeRequests,
    BerichtsheftRequests,
    PlanRequests,
    ChatRequests,
    SitesRequests,
    ClassPlansRequests,
    LearnSpaceRequests {}

/**
 * The union of the method names from all areas. The same names are the keys of the table below:
 * `getInbox`, for example, leads to the channel `mail:getInbox`.
 */
export type RequestName = keyof Requests;

/** The channel of each request; the order is part of the contract. */
export const requestChannels = {
  ...appChannels,
  ...workspaceChannels,
  ...coursesChannels,
  ...mailChannels,
  ...outlookChannels,
  ...examsChannels,
  ...playerChannels,
  ...practiceChannels,
  ...berichtsheftChannels,
  ...planChannels,
  ...chatChannels,
  ...sitesChannels,
  ...classPlansChannels,
  ...learnSpaceChannels,
} as const satisfies ChannelsOf<Requests>;
