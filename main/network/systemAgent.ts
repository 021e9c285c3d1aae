import http, { type AgentOptions, type ClientRequest } from 'node:http';
import https from 'node:https';
import type { Socket } from 'node:net';
import { Agent, type AgentConnectOpts } from 'agent-base';
import type { SystemNetwork, Way } from './systemNetwork';
import { openTunnel, secured } from './tunnel';

interface Options extends AgentOptions {
  /** Without it, every connection is made straight. */
  readonly network?: Pick<SystemNetwork, 'waysTo'> | undefined;
  /** How long a site behind a proxy may take until both sides know each other; 10 seconds unless given. */
  readonly handshakeMs?: number | undefined;
}

/** For so long, another way is tried before one that has failed; the browser does the same. */
const avoidedForMs = 5 * 60_000;

/** Makes the connections of Node's requests, each on the way that the system's browser takes. */
export class SystemAgent extends Agent {
  readonly #network: Options['network'];
  readonly #handshakeMs: number;
  readonly #direct: { readonly http: http.Agent; readonly https: https.Agent };
  readonly #failedAt = new Map<Way, number>();

  constructor({ network, handshakeMs = 10_000, ...options }: Options) {
    super(options);
    this.#network = network;
    this.#handshakeMs = handshakeMs;
    this.#direct = { http: new http.Agent(options), https: new https.Agent(options) };
  }

  override async connect(_request: ClientRequest, options: AgentConnectOpts): Promise<Socket | http.Agent> {
    const scheme = options.secureEndpoint ? 'https' : 'http';
    const target = `${options.host}:${options.port}`;
    const ways = (await this.#network?.waysTo(`${scheme}://${target}/`)) ?? ['direct'];
    const opened = await this.#firstOpen(ways, target);
    if (opened === 'direct') return this.#direct[scheme];
    // What fails from here on is the site's fault; another way would lead to the same.
    return options.secureEndpoint ? secured({ ...options, socket: opened }, this.#handshakeMs) : opened;
  }

  async #firstOpen(ways: readonly Way[], target: string): Promise<Socket | 'direct'> {
    let failure: unknown;
    for (const way of this.#bestFirst(ways)) {
      if (way === 'direct') return way;
      try {
        return await openTunnel(way, target);
      } catch (reason) {
        this.#failedAt.set(way, performance.now());
        failure = reason;
      }
    }
    throw failure;
  }

  #bestFirst(ways: readonly Way[]): readonly Way[] {
    const isAvoided = (way: Way): boolean =>
      performance.now() - (this.#failedAt.get(way) ?? -avoidedForMs) < avoidedForMs;
    return [...ways.filter((way) => !isAvoided(way)), ...ways.filter(isAvoided)];
  }
}
