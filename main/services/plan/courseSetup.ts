/*
 * Takes a class plan from a PDF to storage in two steps and keeps each account's first-run state
 * beside its confirmed plans. `prepare` reads the bytes, sets the result against the plan already
 * there and holds a preview in memory; `confirm` finds that preview by its token and writes its
 * plan to the file. A fingerprint taken in between tells whether the plan to be replaced is still
 * the same. Edits of an account run through `#change`, which hands the caller's check to the
 * file's transaction, and reads fall back to a fresh setup when nothing is stored.
 */
import { randomUUID } from 'node:crypto';
import type {
  ClassSchedule,
  CourseChoice,
  CurriculumPlan,
  CurriculumPreview,
  CurriculumSource,
  FirstRunState,
  ScheduleInfo,
  SetupInfo,
} from '../../../bridge/plan';
import { AppError } from '../../errors';
import type { SecureJsonFile } from '../../storage/secureJsonFile';
import { fingerprint, preserveCorrections, samePlan, sha256 } from './corrections';
import { HeldPreviews } from './heldPreviews';
import { isAccountId, isPlainTitle, readCourseSchedule, type AccountSetup, type CourseSetupData } from './readPlan';
import type { ScheduleReview } from './reading/schedule';

const defaultState: FirstRunState = {
  status: 'pending',
  step: 'welcome',
  course: null,
  theme: 'system',
  language: 'de',
  ai: false,
  notifications: false,
};
/**
 * One object stands in for every account without stored data, so edits have to spread it into a
 * new setup and must not write into it.
 */
const freshSetup: AccountSetup = { state: defaultState, plans: {}, activeCourse: null };

const mostPlans = 30;
const mostReadings = 2;

const refused = (message: string): AppError => new AppError('invalid-input', message);

/** Throws when the sign-in that asked is no longer the one that counts. */
type Check = () => void;

interface Options {
  readonly file: Pick<SecureJsonFile<CourseSetupData>, 'read' | 'transaction' | 'remove'>;
  /** The account's plan from before there was a setup. */
  readonly earlierPlan: (account: string) => Promise<ScheduleInfo | null>;
  readonly readPdf: (bytes: Uint8Array) => Promise<ScheduleReview>;
  /**
   * Milliseconds since the epoch, as `Date.now` gives them; both the expiry of previews and
   * `importedAt` depend on it.
   */
  readonly now?: () => number;
}

/** Who a preview belongs to: an account on one of its sign-ins. */
export interface PreviewOwner {
  readonly account: string;
  readonly scope: string;
}

interface Wanted extends PreviewOwner {
  readonly accountName: string;
  readonly course: CourseChoice;
  /**
   * The digest is left out because `prepare` computes it from the bytes themselves.
   */
  readonly source: Omit<CurriculumSource, 'digest'>;
  readonly bytes: Uint8Array<ArrayBuffer>;
}

/**
 * The undefined `digest` of the second form lets a comparison with a real digest narrow to the
 * first, so that `prepare` can then use `extracted` and `info.schedule` without further tests.
 */
type Existing =
  /** With what the plan's own document said. */
  | { readonly info: CurriculumPlan; readonly extracted: ClassSchedule; readonly digest: string }
  | { readonly info: ScheduleInfo | null; readonly extracted?: undefined; readonly digest?: undefined };

/** Each account's setup with the plans that it has confirmed, and the previews that wait for that. */
export class CourseSetup {
  readonly #previews: HeldPreviews;
  /**
   * Counts over all accounts, as it belongs to the instance.
   */
  #readings = 0;

  constructor(private readonly options: Options) {
    this.#previews = new HeldPreviews(options.now ?? Date.now);
  }

  async info(account: string, existingUser: boolean): Promise<SetupInfo> {
    const { state, plans } = await this.#setupOf(account);
    return { state, existingUser, plans: Object.values(plans) };
  }

  /** The account's course plan. */
  async active(account: string): Promise<CurriculumPlan | null> {
    const { activeCourse, plans } = await this.#setupOf(account);
    return activeCourse === null ? null : (plans[activeCourse]?.plan ?? null);
  }

  /**
   * Replaces the whole state but leaves `plans` and `activeCourse` alone, so another course in the
   * state does not switch the active plan.
   */
  async saveState(account: string, state: FirstRunState, check: Check): Promise<FirstRunState> {
    await this.#change(account, (setup) => ({ ...setup, state }), check);
    return state;
  }

