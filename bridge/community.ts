const longestLink = 200;
const inviteHosts: ReadonlySet<string> = new Set(['discord.com', 'www.discord.com']);
const shortHost = 'discord.gg';

/** An invitation link in its one form; null for everything else. */
export function validDiscordInvite(given: unknown): string | null {
  if (typeof given !== 'string') return null;
  const text = given.trim();
  if (text.length > longestLink || /[\s?#]/.test(text) || !URL.canParse(text)) return null;
  const { host, password, pathname, protocol, username } = new URL(text);
  if (protocol !== 'https:' || username !== '' || password !== '') return null;
  const segments = pathname.split('/').filter((segment) => segment !== '');
  const folder = host === shortHost ? '' : 'invite/';
  if (folder !== '' && (!inviteHosts.has(host) || segments.shift() !== 'invite')) return null;
  const [code, ...more] = segments;
  if (code === undefined || more.length > 0 || !/^[A-Za-z0-9-]{2,64}$/.test(code)) return null;
  return `https://${host}/${folder}${code}`;
}
