/*
 * Tracks one download's state, byte counts and target path, and tells listeners about them; the
 * bytes themselves are moved by the code that created the item. The state leaves 'progressing'
 * once, and whichever ending comes first wins. A target path must be settled by begin before
 * finish can move an arrived file there. A transfer that writes straight to the path begin returns
 * needs no move and reports its result through end.
 */
import { EventEmitter } from 'node:events';
import { existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { copyFile, rename, rm } from 'node:fs/promises';
import path from 'node:path';
import type { DownloadItem as Official } from 'electron';
import { app } from '../app/app';
import { preventable } from '../preventable';
import type { PartOf } from '../partOf';

interface Source {
  readonly url: string;
  /** The address that answered, after redirects. */
  readonly answeredBy?: string;
  readonly mediaType?: string;
  readonly filename: string;
  readonly disposition?: string;
  readonly stop: () => void;
}

/** A name in the folder that no file has yet: "report (1).pdf". */
function freePath(folder: string, filename: string): string {
  // The number goes before the last extension only: "a.tar.gz" becomes "a.tar (1).gz". With
  // "report.pdf" and "report (1).pdf" taken, the loop stops at count 2.
  const { name, ext } = path.parse(filename);
  for (let count = 0; ; count++) {
    const file = path.join(folder, count === 0 ? filename : `${name} (${count})${ext}`);
    if (!existsSync(file)) return file;
  }
}

async function move(from: string, to: string): Promise<void> {
  try {
    await rename(from, to);
  } catch {
    // Another disk.
    await copyFile(from, to);
    // Removed only after the copy has succeeded, so a failed copy leaves the source in place and
    // its error reaches the caller.
    await rm(from);
  }
}

export class DownloadItem extends EventEmitter implements PartOf<Official> {
  /** Where the app wants it; without a wish it comes to the person's downloads. */
  savePath = '';
  #state: ReturnType<Official['getState']> = 'progressing';
  #received = 0;
  #total = 0;

  constructor(private readonly source: Source) {
    super();
  }

  getURL(): string {
    return this.source.url;
  }

  getURLChain(): string[] {
    const { url, answeredBy = url } = this.source;
    // Holds the first and last address only; redirects in between are not recorded.
    return answeredBy === url ? [url] : [url, answeredBy];
  }

  getMimeType(): string {
    return this.source.mediaType ?? '';
  }

  getContentDisposition(): string {
    return this.source.disposition ?? '';
  }

  getFilename(): string {
    return this.source.filename;
  }

  getSavePath(): string {
    return this.savePath;
  }

  setSavePath(file: string): void {
    this.savePath = file;
  }

  getState(): ReturnType<Official['getState']> {
    return this.#state;
  }

  getReceivedBytes(): number {
    return this.#received;
  }

  getTotalBytes(): number {
    return this.#total;
  }

  cancel(): void {
    if (this.#state !== 'progressing') return;
    // A transfer stopped here may still report its own failure later. By then the state is
    // 'cancelled', so that late call to end does nothing.
    this.source.stop();
    this.end('cancelled');
  }

  progress(received: number, total: number): void {
    this.#received = received;
    this.#total = total;
    // Late counts are still stored after the download has ended, but no 'updated' follows 'done'.
    if (this.#state === 'progressing') this.emit('updated', preventable(), 'progressing');
  }

  /** As in Electron, the file is there from now on, under the name that it keeps. */
  begin(): string {
    if (!this.savePath) {
      const folder = app.getPath('downloads');
      mkdirSync(folder, { recursive: true });
      this.savePath = freePath(folder, this.source.filename);
    }
    // The empty file claims the name at once, so the next freePath skips it. A path that was set
    // beforehand is used as it is, and a file already there is emptied.
    writeFileSync(this.savePath, '');
    return this.savePath;
  }

  /** Everything has arrived in a file that may be taken. */
  async finish(file: string): Promise<void> {
    if (this.#state !== 'progressing') return;
    try {
      await move(file, this.savePath);
      this.end('completed');
    } catch {
      this.end('interrupted');
    }
  }

  end(state: 'cancelled' | 'completed' | 'interrupted'): void {
    if (this.#state !== 'progressing') return;
    // Set before the event, so a 'done' listener reads the final state and a cancel from inside it
    // has no effect.
    this.#state = state;
    this.emit('done', preventable(), state);
  }
}
