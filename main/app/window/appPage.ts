import { pathToFileURL } from 'node:url';
import { parseUrl } from '../../urls';

/** A page's address has the drive's letter in capitals, however the app was started. */
const placeOf = ({ pathname }: URL): string => pathname.replace(/^\/[a-z]:/, (drive) => drive.toUpperCase());

/** Tells the window's own page from every other address. */
export function appUrlCheck(pageFile: string): (url: string) => boolean {
  const page = pathToFileURL(pageFile);
  return (url) => {
    const asked = parseUrl(url);
    return asked?.protocol === 'file:' && asked.host === page.host && placeOf(asked) === placeOf(page);
  };
}
