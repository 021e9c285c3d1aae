/*
 * Answers addresses under /templates/ by their path alone: names that end in .css get one small
 * style sheet, the rest a blue SVG tile with a letter on it. Other paths give undefined.
 */
import { html } from '../html';

/** The platform's icons and styles: enough for a person who looks at its pages. */
export function picture(request: Request): Response | undefined {
  const { pathname } = new URL(request.url);
  if (!pathname.startsWith('/templates/')) return undefined;
  if (pathname.endsWith('.css'))
    return new Response(
      'body{font:16px system-ui;margin:2rem auto;max-width:60rem;color:#222}a{color:#2c5c92}ul{padding-left:1rem}input:not([type=submit]){padding:.4rem;margin:.3rem 0}.btn-primary{display:inline-block;padding:.5rem 1rem;border-radius:.4rem;background:#2c5c92;color:#fff}.alert{padding:1rem;background:#fdecea}img{height:1.5rem}',
      { headers: { 'Content-Type': 'text/css' } },
    );
  // The first character after icon_ is drawn: icon_crs.svg gives C. Without a match the tile stays
  // blank.
  const letter = /icon_(\w)/.exec(pathname)?.[1]?.toUpperCase() ?? '';
  const drawing = html`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">
    <rect width="32" height="32" rx="6" fill="#2c5c92" />
    <text x="16" y="23" font-size="20" text-anchor="middle" fill="#fff">${letter}</text>
  </svg>`;
  return new Response(drawing.text, { headers: { 'Content-Type': 'image/svg+xml' } });
}
