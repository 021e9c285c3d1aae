/**
 * Stored pages are shown under a scheme of their own, one host each. What such a page kept in its local storage can only
 * be cleared from its own host, so the scheme serves a page that does just that.
 */
export const viewScheme = 'tovilo-view';
export const forgetStoragePath = '/forget-storage';

const forgetPage = '<!doctype html><meta charset="utf-8"><script>try { localStorage.clear() } catch {}</script>';

/** Answers for the hosts that are being cleared and for no other. */
export function answerViewRequest(
  { method, url }: { readonly method: string; readonly url: string },
  hosts: ReadonlySet<string>,
): Response {
  if (method !== 'GET') return new Response(null, { status: 405 });
  if (!URL.canParse(url)) return new Response(null, { status: 400 });
  const { host, pathname } = new URL(url);
  if (pathname !== forgetStoragePath || !hosts.has(host)) return new Response(null, { status: 404 });
  return new Response(forgetPage, {
    headers: {
      'Content-Type': 'text/html; charset=utf-8',
      'Cache-Control': 'no-store',
      'Content-Security-Policy': "default-src 'none'; script-src 'unsafe-inline'",
    },
  });
}
