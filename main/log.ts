import { homedir } from 'node:os';
import { withoutQueries } from './urls';

/** Takes one line for the log; never anything personal. */
export type Log = (text: string) => void;

/** Failures of the file system name whole paths, and with them the person whose computer it is. */
export function withoutHome(text: string, home = homedir()): string {
  if (home.length <= 1) return text;
  // As a page's address has it.
  const inAddress = encodeURI(home.replaceAll('\\', '/'));
  return text.replaceAll(home, '~').replaceAll(inAddress, '~');
}

export const logAs =
  (tag: string): Log =>
  (text) =>
    console.warn(tag, withoutQueries(withoutHome(text)));
