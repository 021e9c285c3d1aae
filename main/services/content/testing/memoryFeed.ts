/*
 * Answers a real content client from a map of files, without a network, and makes folders for
 * tests that store files. A request is noted, then takes the next planned answer if there is one,
 * and otherwise the file of that name: 404 without one, 304 if the asker has this version.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { LimitedAnswer } from '../../../network/limitedAnswer';
import { contentBase, ContentClient, type ContentTransport } from '../contentClient';
import { sha256Of } from '../feed/files';

type Answer = Partial<LimitedAnswer> | Error;

/** A content server in memory, with the client that asks it. */
export class MemoryFeed {
  readonly files = new Map<string, Uint8Array>();
  /** What was asked, with the version that the asker had. */
  readonly asked: string[] = [];
  /** Takes the place of the next answers. */
  readonly next: (Answer | Promise<Answer>)[] = [];

  readonly client = new ContentClient({ transport: (request) => this.#answer(request), catalogTimeoutMs: 60_000 });

  serve(name: string, file: unknown): Uint8Array {
    const bytes = file instanceof Uint8Array ? file : Buffer.from(JSON.stringify(file));
    this.files.set(name, bytes);
    return bytes;
  }

  readonly #answer: ContentTransport = async ({ url, headers = {}, signal }) => {
    const name = url.slice(contentBase.length);
    const known = headers['If-None-Match'];
    this.asked.push(known === undefined ? name : `${name} unless ${known}`);
    const planned = this.next.shift();
    // Lets an aborted request end even if its planned answer never comes.
    const ended = new Promise<never>((_resolve, reject) => {
      signal.addEventListener('abort', () => reject(signal.reason as Error));
    });
    const answer = planned && (await Promise.race([planned, ended]));
    if (answer instanceof Error) throw answer;
    // A planned answer needs to name only what matters; the rest is a 200 with nothing in it.
    if (answer) return { status: 200, headers: {}, body: new Uint8Array(), ...answer };
    const body = this.files.get(name);
    if (!body) return { status: 404, headers: {}, body: new Uint8Array() };
    // Made from the content, so serving equal bytes again still gives 304.
    const etag = sha256Of(body).slice(0, 4);
    return known === etag
      ? { status: 304, headers: {}, body: new Uint8Array() }
      : { status: 200, headers: { etag }, body };
  };
}

/** A folder that goes when the test has ended. */
export async function temporaryFolder(): Promise<AsyncDisposable & { readonly folder: string }> {
  const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-content-'));
  // force lets this pass when a test has already deleted the folder.
  return { folder, [Symbol.asyncDispose]: () => rm(folder, { recursive: true, force: true }) };
}
