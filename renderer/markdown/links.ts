/** The address a link may lead to, or none: only https, with a host and without credentials. */
export function safeHref(text: string): string | null {
  const address = text.trim().replace(/^</, '').replace(/>$/, '');
  if (!/^https:\/\//i.test(address)) return null;
  const url = URL.parse(address);
  return url?.protocol === 'https:' && url.hostname !== '' && url.username === '' && url.password === ''
    ? url.href
    : null;
}

const count = (text: string, character: string): number => text.split(character).length - 1;

/** An address in running text without the punctuation that follows it. */
export function trimUrl(address: string): string {
  let end = address.length;
  while (end > 0 && '.,:;!?*_~\'"'.includes(address.charAt(end - 1))) end -= 1;
  let unmatched = count(address.slice(0, end), ')') - count(address.slice(0, end), '(');
  while (unmatched > 0 && address.charAt(end - 1) === ')') {
    end -= 1;
    unmatched -= 1;
  }
  return address.slice(0, end);
}
