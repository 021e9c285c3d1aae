import type { ZuzChatFile } from '../../bridge/chat';
import type { Area, NavigationRequest } from '../../bridge/navigation';
import { Watched } from '../kit/watched';
import type { Person, RoleRecipient, Study } from '../workspace/handovers';
import { atStart, goneTo, showing, type NavigationState } from './navigationState';
import { nextId, type ClassSection, type NavigationOptions } from '../workspace/openRequests';

interface Options {
  /** How far the areas are scrolled, all of them in one element. */
  readonly scrollTop: () => number;
  readonly scrollToTop: () => void;
}

/** Where every wish to go somewhere ends. Its functions stay the same, so that areas need not draw again for them. */
export class Navigation {
  readonly state = new Watched<NavigationState>(atStart);
  readonly #options: Options;
  readonly #offsets = new Map<Area, number>();
  #chatDraft: () => 'edited' | null = () => null;

  constructor(options: Options) {
    this.#options = options;
  }

  /** How far the area was scrolled when it was left. */
  readonly offsetOf = (area: Area): number => this.#offsets.get(area) ?? 0;

  readonly show = (area: Area): void => this.#become(showing(this.state.get(), area));

  /** Opens an area and what the request names there. */
  readonly goTo = (request: NavigationRequest, options?: NavigationOptions): void =>
    this.#become(goneTo(this.state.get(), request, options));

  /** The sidebar's choice: an area that is open already goes back to its top. */
  readonly choose = (area: Area): void => {
    const { current, classSection } = this.state.get();
    const toHome = area === 'today' && (current === 'today' || classSection !== null);
    if (toHome) {
      this.#raise('homeRequest');
      this.#offsets.set('today', 0);
    }
    if (area === current) this.#options.scrollToTop();
    else this.show(area);
  };

  /** Opens the class's page on Today, where it was left unless a part of it is named. */
  readonly openClass = (refId: string, focus?: ClassSection): void => {
    const { current, classSection, lastClassSection } = this.state.get();
    if (current === 'today' && classSection !== null) this.#options.scrollToTop();
    else this.goTo({ section: 'today', target: { kind: 'class', refId } }, { focus: focus ?? lastClassSection });
  };

  /** Today tells which part of the class's page it shows; null when that closes. */
  readonly classSectionChanged = (classSection: ClassSection | null): void => {
    const state = this.state.get();
    this.state.set({ ...state, classSection, lastClassSection: classSection ?? state.lastClassSection });
  };

  readonly headingFocused = (): void => this.state.set({ ...this.state.get(), headingFocus: null });

  readonly openOutlook = (): void => this.#raise('outlookRequest');

  readonly writeTo = (recipient: Person): void => {
    const state = this.state.get();
    this.#become(showing({ ...state, compose: { id: nextId(state.compose), recipient } }, 'mail'));
  };

  readonly writeToRoles = (roles: readonly RoleRecipient[]): void => {
    const state = this.state.get();
    this.#become(showing({ ...state, compose: { id: nextId(state.compose), roles } }, 'mail'));
  };

  /** The chat opens once the file is there. Who asks something there before that has it wait for the file. */
  readonly discussInChat = async (fetching: Promise<ZuzChatFile | null>): Promise<void> => {
    this.state.set({ ...this.state.get(), attachComing: true });
    const file = await fetching;
    const state = { ...this.state.get(), attachComing: false };
    if (file) this.#become(showing({ ...state, attach: { id: nextId(state.attach), file } }, 'chatgpt'));
    else this.state.set(state);
  };

  /** The chat tells here whether it holds a question that was written but not sent. */
  readonly followChatDraft = (draft: () => 'edited' | null): void => {
    this.#chatDraft = draft;
  };

  readonly studyInChat = (study: Study): void => {
    if (this.#chatDraft() === 'edited') this.state.set({ ...this.state.get(), studyConflict: study });
    else this.#study(study, 'replace');
  };

  /** What becomes of the unsent question when a study draft came; null leaves all as it is. */
  readonly settleStudy = (mode: 'replace' | 'keep' | null): void => {
    const state = this.state.get();
    this.state.set({ ...state, studyConflict: null });
    if (mode && state.studyConflict) this.#study(state.studyConflict, mode);
  };

  #study({ handoff, generation }: Study, mode: 'replace' | 'keep'): void {
    const state = this.state.get();
    this.#become(showing({ ...state, study: { id: nextId(state.study), generation, handoff, mode } }, 'chatgpt'));
  }

  #raise(counter: 'homeRequest' | 'outlookRequest'): void {
    const state = this.state.get();
    this.state.set({ ...state, [counter]: state[counter] + 1 });
  }

  #become(next: NavigationState): void {
    const { current } = this.state.get();
    if (next.current !== current) this.#offsets.set(current, this.#options.scrollTop());
    this.state.set(next);
  }
}
