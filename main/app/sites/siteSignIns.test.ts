/*
 * Tries the noting of hosts and the sign-out against a cookie jar held in memory. The helper turns
 * each "domain name" string into a cookie and hands the same jar to the notes and to the class
 * under test, so that what one changes the other finds. The tests first note addresses, then sign
 * out, and compare what is left in the jar and in the note.
 */
import type { Cookie, CookiesSetDetails } from 'electron';
import { expect, test, vi } from 'vitest';
import { NoteCookies } from './noteCookies';
import { SiteSignIns } from './siteSignIns';

/** A browser session's cookies; those named "sticky" cannot be removed. */
function browser(...given: readonly string[]) {
  let jar: Cookie[] = given.map((cookie) => {
    const [domain = '', name = ''] = cookie.split(' ');
    return { domain, name, value: 'x', path: '/', secure: true, sameSite: 'lax' };
  });
  // Goes by the exact host once the leading dot is dropped: a cookie of ".club.test" counts for
  // club.test, but not for app.club.test.
  const isAt = (url: string, { domain = '' }: Cookie): boolean => new URL(url).hostname === domain.replace(/^\./, '');
  const cookies = {
    get: ({ url, name }: { url?: string; name?: string }) =>
      Promise.resolve(
        jar.filter((cookie) => (!url || isAt(url, cookie)) && (name === undefined || cookie.name === name)),
      ),
    set: ({ url, name = '', value = '' }: CookiesSetDetails) => {
      const { hostname } = new URL(url);
      jar = jar.filter((cookie) => !isAt(url, cookie) || cookie.name !== name);
      jar.push({ domain: hostname, name, value, sameSite: 'strict' });
      return Promise.resolve();
    },
    remove: (url: string, name: string) => {
      // Resolves for a sticky cookie as well, so only reading the jar again can show that it
      // stayed.
      jar = jar.filter((cookie) => !isAt(url, cookie) || cookie.name !== name || name === 'sticky');
      return Promise.resolve();
    },
    flushStore: () => Promise.resolve(),
  };
  const clearStorageData = vi.fn(() => Promise.resolve());
  const notes = new NoteCookies(() => cookies);
  const signIns = new SiteSignIns({
    browser: () => ({ cookies, clearStorageData }) as unknown as Electron.Session,
    notes,
    addresses: {
      ecampus: 'https://platform.test',
      signInHosts: ['login.test'],
      simpleclub: { app: 'https://app.club.test', signIn: 'https://auth.club.test', cookieDomain: 'club.test' },
      microsoftDomains: ['office.test'],
    },
  });
  const left = (): readonly string[] => jar.map(({ domain, name }) => `${domain} ${name}`);
  return { signIns, notes, left, clearStorageData };
}

test('the sites forget a person, and the platform does not', async () => {
  // Near misses: "otherclub.test" ends like the club's domain but has no dot before it, "test" is
  // a mere parent of the noted hosts, and the name "account" is also used on a site that has to
  // go.
  const others = ['platform.test PHPSESSID', '.office.test account', 'otherclub.test a', 'test b'];
  const { signIns, notes, left, clearStorageData } = browser(
    ...others,
    '.club.test session',
    'auth.club.test account',
    'konto.test lzk',
    '.login.konto.test lzk',
  );
  // Two at once, as when a page leads on: neither may be lost.
  await Promise.all(
    ['https://konto.test:8443/?ticket=1', 'https://sso.test/', 'https://platform.test/', 'http://plain.test/'].map(
      (address) => signIns.noteLernzeitkontoHost(address),
    ),
  );
  // The port stays and the query goes; the platform's own host and the address without https are
  // turned down.
  expect(await notes.readNote('lernzeitkonto-hosts')).toBe('konto.test:8443|sso.test');
  await signIns.forgetEmbeddedSignIns();
  expect(left()).toEqual(others);
  expect(clearStorageData.mock.calls.flat()).toEqual(
    ['https://app.club.test', 'https://auth.club.test', 'https://konto.test:8443', 'https://sso.test'].map(
      (origin) => expect.objectContaining({ origin }) as unknown,
    ),
  );
});

test('a cookie that stays is told, and the hosts stay noted for the next try', async () => {
  const { signIns, notes } = browser('konto.test sticky');
  await signIns.noteLernzeitkontoHost('https://konto.test/');
  await expect(signIns.forgetEmbeddedSignIns()).rejects.toThrow('1 cookies of the sites could not be removed.');
  // The error is thrown before the note would be removed.
  expect(await notes.readNote('lernzeitkonto-hosts')).toBe('konto.test');
});
