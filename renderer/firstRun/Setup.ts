import type { IpcResult } from '../../bridge';
import type { CourseChoice, CurriculumPreview, FirstRunState } from '../../bridge/plan';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { Watched } from '../kit/watched';
import {
  askedFor,
  atStep,
  coursesOnly,
  lookOf,
  nothingFound,
  putOff,
  searchableCourse,
  setupOf,
  stepBefore,
  wantedSearch,
  type Look,
  type Review,
  type SetupMessage,
  type SetupState,
  type SetupStep,
} from './setupState';

/** Whether anybody still waits for what runs. */
type IsWanted = () => boolean;

/** The setup of the signed-in account, from the first look at it to the last step. */
export class Setup {
  /** Null until it is known how far the setup is. */
  readonly state = new Watched<SetupState | null>(null);
  #loading: Promise<boolean> | undefined;
  /** What the main process has; choices hold at once and are saved behind. */
  #saved: FirstRunState | undefined;
  #saving: Promise<unknown> = Promise.resolve();
  #saves = 0;
  #run = 0;

  /**
   * Reads how far the setup is, if nobody has yet, and answers whether that is known. The window takes over the look that
   * was chosen in it.
   */
  load(own: Look, take: (look: Look) => void): Promise<boolean> {
    if (this.state.get()) return Promise.resolve(true);
    return (this.#loading ??= this.#load(own, take));
  }

  async #load(own: Look, take: (look: Look) => void): Promise<boolean> {
    const answer = await window.api.getFirstRun();
    this.#loading = undefined;
    if (!answer.ok) return false;
    const state = setupOf(answer.data, own);
    this.#saved = state.record;
    const look = lookOf(answer.data);
    if (look) take(look);
    this.state.set(state);
    return true;
  }

  /** The dialog comes, whatever else is open. */
  readonly open = (): void => this.#change({ shown: 'dialog', message: null });

  /** Somebody has asked for the setup; one that was over begins anew. */
  readonly openAnew = (): void => {
    const state = this.state.get();
    if (!state || state.shown === 'dialog') return;
    this.state.set(askedFor(state));
    this.#searchIfWanted();
  };

  /** Leaves the dialog as it is; `resume` says that there is more to do. */
  readonly close = (resume = false): void => this.#change({ shown: resume ? 'resume' : 'nothing', message: null });

  /** The setup stays where it is until somebody wants to go on. Nothing that is still being read is wanted then. */
  readonly putOff = async (): Promise<void> => {
    this.#stopReading();
    this.#dropReview();
    this.#change({ ...nothingFound, shown: 'nothing', message: null });
    if (!(await this.#save(putOff))) this.#change({ shown: 'offer' });
  };

  /** What the step searches by itself, it searches again for whoever comes back without a result. */
  readonly goTo = (step: SetupStep): void =>
    void this.#save((record) => atStep(record, step), { message: null, searched: null });

  readonly goBack = (): void => {
    this.#stopReading();
    this.#dropReview();
    void this.#save((record) => atStep(record, stepBefore(record.step)), { message: null, searched: null });
  };

  /** Keeps a choice; answers whether it is saved. */
  readonly keep = (choice: Partial<Look> & Partial<Pick<FirstRunState, 'ai' | 'notifications'>>): Promise<boolean> => {
    return this.#save((record) => ({ ...atStep(record, record.step), ...choice }), { message: null });
  };

  /** The window looks different now: somebody has changed that outside the setup. */
  readonly follow = (look: Partial<Look>): void => {
    const state = this.state.get();
    if (!state || state.shown === 'dialog') return;
    const next = { ...state.record, ...look };
    if (next.theme !== state.record.theme || next.language !== state.record.language) void this.#save(() => next);
  };

  readonly chooseCourse = (course: CourseChoice): void => {
    const state = this.state.get();
    if (!state || state.busy) return;
    this.#dropReview();
    // Without courses from the platform there is nothing to look for again just because one was chosen.
    const searched = state.search ? null : state.searched;
    const search = coursesOnly(state.search);
    const change = { ...nothingFound, searched, message: null, search };
    void this.#save((record) => ({ ...atStep(record, record.step), course }), change);
  };

  /** Makes a course on this computer only. */
  readonly createCourse = (name: string): Promise<void> =>
    this.#do('saving', async () => {
      await this.#saving;
      const answer = await window.api.createLocalSetupCourse(name);
      if (!answer.ok) return 'saveFailed';
      this.#take(answer.data);
      this.#change({ ...nothingFound, search: coursesOnly(this.state.get()?.search ?? null) });
      return null;
    });

