import type { Source } from '../../../bridge/workspace';
import type { Log } from '../../log';
import type { SessionLease } from '../../session';
import { withPriority } from '../../ecampus/lanes';
import type { PollAnswer } from '../workspace/workspaceData';
import { BackgroundPoller, type Poll, type PollOptions, type PollTimes, type StockKeeper } from './backgroundPoller';
import type { NewsEvent } from './newsEvents';

/** How one source is looked after. */
export interface Check {
  readonly source: Source;
  readonly times: PollTimes | undefined;
  readonly log: Log;
  /** Made anew for each sign-in. */
  readonly poll: (lease: SessionLease) => Poll;
}

interface Options {
  readonly checks: readonly Check[];
  readonly keeper: ((lease: SessionLease, source: Source) => StockKeeper) | undefined;
  readonly onNews: (lease: SessionLease, news: readonly NewsEvent[], catchUp: boolean) => void;
}

type Seen = ReadonlyMap<Source, ReadonlySet<string> | undefined>;

/** The background checks of the current sign-in. */
export class SessionPollers {
  #pollers: ReadonlyMap<Source, BackgroundPoller> = new Map();
  #workspace: number | undefined;
  /** Of a sign-in that expired: whoever signs in again is told nothing twice. */
  #seen: Seen = new Map();

  constructor(private readonly options: Options) {}

  /** Another sign-in: its checks begin, and those of the last one end. */
  follow(lease: SessionLease): void {
    this.#halt();
    if (lease.workspace !== this.#workspace) this.#seen = new Map();
    this.#workspace = lease.workspace;
    if (lease.status !== 'signed-in') return;

    const { checks, keeper, onNews } = this.options;
    this.#pollers = new Map(
      checks.map(({ source, poll, ...check }) => {
        const look = poll(lease);
        const poller = new BackgroundPoller({
          ...check,
          poll: (options) => withPriority('background', () => look(options)),
          onNews: (news, catchUp) => {
            if (lease.isCurrent()) onNews(lease, news, catchUp);
          },
          seen: this.#seen.get(source),
          keeper: keeper?.(lease, source),
        });
        return [source, poller];
      }),
    );
    for (const poller of this.#pollers.values()) poller.start();
  }

  checkNow(source: Source, options: PollOptions = {}): PollAnswer {
    const poller = this.#pollers.get(source);
    if (!poller) return 'off';
    return poller.pollNow(options) ? 'started' : 'checking';
  }

  stop(): void {
    this.#halt();
    this.#seen = new Map();
  }

  #halt(): void {
    if (this.#pollers.size === 0) return;
    for (const poller of this.#pollers.values()) poller.stop();
    this.#seen = new Map([...this.#pollers].map(([source, { seen }]) => [source, seen]));
    this.#pollers = new Map();
  }
}
