import { act, screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { OutlookMessage } from '../../../../bridge/outlook';
import { renderInWindow } from '../../../kit/testing/renderInWindow';
import { UnsavedWorkRegistry } from '../../../unsaved/UnsavedWorkRegistry';
import { UnsavedWorkContext } from '../../../unsaved/useUnsavedWork';
import { OutlookStoreContext } from '../../../workspace/outlookStore';
import { SignInNoticeContext } from '../../../workspace/signInNotice';
import { failure, fakeOutlook, messageOf, ownAddress } from '../testing/fakeOutlook';
import { insertText } from './editing';
import { OutlookComposer } from './OutlookComposer';

beforeEach(() => page.viewport(1280, 800));

const answered = messageOf('r', { draft: true, to: ['b@schule.test'], html: '<p><br></p><p>Zitat</p>' });

function open(initial?: OutlookMessage, isAnswer = false) {
  const outlook = fakeOutlook();
  const registry = new UnsavedWorkRegistry();
  const [onClose, onKeep, onChanged] = [vi.fn(), vi.fn(), vi.fn()];
  const notice = { pending: false, problem: null, backgroundChecks: true, signIn: vi.fn() };
  const view = (isOpen = true, expired = false) => (
    <OutlookStoreContext value={outlook.store}>
      <UnsavedWorkContext value={registry}>
        <SignInNoticeContext value={expired ? notice : null}>
          <OutlookComposer
            initial={initial}
            isAnswer={isAnswer}
            address={ownAddress}
            open={isOpen}
            onKeep={onKeep}
            onChanged={onChanged}
            onClose={onClose}
          />
        </SignInNoticeContext>
      </UnsavedWorkContext>
    </OutlookStoreContext>
  );
  const begin = () => {
    const inWindow = renderInWindow(view(), { api: outlook.api });
    return {
      ...inWindow,
      showComposer: (isOpen: boolean) => inWindow.show(view(isOpen)),
      showSignIn: (expired: boolean) => inWindow.show(view(true, expired)),
    };
  };
  return { ...outlook, registry, onClose, onKeep, onChanged, begin };
}
const type = (keys: string) => userEvent.keyboard(keys);
const button = (name: string) => screen.getByRole('button', { name });
const press = (name: string) => userEvent.click(button(name));
const field = (name: string) => screen.getByRole('textbox', { name });
const choose = (...files: File[]) => {
  const picker = document.querySelector<HTMLInputElement>('input[type=file]');
  const chosen = new DataTransfer();
  for (const file of files) chosen.items.add(file);
  if (!picker) throw new Error('There is no way to choose a file.');
  picker.files = chosen.files;
  picker.dispatchEvent(new Event('change', { bubbles: true }));
};

const discard = async () => {
  await press('Entwurf verwerfen');
  const asked = screen.getByRole('dialog', { name: 'Entwurf verwerfen' });
  await userEvent.click(within(asked).getByRole('button', { name: 'Entwurf verwerfen' }));
};

test('the keyboard alone writes, forms and sends a message, which is saved meanwhile', async () => {
  const { api, begin, onClose } = open();
  api.outlookSignature.mockResolvedValueOnce({ ok: true, data: 'Amira\nFISI 25-A' });
  begin();
  await waitFor(() => expect(field('An')).toHaveFocus());
  expect(await screen.findByText(/FISI 25-A/)).toBeVisible();
  // The address is not finished yet: the draft goes without it, and is not called saved.
  await type('mia@schule.test; leo@');
  await waitFor(() =>
    expect(api.outlookSave.mock.lastCall?.[0]).toMatchObject({ revision: 22, to: ['mia@schule.test'] }),
  );
  expect(await screen.findByText('Ungespeicherte Änderungen')).toBeVisible();
  await type('{Control>}{Enter}{/Control}');
  expect(screen.getByRole('alert')).toHaveTextContent('Bitte Empfänger und Betreff angeben.');
  await type('{Tab}{Tab}Plan{Control>}{Enter}{/Control}');
  expect(await screen.findByRole('alert')).toHaveTextContent('„leo@“ ist keine vollständige E-Mail-Adresse.');
  await waitFor(() => expect(field('An')).toHaveFocus());
  await type('{End}schule.test');

  field('Betreff').focus();
  await type('{Tab}{Control>}{Home}{/Control}Montag{Shift>}{Home}{/Shift}');
  button('Aufzählung').focus();
  await type('{Enter}');
  expect(button('Aufzählung')).toHaveAttribute('aria-pressed', 'true');
  button('Link einfügen').focus();
  await type('{Enter}');
  const asked = await screen.findByRole('dialog', { name: 'HTTPS-Link eingeben' });
  await waitFor(() => expect(within(asked).getByRole('textbox')).toHaveFocus());
  await type('http://plan.test{Enter}');
  expect(within(asked).getByRole('alert')).toHaveTextContent('Nur gültige HTTPS-Links');
  await userEvent.fill(within(asked).getByRole('textbox'), 'https://plan.test');
  await type('{Enter}');
  await waitFor(() => expect(field('Nachricht').querySelector('a')).not.toBeNull());
  await type('{Control>}{Enter}{/Control}');
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(api.outlookSave.mock.lastCall?.[0]).toMatchObject({
    to: ['mia@schule.test', 'leo@schule.test'],
    html: '<div><ul><li><a href="https://plan.test/">Montag</a></li></ul></div><p>Amira<br>FISI 25-A</p>',
  });
  expect(api.outlookSend).toHaveBeenCalledExactlyOnceWith('draft', []);
});

test('whoever connects Outlook from a new message has their signature in it', async () => {
  const { api, begin, store } = open();
  store.followOutlookSession(true);
  api.outlookSignature.mockReturnValueOnce(failure('Outlook zuerst verbinden.'));
  begin();
  api.outlookSignature.mockResolvedValueOnce({ ok: true, data: 'Amira' });
  await press('Outlook erneut verbinden');
  expect(await screen.findByText('Amira')).toBeVisible();
});

test('whoever connects Outlook again writes on where they were, and gives up nothing with a blank', async () => {
  const { api, begin, connected, store } = open(answered);
  begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  expect(field('Nachricht')).toHaveAccessibleDescription('An: b@schule.test');
  await type('Hallo');
  // The draft may save itself at any moment, and whoever hears that asks again.
  api.outlookStatus.mockResolvedValue({ ok: true, data: { ...connected, state: 'reconnect' } });
  act(() => store.followOutlookSession(true));
  api.outlookConnect.mockReturnValue(new Promise(() => undefined));
  await userEvent.dblClick(await screen.findByRole('button', { name: 'Outlook erneut verbinden' }));
  await screen.findByRole('button', { name: 'Abbrechen' });
  await type(' Welt');
  expect(field('Nachricht').firstElementChild).toHaveTextContent(/^Hallo Welt$/);
  expect(api.outlookDisconnect).not.toHaveBeenCalled();
});

test('a colour and what is pasted stay within what a mail holds here', async () => {
  const { api, begin } = open(answered);
  begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  const pasted = new DataTransfer();
  pasted.setData('text/html', '<table><tr><td onclick=x>Raum</td><td>12</td></tr></table><img src=x>');
  field('Nachricht').dispatchEvent(
    new ClipboardEvent('paste', { clipboardData: pasted, bubbles: true, cancelable: true }),
  );
  await press('Mehr');
  const colour = screen.getByLabelText<HTMLInputElement>('Textfarbe');
  document.getSelection()?.selectAllChildren(field('Nachricht'));
  await waitFor(() => expect(document.getSelection()?.toString()).toContain('Zitat'));
  colour.value = '#c0242f';
  colour.dispatchEvent(new Event('change'));
  const saved = () => api.outlookSave.mock.lastCall?.[0].html ?? '';
  // On a busy machine an earlier state may be saved before.
  await waitFor(() => expect(saved()).toContain('<span style="color:#c0242f">Zitat</span>'));
  const html = saved();
  expect(html.replace(/<[^<>]*>/g, '')).toContain('Raum 12');
  expect(html).not.toMatch(/<(?:font|table|img)|onclick|rgb/);
});

test('a letter that is pasted into a word leaves it one word', async () => {
  open(answered).begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  await type('Donnertag{ArrowLeft}{ArrowLeft}{ArrowLeft}');
  const clipboardData = new DataTransfer();
  // As Windows hands it over.
  clipboardData.setData(
    'text/html',
    '<html>\r\n<body>\r\n<!--StartFragment--><span>s</span><!--EndFragment-->\r\n</body>\r\n</html>',
  );
  field('Nachricht').dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  expect(field('Nachricht').firstElementChild).toHaveTextContent(/^Donnerstag$/);
});

test.each([
  ['a text', 'text/plain', 'Hallo,\n  1. VLAN'],
  // As the browser hands over a mail of the platform, or a chat.
  ['a page', 'text/html', '<span style="color: red; white-space: pre-wrap">Hallo,\n  1. VLAN</span>'],
  ['an editor', 'text/html', '<div style="white-space:pre;"><span>Hallo,</span>\n<span>  1. VLAN</span></div>'],
])('the lines of %s are pasted as they were', async (_from, type, content) => {
  open(answered).begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  const clipboardData = new DataTransfer();
  clipboardData.setData(type, content);
  field('Nachricht').dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  expect(field('Nachricht').innerText).toMatch(/^Hallo,\n\s{2}1\. VLAN\n/);
});

test('addresses from a table’s column are pasted as several', async () => {
  const { api, begin } = open();
  begin();
  await waitFor(() => expect(field('An')).toHaveFocus());
  await type('mia@schule.test; ');
  const clipboardData = new DataTransfer();
  clipboardData.setData('text', 'leo@schule.test\r\nida@schule.test\r\n');
  field('An').dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  await waitFor(() =>
    expect(api.outlookSave.mock.lastCall?.[0].to).toEqual(['mia@schule.test', 'leo@schule.test', 'ida@schule.test']),
  );
});

test('a list that was begun by mistake can be taken back, and no line changes its place', async () => {
  const { api, begin } = open(answered);
  begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  await type('Hallo{Shift>}{Enter}{/Shift}Welt');
  await press('Aufzählung');
  const saved = async (html: string) => {
    await press('Entwurf speichern');
    await waitFor(() => expect(api.outlookSave.mock.lastCall?.[0].html).toBe(html));
  };
  await saved('<div>Hallo<br><ul><li>Welt</li></ul></div><p>Zitat</p>');
  field('Nachricht').focus();
  await type('{Control>}z{/Control}');
  await saved('<p>Hallo<br>Welt</p><p>Zitat</p>');
});

test('a picture that is pasted leaves the text as it is, and does not vanish without a word', async () => {
  open(answered).begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  await type('Siehe Bild{Control>}a{/Control}');
  const clipboardData = new DataTransfer();
  clipboardData.items.add(new File(['x'], 'image.png', { type: 'image/png' }));
  field('Nachricht').dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  expect(await screen.findByText(/^Hier lässt sich nur Text einfügen/)).toBeVisible();
  expect(field('Nachricht')).toHaveTextContent('Siehe Bild');
});

test.each([
  ['Hallo{Enter}{Enter}Welt{ArrowLeft}{ArrowLeft}', '<p>Hallo</p><p><br></p><p>We!lt</p><p>Zitat</p>'],
  ['Hallo{Enter}{Enter}', '<p>Hallo</p><p><br></p><p>!</p><p>Zitat</p>'],
  ['Hallo{Shift>}{Enter}{/Shift}', '<p>Hallo<br>!</p><p>Zitat</p>'],
])('whoever comes back to a message that was put away goes on where they were: %s', async (keys, html) => {
  const { api, begin } = open(answered);
  const { showComposer } = begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  await type(keys);
  showComposer(false);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  showComposer(true);
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  await type('!');
  await waitFor(() => expect(api.outlookSave.mock.lastCall?.[0].html).toBe(html));
});

test('whoever comes back to the text by keyboard goes on where they were, and with the mouse where they press', async () => {
  open(answered).begin();
  const text = field('Nachricht');
  await waitFor(() => expect(text).toHaveFocus());
  const markAndLeave = async () => {
    await type('{Shift>}{Control>}{ArrowLeft}{/Control}{/Shift}');
    await waitFor(() => expect(document.getSelection()?.isCollapsed).toBe(false));
    await type('{Shift>}{Tab}{/Shift}');
    expect(field('Betreff')).toHaveFocus();
  };
  await type('Hallo Welt');
  await markAndLeave();
  await type('{Tab}Mia');
  expect(text.firstElementChild).toHaveTextContent(/^Hallo WeltMia$/);
  await markAndLeave();
  await userEvent.click(screen.getByText('Zitat'));
  await type('!');
  expect(text).toHaveTextContent(/^Hallo WeltMiaZitat!$/);
});

const marked = () => document.getSelection()?.toString();

test.each([
  ['signs in again', 'Neu anmelden', press],
  [
    'signs in again by keyboard',
    'Neu anmelden',
    async (name: string) => {
      button(name).focus();
      await type('{Enter}');
    },
  ],
  ['connects Outlook again', 'Outlook erneut verbinden', press],
  ['comes back by Tab', 'Fett', () => type('{Tab}{Shift>}{Tab}{/Shift}')],
])('whoever has marked the whole message to copy it, and %s, writes over nothing', async (_how, name, go) => {
  const { api, begin, connected, store } = open(answered);
  const { showSignIn } = begin();
  const text = field('Nachricht');
  await waitFor(() => expect(text).toHaveFocus());
  await type('Hallo{Control>}a{/Control}');
  await waitFor(() => expect(marked()).toMatch(/^Hallo\s+Zitat$/));
  api.outlookStatus.mockResolvedValue({ ok: true, data: { ...connected, state: 'reconnect' } });
  api.outlookConnect.mockReturnValue(new Promise(() => undefined));
  act(() => store.followOutlookSession(true));
  showSignIn(true);
  await screen.findByRole('button', { name });
  await go(name);
  showSignIn(false);
  await waitFor(() => expect(text).toHaveFocus());
  await type('!');
  expect(text).toHaveTextContent(/^HalloZitat!$/);
  await type('{Control>}z{/Control}');
  expect(text).toHaveTextContent(/^HalloZitat$/);
});

test.each([
  [
    'for a link',
    async () => {
      await press('Link einfügen');
      await waitFor(() => expect(field('HTTPS-Link eingeben')).toHaveFocus());
      // On a busy computer, the next picture comes after the news of the caret.
      const pictures: FrameRequestCallback[] = [];
      const frames = vi.spyOn(window, 'requestAnimationFrame').mockImplementation((draw) => pictures.push(draw));
      await type('https://plan.test{Enter}');
      await waitFor(() => expect(screen.queryByLabelText('HTTPS-Link eingeben')).toBeNull());
      expect(marked()).toBe('Welt');
      frames.mockRestore();
      for (const draw of pictures) draw(0);
      expect(await screen.findByRole('link')).toHaveTextContent(/^Welt$/);
    },
  ],
  [
    'for a form that is chosen by keyboard',
    async () => {
      await type('{Tab}{Enter}');
      expect(screen.getByText('Welt').tagName).toBe('B');
    },
  ],
  [
    'for whoever copies it after a look at another program',
    async () => {
      const text = field('Nachricht');
      const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false);
      text.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
      hasFocus.mockRestore();
      text.dispatchEvent(new FocusEvent('focusin', { bubbles: true }));
      await type('{Control>}c{/Control}');
    },
  ],
])('what is marked stays so %s', async (_why, go) => {
  open(answered).begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  await type('Hallo Welt{Shift>}{Control>}{ArrowLeft}{/Control}{/Shift}');
  await waitFor(() => expect(marked()).toBe('Welt'));
  await go();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  expect(marked()).toBe('Welt');
});

