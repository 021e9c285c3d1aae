import { lstatSync, mkdirSync } from 'node:fs';
import path from 'node:path';

/** The app's folder among the person's downloads; made when it is missing. */
export function downloadDirectory(downloads: string): string {
  const folder = path.join(downloads, 'Tovilo');
  mkdirSync(folder, { recursive: true });
  return folder;
}

/** A link that leads nowhere takes its name too. */
export const isThere = (place: string): boolean => lstatSync(place, { throwIfNoEntry: false }) !== undefined;

type IsTaken = (place: string) => boolean;

function firstFree(folder: string, nameOf: (number: number) => string, isTaken: IsTaken): string {
  for (let number = 0; ; number++) {
    const place = path.join(folder, nameOf(number));
    if (!isTaken(place)) return place;
  }
}

/** The name itself where it is free, else "name (1).pdf", "name (2).pdf" and so on. */
export function uniqueFilePath(folder: string, name: string, isTaken: IsTaken = isThere): string {
  const { ext, name: base } = path.parse(name);
  return firstFree(folder, (number) => (number === 0 ? name : `${base} (${number})${ext}`), isTaken);
}

/** The same for a folder, whose name has no extension. */
export const uniqueDirectoryPath = (folder: string, name: string, isTaken: IsTaken = isThere): string =>
  firstFree(folder, (number) => (number === 0 ? name : `${name} (${number})`), isTaken);
