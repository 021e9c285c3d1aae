import type { Session } from 'electron';
import { inTime } from './inTime';
import { fetchLimited, NoAnswerError, type LimitedAnswer } from './limitedAnswer';

interface Options {
  readonly timeoutMs: number;
  readonly mostCharacters: number;
  /** What is fetched, as the failures name it. */
  readonly label: 'policy' | 'signature' | 'weather';
  /** The browser session that asks, where it is not the window's. */
  readonly browser?: Session;
  /** Ends the request. */
  readonly signal?: AbortSignal;
}

const mostBytesOfCharacter = 3;

/**
 * One request for a small JSON document as it is now, without cookies; a redirect, a long wait and a long answer are
 * failures.
 */
export async function fetchSmallJson(
  url: string,
  { label, mostCharacters, timeoutMs, browser, signal }: Options,
): Promise<unknown> {
  const tooLarge = `The ${label} answer was too large.`;
  const late = new Error(`The ${label} request timed out.`);
  const answer = await inTime({ ms: timeoutMs, late, signal }, (ending): Promise<LimitedAnswer> =>
    fetchLimited({ url, mostBytes: mostCharacters * mostBytesOfCharacter, browser, signal: ending }),
  ).catch((failure: unknown) => {
    throw failure instanceof NoAnswerError && failure.problem === 'too-large' ? new Error(tooLarge) : failure;
  });
  if (answer.status < 200 || answer.status > 299) throw new Error(`The ${label} host answered ${answer.status}.`);
  const text = new TextDecoder().decode(answer.body);
  if (text.length > mostCharacters) throw new Error(tooLarge);
  try {
    return JSON.parse(text);
  } catch {
    throw new Error(`The ${label} answer was not valid JSON.`);
  }
}