test('the form that was chosen for the next word outlives a look at the formats', async () => {
  open(answered).begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  await type('Hallo {Control>}b{/Control}{Tab}{Shift>}{Tab}{/Shift}Welt');
  expect(screen.getByText('Welt').tagName).toBe('B');
});

test('a caret that the browser told nothing of is found again, too', async () => {
  open(answered).begin();
  const text = field('Nachricht');
  await waitFor(() => expect(text).toHaveFocus());
  await type('Hallo{Tab}');
  expect(text).not.toHaveFocus();
  // The caret stands there already.
  await userEvent.click(screen.getByText('Hallo'));
  await type('{Shift>}{Tab}{/Shift}{Tab}!');
  expect(text.firstElementChild).toHaveTextContent(/^Hallo!$/);
  // On a busy computer, the next key comes before the news of the last letter.
  insertText(' Welt');
  field('Betreff').focus();
  await type('{Tab}.');
  expect(text.firstElementChild).toHaveTextContent(/^Hallo! Welt\.$/);
});

test('a text that is dropped before the first word stands there', async () => {
  open(answered).begin();
  const text = field('Nachricht');
  await waitFor(() => expect(text).toHaveFocus());
  await type('Hallo');
  await userEvent.tripleClick(field('Betreff'));
  await userEvent.dragAndDrop(field('Betreff'), screen.getByText('Hallo'), {
    sourcePosition: { x: 14, y: 12 },
    targetPosition: { x: 1, y: 8 },
  });
  expect(text.firstElementChild).toHaveTextContent(/^Betreff rHallo$/);
});

