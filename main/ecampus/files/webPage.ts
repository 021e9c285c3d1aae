import { classifyAnswer } from '../answers';
import type { BodyAnswer, IliasClient } from '../client';
import type { BodyStream } from '../transport';
import { isStoredWebPage } from './fileNames';

/** Enough for the form; a page that somebody has stored as a file may be of any size. */
const mostRead = 512 * 1024;

export const contentTypeOf = ({ headers }: BodyAnswer<unknown>): string =>
  (headers['content-type'] ?? '').toLowerCase();

/** Whether a page came in place of the file. When it is the sign-in form, the session has ended, and this fails. */
export async function isWebPage(client: IliasClient, answer: BodyAnswer<BodyStream>): Promise<boolean> {
  if (!contentTypeOf(answer).includes('text/html') || isStoredWebPage(answer.headers['content-disposition']))
    return false;
  let text = '';
  for await (const chunk of answer.body) {
    text += Buffer.from(chunk).toString('latin1');
    if (text.length > mostRead) break;
  }
  const verdict = classifyAnswer({ ...answer, text }, client.baseUrl);
  if (verdict.kind === 'sign-in') throw client.endSession(verdict.detail);
  return true;
}
