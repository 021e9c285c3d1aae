/*
 * Describes the guided tours as data: each step joins a title and a text from `helpTours` with a
 * place on the screen, and `tour` merges the two halves under their common step name. The targets
 * are CSS selectors that are looked up while a tour runs, so nothing here touches the page. Areas
 * of the app and tours share their names, which lets `tourOf` turn an area into its tour without a
 * table of its own.
 */
import type { Text } from '../../texts/form';
import { helpTours } from '../../texts/helpTours';
import type { Side } from './placeCard';

/**
 * The keys of the texts are the source of the names. Because `tours` is a record over this type, a
 * tour that has texts but no places does not compile.
 */
export type TourId = keyof typeof helpTours;

/** What a step points at. */
interface Place {
  /** Selectors, the first that finds something wins; without them the step speaks of the whole app. */
  readonly target?: readonly string[];
  /** Where the card goes if it has room there. */
  readonly side: Side;
  /** Frames what is in the element, not the element. */
  readonly hug?: boolean;
  /** Left out where its element is not on screen as the tour starts. */
  readonly optional?: boolean;
}

/**
 * A step as the tour shows it: the place it inherits, and the words in both languages, from which
 * the reader's is picked at display time.
 */
export interface TourStep extends Place {
  readonly id: string;
  readonly title: Text;
  readonly text: Text;
}

/**
 * The order of `steps` is the order in which `tour` found the places.
 */
export interface Tour {
  readonly name: Text;
  readonly steps: readonly TourStep[];
}

/**
 * The half of a step that comes from the texts; `Place` is the other half.
 */
interface StepTexts {
  readonly title: Text;
  readonly text: Text;
}

/** A tour from its texts and its places, which name the same steps. */
function tour<Id extends string>(
  { name, steps }: { readonly name: Text; readonly steps: Readonly<Record<Id, StepTexts>> },
  places: Readonly<Record<Id, Place>>,
): Tour {
  // The places set the order of the steps, not the texts: names like these keep the order in which
  // they are written. Moving a line in a table below therefore moves the step in the tour.
  // `Object.keys` gives plain strings, hence the cast.
  const ids = Object.keys(places) as Id[];
  // For `welcome` this gives the id "welcome", its title and text, and the side "bottom", with no
  // target. Where two parts had a field of the same name, the later spread would win.
  return { name, steps: ids.map((id) => ({ id, ...steps[id], ...places[id] })) };
}

/**
 * Limits a selector to a view that is not hidden, so that a match in a hidden view is not taken.
 * `.km-search` becomes `.view:not([hidden]) .km-search`. The result is a list of one, which serves
 * as a target as it is, or is spread into a longer one, as for the course listing, where the table
 * is tried before the plain listing.
 */
const inView = (selector: string): readonly [string] => [`.view:not([hidden]) ${selector}`];

/**
 * Shared by several tours. The actions stand in the top bar and not in a view, so `inView` would
 * not find them; the slot that is not hidden takes the part of the visible view.
 */
const topBarActions: Place = {
  target: ['header.topbar .topbar-slot:not([hidden]) > .topbar-actions'],
  side: 'bottom',
  optional: true,
};

/** The names that they look for are a contract with the screens: docs/tour-hooks.md. */
export const tours: Readonly<Record<TourId, Tour>> = {
  onboarding: tour(helpTours.onboarding, {
    welcome: { side: 'bottom' },
    today: { target: ['aside.sidebar .sidebar-item[data-nav="today"]'], side: 'right' },
    training: { target: ['aside.sidebar .sidebar-group:has(#sidebar-training)'], side: 'right' },
    exchange: { target: ['aside.sidebar .sidebar-group:has(#sidebar-exchange)'], side: 'right' },
    location: { target: ['header.topbar .topbar-slot:not([hidden]) > .location'], side: 'bottom', hug: true },
    bell: { target: ['header.topbar .topbar-end .bell'], side: 'bottom', optional: true },
    account: { target: ['header.topbar .account-entry'], side: 'bottom' },
    help: { target: ['header.topbar .help-entry'], side: 'bottom' },
  }),
  today: tour(helpTours.today, {
    commandbar: { target: inView('.today-commandbar'), side: 'bottom', optional: true },
    next: { target: inView('.today-next'), side: 'right', optional: true },
    news: { target: inView('.today-pane:has(#today-new)'), side: 'right', optional: true },
    side: { target: inView('.today-side'), side: 'left', optional: true },
    actions: topBarActions,
  }),
  class: tour(helpTours.class, {
    tabs: { target: inView('.class-tabs'), side: 'bottom' },
    content: { target: inView('.class-sections'), side: 'top', optional: true },
  }),
  courses: tour(helpTours.courses, {
    search: { target: inView('.km-search'), side: 'bottom', optional: true },
    listing: { target: [...inView('.km-file-table'), ...inView('.km-listing')], side: 'right', optional: true },
    details: { target: inView('.km-detail-panel'), side: 'left', optional: true },
    actions: topBarActions,
  }),
  exams: tour(helpTours.exams, {
    filter: { target: inView('.atr-seg'), side: 'bottom', optional: true },
    card: { target: inView('.atr-exam-card'), side: 'right', optional: true },
    actions: topBarActions,
  }),
  berichtsheft: tour(helpTours.berichtsheft, {
    weeks: { target: inView('.report-page .row-list'), side: 'top', optional: true },
    days: { target: inView('.report-day-picker'), side: 'bottom', optional: true },
    fill: { target: inView('.report-fill'), side: 'bottom', optional: true },
    save: { target: inView('.action-bar'), side: 'top', optional: true },
  }),
  mail: tour(helpTours.mail, {
    folders: { target: inView('.mail-folders'), side: 'right', optional: true },
    list: { target: inView('.mail-list-pane'), side: 'right', optional: true },
    reader: { target: inView('.mail-reader'), side: 'left', optional: true },
    compose: { target: inView('.mail-compose'), side: 'bottom', optional: true },
  }),
  chatgpt: tour(helpTours.chatgpt, {
    history: { target: inView('.chat-sidebar'), side: 'right', optional: true },
    composer: { target: inView('.chat-composer'), side: 'top', optional: true },
    privacy: { side: 'bottom' },
  }),
  settings: tour(helpTours.settings, {
    tabs: { target: inView('.settings-page-tabs'), side: 'right', optional: true },
    panel: { target: inView('.settings-page-panel'), side: 'left', optional: true },
  }),
};

/**
 * Asks for own keys, since `in` would also accept inherited names such as "toString" and `tourOf`
 * would pass them on as tours.
 */
export const isTour = (name: string): name is TourId => Object.hasOwn(tours, name);

/** The tour that shows an area's screen, if there is one. */
export const tourOf = (area: string): TourId | null => (isTour(area) ? area : null);
