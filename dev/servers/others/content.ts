import { createHash } from 'node:crypto';
import type { Site } from '../sites';

/** The maker's content server: files for a class, sent anew only to those who have another version. */
export const content: Site = (request, { content: { reportLines, planLinks } }) => {
  const files = new Map<string, object | undefined>([
    ['/tovilo/report-lines.json', reportLines],
    ['/tovilo/plan-links.json', planLinks],
  ]);
  const file = files.get(new URL(request.url).pathname);
  if (!file) return new Response('Nothing is here.', { status: 404 });
  const body = JSON.stringify(file);
  const tag = `"${createHash('sha256').update(body).digest('hex').slice(0, 16)}"`;
  // A cookie that nobody should bring back.
  const headers = { 'Content-Type': 'application/json', ETag: tag, 'Set-Cookie': 'visitor=1; Path=/; Max-Age=86400' };
  return request.headers.get('if-none-match') === tag
    ? new Response(null, { status: 304, headers })
    : new Response(body, { headers });
};
