/*
 * Works out where a user's folders, settings, logs and temporary files lie, by the conventions of
 * Linux desktops. `systemPath` tries the user folders first, whose places a desktop may have noted
 * in `user-dirs.dirs`, and then the fixed kinds. Nothing is kept between calls or created on disk,
 * so a path returned here need not exist.
 */
import { existsSync, readFileSync } from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import path from 'node:path';

const userFolders: Readonly<Record<string, string>> = {
  desktop: 'Desktop',
  documents: 'Documents',
  downloads: 'Downloads',
  music: 'Music',
  pictures: 'Pictures',
  videos: 'Videos',
};

const configuration = (): string => process.env['XDG_CONFIG_HOME'] ?? path.join(homedir(), '.config');

/** Linux desktops note in a file where a user keeps downloads and the like. */
function userFolder(english: string): string {
  const notes = path.join(configuration(), 'user-dirs.dirs');
  const name = english === 'Downloads' ? 'DOWNLOAD' : english.toUpperCase();
  // With home `/home/a`, the line `XDG_DOWNLOAD_DIR="$HOME/Load"` gives `/home/a/Load`; without
  // the file or such a line the answer is `/home/a/Downloads`.
  const noted = existsSync(notes) && new RegExp(`^XDG_${name}_DIR="(.+)"$`, 'm').exec(readFileSync(notes, 'utf8'))?.[1];
  return noted ? noted.replace('$HOME', homedir()) : path.join(homedir(), english);
}

/** Where the system keeps things of this kind, for an app of this name. */
export function systemPath(kind: string, appName: string): string {
  const english = userFolders[kind];
  if (english) return userFolder(english);
  switch (kind) {
    case 'home':
      return homedir();
    case 'appData':
      return configuration();
    case 'userData':
    case 'sessionData':
      return path.join(configuration(), appName);
    case 'logs':
      return path.join(configuration(), appName, 'logs');
    case 'temp':
      return tmpdir();
    case 'exe':
      return __filename;
    default:
      throw new Error(`Failed to get '${kind}' path`);
  }
}
