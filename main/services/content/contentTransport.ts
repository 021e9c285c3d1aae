/*
 * Carries out the content client's requests through an Electron session. It refuses addresses
 * outside the content base, leaves the request to fetchLimited and turns a NoAnswerError into a
 * ContentFetchError, whose problem callers can sort by.
 */
import type { Session } from 'electron';
import { fetchLimited, NoAnswerError } from '../../network/limitedAnswer';
import { contentBase, type ContentTransport } from './contentClient';
import { ContentFetchError } from './feed/contentFetchError';

const told = {
  redirect: 'The learning content answered with a redirect.',
  'too-large': 'The answer is larger than allowed.',
} as const;

/** Asks the content server, in a browser session that shares nothing with any other. */
export const contentTransport =
  (browser: () => Session): ContentTransport =>
  async (request) => {
    // The base ends with a slash, so a sibling folder such as "/tovilo-old/" does not pass.
    if (!request.url.startsWith(contentBase))
      throw new ContentFetchError('malformed', 'Not an address of the learning content.');
    try {
      return await fetchLimited({ ...request, browser: browser() });
    } catch (failure) {
      // Other failures go on as they are; the client's get decides what becomes of them.
      if (!(failure instanceof NoAnswerError)) throw failure;
      const { message, problem } = failure;
      if (problem === 'redirect' || problem === 'too-large') throw new ContentFetchError(problem, told[problem]);
      const what = problem === 'broken-off' ? 'The answer broke off' : 'The learning content could not be reached';
      throw new ContentFetchError('unreachable', `${what}: ${message}`);
    }
  };
