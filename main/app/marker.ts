import { existsSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

/** An empty file that says, also after a crash, that a piece of work is not finished. */
export interface Marker {
  set(): void;
  clear(): void;
  exists(): boolean;
}

export const fileMarker = (file: string): Marker => ({
  set: () => {
    mkdirSync(path.dirname(file), { recursive: true });
    writeFileSync(file, '');
  },
  clear: () => rmSync(file, { force: true }),
  exists: () => existsSync(file),
});