  async activate(account: string, courseId: string, check: Check): Promise<void> {
    const edit = (setup: AccountSetup): AccountSetup => {
      // Looks at own keys only, and at the setup the transaction hands over, not at one read
      // earlier.
      const course = Object.hasOwn(setup.plans, courseId) ? setup.plans[courseId]?.course : undefined;
      if (!course) throw refused('No confirmed curriculum for this course.');
      return { ...setup, activeCourse: courseId, state: { ...setup.state, course } };
    };
    await this.#change(account, edit, check);
  }

  async createLocalCourse(account: string, name: string, check: Check): Promise<FirstRunState> {
    if (!isPlainTitle(name) || name.trim() === '') throw refused('A local course name is required.');
    // The id has the form that `isCourseId` in readPlan.ts accepts; with another one the stored
    // state would be dropped when it is read back. The course has no plan yet, so `activeCourse`
    // stays as it was.
    const course: CourseChoice = { id: `local-${randomUUID()}`, title: name.trim() };
    // Gets its real value inside `edit`, where the stored setup is known; the default is only
    // there until then.
    let state = defaultState;
    const edit = (setup: AccountSetup): AccountSetup => {
      // A setup that was completed once stays so: notifications count on it.
      const status = setup.state.status === 'completed' ? 'completed' : 'started';
      state = { ...setup.state, status, step: 'selection', course };
      return { ...setup, state };
    };
    await this.#change(account, edit, check);
    return state;
  }

  /** Reads a PDF and holds what it says until the trainee confirms it. */
  async prepare(wanted: Wanted, check: Check): Promise<CurriculumPreview> {
    const { account, accountName, bytes, course, scope, source } = wanted;
    const { schedule: extracted, warnings } = await this.#read(bytes);
    // The check is repeated after each wait, because the sign-in can end while the PDF or the
    // stored setup is being read.
    check();
    const existing = await this.#existing(account, course.id);
    check();
    const digest = sha256(bytes);
    // A confirmed plan brings both its schedule and what its own document said. A plan from before
    // the setup brings only the schedule, and without a plan both are undefined.
    const { schedule, preserved } = preserveCorrections(extracted, existing.info?.schedule, existing.extracted);
    // What could not be read back would be lost with the next start.
    const proposed = readCourseSchedule(schedule);
    if (!proposed) throw refused('The selected PDF could not be parsed safely.');
    // The file may be read better than last time, and a plan may still have rows that would go by now.
    const duplicate =
      existing.digest === digest &&
      samePlan(existing.extracted, extracted) &&
      samePlan(existing.info.schedule, proposed);
    // Whatever else the source has, such as the path and an optional `referenceId`, travels on in
    // `place`; an absent field stays absent.
    const { kind, fileName, documentTitle, courseId, ...place } = source;
    const preview: CurriculumPreview = {
      token: randomUUID(),
      accountName,
      course,
      source: { kind, fileName, documentTitle, courseId, digest, ...place },
      extracted,
      proposed,
      existing: existing.info,
      warnings: preserved ? [...warnings, { kind: 'preserved' }] : warnings,
      duplicate,
    };
    // The baseline is also taken when there is no plan, so `confirm` notices one that has appeared
    // since. At most three previews are held: a fourth pushes out the oldest, whichever account it
    // belongs to.
    this.#previews.add({ account, scope, preview, bytes, baseline: fingerprint(existing.info) });
    return preview;
  }

  original({ account, scope }: PreviewOwner, token: string): Uint8Array<ArrayBuffer> {
    return this.#previews.get(account, scope, token).bytes;
  }

  /**
   * The lookup comes first, so a token of another account or sign-in throws and drops nothing.
   */
  cancel({ account, scope }: PreviewOwner, token: string): void {
    this.#previews.drop(this.#previews.get(account, scope, token));
  }

  discardScope(scope: string): void {
    this.#previews.dropScope(scope);
  }