test('whoever comes back from another window, such as the one to sign in, goes on where they were', async () => {
  open(answered).begin();
  const text = field('Nachricht');
  await waitFor(() => expect(text).toHaveFocus());
  await type('Hallo');
  await userEvent.click(field('Betreff'));
  // Until the window has the focus again, the page hears of none, and its caret moves all the same.
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  const unheard = (event: Event) => event.stopImmediatePropagation();
  window.addEventListener('focusin', unheard, true);
  const moved = new Promise((resolve) => document.addEventListener('selectionchange', resolve, { once: true }));
  text.focus();
  await moved;
  window.removeEventListener('focusin', unheard, true);
  hasFocus.mockRestore();
  text.dispatchEvent(new FocusEvent('focusin', { bubbles: true }));
  await type('!');
  expect(text.firstElementChild).toHaveTextContent(/^Hallo!$/);
});

test('nobody knows whether a message has left: it is locked for good, and can still be copied and put away', async () => {
  const { api, begin, onClose } = open(answered);
  begin();
  api.outlookSend.mockReturnValueOnce(failure('Outlook ist ausgelastet.'));
  await press('Senden');
  expect(await screen.findByRole('alert')).toHaveTextContent('Outlook ist ausgelastet.');
  api.outlookSend.mockReturnValueOnce(failure('Nicht bestätigt.', { reason: 'unconfirmed' }));
  await press('Senden');
  const warning = await screen.findByText(/^Nicht bestätigt\. Versandergebnis unklar\./);
  await waitFor(() => expect(button('Senden')).toBeDisabled());
  expect(field('Nachricht')).toHaveAttribute('contenteditable', 'false');
  api.outlookDiscard.mockReturnValueOnce(failure('Das ging nicht.'));
  await discard();
  expect(await screen.findByText('Das ging nicht.')).toBeVisible();
  expect(warning).toBeVisible();
  await type('{Escape}');
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(api.outlookSend).toHaveBeenCalledTimes(2);
});

