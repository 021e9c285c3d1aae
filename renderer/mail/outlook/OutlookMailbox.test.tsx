/*
 * Runs `OutlookView` in a browser page against a fake Outlook bridge and checks both what a person
 * sees and which bridge calls were made. `open()` mounts the view and hands back the fake, whose
 * mocks a test then loads with answers. One-time answers are used up in the order of the calls, so
 * they have to be queued before the step that asks for them. Promises held back or left unsettled
 * keep an operation running while the test does something else.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { OutlookMessage } from '../../../bridge/outlook';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { UnsavedWorkRegistry } from '../../unsaved/UnsavedWorkRegistry';
import { UnsavedWorkContext } from '../../unsaved/useUnsavedWork';
import { OutlookStoreContext } from '../../workspace/outlookStore';
import { OutlookView } from './OutlookView';
import { failure, fakeOutlook, messageOf } from './testing/fakeOutlook';

beforeEach(() => page.viewport(1280, 800));

/**
 * Answers queued right after this returns still reach the first list request, because `load()`
 * waits for the folders before it asks for messages.
 */
function open(messages?: readonly OutlookMessage[], signedInAgain = false) {
  const outlook = fakeOutlook(messages);
  // Has to happen before rendering, so that the view never starts out as connected.
  if (signedInAgain) outlook.store.followOutlookSession(true);
  // The view puts its toolbar buttons into this element. It has to be in the document, or the
  // `screen` queries would not find them.
  const place = document.createElement('div');
  document.body.append(place);
  renderInWindow(
    <OutlookStoreContext value={outlook.store}>
      <UnsavedWorkContext value={new UnsavedWorkRegistry()}>
        <div style={{ height: 700 }}>
          <OutlookView active actionsPlace={place} />
        </div>
      </UnsavedWorkContext>
    </OutlookStoreContext>,
    { api: outlook.api },
  );
  return outlook;
}
/**
 * The subject may be any part of the accessible name, so `Betreff b` also matches `Betreff bb`.
 * The query fails when two rows match.
 */
const row = (subject: string) => screen.findByRole('button', { name: new RegExp(subject) });
/**
 * A string has to match the whole name, while a pattern may match part of it. That keeps
 * `Papierkorb` apart from `In den Papierkorb`.
 */
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }));
const reader = () => screen.getByRole('article');

test('a message is read and marked, moved and brought back', async () => {
  const { api } = open([messageOf('a', { read: false }), messageOf('bb')]);
  await userEvent.click(await row('Betreff a'));
  expect(await within(reader()).findByText('Text a')).toBeVisible();
  // Marking follows once the text has arrived, so this has to be waited for.
  await waitFor(() => expect(api.outlookAction).toHaveBeenLastCalledWith('a', { kind: 'read', read: true }));
  await press('In den Papierkorb');
  await waitFor(() => expect(screen.queryByRole('article')).toBeNull());
  expect(screen.getByRole('heading', { name: /Posteingang/ })).toHaveFocus();
  await press('Rückgängig');
  // Undo moves the message by the id that the first move answered, back to the folder it came
  // from.
  await waitFor(() => expect(api.outlookAction).toHaveBeenLastCalledWith('a', { kind: 'move', folderId: 'in' }));
  expect(await row('Betreff a')).toBeVisible();
});

