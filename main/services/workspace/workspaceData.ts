import type { SessionState, SessionStatus } from '../../../bridge';
import type { ExamRecord } from '../../../bridge/exams';
import type {
  CheckNowResult,
  FeedAudience,
  MaterialsCapability,
  Source,
  SourceMode,
  WorkspaceSnapshots,
} from '../../../bridge/workspace';
import { getAccountId } from '../../ecampus/account/accountId';
import type { SessionLease } from '../../session';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import { SecureStorageUnavailableError } from '../../storage/secureStorage';
import { feedAudienceOf } from '../content/audience';
import type { AccountMemory } from './accountMemory';
import type { AccountRecord } from './accountRecord';
import { accountSnapshot } from './accountSnapshot';
import { reasonNotToCheck } from './checkNow';
import { withoutGone } from './newsChanges';
import { kindOfSource } from './readRecord';
import { RecordKeeper, type RecordChange } from './recordKeeper';
import { SourceSnapshots } from './sourceSnapshots';

/** How a background check answers the wish to look now. */
export type PollAnswer = 'started' | 'checking' | 'off';

export interface WorkspaceOptions {
  readonly memory: Pick<AccountMemory, 'get' | 'set' | 'save'>;
  /** The exams as the last run left them. */
  readonly keptExams: (
    account: string,
  ) => Promise<{ readonly exams: readonly ExamRecord[]; readonly checkedAt: number } | undefined>;
  readonly publish: (snapshots: WorkspaceSnapshots) => void;
  /** What background checks read; nothing in the portable app. */
  readonly checkedSources: readonly Source[];
  readonly poll: (source: Source, options: PollOptions) => PollAnswer;
  /** How soon after an attempt the trainee may ask for the next; at once without it. */
  readonly shortestGapMs?: (source: Source) => number;
  /** How many folders a walk through the courses reads at most. */
  readonly materialsScanLimit: number;
  /** The class that content is offered to may be another one now. */
  readonly onFeedAudience: () => void;
  readonly log: Log;
  readonly now?: () => number;
}

export interface PollOptions {
  /** The trainee asks again although the courses were too large. */
  readonly retry?: boolean;
}

const learningFeedOff = {
  catalog: false,
  revision: null,
  updatedAt: null,
  syncing: false,
  checkedAt: null,
  attemptedAt: null,
  problem: null,
} as const;

const audienceOf = (record: AccountRecord | undefined): FeedAudience => feedAudienceOf(record?.classPage?.title);

/**
 * The current workspace: its sign-in, what is remembered of its account, and the last result of each background check.
 * Features report what they read; the window gets one picture of it all after every turn that changed something.
 */
export class WorkspaceData {
  readonly now: () => number;
  #number = 0;
  #status: SessionStatus = 'signed-out';
  #sources: SourceSnapshots;
  #keeper: RecordKeeper;
  #publishing = false;

  constructor(private readonly options: WorkspaceOptions) {
    this.now = options.now ?? Date.now;
    this.#sources = this.#newSources();
    this.#keeper = this.#newKeeper();
  }

  get status(): SessionStatus {
    return this.#status;
  }

  get sources(): SourceSnapshots {
    return this.#sources;
  }

  /** The account's record; undefined until it is loaded. */
  get record(): AccountRecord | undefined {
    return this.#keeper.record;
  }

