import { html, pageResponse, redirect } from '../html';
import type { Site } from '../sites';

/** Leads to the page after it, as a browser would go on by itself. */
function handOver(how: 'header' | 'meta' | 'script' | 'quoted', to: string): Response {
  if (how === 'header') return redirect(to);
  if (how === 'meta') return pageResponse(html`<!DOCTYPE html><meta http-equiv="refresh" content="0; url=${to}" />`);
  if (how === 'script')
    return pageResponse(
      html`<!DOCTYPE html>
        <script>
          window.location.href = '${to}';
        </script>`,
    );
  return pageResponse(
    html`<!DOCTYPE html>
      <p>LearnSpace wird gestartet …</p>
      <a href="${to}">Starten</a>`,
  );
}

/** The gateway of the virtual classroom: some pages with a ticket, then the address that its program opens. */
export const learnSpace: Site = (request, { learnSpace: gateway }) => {
  const url = new URL(request.url);
  const room = url.searchParams.get('room') ?? 'unterricht';
  const step = Number(url.searchParams.get('step') ?? 0);
  if (step < gateway.detours) {
    return redirect(`/enter?room=${room}&step=${step + 1}&ticket=ST-4711-geheim`);
  }
  if (gateway.endsAt === 'http') return redirect('http://learnspace.test/enter?ticket=ST-4711-geheim');
  if (gateway.endsAt === 'signIn') return redirect('https://zudirav.test/login.php?client_id=zuz50');
  if (gateway.endsAt === 'nowhere')
    return pageResponse(
      html`<!DOCTYPE html>
        <p>Dieser Raum ist geschlossen.</p>`,
    );
  const server = room === 'tutor' ? 's17' : 's16';
  const credential = gateway.credential ? '&token=ST-4711-geheim' : '';
  return handOver(gateway.handsOver, `ls3d://start?backend=${server}.learnspace.test&room=${room}${credential}`);
};
