import { screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api } from '../../bridge';
import { filledStatuses, listen } from '../kit/testing/heard';
import type { ChatStudyRequest } from '../workspace/handovers';
import {
  button,
  chatOf,
  failed,
  field,
  fileOf,
  ok,
  prepared,
  ready,
  renderChat,
  started,
  turnOf,
} from './testing/renderChat';

beforeEach(() => page.viewport(1280, 800));

const log = () => screen.findByRole('log');
const ask = async (text: string) => {
  await userEvent.type(await field(), text);
  await userEvent.keyboard('{Enter}');
};

test('an answer grows as it comes, and its conversation takes its place in the list', async () => {
  const { sent, stream, unsaved } = renderChat({ chats: [chatOf('1', 'Netze')] });
  await ask('Was ist VLSM?');
  expect(sent.mock.calls[0]?.[0]).toEqual({ chatId: null, text: 'Was ist VLSM?', model: 'sol' });
  expect(await field()).toHaveValue('');
  expect(unsaved()).toEqual([]);

  stream({ ...started, model: { id: 'luna', label: 'Luna' } }, { type: 'delta', text: 'Jede Abteilung ' });
  await within(await log()).findByText('Jede Abteilung');
  stream(
    { type: 'delta', text: 'bekommt **ihr** Netz.' },
    { type: 'title', title: 'VLSM' },
    { type: 'done', stopped: false },
  );
  expect(await screen.findByText(/Jede Abteilung bekommt/)).toHaveTextContent('Jede Abteilung bekommt ihr Netz.');
  expect(await screen.findByRole('heading', { level: 1 })).toHaveTextContent('VLSM');
  expect(screen.getByText(/ZUZ hat mit Luna geantwortet/)).toBeVisible();

  await ask('Und Supernetting?');
  expect(sent.mock.calls[1]?.[0]).toMatchObject({ chatId: '7', model: 'luna' });
});

