import type { Readable } from 'node:stream';
import { AppError } from '../../errors';
import { hasSignInForm, isSignInUrl } from '../answers';
import type { BodyAnswer, IliasClient } from '../client';
import type { BodyStream } from '../transport';
import { originOf } from '../urls';
import { parsedJson, zuzChatErrorOf } from './answers';
import { zuzChatRequestOf, type ZuzChatMethod, type ZuzChatOperation } from './operations';

/** What tells how an answer is meant. */
export interface ZuzChatHead {
  readonly status: number;
  /** In lower case, without parameters; empty where the answer names none. */
  readonly contentType: string;
  /** The chat's own way to say that the session is over. */
  readonly loginRequested: boolean;
  readonly location: string | undefined;
}

export interface ZuzChatText extends ZuzChatHead {
  readonly text: string;
}

export interface ZuzChatStream extends ZuzChatHead {
  readonly body: BodyStream;
}

const zuzChatHead = ({ status, headers, location }: Omit<BodyAnswer<unknown>, 'body'>): ZuzChatHead => ({
  status,
  contentType: (headers['content-type'] ?? '').split(';', 1)[0]?.trim().toLowerCase() ?? '',
  loginRequested: headers['x-login-url'] !== undefined,
  location,
});

/** Where a request of the chat goes; one that the app does not make goes nowhere. */
function zuzChatTarget(
  client: IliasClient,
  method: ZuzChatMethod,
  query: string,
): { readonly url: string; readonly operation: ZuzChatOperation } {
  client.assertAuthenticated();
  client.throwIfEnded();
  const operation = zuzChatRequestOf(method, query);
  if (operation) return { url: client.zuzChatUrl + query, operation };
  throw new AppError('forbidden', 'Refusing a request of ZUZ ChatGPT that Tovilo does not make.');
}

/** Every status is an answer: what it means is for `judgeAnswer` to say. */
const asItIs = { accepts: () => true, maxRedirects: 0 };

const pageTypes = 'text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8';

export async function zuzChatGet(client: IliasClient, query: string): Promise<ZuzChatText> {
  const { url, operation } = zuzChatTarget(client, 'GET', query);
  const isPage = operation.kind === 'bootstrap';
  const answer = await client.requestBytes({
    ...asItIs,
    url,
    signal: client.signal,
    referer: `${isPage ? client.baseUrl : originOf(client.zuzChatUrl)}/`,
    headers: { Accept: isPage ? pageTypes : 'application/json' },
    // A second deletion would find nothing, and the person would read that it failed.
    once: operation.kind === 'delete',
  });
  return { ...zuzChatHead(answer), text: new TextDecoder().decode(answer.body) };
}

/** Posts a question. Whoever asks decides how long to wait for the answer, which is not read yet. */
export async function zuzChatPost(
  client: IliasClient,
  query: string,
  { body, size, signal }: { readonly body: Readable; readonly size: number; readonly signal: AbortSignal },
): Promise<ZuzChatStream> {
  const { url } = zuzChatTarget(client, 'POST', query);
  const origin = originOf(client.zuzChatUrl);
  const answer = await client.requestStream({
    ...asItIs,
    url,
    body,
    signal: client.signal ? AbortSignal.any([signal, client.signal]) : signal,
    timeoutMs: 0,
    referer: `${origin}/`,
    headers: {
      'Content-Type': 'application/json',
      'Content-Length': String(size),
      Accept: 'text/event-stream',
      Origin: origin,
    },
  });
  return { ...zuzChatHead(answer), body: answer.body };
}

function asksToSignIn(client: IliasClient, { status, loginRequested, location, text }: ZuzChatText): boolean {
  if (loginRequested || status === 401) return true;
  if (status < 300 || status > 399 || location === undefined) return hasSignInForm(text);
  return (
    URL.canParse(location, client.zuzChatUrl) && isSignInUrl(new URL(location, client.zuzChatUrl).href, client.baseUrl)
  );
}

/** Throws when an answer is none: the session is over, or the platform refuses or fails. */
export async function judgeAnswer(client: IliasClient, answer: ZuzChatText): Promise<void> {
  const { status, text } = answer;
  if (asksToSignIn(client, answer)) {
    await client.confirmSession();
    const message = 'ZUZ ChatGPT did not take the zUdirav session, which zUdirav still takes.';
    throw new AppError('forbidden', message, { reason: 'zuz-chat-signin' });
  }
  if (status >= 200 && status < 300) return;
  const message = `ZUZ ChatGPT answered with HTTP ${status}.`;
  if (status >= 300 && status < 400) {
    throw new AppError('ecampus-unavailable', `ZUZ ChatGPT redirected the request (HTTP ${status}).`);
  }
  if (status === 404 || status === 410) throw new AppError('not-found', message);
  if (status === 413) throw new AppError('invalid-input', message, { reason: 'zuz-chat-files-too-large' });
  throw zuzChatErrorOf(parsedJson(text)) ?? new AppError(status === 403 ? 'forbidden' : 'ecampus-unavailable', message);
}
