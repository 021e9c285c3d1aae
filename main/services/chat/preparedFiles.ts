/*
 * Holds files for a chat question under random tokens, so that the window handles tokens while the
 * paths stay here. Preparing checks a file's path, type, size and content and keeps only facts
 * about it, not its bytes. Reading looks the tokens up for the same sign-in, checks the types
 * against the current rules and loads the content, failing if size or modification time differ.
 * Entries live in one map and leave it when released, consumed, expired or left over from another
 * sign-in; reading alone does not remove them.
 */
import { randomBytes } from 'node:crypto';
import { lstat, open, realpath } from 'node:fs/promises';
import path from 'node:path';
import type { AppErrorReason } from '../../../bridge';
import type { PreparedChatFiles, RefusedChatFile, ZuzChatFile } from '../../../bridge/chat';
import { filesOff } from '../../ecampus/chat/checkQuestion';
import { extensionOf, fileNameOf, hasContentOf, typeOfName, type ZuzChatFileTypes } from '../../ecampus/chat/fileTypes';
import type { ZuzChatSetup } from '../../ecampus/chat/page';
import { clearFiles, mostFiles, type ChatFileBytes } from '../../ecampus/chat/question';
import { AppError, errorSpecifics } from '../../errors';
import type { Log } from '../../log';

/** Where a file comes from: the person's choice, something dropped on the window, or a course. */
export type ChatFileSource = 'picker' | 'drop' | 'course';

/** Which files the platform takes from this trainee. */
export interface ChatFileRules {
  readonly enabled: boolean;
  /**
   * Null means no limit; a file of exactly this size is still taken.
   */
  readonly maxFileBytes: number | null;
  readonly types: ZuzChatFileTypes;
}

export const fileRulesOf = ({ attachments, fileTypes }: ZuzChatSetup): ChatFileRules => ({
  enabled: attachments.enabled,
  maxFileBytes: attachments.maxFileBytes,
  types: fileTypes,
});

/** A file as it was when it was chosen; what it holds is read again when it goes out. */
interface FileFacts {
  /**
   * The resolved path, with links followed, while the name comes from the path as it was given.
   */
  readonly path: string;
  readonly name: string;
  readonly mime: string;
  readonly extension: string;
  readonly size: number;
  readonly mtimeMs: number;
}

interface PreparedChatFile extends FileFacts {
  /**
   * The sign-in it was prepared in; a read for any other treats the file as gone.
   */
  readonly generation: number;
  readonly expiresAt: number;
}

interface Options {
  readonly log: Log;
  readonly now?: () => number;
  readonly ttlMs?: number;
}

/**
 * Counts what is held across all questions and sign-ins: with ten files to a question, that makes
 * twenty.
 */
const mostHeld = 2 * mostFiles;
const longestPath = 32_767;

/** Why a file does not go along. */
const refusal = (reason: AppErrorReason, message: string): AppError =>
  new AppError(reason === 'zuz-chat-file-gone' ? 'not-found' : 'invalid-input', message, { reason });

/**
 * Brings any failure into an AppError: those thrown here pass unchanged, known system codes get a
 * reason of their own, and the rest count as unreadable with the code kept in the message.
 */
function fileProblem(failure: unknown): AppError {
  if (failure instanceof AppError) return failure;
  const code = failure instanceof Error && 'code' in failure ? String(failure.code) : 'error';
  if (['ENOENT', 'ENOTDIR', 'ELOOP'].includes(code)) return refusal('zuz-chat-file-gone', 'The file is gone.');
  if (code === 'EISDIR') return refusal('zuz-chat-file-not-file', 'That is no file.');
  return refusal('zuz-chat-file-unreadable', `The file could not be read (${code}).`);
}

const codeIn = (failure: AppError): string => failure.reason ?? failure.code;

/** A path of this computer: one on another would be asked for it, with the person's sign-in, before they know. */
const isLocalPath = (value: string): boolean =>
  value.length > 0 &&
  value.length <= longestPath &&
  !value.includes('\0') &&
  !/^[\\/]{2}/.test(value) &&
  path.isAbsolute(value);

