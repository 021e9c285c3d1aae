import { randomUUID } from 'node:crypto';
import { lstat } from 'node:fs/promises';
import { versionOf, type PreviewItem } from '../../../bridge/preview';

/** A saved file as it was then: once it is changed or moved, it is no longer the copy. */
interface Copy {
  readonly path: string;
  readonly size: number;
  readonly mtimeMs: number;
}

interface FileStatus {
  readonly size: number;
  readonly mtimeMs: number;
  isFile(): boolean;
}

interface Options {
  readonly lstat?: (path: string) => Promise<FileStatus>;
}

const mostTickets = 128;

/**
 * The files that were saved since this account signed in. The window opens them again by their tokens, and never names
 * a path.
 */
export class CourseDownloads {
  #workspace: number | undefined;
  readonly #saved = new Map<string, Copy>();
  readonly #tickets = new Map<string, Copy>();

  constructor(private readonly options: Options = {}) {}

  follow(workspace: number): void {
    if (workspace === this.#workspace) return;
    this.#workspace = workspace;
    this.#saved.clear();
    this.#tickets.clear();
  }

  /** Remembers a saved file of a listed item and answers its token. */
  async record(workspace: number, item: PreviewItem, path: string): Promise<string | undefined> {
    const copy = await this.#read(workspace, path);
    if (!copy) return undefined;
    const token = randomUUID();
    this.#saved.set(versionOf(item), copy);
    this.#tickets.set(token, copy);
    for (const oldest of this.#tickets.keys()) {
      if (this.#tickets.size <= mostTickets) break;
      this.#tickets.delete(oldest);
    }
    return token;
  }

  /** The latest copy of a listed item, if it is still as it was saved, and the platform has no newer file. */
  local(workspace: number, item: PreviewItem): Promise<string | undefined> {
    return this.#resolve(workspace, this.#saved, versionOf(item));
  }

  byToken(workspace: number, token: string): Promise<string | undefined> {
    return this.#resolve(workspace, this.#tickets, token);
  }

  async #resolve(workspace: number, copies: Map<string, Copy>, key: string): Promise<string | undefined> {
    const copy = workspace === this.#workspace ? copies.get(key) : undefined;
    if (!copy) return undefined;
    const now = await this.#read(workspace, copy.path);
    if (now?.size === copy.size && now.mtimeMs === copy.mtimeMs) return copy.path;
    if (copies.get(key) === copy) copies.delete(key);
    return undefined;
  }

  /** Nothing where there is no file, or another account has come meanwhile. */
  async #read(workspace: number, path: string): Promise<Copy | undefined> {
    if (workspace !== this.#workspace) return undefined;
    try {
      const status = await (this.options.lstat ?? lstat)(path);
      if (workspace !== this.#workspace || !status.isFile()) return undefined;
      return { path, size: status.size, mtimeMs: status.mtimeMs };
    } catch {
      return undefined;
    }
  }
}