test('whoever hears the screen is told an answer paragraph by paragraph, each once', async () => {
  const { stream } = renderChat();
  await ask('Was ist C#?');
  const heard = listen();
  stream(started);
  for (const text of [
    '**C#** ist eine ',
    'Sprache.\n',
    '\nMan schreibt ',
    'damit:\n\n- Spiele\n',
    '- Programme\n\nViel ',
    'Spaß!',
  ])
    stream({ type: 'delta', text });
  stream({ type: 'done', stopped: false });
  await waitFor(() => expect(heard.at(-1)).toMatch(/Spaß!$/));
  const words = heard.join('\n');
  expect(words).toMatch(/C# ist eine Sprache\.\nMan schreibt damit:\nSpiele\nProgramme\nViel Spaß!$/);
  // It is there to be listened to, not for ever.
  await waitFor(() => expect(filledStatuses()).toEqual([]));
});

test('without a history the last messages go along', async () => {
  const { sent, stream } = renderChat({ status: { history: false, contextSize: 2 } });
  await ask('Eins');
  stream(started, { type: 'delta', text: 'A' }, { type: 'done', stopped: false });
  await ask('Zwei');
  stream(started, { type: 'delta', text: 'B' }, { type: 'done', stopped: false });
  await ask('Drei');
  expect(sent.mock.calls[2]?.[0].context).toEqual([
    { role: 'user', content: 'Zwei' },
    { role: 'assistant', content: 'B' },
  ]);
  expect(screen.queryByRole('navigation', { name: 'Unterhaltungen' })).toBeNull();
});

test('what comes after "stop" changes nothing, and the next question goes out', async () => {
  const cancelled = vi.fn<Api['cancelZuzChatStream']>(() => Promise.resolve(ok(null)));
  const { sent, stream } = renderChat({ api: { cancelZuzChatStream: cancelled } });
  await ask('Eins');
  stream(started, { type: 'delta', text: 'Anfang' });
  await userEvent.click(await button('Antwort stoppen'));
  expect(cancelled).toHaveBeenCalledWith(sent.mock.calls[0]?.[1]);
  stream({ type: 'delta', text: ' und Ende' }, { type: 'error', error: { code: 'unknown' } });
  await screen.findByText('Gestoppt');
  expect(await log()).toHaveTextContent(/Anfang/);
  expect(await log()).not.toHaveTextContent(/und Ende/);
  await ask('Zwei');
  expect(sent).toHaveBeenCalledTimes(2);
});

/** The question "Eins", which had arrived or not, and how it ended; then what stands in the field and in the log. */
test.each([
  ['stopped', false, 'Eins', []],
  ['stopped', true, '', ['stopped']],
  ['failed', false, 'Eins', []],
  ['failed', true, '', ['failed']],
  ['the sign-in ended', false, 'Eins', []],
  ['the sign-in ended', true, '', ['failed']],
] as const)('%s, and the answer had begun: %s', async (ending, hasBegun, inField, inLog) => {
  const pickZuzChatFiles = () => Promise.resolve(prepared(fileOf('a', 'Blatt.pdf')));
  const { released, sent, show, stream } = renderChat({
    api: { pickZuzChatFiles, cancelZuzChatStream: () => Promise.resolve(ok(null)) },
  });
  await userEvent.click(await button('Datei hinzufügen'));
  await screen.findByText('Blatt.pdf');
  await ask('Eins');
  if (hasBegun) stream(started, { type: 'delta', text: 'Anfang' });
  if (ending === 'stopped') {
    // By keyboard: a press right after that on "send" would count as a double click.
    (await button('Antwort stoppen')).focus();
    await userEvent.keyboard('{Enter}');
  } else if (ending === 'failed') stream({ type: 'error', error: { code: 'offline' } });
  else show({ generation: 2 }, 1);

  await waitFor(async () => expect(await field()).toHaveValue(inField));
  expect(screen.queryAllByRole('article', { name: 'ZUZ ChatGPT' }).map(({ dataset }) => dataset['status'])).toEqual(
    inLog,
  );
  // A question that comes back brings its file, unless that went with the sign-in.
  expect(screen.queryByRole('button', { name: 'Datei entfernen: Blatt.pdf' }) !== null).toBe(
    !hasBegun && ending !== 'the sign-in ended',
  );
  expect(screen.queryByText(/abgelaufen/) !== null).toBe(ending === 'the sign-in ended' && hasBegun);
  expect(released.mock.calls).toEqual(hasBegun ? [['a']] : []);
  if (ending !== 'stopped' || hasBegun) return;
  expect(screen.queryByRole('alert')).toBeNull();
  // At that very moment, ChatGPT had taken it.
  stream(started);
  await userEvent.keyboard('{Enter}');
  await waitFor(() => expect(sent).toHaveBeenCalledTimes(2));
  expect(sent.mock.lastCall?.[0]).toMatchObject({ text: 'Eins', attachments: ['a'] });
});

test('a question that does not go out comes back, or stays in the log when the next one is being written', async () => {
  const answers: ((answer: ReturnType<typeof failed>) => void)[] = [];
  const sendZuzChatMessage = () => new Promise<ReturnType<typeof failed>>((resolve) => answers.push(resolve));
  renderChat({ api: { sendZuzChatMessage } });
  await ask('Erste Frage');
  answers.shift()?.(failed('offline'));
  await screen.findByText(/ZUZ ChatGPT ist gerade nicht erreichbar/);
  expect(await field()).toHaveValue('Erste Frage');
  expect(screen.queryByRole('log')).toBeNull();

  await waitFor(async () => expect(await field()).toHaveFocus());
  await userEvent.keyboard('{Enter}');
  await userEvent.type(await field(), 'Zweite');
  answers.shift()?.(failed('offline'));
  const again = await button('Frage erneut ins Eingabefeld');
  // It never arrived, so nothing may claim that it did.
  expect(screen.queryByText(/Die Frage ist bei ZUZ angekommen/)).toBeNull();
  expect(await field()).toHaveValue('Zweite');
  await userEvent.clear(await field());
  await userEvent.click(again);
  expect(await field()).toHaveValue('Erste Frage');
});

test('only the conversation chosen last is shown, and older questions come above it', async () => {
  let answerA = (): void => undefined;
  const getZuzChatMessages = vi.fn<Api['getZuzChatMessages']>((id, before) => {
    if (id === '1')
      return new Promise(
        (resolve) => (answerA = () => resolve(ok({ turns: [turnOf('10', 'Von A')], complete: true }))),
      );
    const turns = before ? [turnOf('20', 'Ganz alt')] : [turnOf('21', 'Alt'), turnOf('22', 'Neu')];
    return Promise.resolve(ok({ turns, complete: before !== undefined }));
  });
  renderChat({ chats: [chatOf('1', 'A'), chatOf('2', 'B')], api: { getZuzChatMessages } });
  await userEvent.click(await button(/^A/));
  await userEvent.click(await button(/^B/));
  await screen.findByText('Neu');
  answerA();
  await userEvent.click(await button('Ältere Nachrichten laden'));
  await screen.findByText('Ganz alt');
  expect(getZuzChatMessages).toHaveBeenLastCalledWith('2', '21');
  expect(
    within(await log())
      .getAllByRole('article', { name: 'Du' })
      .map((entry) => entry.firstChild?.textContent),
  ).toEqual(['Ganz alt', 'Alt', 'Neu']);
  const question = await field();
  await waitFor(() => expect(question).toHaveFocus());
});

test('what was pressed and has gone takes the keyboard from nobody who writes elsewhere by then', async () => {
  let deleted = (): void => undefined;
  const getZuzChatMessages: Api['getZuzChatMessages'] = (_id, before) =>
    Promise.resolve(
      ok({ turns: [turnOf(before ? '20' : '21', before ? 'Alt' : 'Neu')], complete: before !== undefined }),
    );
  const deleteZuzChat: Api['deleteZuzChat'] = () => new Promise((resolve) => (deleted = () => resolve(ok(null))));
  renderChat({ chats: [chatOf('1', 'Netze'), chatOf('2', 'Kabel')], api: { getZuzChatMessages, deleteZuzChat } });
  const search = await screen.findByRole('searchbox');
  await userEvent.click(await button(/^Netze/));
  const older = await button('Ältere Nachrichten laden');

  // On a busy computer there is time for a click between one frame and the next.
  const waiting: FrameRequestCallback[] = [];
  const frames = vi.spyOn(window, 'requestAnimationFrame').mockImplementation((work) => waiting.push(work));
  const nextFrame = () => waiting.splice(0).forEach((work) => work(performance.now()));
  await userEvent.click(older);
  await screen.findByText('Alt');
  await waitFor(() => expect(waiting).not.toHaveLength(0));
  nextFrame();
  search.focus();
  nextFrame();
  expect(search).toHaveFocus();
  frames.mockRestore();

  await userEvent.click(await button('„Kabel“ löschen'));
  await userEvent.click(await button('Löschen'));
  await userEvent.click(search);
  deleted();
  await waitFor(() => expect(screen.queryByText('Kabel')).toBeNull());
  await new Promise(requestAnimationFrame);
  expect(search).toHaveFocus();
});

test('deleting all conversations can be stopped, and the one on screen goes with its deletion', async () => {
  const chats = ['1', '2', '3'].map((id) => chatOf(id, `Chat ${id}`));
  const deletions: (() => void)[] = [];
  const deleteZuzChat = vi.fn<Api['deleteZuzChat']>(
    () => new Promise((resolve) => deletions.push(() => resolve(ok(null)))),
  );
  renderChat({ chats, turns: { '1': [turnOf('10', 'Frage')] }, api: { deleteZuzChat } });
  await userEvent.click(await button(/^Chat 1/));
  await screen.findByText('Frage');
  await userEvent.click(await button('Alle Unterhaltungen löschen'));
  await userEvent.click(await button('Alle 3 löschen'));
  await waitFor(() => expect(deletions).toHaveLength(1));
  deletions[0]?.();
  await screen.findByText('1 von 3 gelöscht');
  expect(await screen.findByRole('heading', { level: 1 })).toHaveTextContent('Neue Unterhaltung');
  await userEvent.click(await button('Anhalten'));
  deletions[1]?.();
  await screen.findByText('Angehalten: 2 von 3 gelöscht. Der Rest ist noch da.');
  expect(deleteZuzChat).toHaveBeenCalledTimes(2);
  expect(await button(/^Chat 3/)).toBeVisible();
});

test('a deletion that may have happened is looked up, and "no" leads back to where it was asked', async () => {
  const listZuzChats = vi.fn<Api['listZuzChats']>(() =>
    Promise.resolve(ok({ chats: [chatOf('1', 'Übung')], complete: true })),
  );
  const deleteZuzChat = vi.fn<Api['deleteZuzChat']>(() => Promise.resolve(failed('offline')));
  renderChat({ api: { listZuzChats, deleteZuzChat } });
  const remove = '„Übung“ löschen';
  (await button(remove)).focus();
  await userEvent.keyboard('{Enter}');
  await waitFor(() => expect(screen.getByRole('button', { name: 'Nein' })).toHaveFocus());
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.getByRole('button', { name: remove })).toHaveFocus());

  const confirm = async () => {
    await userEvent.click(await button(remove));
    await userEvent.click(await button('Löschen'));
    await screen.findByText(/„Übung“ wurde nicht gelöscht/);
    await waitFor(() => expect(screen.getByRole('button', { name: /^Übung/ })).toHaveFocus());
  };
  await confirm();
  expect(listZuzChats).toHaveBeenCalledTimes(1);
  deleteZuzChat.mockResolvedValue(failed('ecampus-unavailable'));
  await confirm();
  await waitFor(() => expect(listZuzChats).toHaveBeenCalledTimes(2));
});

