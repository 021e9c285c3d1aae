import { AppError } from '../../errors';
import { classifyAnswer, isErrorPage } from '../answers';
import type { BodyAnswer, IliasClient } from '../client';
import type { BodyStream } from '../transport';
import { extractFilenameFromHeader } from './fileNames';
import { contentTypeOf, isWebPage } from './webPage';

export interface FileFetchOptions {
  /** The largest file that is taken. */
  readonly maxBytes: number;
  readonly signal?: AbortSignal;
}

export type FetchedFile =
  | {
      readonly kind: 'file';
      readonly data: Uint8Array;
      /** In lower case, with its parameters. */
      readonly contentType: string;
      readonly fileName?: string;
    }
  | { readonly kind: 'too-large' };

const fileFetchTimeoutMs = 120_000;
const fileFetchMaxRedirects = 3;

/** Fetches a file of the platform into memory. A page in its place is never taken for the file. */
export async function fetchFile(
  client: IliasClient,
  url: string,
  { maxBytes, signal: wanted }: FileFetchOptions,
): Promise<FetchedFile> {
  client.assertAuthenticated();
  client.throwIfEnded();
  if (!client.isEcampusUrl(url)) throw new AppError('forbidden', 'Refusing to fetch a file outside zUdirav.');
  const inTime = AbortSignal.timeout(fileFetchTimeoutMs);
  const signal = AbortSignal.any([inTime, wanted, client.signal].filter((one) => one !== undefined));
  try {
    const answer = await client.requestStream({
      url,
      signal,
      headers: { Accept: '*/*' },
      maxRedirects: fileFetchMaxRedirects,
      follows: (target) => client.isEcampusUrl(target),
    });
    try {
      await assertFile(client, answer);
      const body = await readBody(answer, maxBytes);
      signal.throwIfAborted();
      if (!body) return { kind: 'too-large' };
      const fileName = extractFilenameFromHeader(answer.headers['content-disposition']);
      return { kind: 'file', data: body, contentType: contentTypeOf(answer), ...(fileName ? { fileName } : {}) };
    } finally {
      answer.body.close();
    }
  } catch (failure) {
    if (failure instanceof AppError && failure.code === 'session-expired') throw failure;
    throw endOf(client.signal) ?? unwanted(wanted) ?? tooLate(inTime) ?? failure;
  }
}

async function assertFile(client: IliasClient, answer: BodyAnswer<BodyStream>): Promise<void> {
  // A redirect that was not followed is the answer itself.
  if (classifyAnswer(answer, client.baseUrl).kind === 'elsewhere') {
    throw new AppError('ecampus-unavailable', 'zUdirav sent the file request on to another site; it was not followed.');
  }
  if (!(await isWebPage(client, answer))) return;
  if (answer.responseUrl === answer.requestUrl || isErrorPage({ url: answer.responseUrl })) {
    throw new AppError('ecampus-unavailable', 'zUdirav sent a web page instead of the file.');
  }
  throw new AppError(
    'forbidden',
    'zUdirav sent the file request on to a page instead of the file: no access, or the file is gone.',
  );
}

/** Nothing when it is too large, however long it says it is. */
async function readBody({ headers, body }: BodyAnswer<BodyStream>, maxBytes: number): Promise<Uint8Array | undefined> {
  if (Number(headers['content-length']) > maxBytes) return undefined;
  const chunks: Uint8Array[] = [];
  let length = 0;
  for await (const chunk of body) {
    length += chunk.length;
    if (length > maxBytes) return undefined;
    chunks.push(chunk);
  }
  return Buffer.concat(chunks, length);
}

function endOf(signIn: AbortSignal | undefined): unknown {
  if (!signIn?.aborted) return undefined;
  return signIn.reason instanceof AppError ? signIn.reason : new AppError('cancelled', 'The sign-in has ended.');
}

const unwanted = (wanted: AbortSignal | undefined): AppError | undefined =>
  wanted?.aborted ? new AppError('cancelled', 'The file was no longer wanted.') : undefined;

const tooLate = (inTime: AbortSignal): AppError | undefined =>
  inTime.aborted ? new AppError('offline', 'The file did not arrive in time.') : undefined;
