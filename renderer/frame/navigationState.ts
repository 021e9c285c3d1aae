import { areas, type Area, type NavigationRequest } from '../../bridge/navigation';
import type { ChatAttachRequest, ChatStudyRequest, ComposeRequest, Study } from '../workspace/handovers';
import {
  nothingOpen,
  withNavigation,
  type ClassSection,
  type NavigationOptions,
  type OpenRequests,
} from '../workspace/openRequests';

/** Where the window is, and what each area was asked for. */
export interface NavigationState {
  readonly current: Area;
  /** The areas that were shown once; they stay as they were left. */
  readonly visited: ReadonlySet<Area>;
  readonly open: OpenRequests;
  /** The counters rise by one with each request. */
  readonly homeRequest: number;
  readonly mailRefresh: number;
  readonly outlookRequest: number;
  readonly compose: ComposeRequest | null;
  readonly attach: ChatAttachRequest | null;
  /** A file for the chat is being fetched. */
  readonly attachComing: boolean;
  readonly study: ChatStudyRequest | null;
  /** A study draft that waits for the answer whether it may take the place of an unsent question. */
  readonly studyConflict: Study | null;
  /** What Today shows of the class's page; null while that is closed. */
  readonly classSection: ClassSection | null;
  readonly lastClassSection: ClassSection;
  /** The area whose heading takes the focus as soon as it is there. */
  readonly headingFocus: Area | null;
}

export const atStart: NavigationState = {
  current: 'today',
  visited: new Set<Area>(['today']),
  open: nothingOpen,
  homeRequest: 0,
  mailRefresh: 0,
  outlookRequest: 0,
  compose: null,
  attach: null,
  attachComing: false,
  study: null,
  studyConflict: null,
  classSection: null,
  lastClassSection: 'members',
  // Whoever has just signed in begins there.
  headingFocus: 'today',
};

export const showing = (state: NavigationState, area: Area): NavigationState =>
  area === state.current
    ? state
    : {
        ...state,
        current: area,
        visited: state.visited.has(area) ? state.visited : new Set([...state.visited, area]),
      };

/** What the main process and stored news ask for may name an area that this version does not have. */
const isArea = (section: string): section is Area => areas.some((area) => area === section);

export function goneTo(
  state: NavigationState,
  request: NavigationRequest,
  options: NavigationOptions = {},
): NavigationState {
  const { section, target } = request;
  if (!isArea(section)) return state;
  const ownFocus =
    target?.kind === 'class' ||
    target?.kind === 'learn' ||
    (section === 'berichtsheft' && options.reportDay !== undefined);
  return showing(
    {
      ...state,
      mailRefresh: state.mailRefresh + (section === 'mail' && options.refresh !== false ? 1 : 0),
      open: withNavigation(state.open, request, options),
      headingFocus: ownFocus ? null : section,
    },
    section,
  );
}
