import { setTimeout as wait } from 'node:timers/promises';
import { html, pageResponse, redirect, type Html } from '../html';
import { chatModels, WrittenAnswer, type Conversation, type ReceivedQuestion } from '../life/chats';
import { usualAnswer } from '../life/conversations';
import { signedOut } from './signIn';
import type { Pages, Visit } from './visit';

const pagePath = '/_chatgpt/index.php';

const json = (value: unknown): Response =>
  new Response(JSON.stringify(value), { headers: { 'Content-Type': 'application/json; charset=utf-8' } });

const clock = new Intl.DateTimeFormat('sv-SE', { timeZone: 'Europe/Berlin', dateStyle: 'short', timeStyle: 'medium' });
const times = (at: Date) => ({ ctime: clock.format(at), ctimestampjs: at.getTime() });

/** What the chat's page takes, by extension; the app cannot check all of it. */
const fileTypes = {
  pdf: 'application/pdf',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  odt: 'application/vnd.oasis.opendocument.text',
  txt: 'text/plain',
  md: 'text/markdown',
  csv: 'text/csv',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  webp: 'image/webp',
  mp3: 'audio/mpeg',
};

/** The terms of use lie over the page until they are decided on. */
const termsDialog = (undecided: boolean): Html =>
  html`<input type="checkbox" id="dialog-tos-1" class="dialog-toggle" ${undecided && 'checked'} />
    <div class="dialog">
      <form method="post" action="?load=tos">
        <h2>Nutzungsbedingungen</h2>
        <p>ZUZ ChatGPT gibt deine Fragen an einen Anbieter von Sprachmodellen weiter.</p>
        <label><input type="checkbox" name="history" value="1" /> Unterhaltungen speichern</label>
        <button type="submit">Zustimmen</button>
      </form>
    </div>`;

function chatPage({ world }: Visit): Response {
  const { termsDecided, keepsHistory, files, largestRequest } = world.chats.rules;
  const settings = {
    model: 1,
    tos_accepted: termsDecided ? '2026-09-01 08:00:00' : null,
    expiration: keepsHistory ? 180 : null,
    about: 'Ich bin in der Ausbildung.\r\nAntworte auf Deutsch.',
    prompt: '',
    prompts: [{ id: 'default', title: 'Standard', content: 'Erkläre verständlich.' }],
    template: 'default',
    temperature: 0.7,
    cost_limit: 50,
    features: ['internet-access'],
    options: ['analyze-inline-attachments'],
    permissions: { 'internet-access': true, 'file-uploads': files !== 'off', 'audio-output': false },
  };
  return pageResponse(
    html`<!DOCTYPE html>
      <html lang="de">
        <head>
          <meta charset="utf-8" />
          <title>ZUZ ChatGPT</title>
        </head>
        <body data-settings="${JSON.stringify(settings)}">
          ${termsDialog(!termsDecided)}
          <aside id="settings">
            <fieldset>
              ${chatModels.map(
                ({ name, title, kind }, at) =>
                  html`<input
                      type="radio"
                      name="model"
                      id="settings-model-${at}"
                      value="${name}"
                      data-model-type="${kind}"
                    /><label for="settings-model-${at}"> ${title} </label>`,
              )}
            </fieldset>
            <input type="range" id="settings-temperature" min="0" max="1" step="0.1" />
            <input type="range" id="settings-cost-limit" min="10" max="100" step="10" />
            <select id="settings-history">
              <option value="180">180 Tage</option>
            </select>
            <label><input type="checkbox" name="features" value="internet-access" /> Internetzugriff</label>
            <input type="checkbox" name="options" value="analyze-inline-attachments" />
            <input type="checkbox" name="options" value="read-aloud" />
          </aside>
          <main id="messages" data-context-size="6"></main>
          <form id="question-form">
            <textarea id="question" name="question" maxlength="20000"></textarea>
            <button type="button" id="upload-button" ${files === 'off' && 'hidden'}>Datei</button>
            <input
              type="file"
              id="file-input"
              data-mime-types="${JSON.stringify(fileTypes)}"
              ${files === 'many' && 'multiple'}
            />
            <button type="submit" id="submit-button" data-post-max-size="${largestRequest}">Senden</button>
          </form>
        </body>
      </html>`,
  );
}

const listed = ({ id, title, createdAt, modifiedAt }: Conversation): unknown => ({
  id,
  title,
  ctime: clock.format(createdAt),
  mtime: clock.format(modifiedAt),
  pinned: false,
});