test('in a narrow window the keyboard leads into the list and out of it again', async () => {
  await page.viewport(700, 700);
  renderChat({ chats: [chatOf('1', 'Netze')] });
  const toList = await button('Unterhaltungen');
  const open = async () => {
    await userEvent.click(toList);
    await waitFor(() => expect(screen.getByRole('searchbox')).toHaveFocus());
  };
  await open();
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(toList).toHaveFocus());
  await open();
  await userEvent.click(await button(/^Netze/));
  const question = await field();
  await waitFor(() => expect(question).toHaveFocus());
});

test('a file that is added again takes its own place with its new token', async () => {
  const picks = [prepared(fileOf('old', 'Blatt.pdf')), prepared(fileOf('new', 'Blatt.pdf'), fileOf('b', 'Plan.pdf'))];
  const pickZuzChatFiles = () => Promise.resolve(picks.shift() ?? ok(null));
  const { sent, stream, released, unsaved } = renderChat({ api: { pickZuzChatFiles } });
  const add = await button('Datei hinzufügen');
  await userEvent.click(add);
  await screen.findByText('Blatt.pdf');
  await userEvent.click(add);
  await screen.findByText('Plan.pdf');
  expect(screen.getAllByText('Blatt.pdf')).toHaveLength(1);
  expect(released.mock.calls).toEqual([['old']]);
  expect(unsaved()).toMatchObject([{ state: 'unsaved', changes: 2, canSave: false }]);

  await userEvent.click(await button('Zusammenfassen'));
  expect(await field()).toHaveValue(
    'Fasse die angehängte Datei zusammen. Nenne die wichtigsten Punkte in Stichpunkten.',
  );
  await waitFor(async () => expect(await field()).toHaveFocus());
  await userEvent.keyboard('{Enter}');
  expect(sent.mock.calls[0]?.[0].attachments).toEqual(['new', 'b']);
  // Refused before it was taken: question and files are back.
  stream({ type: 'error', error: { code: 'invalid-input', reason: 'zuz-chat-files-too-large' } });
  expect(within(await screen.findByRole('list', { name: 'Angehängte Dateien' })).getAllByRole('listitem')).toHaveLength(
    2,
  );
  expect(await field()).toHaveValue(
    'Fasse die angehängte Datei zusammen. Nenne die wichtigsten Punkte in Stichpunkten.',
  );
});