  /** Stores the plan of a preview, as long as what it replaces is still what the trainee saw. */
  async confirm(
    { account, scope }: PreviewOwner,
    token: string,
    approved: { readonly replace: boolean; readonly warningsRead: boolean },
    check: Check,
  ): Promise<CurriculumPlan> {
    const held = this.#previews.get(account, scope, token);
    const { baseline, preview } = held;
    const { course, duplicate, extracted, proposed, source, warnings } = preview;
    // An unchanged duplicate needs no approval to replace, but its warnings still have to be
    // acknowledged below.
    if (preview.existing && !duplicate && !approved.replace) throw refused('Replacement requires explicit approval.');
    if (warnings.length > 0 && !approved.warningsRead) throw refused('Review the parsing warnings first.');
    const existing = await this.#existing(account, course.id);
    // This early comparison covers the plan from before the setup, which takes a wait to read.
    // `edit` is synchronous and compares again with what is stored at the time of writing.
    if (fingerprint(existing.info) !== baseline) {
      throw refused('The existing curriculum changed. Review it again.');
    }

    const { fileName } = source;
    // For a duplicate the stored plan stays, with its `importedAt`, and only the file name and
    // source are renewed.
    const known = duplicate && existing.info && 'source' in existing.info ? existing.info : undefined;
    const importedAt = new Date((this.options.now ?? Date.now)()).toISOString();
    const plan: CurriculumPlan = known
      ? { ...known, fileName, source }
      : { schedule: proposed, extracted, fileName, importedAt, source };

    const edit = (setup: AccountSetup): AccountSetup => {
      const stored = Object.hasOwn(setup.plans, course.id) ? setup.plans[course.id]?.plan : undefined;
      const count = Object.keys(setup.plans).length;
      // The limit concerns new courses only: with 30 plans, one of them can still be replaced,
      // while a 31st is refused.
      if (!stored && count >= mostPlans) {
        throw refused('The local course assignment limit was reached. Existing plans were preserved.');
      }
      // Follows the same choice as `#existing`: the course's own plan, else the earlier plan if
      // the account has none at all, else null. The two must agree, or the fingerprints would
      // differ without any change.
      const replaced = stored ?? (count === 0 ? existing.info : null);
      // The preview may have been cancelled, discarded or confirmed by a second call during the
      // waits. `has` does not prune, so running out of time in this span is not tested here.
      if (fingerprint(replaced) !== baseline || !this.#previews.has(held)) {
        throw refused('The preview is outdated. Review it again.');
      }
      return {
        state: { ...setup.state, course, step: 'connections' },
        plans: { ...setup.plans, [course.id]: { course, plan } },
        activeCourse: course.id,
      };
    };
    await this.#change(account, edit, check);
    // Comes after the write, so a preview whose write failed can be confirmed again until it
    // expires.
    this.#previews.drop(held);
    return plan;
  }

  async remove(): Promise<void> {
    // Goes first, so that a `confirm` still under way finds its preview gone and does not write a
    // plan into the emptied storage.
    this.#previews.clear();
    await this.options.file.remove();
  }

  async #setupOf(account: string): Promise<AccountSetup> {
    return setupIn(await this.options.file.read(), account);
  }

  async #read(bytes: Uint8Array): Promise<ScheduleReview> {
    // Lets go of expired previews, and the PDF bytes they hold, before another document is read.
    this.#previews.prune();
    if (this.#readings >= mostReadings) throw refused('Two curriculum documents are already being parsed.');
    // There is no wait between the test and this step, so two calls cannot both take the last
    // place.
    this.#readings++;
    try {
      return await this.options.readPdf(bytes);
    } catch (failure) {
      throw new AppError('invalid-input', 'The selected PDF could not be parsed safely.', { cause: failure });
    } finally {
      // Runs on failure too; otherwise two unreadable PDFs would block all further reading.
      this.#readings--;
    }
  }

  async #existing(account: string, courseId: string): Promise<Existing> {
    const { plans } = await this.#setupOf(account);
    const plan = Object.hasOwn(plans, courseId) ? plans[courseId]?.plan : undefined;
    if (plan) return { info: plan, extracted: plan.extracted, digest: plan.source.digest };
    // The earlier plan counts only while the account has no confirmed plan. With a plan for course
    // 12, a question about course 34 gives null.
    return { info: Object.keys(plans).length > 0 ? null : await this.options.earlierPlan(account) };
  }

  async #change(account: string, edit: (setup: AccountSetup) => AccountSetup, check: Check): Promise<void> {
    // An id that is not 1 to 12 digits would be written here but left out by
    // `readCourseSetupData`.
    if (!isAccountId(account)) throw refused('An authenticated account is required.');
    await this.options.file.transaction(
      (data) => ({ format: 1, accounts: { ...data?.accounts, [account]: edit(setupIn(data, account)) } }),
      check,
    );
  }
}

/**
 * Own keys only; missing data and an unknown account both give the fresh setup.
 */
const setupIn = (data: CourseSetupData | undefined, account: string): AccountSetup =>
  (data && Object.hasOwn(data.accounts, account) ? data.accounts[account] : undefined) ?? freshSetup;
