import { homedir } from 'node:os';

/** Takes one line for the log; never anything personal. */
export type Log = (text: string) => void;

/** Failures of the file system name whole paths, and with them the person whose computer it is. */
export const withoutHome = (text: string, home = homedir()): string =>
  home.length > 1 ? text.replaceAll(home, '~') : text;

export const logAs =
  (tag: string): Log =>
  (text) =>
    console.warn(tag, withoutHome(text));