test('however many files are refused, the question field stays in sight', async () => {
  const refused = Array.from({ length: 20 }, () => ({ name: 'Blatt.exe', reason: 'zuz-chat-file-type' }) as const);
  const pickZuzChatFiles = () => Promise.resolve(ok({ files: [], refused }));
  renderChat({ api: { pickZuzChatFiles } });
  await userEvent.click(await button('Datei hinzufügen'));
  await screen.findByText('Diese 20 Dateien wurden nicht übernommen:');
  const sheet = document.querySelector<HTMLElement>('.app-main');
  // A small laptop's.
  sheet?.style.setProperty('height', '540px');
  expect((await field()).getBoundingClientRect().bottom).toBeLessThan(sheet?.getBoundingClientRect().bottom ?? 0);
});

test('a new sign-in ends the answer and takes the files, which is said', async () => {
  const pickZuzChatFiles = () => Promise.resolve(prepared(fileOf('a', 'Blatt.pdf')));
  const { stream, show } = renderChat({ api: { pickZuzChatFiles } });
  await ask('Eins');
  stream(started, { type: 'delta', text: 'Anfang' });
  await screen.findByText('Anfang');
  show({ generation: 2 });
  await screen.findByText('Deine zUdirav-Sitzung ist abgelaufen.', { exact: false });
  expect(await log()).toHaveTextContent(/Anfang/);

  await userEvent.click(await button('Datei hinzufügen'));
  await screen.findByText('Blatt.pdf');
  show({ generation: 3 });
  await screen.findByText(/Deine ausgewählten Dateien wurden entfernt/);
  expect(screen.queryByText('Blatt.pdf')).toBeNull();
});

