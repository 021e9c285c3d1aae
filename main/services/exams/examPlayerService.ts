import { randomBytes, randomUUID } from 'node:crypto';
import type { ExamLaunchResult, ExamPlayerState, LiveAnswer, NavigationTarget } from '../../../bridge/player';
import type { IliasClient } from '../../ecampus/client';
import type { ExamStep } from '../../ecampus/exams/exams';
import type { ExamPlayerTransport } from '../../ecampus/exams/player/examSend';
import type { ExamPlayerDeps } from '../../ecampus/exams/player/flow';
import { FormStamps } from '../../ecampus/exams/player/formStamps';
import { launchExam, startExam, type LaunchOutcome } from '../../ecampus/exams/player/launch';
import type { LiveExamSession } from '../../ecampus/exams/player/liveExamSession';
import type { ButtonPress } from '../../ecampus/exams/player/testPages';
import { AppError, SessionChangedError } from '../../errors';
import type { SessionLease } from '../../session';

interface Options {
  readonly transportOf: (client: IliasClient) => ExamPlayerTransport;
  /** Background requests wait until the returned function is called. */
  readonly holdBackground: (client: IliasClient) => () => void;
  readonly closeEcampusWindows: (refId: string) => void;
  readonly mayCloseEcampusWindows: (refId: string) => Promise<boolean>;
  /** An attempt has begun or ended: what was read of the exams before no longer holds. */
  readonly examsChanged: (client: IliasClient, done?: ExamStep) => void;
  readonly log: (text: string) => void;
  /** Milliseconds that only ever grow. */
  readonly clock?: () => number;
}

/** Where a test is to be found. */
export type ExamPlace = Pick<ExamPlayerDeps, 'infoUrl' | 'findInfoUrl' | 'ends'>;

/** The sign-in that something belongs to. */
interface Owner {
  readonly refId: string;
  readonly generation: number;
  readonly client: IliasClient;
}

interface OpenAttempt extends Owner {
  /** What the window calls it. */
  readonly id: string;
  readonly session: LiveExamSession;
  readonly release: () => void;
  busy: boolean;
  /** The window has left it while a step ran. */
  closing: boolean;
}

/** A start that the platform offers, until the trainee wants it. */
interface PendingStart extends Owner {
  readonly place: ExamPlace;
  readonly press: ButtonPress;
  used: boolean;
}

const busy = (): AppError =>
  new AppError('refused', 'Another step of the exam is under way; nothing was sent.', { reason: 'exam-busy' });
const stale = (message: string): AppError => new AppError('invalid-input', message, { reason: 'exam-stale' });

/**
 * The exam that the window shows, at most one. It belongs to the sign-in that opened it and is gone with it; the attempt
 * itself, and its time, go on at the platform. One step runs at a time.
 */
export class ExamPlayerService {
  #attempt: OpenAttempt | undefined;
  readonly #starts = new Map<string, PendingStart>();
  /** Options have names of their own in each run of the app. */
  readonly #keySecret = randomBytes(32).toString('hex');
  readonly #stamps = new FormStamps();
  /** Counts openings, starts and leavings: what an earlier one still brings is dropped. */
  #latest = 0;
  /** Starts and steps that the platform has not answered yet, whoever still wants to know. */
  readonly #underWay = new Set<Promise<unknown>>();

  constructor(private readonly options: Options) {}

  get isOpen(): boolean {
    return this.#attempt !== undefined;
  }