/** The whole file, if it is still as it was. */
async function readWhole({ path: file, size, mtimeMs }: Pick<FileFacts, 'path' | 'size' | 'mtimeMs'>): Promise<Buffer> {
  const handle = await open(file, 'r');
  const bytes = Buffer.alloc(size);
  try {
    // Asked of the open handle and not of the path, so the answer is about the very file that is
    // read below, even if the path has come to name another.
    const status = await handle.stat();
    if (!status.isFile()) throw refusal('zuz-chat-file-not-file', 'That is no regular file.');
    if (status.size !== size || status.mtimeMs !== mtimeMs) {
      throw refusal('zuz-chat-file-changed', 'The file changed since it was chosen.');
    }
    let length = 0;
    // One read may give fewer bytes than asked for, so it goes on until the buffer is full or a
    // read gives nothing, which means the file ends early.
    for (let more = true; more && length < size;) {
      const { bytesRead } = await handle.read(bytes, length, size - length, length);
      length += bytesRead;
      more = bytesRead > 0;
    }
    // Tries one byte past the expected end. If a file of 5 bytes has grown to 6 meanwhile, the
    // loop still fills its 5, and only this read shows the growth.
    const { bytesRead: beyond } = await handle.read(Buffer.alloc(1), 0, 1, size);
    if (length < size || beyond > 0) throw refusal('zuz-chat-file-changed', 'The file changed while it was read.');
    return bytes;
  } catch (failure) {
    // Nobody else gets this buffer when the read fails, so what it holds is wiped here.
    bytes.fill(0);
    throw failure;
  } finally {
    await handle.close();
  }
}

/** Reads a file whose content is what its type says. */
async function readChecked(file: FileFacts): Promise<Buffer> {
  const bytes = await readWhole(file);
  if (hasContentOf(file.mime, bytes)) return bytes;
  bytes.fill(0);
  throw refusal('zuz-chat-file-mismatch', 'The file is not what its type says.');
}

/** The files that are ready for a question. The window holds only their tokens, and they are read when it goes out. */
export class PreparedFiles {
  readonly #entries = new Map<string, PreparedChatFile>();
  readonly #log: Log;
  readonly #now: () => number;
  readonly #ttlMs: number;

  constructor({ log, now = Date.now, ttlMs = 60 * 60_000 }: Options) {
    this.#log = log;
    this.#now = now;
    this.#ttlMs = ttlMs;
  }

  get size(): number {
    // Expired entries go first, so they do not use up places under the limit.
    this.#sweep();
    return this.#entries.size;
  }

  /** Prepares the first ten; each of the others is refused by itself. */
  async prepareAll(
    generation: number,
    paths: readonly unknown[],
    rules: ChatFileRules,
    source: ChatFileSource,
  ): Promise<PreparedChatFiles> {
    const files: ZuzChatFile[] = [];
    const refused: RefusedChatFile[] = [];
    for (const [at, given] of paths.entries()) {
      const name = typeof given === 'string' ? fileNameOf(given) : '';
      // Goes by place in the list, so refused files use up places too.
      if (at >= mostFiles) {
        refused.push({ name, reason: 'zuz-chat-files-many' });
        continue;
      }
      try {
        files.push(await this.prepare(generation, given, rules, source));
      } catch (failure) {
        // One failure does not stop the others; a failure without a reason is reported as
        // unreadable.
        refused.push({ name, reason: errorSpecifics(failure).reason ?? 'zuz-chat-file-unreadable' });
      }
    }
    return { files, refused };
  }

  async prepare(
    generation: number,
    given: unknown,
    rules: ChatFileRules,
    source: ChatFileSource,
  ): Promise<ZuzChatFile> {
    try {
      const facts = await checked(given, rules, source);
      // Checked after the last await: from here to the entry being set nothing else can run, so of
      // two files prepared at once with nineteen held, only one gets in.
      if (this.size >= mostHeld) throw refusal('zuz-chat-files-many', 'Too many files are ready already.');
      const token = randomBytes(32).toString('hex');
      this.#entries.set(token, { ...facts, generation, expiresAt: this.#now() + this.#ttlMs });
      this.#log(`file prepared source=${source}`);
      const { name, mime, extension, size } = facts;
      // The path and the modification time are left out, so the window does not learn them.
      return { token, name, mime, extension, size };
    } catch (failure) {
      const problem = fileProblem(failure);
      // Only source and reason are logged, since name and path may be personal.
      this.#log(`file refused source=${source} reason=${codeIn(problem)}`);
      throw problem;
    }
  }

