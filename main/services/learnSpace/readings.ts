import type { BuildingKey } from '../../../bridge/buildings';

/** The program that the classroom runs in, and the one that starts it. */
export const clientImage = 'VirtuelleFirma.exe';

/** The process id in the list that tasklist writes; where no such program runs, it writes a sentence instead. */
export function clientPid(listing: string): number | null {
  for (const line of listing.split(/\r?\n/)) {
    const [, image, pid] = /^"([^"]*)","(\d+)"/.exec(line) ?? [];
    if (image?.toLowerCase() === clientImage.toLowerCase()) return Number(pid);
  }
  return null;
}

export interface ClientDetails {
  readonly startedAt: number | null;
  readonly commandLine: string | null;
}

/** The start time in a line of its own, then the command line; either may be missing. */
export function clientDetails(text: string): ClientDetails {
  const lines = text
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter((line) => line !== '');
  const timed = /^\d{12,14}$/.test(lines[0] ?? '');
  return {
    startedAt: timed ? Number(lines[0]) : null,
    commandLine: lines.slice(timed ? 1 : 0).join(' ') || null,
  };
}

/** The server that the program was told to use. */
export function backendHost(commandLine: string): string | null {
  const [, quoted, plain] = /(?:^|\s)-backend\s+(?:"([^"]*)"|(\S+))/i.exec(commandLine) ?? [];
  return serverHost(quoted ?? plain ?? '');
}

/** The bare host name of an address, however much of one it is. */
export function serverHost(text: string): string | null {
  const host = text
    .trim()
    .replace(/^["']/, '')
    .replace(/["']$/, '')
    .replace(/^[a-z][a-z\d+.-]*:\/\//i, '')
    .replace(/[/?#].*$/s, '')
    .replace(/:\d+$/, '')
    .toLowerCase();
  return /^[a-z\d](?:[a-z\d.-]*[a-z\d])?$/.test(host) ? host : null;
}

const firstLabel = (host: string): string => host.split('.')[0] ?? host;

/** What people call a server: S16, else its whole name. */
export const serverLabel = (host: string): string =>
  /^s\d+$/.test(firstLabel(host)) ? firstLabel(host).toUpperCase() : host;

/** Servers that always hold the same building. */
export const buildingsByServer: ReadonlyMap<string, BuildingKey> = new Map([
  ['S16', 'classroom'],
  ['S17', 'tutor'],
]);
