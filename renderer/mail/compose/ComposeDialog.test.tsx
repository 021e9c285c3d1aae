/*
 * Drives the compose dialog in a real browser by keyboard, mouse and paste, and checks recipients,
 * focus, messages and the calls that reach the bridge. Each test starts with open, which renders
 * the dialog with a small address book and mocked sending and saving, and returns those mocks
 * together with a way to change props. Several tests depend on the order of their steps, because
 * they play through an address book, a signature or a sign-in that arrives while someone is
 * writing. The queries use the German labels that the user sees.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../../bridge';
import type { MailContact } from '../../../bridge/contacts';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { UnsavedWorkRegistry } from '../../unsaved/UnsavedWorkRegistry';
import { UnsavedWorkContext } from '../../unsaved/useUnsavedWork';
import { ComposeDialog, type ComposeDialogProps } from './ComposeDialog';
import { draftCopy, newDraft, replyDraft } from './drafts';

// In a smaller window, a message may lie over the buttons.
beforeEach(() => page.viewport(1280, 800));

/**
 * The login doubles as id, and everyone shares one group, so a search can also match by group.
 */
const contact = (login: string, name: string, more: Partial<MailContact> = {}): MailContact => ({
  id: login,
  login,
  name,
  hasPublicName: true,
  groups: ['FISI 25-A'],
  ...more,
});
/**
 * Two entries share the initials "s" and "m" in name and login, so that a short search has more
 * than one good answer. The first entry has no public name and shows its login instead.
 */
const book = [
  contact('ahartwig', 'ahartwig', { hasPublicName: false }),
  contact('mcelik', 'Merve Çelik'),
  contact('smueller', 'Sophie Müller'),
  contact('smeier', 'Sven Meier'),
];
const ok = <Data,>(data: Data): IpcResult<Data> => ({ ok: true, data });
const mail = {
  id: '1',
  folderId: '1',
  sender: 'Sophie Müller',
  senderLogin: 'smueller',
  to: 'azeidler',
  subject: 'Lerngruppe',
  dateLabel: '',
  body: 'Zeit?',
};
/**
 * Gives back the key itself, so the drafts built with it do not depend on real texts.
 */
const translated = (key: string): string => key;

/**
 * The mocks in api win over the default ones. A test that passes its own sendMail must look at
 * that one, since the sendMail returned here is then never called.
 */
function open(props: Partial<ComposeDialogProps> = {}, api: Partial<Api> = {}) {
  const registry = new UnsavedWorkRegistry();
  const onClose = vi.fn();
  const view = (more: Partial<ComposeDialogProps> = {}) => (
    <UnsavedWorkContext value={registry}>
      <ComposeDialog
        draft={newDraft()}
        signature=""
        contacts={ok(book)}
        onRetryContacts={() => undefined}
        onClose={onClose}
        {...props}
        {...more}
      />
    </UnsavedWorkContext>
  );
  const sendMail = vi.fn<Api['sendMail']>(() => Promise.resolve(ok({})));
  const saveMailDraft = vi.fn<Api['saveMailDraft']>(() => Promise.resolve(ok({})));
  const inWindow = renderInWindow(view(), { api: { sendMail, saveMailDraft, ...api } });
  return {
    registry,
    onClose,
    sendMail,
    saveMailDraft,
    // Lays the new props over those given to open, not over those of an earlier change. An empty
    // object therefore goes back to the first props, as when only the sign-in count is to change.
    change: (more: Partial<ComposeDialogProps>, resumes?: number) => inWindow.show(view(more), resumes),
  };
}

/**
 * Waits for the field, while the helpers below expect theirs to be there already. Tests therefore
 * await this one first.
 */
