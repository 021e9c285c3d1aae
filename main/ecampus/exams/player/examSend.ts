import { AppError } from '../../../errors';
import type { IliasClient } from '../../client';
import type { Page } from '../../page';
import { hostOf } from '../../urls';
import type { ExamRequest } from './protocol';

export interface ExamAnswer {
  readonly status: number;
  /** The address that answered, absolute. */
  readonly url: string;
  readonly location: string | undefined;
  readonly page: Page;
  /** When the request left; what of the working time the page shows was left then, not when the page came. */
  readonly dispatchedAt: number;
  /** The platform's clock when it answered, in milliseconds since 1970: that of this computer can be wrong. */
  readonly servedAt: number;
}

export interface SendOptions {
  /** A redirect of an operation that has had its turn already. */
  readonly hop: boolean;
  /** It does more than read, and is waited for longer. */
  readonly changes: boolean;
  /** Called right before the request leaves, which it does not when this fails. */
  readonly beforeSend: () => void;
}

/** How the exam player's requests reach the platform. */
export interface ExamPlayerTransport {
  readonly baseUrl: string;
  readonly send: (request: ExamRequest, options: SendOptions) => Promise<ExamAnswer>;
}

/**
 * Whoever gives up on a request that changes something and goes on would find it carried out later: an old answer in
 * place of the new one, or the test handed in.
 */
const changeTimeoutMs = 60_000;

/** Sends one request of the exam player, once, and answers with what came: redirects are its own to follow. */
async function examSend(
  client: IliasClient,
  { url, body, referer, method }: ExamRequest,
  { hop, changes, beforeSend }: SendOptions,
): Promise<ExamAnswer> {
  client.assertAuthenticated();
  if (!client.isEcampusUrl(url)) {
    throw new AppError('forbidden', `Refusing to send an exam request outside zUdirav (${hostOf(url)}).`);
  }
  if (!hop) await client.waitForRateLimit();
  client.assertAuthenticated();
  beforeSend();
  const dispatchedAt = performance.now();
  const form = { 'Content-Type': 'application/x-www-form-urlencoded', Origin: client.baseUrl };
  const { status, responseUrl, location, page, headers } = await client.request({
    url,
    referer,
    ...(method === 'POST' && { body: body ?? '', headers: form }),
    queued: true,
    once: true,
    maxRedirects: 0,
    ...(changes && { timeoutMs: changeTimeoutMs }),
  });
  const servedAt = Date.parse(headers['date'] ?? '') || Date.now();
  return { status, url: responseUrl, location, page, dispatchedAt, servedAt };
}

export const examPlayerTransport = (client: IliasClient): ExamPlayerTransport => ({
  baseUrl: client.baseUrl,
  send: (request, options) => examSend(client, request, options),
});
