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

/**
 * Windows' own programs open no path of 260 signs or more, which Node writes all the same; a file on its way has ten
 * signs more. Excel gives up earlier.
 */
const longestPath = 249;
export const longestForExcel = 218;
const excelEnding = /^\.(?:csv|xl\w+)$/i;
/** A shorter name would say nothing; it is also the least that is left where a folder lies too deep. */
const shortestName = 16;

/** A name with no more signs than there is room for, and none that Windows drops at its end. */
export const shortened = (name: string, room: number): string =>
  name.length <= room
    ? name
    : name
        .slice(0, Math.max(room, shortestName))
        .replace(/[\uD800-\uDBFF]$/, '')
        .replace(/[.\s]+$/, '');

type IsTaken = (place: string) => boolean;

function firstFree(folder: string, nameOf: (number: number) => string, isTaken: IsTaken): string {
  for (let number = 0; ; number++) {
    const place = path.join(folder, nameOf(number));
    if (!isTaken(place)) return place;
  }
}

/**
 * The name itself where it is free, else "name (1).pdf", "name (2).pdf" and so on. Where the path would get too long for
 * the programs that open it, the name is shortened before its ending.
 */
export function uniqueFilePath(folder: string, name: string, isTaken: IsTaken = isThere): string {
  const { ext, name: base } = path.parse(name);
  const room = (excelEnding.test(ext) ? longestForExcel : longestPath) - folder.length - 1;
  const nameOf = (number: number): string => {
    const ending = number === 0 ? ext : ` (${number})${ext}`;
    return shortened(base, room - ending.length) + ending;
  };
  return firstFree(folder, nameOf, isTaken);
}

/** The same for a folder, whose name has no extension. */
export const uniqueDirectoryPath = (folder: string, name: string, isTaken: IsTaken = isThere): string =>
  firstFree(folder, (number) => (number === 0 ? name : `${name} (${number})`), isTaken);