test('a question waits for the file that another area still fetches', async () => {
  const { sent, show } = renderChat();
  await field();
  show({ attachComing: true });
  await ask('Was steht darin?');
  expect(sent).not.toHaveBeenCalled();
  expect(await field()).toHaveValue('Was steht darin?');
  show({ attach: { id: 1, file: fileOf('a', 'Blatt.pdf') } });
  await userEvent.keyboard('{Enter}');
  expect(sent.mock.lastCall?.[0]).toMatchObject({ text: 'Was steht darin?', attachments: ['a'] });
});

test('a course file waits until the chat is there, and is let go where it takes none', async () => {
  const attach = { id: 1, file: fileOf('a', 'Blatt.pdf') };
  let answer = (): void => undefined;
  const getZuzChat: Api['getZuzChat'] = () => new Promise((resolve) => (answer = () => resolve(ok(ready))));
  const { show, unmount } = renderChat({ api: { getZuzChat } });
  show({ attach });
  answer();
  await screen.findByText('Blatt.pdf');
  unmount();

  const { attachments } = ready;
  const off = renderChat({ status: { attachments: { ...attachments, enabled: false, maxFiles: 0 } } });
  off.show({ attach });
  await screen.findByText(/nimmt gerade keine Dateien an/);
  expect(off.released).toHaveBeenCalledWith('a');
});

const study = (id: number, more: Partial<ChatStudyRequest> = {}): ChatStudyRequest => ({
  id,
  generation: 1,
  mode: 'replace',
  handoff: { source: 'today', context: { module: 'Netze', day: { number: 3, total: 12 }, topics: [] } },
  ...more,
});

