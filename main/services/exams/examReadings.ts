import type { ExamRecord, ExamsProgress } from '../../../bridge/exams';
import type { IliasClient } from '../../ecampus/client';
import type { ExamsKeeper } from '../../ecampus/exams/knownExams';
import type { ExamsReading } from '../../ecampus/exams/readExams';
import { withPriority } from '../../ecampus/lanes';
import { clientOf, type SessionLease } from '../../session';
import { examsListing } from '../workspace/byFeature/exams';
import type { WorkspaceData } from '../workspace/workspaceData';

interface Options {
  readonly memory: ExamsKeeper;
  readonly workspace: WorkspaceData;
}

interface Reading {
  readonly fresh?: boolean;
  readonly onProgress?: (progress: ExamsProgress) => void;
}

/** The platform's side of it loads with the first request. */
const loadExams = () => import('../../ecampus/exams/exams');
type ExamsModule = Awaited<ReturnType<typeof loadExams>>;

/** Readings of the exams for the window, whose outcome the workspace learns by the way. */
export class ExamReadings {
  constructor(private readonly options: Options) {}

  async readExams(lease: SessionLease, options: Reading = {}): Promise<ExamsReading> {
    return this.#read(await loadExams(), lease, options);
  }

  async #read(
    { getExamsReading }: ExamsModule,
    lease: SessionLease,
    { fresh, onProgress }: Reading,
  ): Promise<ExamsReading> {
    const { memory, workspace } = this.options;
    const reading = await getExamsReading(clientOf(lease), { keeper: memory, fresh, onProgress });
    examsListing(workspace, lease, reading);
    return reading;
  }

  /** The exam as it is known without a reading: from this sign-in, or from what is kept of the account. */
  async knownExam(client: IliasClient, refId: string): Promise<ExamRecord | undefined> {
    const { examsListed, getExam, knowKeptExams } = await loadExams();
    if (!getExam(client, refId) && !examsListed(client)) await knowKeptExams(client, this.options.memory);
    return getExam(client, refId);
  }

  /** The lease's client, once its exams are listed; with a ref id, once this exam is, or the listing without it. */
  async listedExams(lease: SessionLease, refId?: string): Promise<IliasClient> {
    const client = clientOf(lease);
    const exams = await loadExams();
    if (exams.examsListed(client)) return client;
    if (refId === undefined) {
      await this.readExams(lease);
      return client;
    }
    // The reading goes on in its own time; only the wait for this one exam is urgent, and it needs one that has begun.
    const reading = withPriority('background', () => this.#read(exams, lease, {}));
    reading.catch(() => undefined);
    await Promise.race([reading, exams.whenExamListed(client, refId)]);
    return client;
  }
}
