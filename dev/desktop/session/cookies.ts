import { EventEmitter } from 'node:events';
import type { Cookie, Cookies as Official, CookiesGetFilter, CookiesSetDetails } from 'electron';
import { browser } from '../chromium/browser';
import type { Protocol } from '../chromium/devtools';
import { preventable } from '../preventable';
import type { PartOf } from '../partOf';

type Stored = Protocol.Network.Cookie;
type Changes = Parameters<Parameters<Official['on']>[1]>;

const sameSites = { Strict: 'strict', Lax: 'lax', None: 'no_restriction' } as const;
const storedSameSites = { strict: 'Strict', lax: 'Lax', no_restriction: 'None', unspecified: undefined } as const;

const host = (domain: string): string => domain.replace(/^\./, '');
const isWithin = (name: string, domain: string): boolean => name === domain || name.endsWith(`.${domain}`);

/** Whether a request to the address carries the cookie. */
function isSentTo({ domain, path, secure }: Stored, url: URL): boolean {
  const hostFits = domain.startsWith('.') ? isWithin(url.hostname, host(domain)) : url.hostname === domain;
  const pathFits = url.pathname === path || url.pathname.startsWith(path.endsWith('/') ? path : `${path}/`);
  return hostFits && pathFits && (!secure || url.protocol === 'https:');
}

const toCookie = (stored: Stored): Cookie => ({
  name: stored.name,
  value: stored.value,
  domain: stored.domain,
  hostOnly: !stored.domain.startsWith('.'),
  path: stored.path,
  secure: stored.secure,
  httpOnly: stored.httpOnly,
  session: stored.session,
  ...(stored.session ? {} : { expirationDate: stored.expires }),
  sameSite: stored.sameSite ? sameSites[stored.sameSite] : 'unspecified',
});

/** A cookie as the browser takes it back. */
export function toParam({ name, value, domain, path, ...cookie }: Stored): Protocol.Network.CookieParam {
  const { secure, httpOnly, sameSite, session, expires } = cookie;
  return {
    name,
    value,
    path,
    secure,
    httpOnly,
    url: `${secure ? 'https' : 'http'}://${host(domain)}${path}`,
    // With a domain, a cookie would go to all hosts below it.
    ...(domain.startsWith('.') ? { domain } : {}),
    ...(sameSite ? { sameSite } : {}),
    ...(session ? {} : { expires }),
  };
}

const idOf = ({ name, domain, path }: Stored): string => [name, domain, path].join('\n');
const lookForChanges = 200;

interface Options {
  /** The browser's name for the session; none for the default one. */
  readonly context: () => Promise<string | undefined>;
  /** Writes the cookies down, where the session keeps them. */
  readonly save: () => Promise<void>;
}

export class Cookies extends EventEmitter implements PartOf<Official> {
  #watching = false;

  constructor(private readonly options: Options) {
    super();
    this.on('newListener', (event) => {
      if (event === 'changed' && !this.#watching) void this.#watch();
    });
  }

  async get({ url, name, domain, ...wanted }: CookiesGetFilter): Promise<Cookie[]> {
    const stored = url === undefined ? await this.all() : await this.sentTo(new URL(url));
    const flags = Object.entries(wanted) as [keyof typeof wanted, unknown][];
    return stored
      .map(toCookie)
      .filter((cookie) => name === undefined || cookie.name === name)
      .filter((cookie) => domain === undefined || isWithin(host(cookie.domain ?? ''), host(domain)))
      .filter((cookie) => flags.every(([flag, value]) => value === undefined || cookie[flag] === value));
  }

  async set({ sameSite = 'lax', expirationDate, name = '', value = '', ...rest }: CookiesSetDetails): Promise<void> {
    const site = storedSameSites[sameSite];
    const expires = expirationDate === undefined ? {} : { expires: expirationDate };
    await this.store([{ ...rest, name, value, ...expires, ...(site ? { sameSite: site } : {}) }]);
  }

  async remove(url: string, name: string): Promise<void> {
    const found = (await this.sentTo(new URL(url))).filter((cookie) => cookie.name === name);
    await this.store(found.map((cookie) => ({ ...toParam(cookie), expires: 1 })));
  }

  flushStore(): Promise<void> {
    return this.options.save();
  }

  async all(): Promise<Stored[]> {
    return (await browser.session.send('Storage.getCookies', await this.#where())).cookies;
  }

  async sentTo(url: URL): Promise<Stored[]> {
    return (await this.all()).filter((cookie) => isSentTo(cookie, url));
  }

  async store(cookies: Protocol.Network.CookieParam[]): Promise<void> {
    if (cookies.length > 0) await browser.session.send('Storage.setCookies', { ...(await this.#where()), cookies });
  }

  async #where(): Promise<{ browserContextId?: string }> {
    const browserContextId = await this.options.context();
    return browserContextId === undefined ? {} : { browserContextId };
  }

  /** The browser tells nobody of a changed cookie, so it is asked, as long as somebody listens. */
  async #watch(): Promise<void> {
    this.#watching = true;
    const read = async (): Promise<Map<string, Stored>> => new Map((await this.all()).map((one) => [idOf(one), one]));
    try {
      let before = await read();
      while (this.listenerCount('changed') > 0) {
        await new Promise((done) => setTimeout(done, lookForChanges).unref());
        const now = await read();
        for (const [id, cookie] of now) {
          if (!before.has(id)) this.#tell(cookie, 'inserted', false);
          else if (before.get(id)?.value !== cookie.value) this.#tell(cookie, 'overwrite', false);
        }
        for (const [id, cookie] of before) if (!now.has(id)) this.#tell(cookie, 'explicit', true);
        before = now;
      }
    } catch {
      // The browser has ended.
    }
    this.#watching = false;
  }

  #tell(cookie: Stored, cause: Changes[2], removed: boolean): void {
    this.emit('changed', preventable(), toCookie(cookie), cause, removed);
  }
}