test('a message that was deleted for good though the answer was lost closes once the list no longer has it', async () => {
  const { api } = open([messageOf('a', { folderId: 'bin' }), messageOf('bb', { folderId: 'bin' })]);
  await press(/^Papierkorb/);
  await userEvent.click(await row('Betreff a'));
  await within(reader()).findByText('Text a');
  // The button in the reader and the one in the dialog have the same name, so the second press is
  // looked up inside the dialog.
  const deleteForGood = async () => {
    await press('Endgültig löschen');
    const asked = within(screen.getByRole('dialog', { name: 'Endgültig löschen' }));
    await userEvent.click(asked.getByRole('button', { name: 'Endgültig löschen' }));
  };
  // Stays in force for both deletions below. After the first one the reload still lists the
  // message, so it stays open and the lost answer is reported.
  api.outlookAction.mockReturnValue(failure('Nicht bestätigt.', { reason: 'unconfirmed' }));
  await deleteForGood();
  expect(await screen.findByText('Nicht bestätigt.')).toBeVisible();
  expect(within(reader()).getByText('Text a')).toBeVisible();

  // With `more: false` the list is complete, so a message missing from it counts as gone whatever
  // its date.
  const rest = { folderId: 'bin', messages: [messageOf('bb', { folderId: 'bin' })], more: false };
  // The reload after the second deletion fails, and later ones succeed without the message.
  api.outlookList.mockReturnValueOnce(failure('Nicht erreichbar.')).mockResolvedValue({ ok: true, data: rest });
  await deleteForGood();
  // The failed reload is what gets reported; `#reload` puts the first failure back only when
  // loading left no error.
  expect(await screen.findByText('Nicht erreichbar.')).toBeVisible();
  await press('Erneut versuchen');
  // The doubt about the message outlives the failed reload, so this later load can still close it.
  await waitFor(() => expect(screen.queryByRole('article')).toBeNull());
  expect(screen.queryByRole('alert')).toBeNull();
});

test('while a message is moved another one can be read, and what is taken back meanwhile waits for its turn', async () => {
  const { api } = open([messageOf('a'), messageOf('bb')]);
  // Makes the next action wait and returns the function that lets it finish. That function works
  // only once the action has been requested, as `release` does nothing before then.
  const hold = () => {
    let release = (): void => undefined;
    api.outlookAction.mockImplementationOnce(
      (id) => new Promise((resolve) => (release = () => resolve({ ok: true, data: { id } }))),
    );
    return () =>
      act(async () => {
        release();
        await Promise.resolve();
      });
  };
  await userEvent.click(await row('Betreff a'));
  const moved = hold();
  await press('In den Papierkorb');
  // A running change blocks other changes, but not reading.
  await userEvent.click(await row('Betreff bb'));
  expect(await within(reader()).findByText('Text bb')).toBeVisible();
  await moved();
  await screen.findByRole('button', { name: 'Rückgängig' });
  expect(within(reader()).getByText('Text bb')).toBeVisible();

  const marked = hold();
  await press('Als ungelesen markieren');
  // Pressed while the marking still runs. `act` waits here because it was given the message to
  // bring back; without that it would be turned away as busy.
  await press('Rückgängig');
  await marked();
  await waitFor(() => expect(api.outlookAction).toHaveBeenLastCalledWith('a', { kind: 'move', folderId: 'in' }));
  expect(within(reader()).getByText('Text bb')).toBeVisible();
});

test('who opens another message first sees that one only, and a draft is not marked', async () => {
  const { api } = open([messageOf('a', { read: false }), messageOf('b', { draft: true, read: false })]);
  let answer = (): void => undefined;
  // Holds back the text of the first message until `answer()` is called, by which time the second
  // one is open.
  api.outlookDetail.mockImplementationOnce(
    (id) => new Promise((resolve) => (answer = () => resolve({ ok: true, data: { ...messageOf(id), html: 'Spät' } }))),
  );
  await userEvent.click(await row('Betreff a'));
  await userEvent.click(await row('Betreff b'));
  expect(await within(reader()).findByText('Text b')).toBeVisible();
  await act(async () => {
    answer();
    await Promise.resolve();
  });
  expect(within(reader()).queryByText('Spät')).toBeNull();
  // The late answer is dropped before the step that marks a message as read, and the second
  // message is a draft, which is left unmarked.
  expect(api.outlookAction).not.toHaveBeenCalled();
});

