import { writeFile } from 'node:fs/promises';
import { parseUrl } from '../urls';

/**
 * Tells Windows that a file came from the internet, as browsers do: programs then open it with care. Answers whether
 * the mark was written; a file without it is saved all the same.
 */
export async function markFromInternet(file: string, url: string, platform = process.platform): Promise<boolean> {
  const source = parseUrl(url);
  if (platform !== 'win32' || source?.protocol !== 'https:') return false;
  try {
    await writeFile(`${file}:Zone.Identifier`, `[ZoneTransfer]\r\nZoneId=3\r\nHostUrl=${source.origin}/\r\n`);
    return true;
  } catch {
    return false;
  }
}