const to = () => screen.findByRole('combobox', { name: 'Empfänger (An)' });
const textOf = () => screen.getByRole('textbox', { name: 'Nachricht' });
const subject = () => screen.getByRole('textbox', { name: 'Betreff' });
const button = (name: string) => screen.getByRole('button', { name });
const recipients = () => [...document.querySelectorAll('[data-recipient]')].map((chip) => chip.textContent);
const type = (keys: string) => userEvent.keyboard(keys);
/**
 * Goes to whatever has the focus, so the field must be focused before. A scripted paste event
 * inserts nothing by itself: what the field holds afterwards was put there by the code under test.
 */
const paste = (text: string) => {
  const clipboardData = new DataTransfer();
  clipboardData.setData('text', text);
  const event = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
  act(() => void document.activeElement?.dispatchEvent(event));
};

test('the keyboard alone finds people, takes logins and lists, and gives them back', async () => {
  open();
  await waitFor(async () => expect(await to()).toHaveFocus());
  await type('s m');
  expect(screen.getAllByRole('option').map(({ textContent }) => textContent)).toEqual([
    expect.stringContaining('Sophie Müller'),
    expect.stringContaining('Sven Meier'),
    // Her group has an "s", but none of her names begins with one.
    expect.stringContaining('Merve Çelik'),
  ]);
  // The arrow moves from the first suggestion to the second, which Enter takes. "celik" finds the
  // name spelled with a cedilla, and Tab accepts it without leaving the field.
  await type('{ArrowDown}{Enter}celik{Tab}');
  expect(await to()).toHaveFocus();
  // The semicolon completes a login that the address book does not know. Two words cannot be a
  // login, so the comma is dropped and the text stays in the field with an alert.
  await type('joezdemir;zwei Worte,');
  expect(recipients()).toEqual(['Sven Meier', 'Merve Çelik', 'joezdemir']);
  expect(await to()).toHaveValue('zwei Worte');
  expect(screen.getByRole('alert')).toHaveTextContent('„zwei Worte“ ist kein Benutzername.');
  // Escape first clears the rejected text; only in the empty field does Backspace take away the
  // last recipient.
  await type('{Escape}');
  expect(await to()).toHaveValue('');
  await type('{Backspace}');
  expect(recipients()).toEqual(['Sven Meier', 'Merve Çelik']);
});

test('half a name is never sent, and a whole mail goes to those that were meant', async () => {
  const { sendMail, onClose } = open();
  await to();
  // Ctrl+Enter asks to send while "sophie" is still only typed. It must stop there and not guess,
  // although just one entry fits.
  await type('sophie{Control>}{Enter}{/Control}');
  expect(screen.getByRole('alert')).toHaveTextContent('Wähle „sophie“ aus den Vorschlägen');
  await type('{Enter}{Control>}{Enter}{/Control}');
  expect(screen.getByRole('alert')).toHaveTextContent('Gib einen Betreff ein.');
  expect(subject()).toHaveFocus();
  // The spaces around the subject are to be gone in the call below. The mail carries the login,
  // whereas the toast shows the name.
  await type(' Frage {Tab}Hallo{Control>}{Enter}{/Control}');
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(sendMail.mock.calls).toEqual([[{ to: ['smueller'], cc: [], bcc: [], subject: 'Frage', message: 'Hallo' }]]);
  expect(await screen.findByText('An Sophie Müller')).toBeVisible();
});

test('the one whose whole username was typed is meant, not whose begins with it', async () => {
  // "jan" also begins the other login and the surname of the entry that stands first, so order
  // alone would choose wrongly.
  open({ contacts: ok([contact('jansen', 'Anna Jansen'), contact('jan', 'Zoe Kraft')]) });
  await to();
  await type('jan{Enter}');
  expect(recipients()).toEqual(['Zoe Kraft']);
  // Another case of letters means the same login, and the same person is not added twice.
  await type('Jan{Enter}');
  expect(recipients()).toEqual(['Zoe Kraft']);
});