  async open(lease: SessionLease, refId: string, find: () => Promise<ExamPlace>): Promise<ExamLaunchResult> {
    const owner = ownerOf(lease, refId);
    const isLatest = this.#replace();
    // Read too early, the info page would offer the start again while its time runs.
    await this.#quiet();
    const place = await find();
    this.#assertWanted(lease, isLatest);
    const outcome = await launchExam(this.#deps(lease, owner, place));
    return this.#launched(lease, owner, place, outcome, isLatest);
  }

  async startAttempt(lease: SessionLease, launchToken: string): Promise<ExamLaunchResult> {
    const start = this.#starts.get(launchToken);
    if (!start || !belongsTo(start, lease)) throw stale('This start is not known (any more).');
    if (start.used) throw busy();
    const isLatest = this.#replace();
    start.used = true;
    try {
      await this.#quiet();
      this.#assertWanted(lease, isLatest);
      this.options.log('start: requested by the student');
      const outcome = await this.#watch(startExam(this.#deps(lease, start, start.place), start.press));
      return this.#launched(lease, start, start.place, outcome, isLatest);
    } finally {
      this.#starts.delete(launchToken);
      // The time may run also where nobody can tell what became of the start.
      this.options.examsChanged(start.client);
    }
  }

  state(lease: SessionLease, attemptId: string): ExamPlayerState {
    const attempt = this.#attemptOf(lease, attemptId);
    return stateOf(attempt);
  }

  navigate(
    lease: SessionLease,
    attemptId: string,
    {
      token,
      target,
      answer,
    }: { readonly token: string; readonly target: NavigationTarget; readonly answer: LiveAnswer },
  ): Promise<ExamPlayerState> {
    return this.#step(lease, attemptId, 'navigate', (session) => session.navigate(token, target, answer));
  }

  requestFinish(
    lease: SessionLease,
    attemptId: string,
    { token, answer }: { readonly token: string; readonly answer: LiveAnswer },
  ): Promise<ExamPlayerState> {
    return this.#step(lease, attemptId, 'finish-request', (session) => session.requestFinish(token, answer));
  }

  confirmFinish(lease: SessionLease, attemptId: string): Promise<ExamPlayerState> {
    return this.#step(lease, attemptId, 'finish-confirm', (session) => session.confirmFinish());
  }

  cancelFinish(lease: SessionLease, attemptId: string): Promise<ExamPlayerState> {
    return this.#step(lease, attemptId, 'finish-cancel', (session) => session.cancelFinish());
  }

  /** Hands the attempt back to the platform's own pages, once the one on which it goes on has opened. */
  continueInEcampus(
    lease: SessionLease,
    attemptId: string,
    show: (url: string) => Promise<void>,
  ): Promise<ExamPlayerState> {
    return this.#step(lease, attemptId, 'continue in zUdirav', async (session) => {
      await show(session.continueUrl);
      session.continuedInEcampus();
    });
  }

  /** The window no longer shows this attempt. A step that runs is carried out first. */
  close(attemptId: string): void {
    const attempt = this.#attempt;
    if (attempt?.id !== attemptId) return;
    if (attempt.busy) attempt.closing = true;
    else this.#drop();
  }

  /** The window's page is gone, and nobody is left who could close anything. */
  leave(): void {
    this.#latest++;
    this.#starts.clear();
    if (!this.#attempt) return;
    this.options.log('renderer gone: the attempt is left');
    this.#drop();
  }

  /** Nothing outlives its sign-in. */
  follow(generation: number): void {
    for (const [token, start] of this.#starts) if (start.generation !== generation) this.#starts.delete(token);
    if (!this.#attempt || this.#attempt.generation === generation) return;
    this.options.log('session changed: the attempt is left');
    this.#drop();
  }

  #drop(): void {
    this.#attempt?.release();
    this.#attempt = undefined;
  }

  /** Makes room for another attempt; answers whether that one is still the latest. */
  #replace(): () => boolean {
    if (this.#attempt?.busy && !this.#attempt.closing) throw busy();
    this.#drop();
    const number = ++this.#latest;
    return () => number === this.#latest;
  }

  async #quiet(): Promise<void> {
    await Promise.allSettled(this.#underWay);
  }

  async #watch<Result>(work: Promise<Result>): Promise<Result> {
    this.#underWay.add(work);
    try {
      return await work;
    } finally {
      this.#underWay.delete(work);
    }
  }

  #assertWanted(lease: SessionLease, isLatest: () => boolean): void {
    lease.assertCurrent();
    if (!isLatest()) throw new AppError('cancelled', 'The exam was opened anew, or left.');
  }

  #deps(lease: SessionLease, { client, refId }: Owner, place: ExamPlace): ExamPlayerDeps {
    const {
      transportOf,
      closeEcampusWindows,
      mayCloseEcampusWindows,
      log,
      clock = () => performance.now(),
    } = this.options;
    return {
      ...place,
      transport: transportOf(client),
      refId,
      fence: () => lease.assertCurrent(),
      clock,
      keySecret: this.#keySecret,
      stamps: this.#stamps,
      closeEcampusWindows: () => closeEcampusWindows(refId),
      mayCloseEcampusWindows: () => mayCloseEcampusWindows(refId),
      log,
    };
  }

  #launched(
    lease: SessionLease,
    { refId, generation, client }: Owner,
    place: ExamPlace,
    outcome: LaunchOutcome,
    isLatest: () => boolean,
  ): ExamLaunchResult {
    this.#assertWanted(lease, isLatest);
    switch (outcome.kind) {
      case 'ready-to-start': {
        const { press, testTitle, infoUrl, ends } = outcome;
        const launchToken = randomUUID();
        const owner = { refId, generation, client };
        this.#starts.set(launchToken, { ...owner, place: { ...place, infoUrl, ends }, press, used: false });
        return { kind: 'ready-to-start', launchToken, testTitle };
      }
      case 'session': {
        const release = this.options.holdBackground(client);
        const { session } = outcome;
        const attempt = { id: randomUUID(), refId, generation, client, session, release, busy: false, closing: false };
        this.#attempt = attempt;
        this.options.log('attempt open: background held');
        this.options.examsChanged(client, { refId, step: 'begun' });
        return { kind: 'player', state: stateOf(attempt) };
      }
      default:
        return outcome;
    }
  }

  #attemptOf(lease: SessionLease, attemptId: string): OpenAttempt {
    const attempt = this.#attempt;
    if (attempt?.id !== attemptId || !belongsTo(attempt, lease)) {
      throw stale('This attempt is not open in the player (any more).');
    }
    return attempt;
  }

  async #step(
    lease: SessionLease,
    attemptId: string,
    name: string,
    action: (session: LiveExamSession) => Promise<void>,
  ): Promise<ExamPlayerState> {
    const attempt = this.#attemptOf(lease, attemptId);
    if (attempt.busy) throw busy();
    attempt.busy = true;
    const { client, refId, session, release } = attempt;
    try {
      await this.#watch(action(session));
    } finally {
      attempt.busy = false;
      if (attempt.closing && this.#attempt === attempt) this.#drop();
      if (session.phaseKind === 'finished') {
        release();
        this.options.examsChanged(client, { refId, step: 'handed-in' });
      }
      if (session.phaseKind === 'fallback') this.options.examsChanged(client);
    }
    lease.assertCurrent();
    if (this.#attempt !== attempt) throw new SessionChangedError();
    this.options.log(`${name}: now ${session.phaseKind}`);
    return stateOf(attempt);
  }
}

const stateOf = ({ id, generation, session }: OpenAttempt): ExamPlayerState => session.state(id, generation);

const belongsTo = ({ generation, client }: Owner, lease: SessionLease): boolean =>
  generation === lease.generation && client === lease.client;

function ownerOf({ status, client, generation }: SessionLease, refId: string): Owner {
  if (status === 'signed-in' && client) return { refId, generation, client };
  throw new AppError('session-expired', 'Nobody is signed in to take an exam.');
}
