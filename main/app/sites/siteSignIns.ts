import type { Cookie, Session } from 'electron';
import type { Addresses } from '../../addresses';
import { parseUrl } from '../../urls';
import { Turns } from '../turns';
import type { NoteCookies } from './noteCookies';

interface Options {
  /** The browser session in which the person signed in to the platform, and to the sites. */
  readonly browser: () => Pick<Session, 'cookies' | 'clearStorageData'>;
  readonly notes: NoteCookies;
  readonly addresses: Pick<Addresses, 'ecampus' | 'signInHosts' | 'simpleclub' | 'microsoftDomains'>;
}

const mostHosts = 12;
const hostSyntax = /^(?:[a-z\d](?:[a-z\d-]*[a-z\d])?\.)+[a-z\d](?:[a-z\d-]*[a-z\d])?(?::\d{1,5})?$/;

const isWithin = (host: string, domain: string): boolean => host === domain || host.endsWith(`.${domain}`);
const withoutPort = (host: string): string => host.replace(/:\d+$/, '');
const domainOf = ({ domain = '' }: Cookie): string => domain.replace(/^\./, '').toLowerCase();

/** The hosts in a note; what is none is left out. */
export const notedHosts = (note: string | null): readonly string[] =>
  (note ?? '').split('|').filter((host) => hostSyntax.test(host));

/** The note with one more host; the latest stay. */
export const hostsNote = (hosts: readonly string[], host: string): string =>
  [...new Set([...hosts, host])].slice(-mostHosts).join('|');

/**
 * What simpleclub and the Lernzeitkonto keep of a person, among all that the platform's browser session keeps. Where the
 * Lernzeitkonto lies only the platform knows, so the hosts that it led to are noted.
 */
export class SiteSignIns {
  readonly #notings = new Turns();

  constructor(private readonly options: Options) {}

  /** The Lernzeitkonto led to this address. */
  noteLernzeitkontoHost(address: string): Promise<void> {
    const url = parseUrl(address);
    const host = url?.protocol === 'https:' ? url.host : '';
    if (!this.isSiteHost(host)) return Promise.resolve();
    const { notes } = this.options;
    // Each note is the last one and a host more.
    return this.#notings.run(async () => {
      const hosts = notedHosts(await notes.readNote('lernzeitkonto-hosts'));
      if (!hosts.includes(host)) await notes.writeNote('lernzeitkonto-hosts', hostsNote(hosts, host));
    });
  }

  /** Whether a host may be the Lernzeitkonto's own: the platform's and Microsoft's sign-ins are not the site's. */
  isSiteHost(host: string): boolean {
    const { ecampus, microsoftDomains, signInHosts } = this.options.addresses;
    return (
      hostSyntax.test(host) &&
      host !== parseUrl(ecampus)?.host &&
      ![...signInHosts, ...microsoftDomains].some((domain) => isWithin(withoutPort(host), domain))
    );
  }

  /** Signs out of simpleclub and the Lernzeitkonto, and of nothing else. */
  async forgetEmbeddedSignIns(): Promise<void> {
    const { browser, notes, addresses } = this.options;
    const { simpleclub } = addresses;
    const session = browser();
    const { cookies } = session;
    const hosts = notedHosts(await notes.readNote('lernzeitkonto-hosts'));
    const domains = [simpleclub.cookieDomain, ...hosts.map(withoutPort)];
    const ofSites = async (): Promise<readonly Cookie[]> =>
      (await cookies.get({})).filter((cookie) => domains.some((domain) => isWithin(domainOf(cookie), domain)));

    for (const cookie of await ofSites()) {
      const scheme = cookie.secure === false ? 'http' : 'https';
      await cookies.remove(`${scheme}://${domainOf(cookie)}${cookie.path ?? '/'}`, cookie.name);
    }
    for (const origin of [simpleclub.app, simpleclub.signIn, ...hosts.map((host) => `https://${host}`)]) {
      await session.clearStorageData({
        origin,
        storages: ['filesystem', 'indexdb', 'localstorage', 'shadercache', 'serviceworkers', 'cachestorage'],
      });
    }
    await cookies.flushStore();
    const left = (await ofSites()).length;
    if (left > 0) throw new Error(`${left} cookies of the sites could not be removed.`);
    await notes.removeNote('lernzeitkonto-hosts');
  }
}
