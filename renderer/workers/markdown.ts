/*
 * Parses each posted text as Markdown and posts back the result.
 */
import { parseMarkdown } from '../markdown/parse';

addEventListener('message', ({ data }: MessageEvent<unknown>) => {
  postMessage(parseMarkdown(String(data)));
});