test('files that did not arrive are sent again under the same key, and hold the message back', async () => {
  const { api, begin, onClose, registry } = open(answered);
  begin();
  const files = ['eins', 'zwei', 'drei'].map((name) => new File([name], `${name}.txt`));
  choose(...files, new File([], '4'), new File([], '5'), new File([], '6'));
  expect(await screen.findByRole('alert')).toHaveTextContent('höchstens 5 Dateien');
  api.outlookAddAttachment
    .mockReturnValueOnce(Promise.resolve({ ok: true, data: null }))
    .mockReturnValueOnce(failure('Verloren.'));
  choose(...files);
  expect(await screen.findByRole('button', { name: 'Anhänge erneut hochladen' })).toBeEnabled();
  expect(button('Senden')).toBeDisabled();
  expect(registry.hasUnsaved()).toBe(true);
  await type('{Escape}');
  expect(await screen.findByText(/Einige Anhänge sind noch nicht gespeichert/)).toBeVisible();
  expect(onClose).not.toHaveBeenCalled();

  await press('Anhänge erneut hochladen');
  await waitFor(() => expect(button('Senden')).toBeEnabled());
  const uploads = api.outlookAddAttachment.mock.calls.map(([, { key, name }]) => ({ key, name }));
  expect(uploads.map(({ name }) => name)).toEqual(['eins.txt', 'zwei.txt', 'zwei.txt', 'drei.txt']);
  expect(uploads[1]?.key).toBe(uploads[2]?.key);
  expect(api.outlookAddAttachment.mock.calls[0]?.[1].bytes).toEqual(new TextEncoder().encode('eins'));
});

