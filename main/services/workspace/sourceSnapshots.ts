import type { ExamRecord } from '../../../bridge/exams';
import type { FolderStep } from '../../../bridge/navigation';
import type {
  ExamsData,
  InboxData,
  MaterialsData,
  Source,
  SourceMode,
  SourceProblem,
  SourceSnapshot,
  UnreadMail,
} from '../../../bridge/workspace';
import {
  examsOf,
  inboxOf,
  isUnread,
  materialsOf,
  problemOf,
  type CourseFileScan,
  type ExamsListing,
  type Inbox,
  type InboxListing,
  type MaterialFile,
  type Materials,
} from './sourceReadings';

interface SourceState<Data> {
  readonly data: Data | null;
  readonly checkedAt: number | null;
  readonly attemptedAt: number | null;
  readonly checkingSince: number | null;
  readonly problem: SourceProblem | null;
}

const emptyState = { data: null, checkedAt: null, attemptedAt: null, checkingSince: null, problem: null };

/** A whole reading that began at this time. It never replaces one that began later. */
function complete<Data>(state: SourceState<Data>, data: Data, at: number): SourceState<Data> {
  const attemptedAt = Math.max(state.attemptedAt ?? at, at);
  if (state.checkedAt !== null && at < state.checkedAt) return { ...state, attemptedAt };
  return { ...state, attemptedAt, data, checkedAt: at, problem: null };
}

const incomplete = <Data>(state: SourceState<Data>, problem: SourceProblem, at: number): SourceState<Data> => ({
  ...state,
  attemptedAt: Math.max(state.attemptedAt ?? at, at),
  problem,
});

const snapshotOf = <Data, Shown>(
  { checkedAt, attemptedAt, checkingSince, problem, data }: SourceState<Data>,
  mode: SourceMode,
  show: (data: Data) => Shown,
): SourceSnapshot<Shown> => ({
  mode,
  checking: checkingSince !== null,
  checkedAt,
  attemptedAt,
  problem,
  data: data === null ? null : show(data),
});

/** What a background check of each source reads. */
export interface Readings {
  readonly inbox: InboxListing;
  readonly exams: ExamsListing;
  readonly materials: CourseFileScan;
}

interface States {
  readonly inbox: SourceState<Inbox>;
  readonly exams: SourceState<readonly ExamRecord[]>;
  readonly materials: SourceState<Materials>;
}

const mostRecent = 5;

/** The last result and the state of the check of each source, for one workspace. */
export class SourceSnapshots {
  #states: States = { inbox: emptyState, exams: emptyState, materials: emptyState };
  /** How many calls that mark a mail as read are under way, by mail. */
  #pendingReads: ReadonlyMap<string, number> = new Map();

  constructor(private readonly options: { readonly now: () => number; readonly onChange: () => void }) {}

  readStarted(source: Source): void {
    const now = this.options.now();
    this.#change({ [source]: { ...this.#states[source], attemptedAt: now, checkingSince: now } });
  }

  readFinished<Name extends Source>(source: Name, reading: Readings[Name]): void {
    const at = this.#states[source].checkingSince ?? this.options.now();
    this.#change({ [source]: { ...this.#states[source], checkingSince: null } });
    const offer: { [Each in Source]: (reading: Readings[Each]) => void } = {
      inbox: (listing) => this.offerInbox(listing, at),
      exams: (listing) => this.offerExams(listing, at),
      materials: (scan) => this.offerMaterials(scan, at),
    };
    offer[source](reading);
  }

  readFailed(source: Source, failure: unknown): void {
    this.#change({ [source]: { ...this.#states[source], checkingSince: null, problem: problemOf(failure) } });
  }

