import { Controls } from './ecampus/controls';
import { Chats } from './life/chats';
import { fillChats } from './life/conversations';
import { Contacts } from './life/contacts';
import { ClassPages, fillClassPages } from './life/classPages';
import { makeContent, type Content } from './life/content';
import { fillRepository } from './life/courses';
import { LearningPlans } from './life/learningPlans';
import { learnSpaceGateway, type LearnSpaceGateway } from './life/learnSpace';
import { fillExams } from './life/examFolder';
import { Exams } from './life/exams';
import { Mailboxes } from './life/mailboxes';
import { fillMailboxes } from './life/mails';
import { Members } from './life/members';
import { MicrosoftAccounts } from './life/microsoftAccounts';
import { OutlookMailboxes } from './life/outlookMailboxes';
import { fillOutlook } from './life/outlookMails';
import { People } from './life/people';
import { fillReports, Reports } from './life/reports';
import { Repository } from './life/repository';
import { Passes, SignIns } from './life/signIns';
import { Absences, makeSiteSignIns, type SiteSignIns } from './life/siteSignIns';
import { Updates } from './life/updates';
import { makeWeather, type Weather } from './life/weather';

/** All that the servers know. Tests read and change it while the app runs. */
export interface World {
  readonly people: People;
  readonly signIns: SignIns;
  readonly passes: Passes;
  readonly siteSignIns: SiteSignIns;
  readonly absences: Absences;
  readonly repository: Repository;
  readonly mailboxes: Mailboxes;
  readonly outlook: { readonly accounts: MicrosoftAccounts; readonly mailboxes: OutlookMailboxes };
  readonly chats: Chats;
  readonly exams: Exams;
  readonly reports: Reports;
  readonly contacts: Contacts;
  readonly classPages: ClassPages;
  readonly members: Members;
  /** Who is online, as the presence service counts. */
  readonly presence: { readonly sessions: Set<string>; others: number };
  readonly weather: Weather;
  readonly controls: Controls;
  readonly updates: Updates;
  readonly content: Content;
  readonly learningPlans: LearningPlans;
  readonly learnSpace: LearnSpaceGateway;
  /** How the platform is set up. */
  readonly platform: {
    /** Courses and folders as lists or as tiles. */
    view: 'list' | 'tiles';
    /** What somebody gets who is not signed in: a way to the sign-in page, or its form in place of the page. */
    signedOut: 'redirect' | 'form';
    /** Favourites have a setting of their own; without one they are shown as the courses are. */
    favourites?: 'list' | 'tiles' | undefined;
    /**
     * A closed course is on no dashboard and opens as the error page. Where members still see it, its title is there, in
     * tiles with a link, and it opens as its info page.
     */
    closedCourses?: 'seen' | undefined;
    /** Visitors see a catalogue of what is open to everybody, which opens as a list or as a tree. */
    publicArea?: 'list' | 'tree' | undefined;
    /** The platform is closed and says so in one bare sentence, or on a page of the school's. */
    maintenance?: 'sentence' | 'page' | undefined;
  };
}

export function makeWorld(): World {
  const now = new Date();
  const people = new People();
  const repository = new Repository(() => new Date());
  const world: World = {
    people,
    signIns: new SignIns(),
    passes: new Passes(),
    siteSignIns: makeSiteSignIns(),
    absences: new Absences(),
    repository,
    mailboxes: new Mailboxes(),
    outlook: { accounts: new MicrosoftAccounts(), mailboxes: new OutlookMailboxes() },
    chats: new Chats(),
    exams: new Exams(() => new Date()),
    reports: new Reports(),
    contacts: new Contacts(repository, people),
    classPages: new ClassPages(),
    members: new Members(),
    presence: { sessions: new Set(), others: 13 },
    weather: makeWeather(),
    controls: new Controls(),
    updates: new Updates(),
    content: makeContent(now),
    learningPlans: new LearningPlans(),
    learnSpace: learnSpaceGateway(),
    platform: { view: 'list', signedOut: 'redirect' },
  };
  fillRepository(world.repository, world.people, now);
  fillClassPages(world.classPages, world.repository);
  fillExams(world.exams, world.repository, world.people, now);
  fillReports(world.reports, world.people);
  fillMailboxes(world.mailboxes, world.people, now);
  fillOutlook(world.outlook, world.people, now);
  fillChats(world.chats, world.people, now);
  return world;
}