  /** The files of a question, whole; whoever gets them clears them. */
  async read(generation: number, tokens: readonly string[], rules: ChatFileRules): Promise<readonly ChatFileBytes[]> {
    const files: ChatFileBytes[] = [];
    try {
      this.#sweep();
      // All tokens are looked up before a file is opened, so one missing token means that none is
      // read.
      const entries = tokens.map((token) => {
        const entry = this.#entries.get(token);
        if (entry?.generation === generation) return entry;
        throw refusal('zuz-chat-file-gone', 'The file is not ready any more.');
      });
      if (entries.length > 0 && !rules.enabled) throw filesOff();
      for (const entry of entries) {
        const { name, mime } = entry;
        // The rules may have changed since the file was prepared, so its name must still lead to
        // the same type.
        if (typeOfName(name, rules.types) !== mime) {
          throw refusal('zuz-chat-file-type', 'ZUZ ChatGPT takes no file of this type now.');
        }
        files.push({ name, mime, bytes: await readChecked(entry) });
      }
      return files;
    } catch (failure) {
      // The caller gets nothing on failure, so the files read before the failing one are cleared
      // here; the failing one was wiped where it was read.
      clearFiles(files);
      const problem = fileProblem(failure);
      this.#log(`file not read reason=${codeIn(problem)}`);
      throw problem;
    }
  }

  /** Whether a file was held under the token. */
  release(token: string): boolean {
    return this.#entries.delete(token);
  }

  /** The question that these files belong to is on its way. */
  consume(tokens: readonly string[]): void {
    // Tokens that are gone already are passed over, so this may follow a release of the same
    // files.
    for (const token of tokens) this.#entries.delete(token);
  }

  /** Files of an earlier sign-in are forgotten. */
  follow(generation: number): void {
    for (const [token, entry] of this.#entries) if (entry.generation !== generation) this.#entries.delete(token);
  }

  #sweep(): void {
    const now = this.#now();
    for (const [token, { expiresAt }] of this.#entries) if (expiresAt <= now) this.#entries.delete(token);
  }
}

async function checked(given: unknown, rules: ChatFileRules, source: ChatFileSource): Promise<FileFacts> {
  if (!rules.enabled) throw filesOff();
  // Dropped paths are held to the stricter rule; a picked or course file may lie on a network
  // share.
  const mustBeLocal = source === 'drop';
  if (typeof given !== 'string' || !(mustBeLocal ? isLocalPath(given) : path.isAbsolute(given))) {
    throw refusal('zuz-chat-file-unreadable', 'Not a path of this computer.');
  }
  const name = fileNameOf(given);
  const mime = typeOfName(name, rules.types);
  if (mime === undefined) throw refusal('zuz-chat-file-type', 'ZUZ ChatGPT takes no file of this type.');
  const real = await realpath(path.resolve(given));
  // A local path may be a link that leads to another computer, so the resolved path is tested as
  // well.
  if (mustBeLocal && !isLocalPath(real)) {
    throw refusal('zuz-chat-file-unreadable', 'The file lies on another computer.');
  }
  const status = await lstat(real);
  if (status.isDirectory()) throw refusal('zuz-chat-file-not-file', 'That is a folder.');
  if (!status.isFile()) throw refusal('zuz-chat-file-not-file', 'That is no regular file.');
  const { size, mtimeMs } = status;
  if (size === 0) throw refusal('zuz-chat-file-empty', 'The file is empty.');
  if (size > (rules.maxFileBytes ?? Infinity)) {
    throw refusal('zuz-chat-file-too-large', 'The file is larger than ZUZ ChatGPT takes.');
  }
  const facts = { path: real, name, mime, extension: extensionOf(name), size, mtimeMs };
  // Reads the content once to refuse a mismatch now and not only when the question goes out, then
  // wipes it, since only the facts are kept.
  (await readChecked(facts)).fill(0);
  return facts;
}