  /** Looks again for the courses, or once more in the chosen one. */
  readonly searchAgain = (): Promise<void> => {
    const { search, waiting } = this.state.get() ?? {};
    return this.search(waiting?.extended ?? search?.scope === 'extended');
  };

  readonly search = (extended: boolean): Promise<void> => {
    const { record } = this.state.get() ?? {};
    const courseId = record?.step === 'selection' ? searchableCourse(record) : undefined;
    return this.#do('reading', (isWanted) => this.#find(courseId, extended, isWanted));
  };

  /** The course does without a plan for now. */
  readonly skipPlan = (): void => {
    this.#change({ chosen: null });
    this.goTo('connections');
  };

  readonly chooseDocument = (chosen: string): void => this.#change({ chosen });

  readonly showOthers = (othersShown: boolean): void => this.#change({ othersShown, chosen: null });

  /** Has the chosen document read, or a PDF of this computer. */
  readonly prepare = (documentId: string | null): Promise<void> =>
    this.#do('reading', async (isWanted) => {
      const { course } = this.state.get()?.record ?? {};
      if (!course) return null;
      const answer = await window.api.prepareCurriculum(course.id, documentId);
      if (!isWanted()) {
        if (answer.ok && answer.data) cancel(answer.data);
        return null;
      }
      if (!answer.ok) return this.#notPrepared(answer, isWanted);
      if (!answer.data) return null;
      const review = {
        preview: answer.data,
        original: null,
        originalShown: false,
        replace: false,
        warningsRead: false,
      };
      this.#change({ review });
      if (!(await this.#save((record) => atStep(record, 'review')))) this.#dropReview();
      return null;
    });

  readonly tick = (ticks: Partial<Pick<Review, 'replace' | 'warningsRead'>>): void => this.#changeReview(ticks);