test('who tries again after a text did not come gets it', async () => {
  const { api } = open();
  api.outlookDetail.mockReturnValueOnce(failure('Outlook ist ausgelastet.'));
  await userEvent.click(await row('Betreff a'));
  // The button calls `load()`, which asks for the open message's text again when there is an error
  // and the text is missing.
  await press('Erneut versuchen');
  expect(await within(reader()).findByText('Text a')).toBeVisible();
  expect(screen.queryByRole('alert')).toBeNull();
  // The button vanishes along with the error, so focus has to be moved to the heading.
  expect(screen.getByRole('heading', { name: /^Posteingang/ })).toHaveFocus();
});

test('more messages follow on those that are there, over pages that bring nothing new', async () => {
  const { api } = open();
  const pageOf = (messages: readonly OutlookMessage[], more: boolean) =>
    Promise.resolve({ ok: true, data: { folderId: 'in', messages, more } } as const);
  // The first answer is for the initial load. The first press then gets a page with only the known
  // `a` and reads on to `c`; the second press gets `d`, and `more: false` removes the button.
  api.outlookList
    .mockReturnValueOnce(pageOf([messageOf('a')], true))
    .mockReturnValueOnce(pageOf([messageOf('a')], true))
    .mockReturnValueOnce(pageOf([messageOf('c')], true))
    .mockReturnValueOnce(pageOf([messageOf('d')], false));
  await press('Weitere laden');
  // One reads on there, and not at the button behind them all.
  await waitFor(async () => expect(await row('Betreff c')).toHaveFocus());
  await press('Weitere laden');
  await waitFor(async () => expect(await row('Betreff d')).toHaveFocus());
  expect(screen.queryByRole('button', { name: 'Weitere laden' })).toBeNull();
  // Capitals in the search still have to find the sender.
  await userEvent.fill(screen.getByRole('searchbox'), 'ABSENDER C');
  expect(screen.queryByRole('button', { name: /Betreff a/ })).toBeNull();
});

test('links open in the browser, and only safe ones are links', async () => {
  const { api } = open([messageOf('a')]);
  // The last one was around a picture.
  const html =
    '<a href="https://gut.test/">gut</a> <a href="http://schlecht.test">schlecht</a> <a href="https://bild.test/x"> </a>';
  api.outlookDetail.mockResolvedValueOnce({ ok: true, data: { ...messageOf('a'), html } });
  await userEvent.click(await row('Betreff a'));
  await userEvent.click(await screen.findByRole('link', { name: 'gut' }));
  expect(api.openExternal).toHaveBeenCalledExactlyOnceWith('https://gut.test/');
  // The plain http address is no link, and the link without text is named after its host.
  expect(screen.getAllByRole('link').map(({ textContent }) => textContent.trim())).toEqual(['gut', 'bild.test']);
});

test('a double click reads a mail once, and asks once where to save its file', async () => {
  const { api } = open([messageOf('a', { attachments: [{ id: 'f', name: 'Plan.pdf', size: 9, type: '' }] })]);
  // Never settles, so the file still counts as being saved when the second click comes.
  api.outlookDownloadAttachment.mockReturnValueOnce(new Promise(() => undefined));
  await userEvent.dblClick(await row('Betreff a'));
  await userEvent.dblClick(await screen.findByRole('button', { name: /Plan\.pdf/ }));
  expect(api.outlookDownloadAttachment).toHaveBeenCalledExactlyOnceWith('a', 'f');
  // The second click finds the message open, with its text either on the way or already there, and
  // asks for nothing.
  expect(api.outlookDetail).toHaveBeenCalledOnce();
});