test('a study draft waits for the answer, and gives way to a question written meanwhile', async () => {
  const { stream, show, draftState, onShow } = renderChat();
  await ask('Eins');
  stream(started);
  show({ study: study(1) });
  stream({ type: 'done', stopped: false });
  await screen.findByDisplayValue(/^Ich lerne aktuell im Modul „Netze“, Tag 3 von 12\. Frag mich/);
  expect(draftState()).toBeNull();
  expect(screen.queryByRole('log')).toBeNull();
  await userEvent.click(await button('Mich abfragen'));
  await screen.findByDisplayValue(/Frage mich dann Schritt für Schritt dazu ab/);
  await waitFor(async () => expect(await field()).toHaveFocus());

  await userEvent.keyboard('{Enter}');
  stream(started);
  await userEvent.type(await field(), 'Eigenes');
  expect(draftState()).toBe('edited');
  // The frame has asked whether it may take the place of that.
  show({ study: study(2) });
  stream({ type: 'done', stopped: false });
  await screen.findByDisplayValue(/^Ich lerne aktuell im Modul „Netze“/);

  await userEvent.type(await field(), '{Enter}');
  stream(started);
  show({ study: study(3) });
  await userEvent.type(await field(), 'Später');
  stream({ type: 'done', stopped: false });
  await button('Senden');
  expect(await field()).toHaveValue('Später');
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  expect(onShow).toHaveBeenCalledWith('today');
});

test.each([
  [false, false],
  [false, true],
  [true, false],
])('a study draft goes on with what may stand nowhere else: history was kept %s, is kept %s', async (...histories) => {
  const answers = histories.map((history) => ok({ ...ready, history }));
  const getZuzChat = vi.fn<Api['getZuzChat']>(() => Promise.resolve(answers.shift() ?? failed('offline')));
  const { sent, stream, show } = renderChat({ api: { getZuzChat } });
  await ask('Eins');
  stream(started, { type: 'delta', text: 'Antwort' }, { type: 'done', stopped: false });
  // With a new sign-in the chat is looked at again.
  show({ generation: 2 });
  await waitFor(() => expect(getZuzChat).toHaveBeenCalledTimes(2));
  await ask('Zwei');
  show({ generation: 2, study: study(1, { generation: 2 }) });
  stream(started, { type: 'delta', text: 'Noch eine' }, { type: 'done', stopped: false });
  await screen.findByDisplayValue(/^Ich lerne aktuell im Modul „Netze“/);
  expect(await log()).toHaveTextContent(/Eins.*Antwort.*Zwei.*Noch eine/);
  await userEvent.click(await button('Senden'));
  expect(sent).toHaveBeenCalledTimes(3);
});

test('a study draft stays with a conversation that no list leads back to any more', async () => {
  const getZuzChat = vi.fn<Api['getZuzChat']>(() => Promise.resolve(ok({ ...ready, history: false })));
  getZuzChat.mockResolvedValueOnce(ok(ready));
  const { stream, show } = renderChat({ api: { getZuzChat } });
  await ask('Eins');
  stream(started, { type: 'delta', text: 'Antwort' }, { type: 'done', stopped: false });
  show({ generation: 2 });
  await screen.findByText('ZUZ speichert diese Unterhaltung nicht.');
  show({ generation: 2, study: study(1, { generation: 2 }) });
  await screen.findByDisplayValue(/^Ich lerne aktuell im Modul „Netze“/);
  expect(await log()).toHaveTextContent(/Eins.*Antwort/);
});

test('while the chat cannot be used, it says why and what to do, and keeps the question', async () => {
  const answers = [
    failed('session-expired'),
    ok({ status: 'consent-required' } as const),
    failed('offline'),
    ok(ready),
  ];
  const getZuzChat = vi.fn<Api['getZuzChat']>(() => Promise.resolve(answers.shift() ?? ok(ready)));
  const { show } = renderChat({ api: { getZuzChat } });
  await screen.findByText('Deine zUdirav-Sitzung ist abgelaufen.', { exact: false });
  expect(screen.queryByRole('button', { name: 'Erneut versuchen' })).toBeNull();
  show({ generation: 2 }, 1);
  await screen.findByRole('heading', { level: 1, name: 'ZUZ ChatGPT wartet auf deine Entscheidung' });
  await userEvent.click(await button('Erneut prüfen'));
  const again = await button('Erneut versuchen');
  await waitFor(() => expect(screen.getByRole('heading', { level: 1 })).toHaveFocus());
  await userEvent.click(again);
  const question = await field();
  await waitFor(() => expect(question).toHaveFocus());
  expect(getZuzChat.mock.calls).toEqual([[false], [false], [true], [true]]);
});