  readonly showOriginal = (shown: boolean): Promise<void> | undefined => {
    const { review } = this.state.get() ?? {};
    if (!review) return undefined;
    if (!shown || review.original) {
      this.#changeReview({ originalShown: shown });
      return undefined;
    }
    return this.#do('reading', async (isWanted) => {
      const answer = await window.api.curriculumPdf(review.preview.token);
      if (!isWanted()) return null;
      if (answer.ok) {
        this.#changeReview({ original: answer.data, originalShown: true });
        return null;
      }
      if (answer.code === 'invalid-input') this.#dropReview();
      return 'previewFailed';
    });
  };

  /** The original could not be drawn. */
  readonly originalFailed = (): void => {
    this.#changeReview({ originalShown: false });
    this.#change({ message: 'previewFailed' });
  };

  /** Takes the plan over as it was shown. */
  readonly confirm = (): Promise<void> =>
    this.#do('saving', async () => {
      const { review } = this.state.get() ?? {};
      if (!review) return null;
      await this.#saving;
      const { preview, replace, warningsRead } = review;
      const answer = await window.api.confirmCurriculum(preview.token, replace, warningsRead);
      if (!answer.ok) {
        // It is too old, or what it would replace has changed: only another look at the document helps.
        if (answer.code === 'invalid-input') this.#dropReview();
        return 'importFailed';
      }
      const { record } = this.state.get() ?? {};
      this.#change({ review: null, chosen: null, ...(record && { record: { ...record, step: 'connections' } }) });
      await this.#planChanged();
      return null;
    });

  /** Puts a plan into use that was confirmed before. */
  readonly useSaved = (courseId: string): Promise<void> =>
    this.#do('saving', async () => {
      await this.#saving;
      const answer = await window.api.activateCurriculum(courseId);
      if (!answer.ok) return 'importFailed';
      await this.#planChanged();
      await this.#save((record) => atStep(record, 'connections'));
      return null;
    });

  /** Ends the setup once the name is kept as well. */
  readonly finish = (theme: Look['theme'], keepName: () => Promise<boolean>): Promise<void> =>
    this.#do('saving', async () => {
      if (!(await keepName())) return 'nameFailed';
      await this.#save((record) => ({ ...record, theme, status: 'completed', step: 'done' }));
      return null;
    });

  readonly report = (message: SetupMessage | null): void => this.#change({ message });

  /** Previews end with their sign-in. */
  readonly signInChanged = (): void => {
    if (!this.state.get()?.review) return;
    this.#change({ review: null, message: 'importFailed' });
  };

  /** The workspace is over. */
  readonly leave = (): void => {
    this.#stopReading();
    this.#dropReview();
  };

  #change(change: Partial<SetupState>): void {
    const state = this.state.get();
    if (!state) return;
    this.state.set({ ...state, ...change });
    this.#searchIfWanted();
  }

  #changeReview(change: Partial<Review>): void {
    const { review } = this.state.get() ?? {};
    if (review) this.#change({ review: { ...review, ...change } });
  }

  #dropReview(): void {
    const { review } = this.state.get() ?? {};
    if (!review) return;
    cancel(review.preview);
    this.#change({ review: null, chosen: null });
  }

  /** Nobody wants what is being read any more; whoever comes back to the step has it read again. */
  #stopReading(): void {
    const state = this.state.get();
    if (state?.busy !== 'reading') return;
    this.#run += 1;
    this.state.set({ ...state, busy: null, searched: null });
  }

  /** Does one thing at a time; the answer is what did not work. */
  async #do(busy: 'reading' | 'saving', work: (isWanted: IsWanted) => Promise<SetupMessage | null>): Promise<void> {
    const state = this.state.get();
    if (!state || state.busy) return;
    const run = (this.#run += 1);
    const isWanted = (): boolean => run === this.#run;
    this.#change({ busy, message: null });
    const message = await work(isWanted).catch(() => 'unavailable' as const);
    if (isWanted()) this.#change({ busy: null, ...(message && { message }) });
  }

  #searchIfWanted(): void {
    const state = this.state.get();
    const wanted = state && wantedSearch(state);
    if (!wanted) return;
    this.state.set({ ...state, searched: wanted });
    void this.search(false);
  }

  async #find(courseId: string | undefined, extended: boolean, isWanted: IsWanted): Promise<SetupMessage | null> {
    const answer = await window.api.discoverCurricula(courseId, extended);
    if (!isWanted()) return null;
    if (answer.ok) {
      this.#change({ search: answer.data, waiting: null });
      return null;
    }
    // Somebody signed in again while this was on its way.
    if (answer.code === 'session-changed') return this.#find(courseId, extended, isWanted);
    if (!awaitsSignIn(answer)) return 'discoveryFailed';
    this.#change({ waiting: { extended } });
    return null;
  }

  async #notPrepared(answer: IpcResult<unknown>, isWanted: IsWanted): Promise<SetupMessage | null> {
    if (answer.ok || awaitsSignIn(answer)) return null;
    if (answer.code === 'invalid-input') return 'parseFailed';
    // The search has forgotten the document, and must find it again before it can be read.
    if (answer.code === 'forbidden') {
      const { record, search } = this.state.get() ?? {};
      await this.#find(record && searchableCourse(record), search?.scope === 'extended', isWanted);
    }
    return 'unavailable';
  }

  /** Saves the next record after those before it. What cannot be saved is taken back. */
  async #save(next: (record: FirstRunState) => FirstRunState, change: Partial<SetupState> = {}): Promise<boolean> {
    const state = this.state.get();
    if (!state) return false;
    const record = next(state.record);
    this.#change({ ...change, record });
    const save = (this.#saves += 1);
    const saving = this.#saving.then(() => window.api.saveFirstRun(record));
    this.#saving = saving;
    const answer = await saving;
    if (answer.ok) this.#saved = answer.data;
    if (save !== this.#saves) return answer.ok;
    if (answer.ok) this.#change({ record: answer.data });
    else this.#change({ record: this.#saved ?? state.record, message: 'saveFailed' });
    return answer.ok;
  }

  #take(record: FirstRunState): void {
    this.#saved = record;
    this.#change({ record });
  }

  /** The whole window learns of the plan. */
  async #planChanged(): Promise<void> {
    window.dispatchEvent(new Event('tovilo:curriculum-changed'));
    const answer = await window.api.getFirstRun();
    if (!answer.ok) return;
    this.#take(answer.data.state);
    this.#change({ plans: answer.data.plans });
  }
}

const cancel = ({ token }: CurriculumPreview): void => void window.api.cancelCurriculum(token);
