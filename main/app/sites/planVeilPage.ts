interface VeilTexts {
  readonly wait: string;
  readonly note: string;
}

const escapes: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
export const escapeHtml = (text: string): string => text.replace(/[&<>"]/g, (sign) => escapes[sign] ?? sign);

/** The page that lies over simpleclub while the app works there. Its middle line says what is added. */
export const veilHtml = ({ wait, note }: VeilTexts): string => `<!doctype html>
<html lang="de">
<meta charset="utf-8">
<title>Tovilo</title>
<style>
  html { height: 100%; overflow: hidden; background: rgb(14 16 19 / 74%); cursor: wait; user-select: none; }
  body { display: grid; place-items: center; height: 100%; margin: 0; color: #e9ebee; font: 15px/1.5 system-ui, sans-serif; }
  main { box-sizing: border-box; width: min(520px, 86%); padding: 24px; border-radius: 16px; background: rgb(14 16 19 / 74%); text-align: center; }
  h1 { margin: 0 0 12px; font-size: 24px; font-weight: 600; line-height: 1.3; }
  h1 span { display: inline-block; width: 1em; text-align: left; }
  i { font-style: normal; animation: dots 1.5s steps(3, jump-none) infinite; display: inline-block; }
  @keyframes dots { from { clip-path: inset(0 66% 0 0); } to { clip-path: inset(0); } }
  @media (prefers-reduced-motion: reduce) { i { animation: none; } }
  p { margin: 0; color: #b4bac2; text-wrap: balance; }
  #line { min-height: 1.5em; margin-bottom: 12px; color: #fff; font-weight: 600; overflow-wrap: anywhere; }
</style>
<main role="status">
  <h1>${escapeHtml(wait)}<span aria-hidden="true"><i>...</i></span></h1>
  <p id="line"></p>
  <p>${escapeHtml(note)}</p>
</main>
</html>`;

export const veilUrl = (texts: VeilTexts): string =>
  `data:text/html;charset=utf-8,${encodeURIComponent(veilHtml(texts))}`;

export const veilLineScript = (text: string): string =>
  `void (document.getElementById('line').textContent = ${JSON.stringify(text)})`;