test('a file that did not arrive stays with the message when another one is chosen, until it is taken out', async () => {
  const { api, begin } = open(answered);
  begin();
  api.outlookAddAttachment.mockImplementation((_id, { name }) =>
    name === 'eins.txt' ? failure('Verloren.') : Promise.resolve({ ok: true, data: null }),
  );
  const canRetry = () => screen.findByRole('button', { name: 'Anhänge erneut hochladen' });
  choose(new File(['1'], 'eins.txt'));
  await canRetry();
  choose(new File(['2'], 'zwei.txt'));
  const uploaded = () => api.outlookAddAttachment.mock.calls.map(([, { name }]) => name);
  await waitFor(() => expect(uploaded()).toEqual(['eins.txt', 'zwei.txt', 'eins.txt']));
  await canRetry();
  await type('{Control>}{Enter}{/Control}');
  expect(await screen.findByText(/Einige Anhänge sind noch nicht gespeichert/)).toBeVisible();
  await press('Anhang eins.txt entfernen');
  await waitFor(() => expect(button('Senden')).toBeEnabled());
  expect(api.outlookSend).not.toHaveBeenCalled();
});

test('a file that is chosen once more is still one, and however many did not arrive are sent again', async () => {
  const { api, begin } = open(answered);
  begin();
  api.outlookAddAttachment.mockImplementation(() => failure('Verloren.'));
  const tries = [['a'], ['a', 'b', 'c', 'd', 'e'], ['f']];
  for (const [at, names] of tries.entries()) {
    choose(...names.map((name) => new File([name], name, { lastModified: 1 })));
    await waitFor(() => expect(api.outlookAddAttachment).toHaveBeenCalledTimes(at + 1));
    await screen.findByRole('button', { name: 'Anhänge erneut hochladen' });
  }
  api.outlookAddAttachment.mockClear().mockResolvedValue({ ok: true, data: null });
  await press('Anhänge erneut hochladen');
  await waitFor(() => expect(button('Senden')).toBeEnabled());
  const uploaded = api.outlookAddAttachment.mock.calls.map(([, { name }]) => name);
  expect(uploaded).toEqual(['f', 'b', 'c', 'd', 'e', 'a']);
});

