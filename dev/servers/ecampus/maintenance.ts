import { html, pageResponse, redirect } from '../html';
import type { World } from '../world';

const page = html`<html>
  <head>
    <title>Wartung</title>
  </head>
  <body>
    <h1>Wartungsarbeiten</h1>
    <p>Die Lernplattform ist ab 18 Uhr wieder da.</p>
  </body>
</html>`;

const sentence = 'Der Server ist aufgrund von Wartungsarbeiten nicht verfügbar. Wir bitten um Verständnis.';

/** What everybody gets, signed in or not, while the platform is closed; it never calls that an error. */
export function maintenance(request: Request, { platform }: World): Response | undefined {
  if (new URL(request.url).pathname === '/maintenance.html') return pageResponse(page);
  if (platform.maintenance === 'page') return redirect('./maintenance.html');
  if (platform.maintenance === undefined) return undefined;
  return new Response(sentence, { headers: { 'Content-Type': 'text/html; charset=UTF-8' } });
}