test('a name that was typed before the address book came is no username', async () => {
  const { change, sendMail } = open({ contacts: null });
  await to();
  // With the address book still loading, neither Enter nor Tab may turn the text into a recipient,
  // since "meier" could be a name or a login.
  await type('meier{Enter}{Tab}');
  await userEvent.fill(subject(), 'Frage');
  await type('{Control>}{Enter}{/Control}');
  expect([await screen.findByRole('alert'), await to()]).toEqual([
    expect.objectContaining({ textContent: expect.stringContaining('wer mit „meier“ gemeint ist') as string }),
    document.activeElement,
  ]);
  // The alert goes as soon as the book is there, without another try. Enter then picks the person
  // but sends nothing.
  change({ contacts: ok(book) });
  expect(screen.queryByRole('alert')).toBeNull();
  await type('{Enter}');
  expect([recipients(), sendMail.mock.calls.length]).toEqual([['Sven Meier'], 0]);
});

test('names that were typed before the address book came are found in it one after the other', async () => {
  // The book passes through three states here: failed, loading again, and loaded. What was typed
  // has to survive each change.
  const unread = { ok: false, code: 'offline', error: '' } as const;
  const onRetryContacts = vi.fn();
  const { change } = open({ contacts: unread, onRetryContacts });
  await to();
  await type('meier');
  await userEvent.click(button('Erneut versuchen'));
  expect([onRetryContacts.mock.calls.length, recipients()]).toEqual([1, []]);
  change({ contacts: null });
  (await to()).focus();
  await type('{End}, celik;');
  // The semicolon and the line break both end up as a comma and a space, so the four entries wait
  // in one line in the order they were entered.
  paste('joezdemir\nsophie');
  expect([recipients(), await to()]).toEqual([
    [],
    expect.objectContaining({ value: 'meier, celik, joezdemir, sophie' }),
  ]);
  change({ contacts: ok(book) });
  // Each Enter settles the first entry that is left: "meier", then "celik".
  await type('{Enter}{Enter}');
  expect(recipients()).toEqual(['Sven Meier', 'Merve Çelik']);
  // Nobody is called that, and somebody is called Sophie.
  await type('{Enter}');
  expect(recipients()).toEqual(['Sven Meier', 'Merve Çelik', 'joezdemir']);
  expect(screen.getByRole('alert')).toHaveTextContent('Wähle „sophie“ aus den Vorschlägen');
  await type('{Enter}');
  expect(recipients().at(-1)).toBe('Sophie Müller');
});

test('a pasted list takes the place of what was marked', async () => {
  // A recipient with a name but no login is only prefilled text. The dialog opens with that text
  // selected, which is why the paste replaces it.
  open({ draft: newDraft({ id: 1, recipient: { name: 'Meier' } }) });
  await waitFor(async () => expect(await to()).toHaveFocus());
  paste('mcelik; joezdemir');
  expect(recipients()).toEqual(['Merve Çelik', 'joezdemir']);
});

// Each row holds the pasted text, the recipients it makes at once, the text left in the field and
// the suggestions then offered. A single name stays as text even with a separator behind it:
// "Meier;" leaves "Meier", while "smeier;" is a login and becomes a recipient.
test.each([
  // As a table hands over a cell.
  ['Meier\r\n', [], 'Meier', ['Sven Meier']],
  ['Kowalski\n', [], 'Kowalski', []],
  ['Meier;', [], 'Meier', ['Sven Meier']],
  ['smeier;', ['Sven Meier'], '', []],
  ['joezdemir;', ['joezdemir'], '', []],
  ['jonas@zudirav.test\r\n', ['jonas@zudirav.test'], '', []],
  ['smeier\r\njoezdemir\r\n', ['Sven Meier', 'joezdemir'], '', []],
])(
  'a name that is pasted waits for the address book, and a login is a recipient at once: %j',
  async (pasted, chosen, left, found) => {
    open();
    await waitFor(async () => expect(await to()).toHaveFocus());
    paste(pasted);
    expect([recipients(), await to()]).toEqual([chosen, expect.objectContaining({ value: left })]);
    expect(screen.queryAllByRole('option').map(({ textContent }) => textContent)).toEqual(
      found.map((name) => expect.stringContaining(name) as string),
    );
  },
);