test('a question of the longest length goes out, and one letter more does not', async () => {
  const { sent } = renderChat({ status: { messageMaxLength: 10 } });
  await ask('12345678901');
  expect(screen.getByText('11 / 10 Zeichen')).toBeVisible();
  expect(sent).not.toHaveBeenCalled();
  await userEvent.keyboard('{Backspace}{Enter}');
  expect(sent).toHaveBeenCalled();
});

test('a question that is asked while its conversation still loads stays, below what was said before', async () => {
  let loaded: (answer: Awaited<ReturnType<Api['getZuzChatMessages']>>) => void = () => undefined;
  const getZuzChatMessages = () => new Promise<Parameters<typeof loaded>[0]>((answer) => (loaded = answer));
  const { stream } = renderChat({ chats: [chatOf('7', 'Netze')], api: { getZuzChatMessages } });
  await userEvent.click(await button(/^Netze/));
  await ask('Und VLSM?');
  stream(started, { type: 'delta', text: 'Jede Abteilung' });
  loaded(ok({ turns: [turnOf('1', 'Was ist ein Netz?')], complete: true }));
  await within(await log()).findByText('Jede Abteilung');
  expect((await log()).textContent).toMatch(/Was ist ein Netz\?.*Und VLSM\?.*Jede Abteilung/);
});

test('a question that did not go out for want of a sign-in waits, and nothing says so after the new one', async () => {
  const { show } = renderChat({ api: { sendZuzChatMessage: () => Promise.resolve(failed('session-expired')) } });
  await ask('Was ist VLSM?');
  const notice = await screen.findByText(/^Deine zUdirav-Sitzung ist abgelaufen/);
  show({ generation: 2 }, 1);
  await waitFor(() => expect(notice).not.toBeInTheDocument());
  expect(await field()).toHaveValue('Was ist VLSM?');
});

test('a conversation that could not be read can still be read after a question in it did not go out', async () => {
  const getZuzChatMessages = vi.fn<Api['getZuzChatMessages']>(() => Promise.resolve(failed('offline')));
  const answers: ((answer: ReturnType<typeof failed>) => void)[] = [];
  const sendZuzChatMessage = () => new Promise<ReturnType<typeof failed>>((resolve) => answers.push(resolve));
  renderChat({ chats: [chatOf('7', 'Netze')], api: { getZuzChatMessages, sendZuzChatMessage } });
  await userEvent.click(await button(/^Netze/));
  await button('Erneut versuchen');
  await ask('Eins');
  answers.shift()?.(failed('offline'));
  expect(await button('Erneut versuchen')).toBeVisible();

  // Now the next question is being written, and the first one stays in the log.
  await userEvent.type(await field(), '{Enter}Zwei');
  answers.shift()?.(failed('offline'));
  await button('Frage erneut ins Eingabefeld');
  getZuzChatMessages.mockResolvedValue(ok({ turns: [turnOf('1', 'Was ist ein Netz?')], complete: true }));
  await userEvent.click(await button('Ältere Nachrichten laden'));
  await within(await log()).findByText('Was ist ein Netz?');
  expect((await log()).textContent).toMatch(/Was ist ein Netz\?.*Eins/);
});

test('an answer that the end of the sign-in cut off stays when the log is read on after the next one', async () => {
  const getZuzChatMessages = vi.fn<Api['getZuzChatMessages']>((_, before) =>
    Promise.resolve(ok({ turns: [before ? turnOf('1', 'Alt') : turnOf('2', 'Neu')], complete: before !== undefined })),
  );
  const { show, stream } = renderChat({ chats: [chatOf('7', 'Netze')], api: { getZuzChatMessages } });
  await userEvent.click(await button(/^Netze/));
  await screen.findByText('Neu');
  await ask('Eins');
  stream(started, { type: 'delta', text: 'Anfang' });
  getZuzChatMessages.mockResolvedValueOnce(failed('session-expired'));
  await userEvent.click(await button('Ältere Nachrichten laden'));
  await screen.findByText(/^Deine zUdirav-Sitzung ist abgelaufen/);
  show({ generation: 2 });
  show({ generation: 3 }, 1);
  await screen.findByText('Alt');
  expect((await log()).textContent).toMatch(/Alt.*Neu.*Eins.*Anfang/);
});