test('closing saves what is written, stays when that fails, and leaves no draft that nobody has written', async () => {
  const { api, begin, onClose, registry } = open(answered, true);
  const { unmount } = begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  api.outlookSave.mockReturnValue(failure('Woanders geändert.'));
  await type('Ja{Escape}');
  expect(await screen.findByRole('alert')).toHaveTextContent('Woanders geändert.');
  expect([registry.hasUnsaved(), onClose.mock.calls.length]).toEqual([true, 0]);
  let answer = (): void => undefined;
  const answers = new Promise<void>((resolve) => (answer = resolve));
  api.outlookSave.mockImplementation(async ({ id = 'r', revision }) => {
    await answers;
    return { ok: true, data: { id, revision } };
  });
  await type('{Escape}');
  // Whoever types on while it is being saved loses nothing.
  await type(', gern');
  answer();
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(api.outlookSave.mock.lastCall?.[0].html).toBe('<p>Ja, gern</p><p>Zitat</p>');
  expect(api.outlookDiscard).not.toHaveBeenCalled();
  unmount();

  const untouched = open(answered, true);
  untouched.begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  await type('{Escape}');
  await waitFor(() => expect(untouched.onClose).toHaveBeenCalledOnce());
  expect(untouched.api.outlookDiscard.mock.calls).toEqual([[expect.any(String), 'r']]);
});