/**
 * Has a login but no subject, so the dialog opens with the focus in the subject field and the
 * tests can type there at once.
 */
const toMerve = newDraft({ id: 1, recipient: { name: '', login: 'mcelik' } });

test.each(['offline', 'ecampus-unavailable', 'refused', 'unknown'] as const)(
  'a mail that has not left (%s) can be sent again, and only the last word about it stays',
  async (code) => {
    // Fails once with the given code and succeeds from then on. There is no reason "unconfirmed"
    // in the answer, so the mail counts as not sent and the button works again.
    const sendMail = vi
      .fn<Api['sendMail']>(() => Promise.resolve(ok({})))
      .mockResolvedValueOnce({ ok: false, code, error: '' });
    const { onClose } = open({ draft: toMerve }, { sendMail });
    await waitFor(() => expect(subject()).toHaveFocus());
    await type('Frage{Control>}{Enter}{/Control}');
    expect(await screen.findByText('Die Nachricht wurde nicht gesendet.')).toBeVisible();
    await userEvent.click(button('Senden'));
    await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
    expect(await screen.findByText('Nachricht gesendet')).toBeVisible();
    // The success message has taken the place of the failure and does not stand beside it.
    expect(screen.queryByText('Die Nachricht wurde nicht gesendet.')).toBeNull();
  },
);

test('what the platform may have sent is never sent again, but can be saved', async () => {
  // The reason decides here, not the code: "offline" alone would allow another try, as the test
  // above shows.
  const unconfirmed = { ok: false, code: 'offline', error: '', reason: 'unconfirmed' } as const;
  const sendMail = vi.fn<Api['sendMail']>(() => Promise.resolve(unconfirmed));
  const { saveMailDraft, onClose, change } = open({ draft: toMerve }, { sendMail });
  await waitFor(() => expect(subject()).toHaveFocus());
  await type('Frage');
  await userEvent.click(button('Senden'));
  await waitFor(() => expect(button('Senden')).toBeDisabled());
  // The pressed button is disabled and cannot hold the focus, so the message takes it. The
  // shortcut must then be refused just as the button is.
  await waitFor(() => expect(screen.getByRole('textbox', { name: 'Nachricht' })).toHaveFocus());
  expect(screen.queryByText('Die Nachricht wurde nicht gesendet.')).toBeNull();
  await type('{Control>}{Enter}{/Control}');
  expect(sendMail).toHaveBeenCalledOnce();
  // A new sign-in tells nobody whether it was sent.
  change({}, 1);
  expect(within(screen.getByRole('contentinfo')).getByRole('alert')).toHaveTextContent('Sieh in zUdirav');
  // Only sending is blocked; saving the same mail as a draft still goes through.
  await userEvent.click(button('Als Entwurf speichern'));
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(saveMailDraft).toHaveBeenCalledOnce();
});

test('a mail to a role can be sent after a new sign-in, which has other handles for the same roles', async () => {
  const role = (handle: string, label: string) => ({ kind: 'role', handle, label }) as const;
  // The first reading of the roles fails and later ones succeed. The order of the two roles
  // matters, because taking the first would write to the wrong people.
  const getCourseMailRoles = vi
    .fn<Api['getCourseMailRoles']>(() =>
      Promise.resolve(ok({ roles: [role('n1', 'Alle Tutoren'), role('n2', 'Alle Mitglieder')], withheld: 0 })),
    )
    .mockResolvedValueOnce({ ok: false, code: 'ecampus-unavailable', error: '' });
  // The draft carries the handle "o", which is not among the new ones. The label leads to "n2"
  // instead.
  const roles = [{ ...role('o', 'Alle Mitglieder'), course: 'Netze', refId: '7' }];
  const { change, sendMail, onClose } = open({ draft: newDraft({ id: 1, roles }) }, { getCourseMailRoles });
  await waitFor(() => expect(subject()).toHaveFocus());
  change({}, 1);
  await type('Frage{Control>}{Enter}{/Control}');
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  // Two readings in all, both for course "7": sending does not cause a third.
  expect(getCourseMailRoles.mock.calls).toEqual([['7'], ['7']]);
  expect(sendMail.mock.calls[0]?.[0].to).toEqual([{ kind: 'role', handle: 'n2' }]);
});

