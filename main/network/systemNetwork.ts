import tls from 'node:tls';
import { errorDetail } from '../errors';
import type { Log } from '../log';

/** How a connection leaves this computer: straight on, or through the proxy at an address. */
export type Way = 'direct' | `http://${string}` | `https://${string}`;

interface Options {
  /** What the browser answers for an address, as "PROXY proxy.test:8080;DIRECT". */
  readonly resolveProxy: (url: string) => Promise<string>;
  readonly log: Log;
}

const schemes: Readonly<Record<string, 'http' | 'https' | undefined>> = { PROXY: 'http', HTTP: 'http', HTTPS: 'https' };

/** The ways that the browser names, the best first; those that only a browser can go are left out. */
export function waysOf(answer: string): readonly Way[] {
  const ways = answer.split(';').flatMap((entry): Way[] => {
    const [kind = '', place = ''] = entry.trim().split(/\s+/);
    if (kind.toUpperCase() === 'DIRECT') return ['direct'];
    const scheme = schemes[kind.toUpperCase()];
    return scheme && place ? [`${scheme}://${place}`] : [];
  });
  return ways.length > 0 ? ways : ['direct'];
}

/**
 * Connections that Node makes know neither the proxy nor the certificates of the system. In many companies and schools
 * nothing is reached without them, so they take both from here, and go where the browser goes.
 */
export class SystemNetwork {
  #trustsSystem = false;

  constructor(private readonly options: Options) {}

  /** Before the first connection. Reading them takes a moment, so it is done once, best while nobody waits. */
  trustCertificates(): void {
    if (this.#trustsSystem) return;
    this.#trustsSystem = true;
    try {
      const trusted = new Set(tls.getCACertificates('default'));
      const known = trusted.size;
      // The system names many a second time, and each one that is set takes its time.
      for (const certificate of tls.getCACertificates('system')) trusted.add(certificate);
      if (trusted.size > known) tls.setDefaultCACertificates([...trusted]);
    } catch (failure) {
      this.options.log(`The system's certificates could not be read: ${errorDetail(failure)}`);
    }
  }

  async waysTo(url: string): Promise<readonly Way[]> {
    this.trustCertificates();
    return waysOf(await this.options.resolveProxy(url));
  }
}
