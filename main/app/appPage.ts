import { pathToFileURL } from 'node:url';
import { parseUrl } from '../urls';

/** Tells the window's own page from every other address. */
export function appUrlCheck(pageFile: string): (url: string) => boolean {
  const page = pathToFileURL(pageFile);
  return (url) => {
    const asked = parseUrl(url);
    return asked?.protocol === 'file:' && asked.host === page.host && asked.pathname === page.pathname;
  };
}
