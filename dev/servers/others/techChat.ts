import { randomBytes } from 'node:crypto';
import { cookieOf } from '../ecampus/signIn';
import { html, pageResponse } from '../html';
import type { Site } from '../sites';

const answers: readonly (readonly [RegExp, string])[] = [
  [/vpn/i, 'Starte den VPN-Client neu und melde dich mit deinem ZUZ-Konto an.'],
  [/passwort|anmeld/i, 'Dein Passwort setzt du im ZUZ-Konto unter „Sicherheit“ zurück.'],
  [/drucker/i, 'Der Drucker heißt ZUZ-PRINT. Du findest ihn in der Druckerliste.'],
];

/** The conversation is kept by the browser alone: its number in a cookie, its words in the page's storage. */
const chatPage = (conversation: string): Response =>
  pageResponse(
    html`<!DOCTYPE html>
      <html lang="de">
        <head>
          <meta charset="utf-8" />
          <title>Technik-Chatbot</title>
          <style>
            body {
              max-width: 720px;
              margin: 0 auto;
              padding: 24px;
              background: #fff;
              color: #222;
              font: 16px/1.5 system-ui;
            }
            li {
              margin: 8px 0;
              padding: 8px 16px;
              border-radius: 12px;
              background: #eef2f6;
              list-style: none;
            }
            input {
              width: 70%;
              padding: 8px;
              font: inherit;
            }
          </style>
        </head>
        <body>
          <h1>Technik-Chatbot</h1>
          <p>Gespräch <span id="conversation">${conversation}</span></p>
          <ul id="words"></ul>
          <form id="ask">
            <input name="question" aria-label="Deine Frage" placeholder="Was funktioniert nicht?" />
            <button>Fragen</button>
          </form>
          <p><a id="save" href="/verlauf.txt">Verlauf speichern</a></p>
          <p><a id="elsewhere" href="https://tovilo.test/technik" target="_blank">Anleitungen</a></p>
          <script>
            const words = JSON.parse(localStorage.getItem('words') ?? '["Hallo! Wobei kann ich helfen?"]');
            const show = () =>
              document.getElementById('words').replaceChildren(
                ...words.map((said) => {
                  const line = document.createElement('li');
                  line.textContent = said;
                  return line;
                }),
              );
            const ask = document.getElementById('ask');
            ask.onsubmit = async (event) => {
              event.preventDefault();
              const question = ask.question.value.trim();
              if (!question) return;
              ask.reset();
              words.push(question);
              show();
              const answer = await fetch('/antwort?frage=' + encodeURIComponent(question));
              words.push(await answer.text());
              localStorage.setItem('words', JSON.stringify(words));
              show();
            };
            show();
          </script>
        </body>
      </html>`,
  );

/** The chatbot for questions about technology, on its maker's server. It knows nobody. */
export const techChat: Site = (request) => {
  const { pathname, searchParams } = new URL(request.url);
  if (pathname === '/antwort') {
    const question = searchParams.get('frage') ?? '';
    const known = answers.find(([subject]) => subject.test(question));
    return new Response(known?.[1] ?? 'Das weiß ich leider nicht. Schreib der Technik-Hilfe eine Mail.');
  }
  if (pathname === '/verlauf.txt')
    return new Response('Verlauf', { headers: { 'Content-Disposition': 'attachment; filename="Verlauf.txt"' } });
  if (pathname !== '/chatbot-iframe/technik-hilfe') return new Response('Unknown bot', { status: 404 });
  const known = cookieOf(request, 'conversation');
  const conversation = known ?? randomBytes(4).toString('hex');
  const response = chatPage(conversation);
  response.headers.append(
    'Set-Cookie',
    `conversation=${conversation}; Path=/; Max-Age=31536000; Secure; SameSite=None`,
  );
  return response;
};
