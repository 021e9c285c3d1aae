import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

/** A file that says, also after a crash, that a piece of work is not finished. */
export interface Marker {
  /** With a note on what is left to do, where that is not all of it. */
  set(note?: string): void;
  clear(): void;
  exists(): boolean;
}

/** A marker whose note counts. */
export interface NotedMarker extends Marker {
  note(): string;
}

export const fileMarker = (file: string): NotedMarker => ({
  set: (note = '') => {
    mkdirSync(path.dirname(file), { recursive: true });
    writeFileSync(file, note);
  },
  clear: () => rmSync(file, { force: true }),
  exists: () => existsSync(file),
  note: () => readFileSync(file, 'utf8'),
});
