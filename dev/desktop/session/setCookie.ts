/*
 * Translates one Set-Cookie line into the browser's cookie parameters: the first part gives name
 * and value, the rest become a map of attributes with lower-case names, where a repeated attribute
 * keeps its last value.
 */
import type { Protocol } from '../chromium/devtools';

const sameSites = { strict: 'Strict', lax: 'Lax', none: 'None' } as const;
const isSameSite = (text: string): text is keyof typeof sameSites => Object.hasOwn(sameSites, text);

/** A cookie as a server's answer sets it: "name=value; Path=/; Secure". */
export function readSetCookie(line: string, url: URL, now: number): Protocol.Network.CookieParam {
  const [pair = '', ...attributes] = line.split(';').map((part) => part.trim());
  const given = new Map(
    attributes.map((attribute) => {
      // Joined again because a value may itself contain "=".
      const [name = '', ...value] = attribute.split('=');
      return [name.toLowerCase(), value.join('=')];
    }),
  );
  // Without "=" this is -1, which leaves the name empty and makes the whole part the value.
  const equals = pair.indexOf('=');
  const age = given.get('max-age');
  const until = given.get('expires');
  // Max-Age wins over Expires. The result is in seconds while now is in milliseconds: now =
  // 1000000 with Max-Age=60 gives 1060.
  const expires = age ? now / 1000 + Number(age) : until ? Date.parse(until) / 1000 : undefined;
  const domain = given.get('domain');
  const path = given.get('path');
  const sameSite = given.get('samesite')?.toLowerCase() ?? '';
  return {
    url: url.href,
    name: pair.slice(0, Math.max(equals, 0)),
    value: pair.slice(equals + 1),
    secure: given.has('secure'),
    httpOnly: given.has('httponly'),
    ...(domain ? { domain } : {}),
    ...(path ? { path } : {}),
    // The browser takes an end in the past for a removal, but 0 for none.
    ...(expires === undefined || Number.isNaN(expires) ? {} : { expires: Math.max(expires, 1) }),
    ...(isSameSite(sameSite) ? { sameSite: sameSites[sameSite] } : {}),
  };
}