test('a signature that comes late leaves the caret where one writes, and never comes into a text of one’s own', async () => {
  // A reply already has a recipient and a subject, so the dialog opens in the message.
  const draft = replyDraft(mail, translated);
  const { change, registry, onClose } = open({ draft, signature: null });
  const area = await screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'Nachricht' });
  await waitFor(() => expect(area).toHaveFocus());
  change({ signature: 'Amira' });
  expect(area.value).toContain('Amira');
  // The signature has changed the text, but nobody has written yet: the caret is back at 0 and
  // nothing counts as unsaved.
  expect([area.selectionStart, registry.hasUnsaved()]).toEqual([0, false]);
  await type('Ja!');
  // After the first keystroke the text belongs to the writer, so another signature leaves it
  // alone.
  change({ signature: 'Andere' });
  expect(area.value).toMatch(/^Ja!\n\nAmira/);

  await type('{Escape}');
  const question = await screen.findByRole('dialog', { name: 'Nachricht verwerfen?' });
  expect(onClose).not.toHaveBeenCalled();
  await userEvent.click(within(question).getByRole('button', { name: 'Abbrechen' }));
  await waitFor(() => expect(area).toHaveFocus());
  // The caret is back behind the three characters of "Ja!", so the next one continues there and
  // not at the start.
  expect([area.selectionStart, registry.hasUnsaved()]).toEqual([3, true]);
  await type('!');
  expect(area.value).toMatch(/^Ja!!\n/);
});

test('closing an untouched mail asks nothing, and whatever closes a changed one is asked first', async () => {
  const { onClose } = open();
  await waitFor(async () => expect(await to()).toHaveFocus());
  await type('{Escape}');
  // The mock does not take the dialog away, so the same one is used for the second half.
  expect(onClose).toHaveBeenCalledOnce();
  await userEvent.fill(subject(), 'Neu');
  // Closes the element directly, past the dialog's own button and keys. It has to open again with
  // its content and ask.
  act(() => document.querySelector('dialog')?.close());
  expect(await screen.findByRole('dialog', { name: 'Nachricht verwerfen?' })).toBeVisible();
  expect(subject()).toHaveValue('Neu');
});

test('a copy of a draft names what is no login, and loses nothing', async () => {
  // The first entry is a name with an address and no login, the second a login. Neither may vanish
  // when the first is refused.
  const typed = 'Lena <lmueller@zudirav.test>, joezdemir';
  const copy = { ...mail, to: typed, cc: 'mcelik', subject: 'Kein Betreff vorhanden' };
  const { saveMailDraft } = open({ draft: draftCopy(copy, translated) });
  expect(await to()).toHaveValue(typed);
  // The text that stands for a missing subject is not copied as a subject.
  expect(subject()).toHaveValue('');
  await userEvent.click(button('Als Entwurf speichern'));
  expect(await screen.findByText(/„Lena <lmueller@zudirav.test>“ ist kein Benutzername/)).toBeVisible();
  // The login behind the refused entry has not been turned into a recipient either: the line stays
  // as it was.
  expect(await to()).toHaveValue(typed);
  expect(saveMailDraft).not.toHaveBeenCalled();
  expect(textOf()).toHaveValue('Zeit?');
});