test('a conversation that is deleted while more of them load stays away', async () => {
  let loaded = (): void => undefined;
  const chats = [chatOf('1', 'Netze'), chatOf('2', 'Router')];
  const listZuzChats = vi.fn<Api['listZuzChats']>(
    () => new Promise((resolve) => (loaded = () => resolve(ok({ chats, complete: true })))),
  );
  listZuzChats.mockResolvedValueOnce(ok({ chats, complete: false }));
  renderChat({ api: { listZuzChats, deleteZuzChat: () => Promise.resolve(ok(null)) } });
  const more = await button('Weitere laden');
  await userEvent.click(more);
  await userEvent.click(await button('„Netze“ löschen'));
  await userEvent.click(await button('Löschen'));
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Netze/ })).toBeNull());
  loaded();
  await waitFor(() => expect(more).not.toBeInTheDocument());
  expect(screen.queryByRole('button', { name: /^Netze/ })).toBeNull();
});

test('a course file opens the chat that could not be used before', async () => {
  const getZuzChat = vi.fn<Api['getZuzChat']>(() => Promise.resolve(ok(ready)));
  getZuzChat.mockResolvedValueOnce(failed('offline'));
  const { released, show } = renderChat({ api: { getZuzChat } });
  await button('Erneut versuchen');
  show({ attach: { id: 1, file: fileOf('a', 'Blatt.pdf') } });
  await screen.findByText('Blatt.pdf');
  expect(released).not.toHaveBeenCalled();
});

test('after a new sign-in, a question goes to a model that is still offered', async () => {
  const getZuzChat = vi.fn<Api['getZuzChat']>(() => Promise.resolve(ok(ready)));
  const { sent, show } = renderChat({ api: { getZuzChat } });
  await field();
  getZuzChat.mockResolvedValue(failed('session-expired'));
  show({ generation: 2 });
  await userEvent.type(await field(), 'Eins');
  getZuzChat.mockResolvedValue(ok({ ...ready, models: [{ id: 'terra', label: 'Terra' }], model: 'terra' }));
  show({ generation: 3 }, 1);
  await waitFor(() => expect(screen.queryByRole('combobox', { name: 'Modell' })).toBeNull());
  await userEvent.type(await field(), '{Enter}');
  expect(sent.mock.lastCall?.[0]).toMatchObject({ text: 'Eins', model: 'terra' });
});

test('whoever asks something no longer sees the question whether to delete, which had to wait for the answer', async () => {
  renderChat({ chats: [chatOf('1', 'Netze')] });
  await userEvent.click(await button('„Netze“ löschen'));
  await button('Löschen');
  await ask('Eins');
  expect(await button('„Netze“ löschen')).toBeDisabled();
  expect(screen.queryByRole('button', { name: 'Löschen' })).toBeNull();
});

test('a question waits for the file that was just chosen for it', async () => {
  let read = (): void => undefined;
  const pickZuzChatFiles: Api['pickZuzChatFiles'] = () =>
    new Promise((resolve) => (read = () => resolve(prepared(fileOf('a', 'Blatt.pdf')))));
  const { sent } = renderChat({ api: { pickZuzChatFiles } });
  await userEvent.click(await button('Datei hinzufügen'));
  await ask('Was steht darin?');
  expect(sent).not.toHaveBeenCalled();
  read();
  await screen.findByText('Blatt.pdf');
  await userEvent.type(await field(), '{Enter}');
  expect(sent.mock.lastCall?.[0]).toMatchObject({ text: 'Was steht darin?', attachments: ['a'] });
});