test.each([
  ['was saved by hand', () => press('Entwurf speichern')],
  [
    'could not be sent',
    async () => {
      await press('Senden');
      expect(await screen.findByText('Outlook ist ausgelastet.')).toBeVisible();
    },
  ],
  [
    'has another file than it came with',
    async () => {
      await press('Anhang Plan.pdf entfernen');
      await waitFor(() => expect(screen.queryByText(/^Plan\.pdf/)).toBeNull());
      choose(new File(['1'], 'Neu.pdf'));
      expect(await screen.findByText(/^Neu\.pdf/)).toBeVisible();
      await waitFor(() => expect(button('Senden')).toBeEnabled());
    },
  ],
])('an answer in which nothing was written stays among the drafts when it %s', async (_what, act) => {
  const file = (name: string) => ({ id: name, name, size: 1, type: '' });
  const { api, begin, onClose } = open({ ...answered, attachments: [file('Plan.pdf')] }, true);
  api.outlookSend.mockReturnValue(failure('Outlook ist ausgelastet.'));
  api.outlookDetail.mockResolvedValue({ ok: true, data: { ...answered, attachments: [file('Neu.pdf')] } });
  begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  await act();
  await press('Schließen');
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(api.outlookDiscard).not.toHaveBeenCalled();
});

test.each([
  ['has not left', {}, 0],
  ['had no answer', { reason: 'unconfirmed' }, 1],
] as const)(
  'a message whose first save %s is discarded, with the draft that there may be',
  async (_what, why, times) => {
    const { api, begin, onClose } = open();
    begin();
    api.outlookSave.mockReturnValue(failure('Verloren.', why));
    await waitFor(() => expect(field('An')).toHaveFocus());
    await type('mia@schule.test');
    expect(await screen.findByText('Verloren.')).toBeVisible();
    await discard();
    await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
    const { key } = api.outlookSave.mock.lastCall?.[0] ?? {};
    expect(api.outlookDiscard.mock.calls).toEqual(Array(times).fill([key, undefined]));
  },
);

test('whoever hears the screen hears of a save once, and again when it was asked for', async () => {
  const { api, begin } = open(answered);
  begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  const said = screen.getByRole('status');
  expect(said).toBeEmptyDOMElement();
  for (const words of ['Ja', ', gern']) {
    const saves = api.outlookSave.mock.calls.length;
    await type(words);
    await waitFor(() => expect(api.outlookSave.mock.calls.length).toBeGreaterThan(saves));
    expect(await screen.findByText('Serverentwurf gespeichert')).toBeVisible();
    expect(said).toBeEmptyDOMElement();
  }
  await press('Entwurf speichern');
  await waitFor(() => expect(said).toHaveTextContent('Serverentwurf gespeichert'));
});

test('what somebody asks for is written even where nothing is new here, and files that came from elsewhere are seen first', async () => {
  const { api, begin, onClose } = open(answered);
  begin();
  await waitFor(() => expect(field('Nachricht')).toHaveFocus());
  await press('Entwurf speichern');
  choose(new File(['1'], 'eins.txt'));
  await waitFor(() => expect(api.outlookDetail).toHaveBeenCalledOnce());
  const file = { id: 'f', name: 'Vom Handy.pdf', size: 1, type: '' };
  api.outlookSend.mockResolvedValueOnce({ ok: true, data: [file] });
  await waitFor(() => expect(button('Senden')).toBeEnabled());
  await press('Senden');
  expect(await screen.findByRole('alert')).toHaveTextContent(/^Noch nicht gesendet: Die Anhänge/);
  expect(screen.getByText(/^Vom Handy\.pdf/)).toBeVisible();
  expect(onClose).not.toHaveBeenCalled();
  await press('Senden');
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(api.outlookSend.mock.calls).toEqual([
    ['r', []],
    ['r', [file]],
  ]);
  // The main process takes a number that it knows for a late save.
  expect(api.outlookSave.mock.calls.map(([{ revision }]) => revision)).toEqual([2, 3, 4, 5]);
});

test('a draft that is saved at last is no longer said to have failed', async () => {
  const { api, begin } = open(answered);
  begin();
  api.outlookSave.mockReturnValueOnce(failure('Outlook ist ausgelastet.'));
  await press('Entwurf speichern');
  expect(await screen.findByText('Outlook ist ausgelastet.')).toBeVisible();
  await press('Entwurf speichern');
  await waitFor(() => expect(screen.queryByText('Outlook ist ausgelastet.')).toBeNull());
});
