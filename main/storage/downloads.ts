import { existsSync, mkdirSync } from 'node:fs';
import path from 'node:path';

/** The app's folder among the person's downloads; made when it is missing. */
export function downloadDirectory(downloads: string): string {
  const folder = path.join(downloads, 'Tovilo');
  mkdirSync(folder, { recursive: true });
  return folder;
}

/** The name itself where it is free, else "name (1).pdf", "name (2).pdf" and so on. */
export function uniqueFilePath(folder: string, name: string): string {
  const { ext, name: base } = path.parse(name);
  for (let number = 0; ; number++) {
    const file = path.join(folder, number === 0 ? name : `${base} (${number})${ext}`);
    if (!existsSync(file)) return file;
  }
}