  /** The sign-in changed: nothing that it had begun counts as running any more. */
  settle(): void {
    const { inbox, exams, materials } = this.#states;
    this.#pendingReads = new Map();
    this.#change({
      inbox: { ...inbox, checkingSince: null },
      exams: { ...exams, checkingSince: null },
      materials: { ...materials, checkingSince: null },
    });
  }

  offerInbox(listing: InboxListing, at: number): void {
    this.#change({ inbox: complete(this.#states.inbox, inboxOf(listing), at) });
  }

  offerExams(listing: ExamsListing, at: number): void {
    const state = this.#states.exams;
    const known = examsOf(listing, state.data);
    this.#change({ exams: known ? complete(state, known, at) : incomplete(state, 'incomplete', at) });
  }

  /** The exams kept from the last run, until the first reading. */
  seedExams(exams: readonly ExamRecord[], checkedAt: number): void {
    const state = this.#states.exams;
    if (state.data || state.checkedAt !== null) return;
    this.#change({ exams: { ...state, data: exams, checkedAt: Math.min(checkedAt, this.options.now()) } });
  }

  offerMaterials(scan: CourseFileScan, at: number): void {
    const state = this.#states.materials;
    const materials = materialsOf(scan, state.data);
    const read = typeof materials === 'object';
    this.#change({ materials: read ? complete(state, materials, at) : incomplete(state, materials, at) });
  }

  readingMails(ids: readonly string[]): void {
    this.#countReads(ids, 1);
  }

  mailsRead(ids: readonly string[]): void {
    this.#countReads(ids, -1);
  }

  unreadMail(id: string): UnreadMail | undefined {
    return this.#unread.find((mail) => mail.id === id);
  }

  exam(refId: string): ExamRecord | undefined {
    return this.#states.exams.data?.find((exam) => exam.refId === refId);
  }

  file(refId: string): MaterialFile | undefined {
    return this.#states.materials.data?.files.get(refId);
  }

  /** The way from the top down to the folder itself. */
  folderPath(refId: string): readonly FolderStep[] | undefined {
    return this.#states.materials.data?.paths.get(refId);
  }

  /** The folders that the last walk through the courses could not look into. */
  get hiddenFolders(): ReadonlySet<string> {
    return this.#states.materials.data?.hidden ?? new Set();
  }

  /** The stored ids of all news that the source shows; undefined as long as something has never been read. */
  presentIds(source: Source): ReadonlySet<string> | undefined {
    const { inbox, exams, materials } = this.#states;
    switch (source) {
      case 'inbox':
        return inbox.data ? new Set(inbox.data.unread.map(({ id }) => `mail:${id}`)) : undefined;
      case 'exams':
        return exams.data && !exams.data.some(isUnread) ? new Set(exams.data.map(examNewsId)) : undefined;
      case 'materials':
        return materials.data?.whole
          ? new Set([...materials.data.files.keys()].map((id) => `material:${id}`))
          : undefined;
    }
  }

  status(source: Source): Omit<SourceState<unknown>, 'data'> {
    return this.#states[source];
  }

  inboxSnapshot(mode: SourceMode): SourceSnapshot<InboxData> {
    const unread = this.#unread;
    return snapshotOf(this.#states.inbox, mode, ({ total }) => ({
      unread: unread.length,
      total,
      recentUnread: unread.slice(0, mostRecent),
    }));
  }

  examsSnapshot(mode: SourceMode): SourceSnapshot<ExamsData> {
    return snapshotOf(this.#states.exams, mode, (exams) => ({ exams }));
  }

  materialsSnapshot(mode: SourceMode): SourceSnapshot<MaterialsData> {
    return snapshotOf(this.#states.materials, mode, ({ files, folders }) => ({ files: files.size, folders }));
  }

  /** The unread mails that are not being marked as read just now. */
  get #unread(): readonly UnreadMail[] {
    return this.#states.inbox.data?.unread.filter(({ id }) => !this.#pendingReads.has(id)) ?? [];
  }

  #countReads(ids: readonly string[], step: 1 | -1): void {
    const counts = new Map(this.#pendingReads);
    for (const id of ids) {
      const count = (counts.get(id) ?? 0) + step;
      if (count > 0) counts.set(id, count);
      else counts.delete(id);
    }
    this.#pendingReads = counts;
    this.options.onChange();
  }

  #change(states: Partial<States>): void {
    this.#states = { ...this.#states, ...states };
    this.options.onChange();
  }
}

/** The id of the news that an exam has a result; a new attempt is other news. */
const examNewsId = ({ refId, result }: ExamRecord): string =>
  `exam:${refId}:${result?.attempts.find(({ scored }) => scored)?.number ?? ''}`;