test('a mail that is pressed again brings the text that did not come, and a draft as it is by now', async () => {
  const mails = [messageOf('a'), messageOf('b', { draft: true })];
  const { api } = open(mails);
  // `more: true` is needed for the button that is pressed below.
  api.outlookList.mockResolvedValueOnce({ ok: true, data: { folderId: 'in', messages: mails, more: true } });
  api.outlookDetail.mockReturnValueOnce(failure('Gerade nicht.'));
  await userEvent.click(await row('Betreff a'));
  await screen.findByText('Gerade nicht.');
  // Loading more clears the error without asking for the missing text, so the message stays open
  // without one.
  await press('Weitere laden');
  await waitFor(() => expect(screen.queryByText('Gerade nicht.')).toBeNull());
  await userEvent.click(await row('Betreff a'));
  await screen.findByText('Text a');

  await userEvent.click(await row('Betreff b'));
  await screen.findByText('Text b');
  api.outlookDetail.mockResolvedValueOnce({ ok: true, data: { ...messageOf('b'), html: '<p>Vom Handy</p>' } });
  // The text is already loaded, but a draft may have been changed elsewhere, so pressing it again
  // asks anew.
  await userEvent.click(await row('Betreff b'));
  await screen.findByText('Vom Handy');
});

test('a mailbox that has lost its sign-in says so, and loads again after the next one', async () => {
  const { api, store, connected } = open();
  await row('Betreff a');
  api.outlookFolders.mockReturnValueOnce(
    failure('Outlook: Erneute Anmeldung erforderlich.', { reason: 'outlook-reconnect' }),
  );
  api.outlookStatus.mockResolvedValueOnce({ ok: true, data: { ...connected, state: 'reconnect' } });
  await press('Aktualisieren');
  await waitFor(() => expect(store.status.get().state).toBe('reconnect'));
  // Counted before signing in again, so the check below finds exactly one further load.
  const loads = api.outlookFolders.mock.calls.length;
  await press('Outlook erneut verbinden');
  await waitFor(() => expect(api.outlookFolders.mock.calls.length).toBe(loads + 1));
  expect(screen.queryByRole('button', { name: 'Outlook erneut verbinden' })).toBeNull();
});

test('no folder is called empty before it was read', async () => {
  open(undefined, true);
  // Checked without waiting, before any folder is known.
  expect(screen.queryByText('Dieser Ordner ist leer.')).toBeNull();
  await press('Outlook erneut verbinden');
  expect(await row('Betreff a')).toBeVisible();
});

test('whoever has connected an account goes on in its list', async () => {
  const { store } = open();
  act(() => store.resetOutlook());
  // Connecting by keyboard leaves the focus on a button that then disappears, so it has to go on
  // to the list heading.
  screen.getByRole('button', { name: 'Outlook-Konto verbinden' }).focus();
  await userEvent.keyboard('{Enter}');
  await waitFor(() => expect(screen.getByRole('heading', { name: /Posteingang/ })).toHaveFocus());
});

test('a double click connects, and does not give up at once', async () => {
  const { api, store } = open();
  await row('Betreff a');
  // Keeps the sign-in running, so the second click falls into the time when it can be cancelled.
  api.outlookConnect.mockReturnValue(new Promise(() => undefined));
  act(() => store.resetOutlook());
  await userEvent.dblClick(screen.getByRole('button', { name: 'Outlook-Konto verbinden' }));
  await screen.findByRole('button', { name: 'Abbrechen' });
  expect(api.outlookDisconnect).not.toHaveBeenCalled();
  await press('Abbrechen');
  expect(api.outlookDisconnect).toHaveBeenCalledExactlyOnceWith('sign-in');
});

test('an answer to a message is the one message that is being written, shown again when it was put away', async () => {
  const { api } = open();
  await userEvent.click(await row('Betreff b'));
  await press('Antworten');
  const dialog = await screen.findByRole('dialog', { name: 'Neue Outlook-Nachricht' });
  const text = within(dialog).getByRole('textbox', { name: 'Nachricht' });
  await waitFor(() => expect(text).toHaveFocus());
  // Saving keeps failing, so the text that reappears below can only come from the composer that
  // was put away.
  api.outlookSave.mockReturnValue(failure('Outlook ist ausgelastet.'));
  await userEvent.keyboard('Ja');
  await press('Eingabe auf diesem Gerät offen halten');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  await press('Allen antworten');
  expect(await screen.findByText('Ja')).toBeVisible();
  // Answering all shows the message already being written and asks for no second draft.
  expect(api.outlookReply).toHaveBeenCalledTimes(1);
});