  modeOf(source: Source): SourceMode {
    if (!this.options.checkedSources.includes(source) || this.#status === 'signed-out') return 'off';
    return this.#status === 'signed-in' ? 'active' : 'paused';
  }

  /** Whether the account's courses were too large for the walk that this version makes. */
  get tooLarge(): boolean {
    return (this.record?.materialsScan?.limit ?? 0) >= this.options.materialsScanLimit;
  }

  get materialsNow(): MaterialsCapability {
    return this.tooLarge || this.#sources.status('materials').problem === 'too-large' ? 'too-large' : 'available';
  }

  get feedAudience(): FeedAudience {
    return audienceOf(this.record);
  }

  /** The sign-in changed. Another workspace starts empty; the same one goes on, with nothing under way. */
  follow(state: SessionState, lease: SessionLease): void {
    if (state.workspace === this.#number) {
      this.#sources.settle();
    } else {
      this.#number = state.workspace;
      this.#keeper.close();
      this.#keeper = this.#newKeeper();
      this.#sources = this.#newSources();
      this.options.onFeedAudience();
    }
    this.#status = state.status;
    this.identify(lease);
    this.publish();
  }

  /** Loads what is remembered of the lease's account, as soon as the account is known. */
  identify(lease: SessionLease): void {
    const account = lease.account();
    if (lease.workspace !== this.#number || account === undefined) return;
    if (this.#keeper.account === undefined) void this.#seedExams(account, this.#sources);
    this.#keeper.identify(account);
  }

  isCurrent(lease: SessionLease): boolean {
    return lease.isCurrent() && lease.workspace === this.#number;
  }

  /** Changes the record on behalf of a request or a background check, unless its sign-in is over. */
  change(lease: SessionLease, change: RecordChange): void {
    if (!this.isCurrent(lease)) return;
    this.identify(lease);
    this.#keeper.change(change);
  }

  /** Changes the record once the change is saved; fails when it cannot be saved. */
  async save(lease: SessionLease, change: RecordChange): Promise<void> {
    await this.#keeper.save(change, () => lease.assertCurrent());
  }

  /** The same for what holds at least for this run where the computer can keep nothing. */
  async saveOrHold(lease: SessionLease, change: RecordChange): Promise<void> {
    try {
      await this.save(lease, change);
    } catch (failure) {
      if (!(failure instanceof SecureStorageUnavailableError)) throw failure;
      this.change(lease, change);
    }
  }

  /** The record once it is loaded; undefined when it cannot be, or when the lease is of another workspace. */
  async loaded(lease: SessionLease): Promise<AccountRecord | undefined> {
    // What needs the record cannot wait until the sign-in is asked for its account again.
    if (lease.client && lease.account() === undefined) await getAccountId(lease.client).catch(() => undefined);
    if (lease.workspace !== this.#number) return undefined;
    this.identify(lease);
    return this.#keeper.ready();
  }

  /** News that the source no longer shows are over. */
  afterRead(source: Source): void {
    const present = this.#sources.presentIds(source);
    const { hiddenFolders } = this.#sources;
    if (present) this.#keeper.change((record) => withoutGone(record, kindOfSource[source], present, hiddenFolders));
  }

  /** Looks for news now, unless there is a reason not to. */
  readNow(source: Source, options: PollOptions = {}): CheckNowResult {
    const { checkingSince, attemptedAt } = this.#sources.status(source);
    const reason = reasonNotToCheck({
      source,
      mode: this.#status === 'expired' ? 'paused' : this.modeOf(source),
      checking: checkingSince !== null,
      attemptedAt,
      tooLarge: !options.retry && this.materialsNow === 'too-large',
      shortestGapMs: this.options.shortestGapMs?.(source) ?? 0,
      now: this.now(),
    });
    if (reason) return { started: false, reason };
    const answer = this.options.poll(source, options);
    return answer === 'started' ? { started: true } : { started: false, reason: answer };
  }

  /** Sends the window the state at the end of this turn, however much changes until then. */
  publish(): void {
    if (this.#publishing) return;
    this.#publishing = true;
    setImmediate(() => {
      this.#publishing = false;
      this.options.publish(this.view());
    });
  }

  view(): WorkspaceSnapshots {
    const { record } = this;
    return {
      workspace: this.#number,
      inbox: this.#sources.inboxSnapshot(this.modeOf('inbox')),
      exams: this.#sources.examsSnapshot(this.modeOf('exams')),
      materials: { ...this.#sources.materialsSnapshot(this.modeOf('materials')), capability: this.materialsNow },
      learning: learningFeedOff,
      learningAudience: this.feedAudience,
      account: record ? accountSnapshot(record, this.#sources, this.now()) : null,
    };
  }

  async #seedExams(account: string, sources: SourceSnapshots): Promise<void> {
    try {
      const kept = await this.options.keptExams(account);
      if (kept) sources.seedExams(kept.exams, kept.checkedAt);
    } catch (failure) {
      this.options.log(`The exams kept of the account could not be read: ${errorDetail(failure)}`);
    }
  }

  #newSources(): SourceSnapshots {
    return new SourceSnapshots({ now: this.now, onChange: () => this.publish() });
  }

  #newKeeper(): RecordKeeper {
    const { memory, log, onFeedAudience } = this.options;
    return new RecordKeeper({
      memory,
      log,
      now: this.now,
      onChange: (before, after) => {
        if (!before || audienceOf(before) !== audienceOf(after)) onFeedAudience();
        this.publish();
      },
    });
  }
}