/** The newest ten questions, or the newest ten before one. */
function messagesOf({ turns }: Conversation, before: string): readonly unknown[] {
  const earlier = before === '' ? turns : turns.filter(({ id }) => id < Number(before));
  return earlier
    .slice(-10)
    .reverse()
    .map(({ id, question, files, at, answer }) => ({
      id,
      content: question,
      ...times(at),
      attachments: files.map(({ name, type }) => ({ disposition: 'attachment', filename: name, mimetype: type })),
      answers: [
        {
          id: answer.id,
          content: answer.content,
          ...times(answer.at),
          model: { name: answer.model.name, title: answer.model.title },
        },
      ],
    }));
}

async function questionOf({ world, person, request, url }: Visit): Promise<ReceivedQuestion> {
  const body = (await request.json()) as ReceivedQuestion['body'];
  const attachments = body['attachments'] as readonly Readonly<Record<'filename' | 'mimetype' | 'data_url', string>>[];
  return {
    person,
    conversation: world.chats.find(person, url.searchParams.get('chat')),
    text: String(body['question']),
    model: String(body['model']),
    context: body['context'],
    files: attachments.map(({ filename, mimetype, data_url }) => ({
      name: filename,
      type: mimetype,
      data: Buffer.from(data_url.slice(data_url.indexOf(',') + 1), 'base64'),
    })),
    body,
  };
}

/** Writes an answer as the assistant does: word by word, and a title for a new conversation. */
async function writeUsual(answer: WrittenAnswer, { text, conversation }: ReceivedQuestion): Promise<void> {
  answer.start();
  for (const piece of usualAnswer(text).match(/(?:\S+\s*){1,4}/g) ?? []) {
    answer.write(piece);
    await wait(5);
  }
  if (!conversation) answer.title(text.replace(/\s+/g, ' ').trim().slice(0, 40));
  answer.end();
}

async function answerTo(visit: Visit): Promise<Response> {
  const { chats } = visit.world;
  const question = await questionOf(visit);
  const byHand = chats.answerFor(question);
  const answer = byHand ?? new WrittenAnswer(chats);
  const text = new TextEncoder();
  let open = true;
  const body = new ReadableStream<Uint8Array>({
    start: (stream) => {
      const last = (work: () => void) => (): void => {
        if (open) work();
        open = false;
        answer.leave();
      };
      // The head of an answer goes out before its first word.
      stream.enqueue(text.encode(': Antwort\n\n'));
      answer.begin(question, {
        send: (event) => {
          const data = typeof event === 'string' ? event : JSON.stringify(event);
          if (open) stream.enqueue(text.encode(`data: ${data}\n\n`));
        },
        breakOff: last(() => stream.error(new Error('The answer breaks off.'))),
        end: last(() => stream.close()),
      });
      if (!byHand) void writeUsual(answer, question);
    },
    cancel: () => {
      open = false;
      answer.leave();
    },
  });
  return new Response(body, { headers: { 'Content-Type': 'text/event-stream; charset=utf-8' } });
}

/** Somebody who is not signed in: the page leads to the sign-in, its scripts are told where that is. */
export function chatSignedOut({ url }: Request): Response | undefined {
  const { pathname, searchParams } = new URL(url);
  if (pathname !== pagePath || !searchParams.has('load')) return undefined;
  return new Response('{}', { status: 401, headers: { 'X-Login-Url': '/login.php?client_id=zuz50' } });
}

/** The platform's chat assistant. */
export const chatPages: Pages = (visit) => {
  const { url, world, person, request } = visit;
  if (url.pathname === '/goto.php' && url.searchParams.get('target') === 'copa_6828329') return redirect(pagePath);
  if (url.pathname !== pagePath) return undefined;
  const { chats } = world;
  if (!chats.rules.takesSession) return signedOut({ ...world, platform: { signedOut: 'form', view: 'list' } }, request);
  const asked = `${request.method} ${url.searchParams.get('load') ?? ''}`;
  const id = url.searchParams.get('chat');
  switch (asked) {
    case 'GET ':
      return chatPage(visit);
    case 'POST tos':
      chats.rules.termsDecided = true;
      return redirect(pagePath);
    case 'GET chats':
      return json({
        chats: chats
          .of(person)
          .slice(0, Number(url.searchParams.get('count')))
          .map(listed),
      });
    case 'GET messages': {
      const conversation = chats.find(person, id);
      if (!conversation) return json({ error: 'Diese Unterhaltung gibt es <b>nicht mehr</b>.' });
      return json({ messages: messagesOf(conversation, url.searchParams.get('before') ?? '') });
    }
    case 'GET delete':
      return json(
        chats.delete(person, id) ? { success: true } : { error: 'Diese Unterhaltung gibt es <b>nicht mehr</b>.' },
      );
    case 'POST answer':
      return answerTo(visit);
    default:
      return new Response('Unbekannte Anfrage', { status: 400 });
  }
};
