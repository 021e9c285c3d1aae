/*
 * Tries the kit's dialogs in a real browser: how they are left, where the focus goes, how they
 * stack and what toasts do above them. Asking and Writing hold their own open state, so their
 * tests open a dialog by pressing a button. The other tests hand open in from outside and change
 * it by rendering again with show. Mocks record the answers, and most checks wait, since closing
 * and moving the focus may take a moment.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ActionButton } from './ActionButton';
import { ConfirmDialog } from './ConfirmDialog';
import { topmostDialog } from './page/dialogs';
import { useDialogOpen } from './page/useDialogOpen';
import { Modal } from './Modal';
import { NoticeDialog } from './NoticeDialog';
import { ProductTextInput } from './ProductTextInput';
import { renderInWindow } from './testing/renderInWindow';

// Only the guard test swaps the clock. Giving it back here rather than at the end of that test
// also covers a run in which one of its checks fails.
afterEach(() => vi.useRealTimers());

/**
 * A question with all three answers behind one button. Whichever answer is chosen, the dialog is
 * closed through the state here and the name of the answer goes to answered, so a test can tell
 * the ways apart.
 */
function Asking({ answered, guardMs }: { readonly answered: (answer: string) => void; readonly guardMs?: number }) {
  const [open, setOpen] = useState(false);
  // Called while rendering, it returns the handler: answer('cancel') gives a function that closes
  // the dialog and then reports 'cancel'.
  const answer = (text: string) => () => {
    setOpen(false);
    answered(text);
  };
  return (
    <>
      <ActionButton onClick={() => setOpen(true)}>Fragen</ActionButton>
      <ConfirmDialog
        open={open}
        icon="chat"
        title="Frage ersetzen?"
        confirmLabel="Ersetzen"
        alternative={{ label: 'Behalten', onSelect: answer('alternative') }}
        guardMs={guardMs}
        onConfirm={answer('confirm')}
        onCancel={answer('cancel')}
      />
    </>
  );
}

test('each way out of a question runs one answer, and the focus goes back', async () => {
  const answered = vi.fn();
  renderInWindow(<Asking answered={answered} />);
  const ask = screen.getByRole('button', { name: 'Fragen' });
  // The button is looked up when the returned function runs, not when the list below is built. At
  // that time the dialog is still closed, and getByRole would throw.
  const press = (name: string) => () => userEvent.click(screen.getByRole('button', { name }));
  // Five ways lead to three answers: Escape and a click near the corner of the window, at 5 by 5
  // pixels and so beside the dialog, count as 'cancel' just like the button.
  const ways: readonly [string, () => Promise<void>][] = [
    ['confirm', press('Ersetzen')],
    ['alternative', press('Behalten')],
    ['cancel', press('Abbrechen')],
    ['cancel', () => userEvent.keyboard('{Escape}')],
    ['cancel', () => userEvent.click(document.documentElement, { position: { x: 5, y: 5 } })],
  ];
  for (const [answer, leave] of ways) {
    // Calls of the round before are forgotten. Otherwise the second round would find [['confirm'],
    // ['alternative']] and fail.
    answered.mockClear();
    await userEvent.click(ask);
    expect(await screen.findByRole('dialog', { name: 'Frage ersetzen?' })).toBeVisible();
    // The focus starts on the answer that changes nothing, not on the one that replaces.
    expect(screen.getByRole('button', { name: 'Abbrechen' })).toHaveFocus();
    await leave();
    await waitFor(() => expect(answered).toHaveBeenCalled());
    // Comparing the whole list of calls also catches a way out that runs two answers, such as
    // [['confirm'], ['cancel']].
    expect(answered.mock.calls).toEqual([[answer]]);
    // The next round presses the same button, so this one ends only when the focus is back on it.
    await waitFor(() => expect(ask).toHaveFocus());
  }
});

// The first click opens the dialog, and the second one falls on a page that the dialog already
// covers. It must not be taken for a click beside the dialog, which would cancel.
test('a double click opens a dialog, and does not close it again', async () => {
  const answered = vi.fn();
  renderInWindow(<Asking answered={answered} />);
  await userEvent.dblClick(screen.getByRole('button', { name: 'Fragen' }));
  expect(screen.getByRole('dialog', { name: 'Frage ersetzen?' })).toBeVisible();
  // A separate click beside the dialog does cancel, so only the click that belongs to the opening
  // is passed over.
  await userEvent.click(document.documentElement, { position: { x: 5, y: 5 } });
  await waitFor(() => expect(answered).toHaveBeenCalledWith('cancel'));
});

/**
 * A dialog whose field asks for the focus, to see whether the second half of a double click takes
 * it away again.
 */
function Writing() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <ActionButton onClick={() => setOpen(true)}>Schreiben</ActionButton>
      <Modal open={open} label="Nachricht" onClose={() => setOpen(false)}>
        <ProductTextInput label="Text" autoFocus />
      </Modal>
    </>
  );
}

test('who opens a dialog with a double click types into its field', async () => {
  renderInWindow(<Writing />);
  await userEvent.dblClick(screen.getByRole('button', { name: 'Schreiben' }));
  const field = await screen.findByRole('textbox', { name: 'Text' });
  // The keys go to whatever has the focus, as no field is named here. The text arrives in the
  // field only if it was focused by the opening alone.
  await userEvent.keyboard('Ja gern');
  expect(field).toHaveValue('Ja gern');
  // Later on, a double click chooses a word as everywhere.
  await userEvent.dblClick(field, { position: { x: 16, y: 10 } });
  // The double click near the left edge has selected "Ja", so typing replaces that word and leaves
  // the rest: "Ja gern" becomes "Sehr gern".
  await userEvent.keyboard('Sehr');
  expect(field).toHaveValue('Sehr gern');
});

test('a question that is guarded takes no hasty answer', async () => {
  // Only performance is replaced. Timeouts stay real, because userEvent, findByRole and waitFor
  // depend on them and would hang on a clock that stands still.
  vi.useFakeTimers({ toFake: ['performance'] });
  const answered = vi.fn();
  renderInWindow(<Asking answered={answered} guardMs={600} />);
  await userEvent.click(screen.getByRole('button', { name: 'Fragen' }));
  const confirm = await screen.findByRole('button', { name: 'Ersetzen' });
  // At 100 of 600 milliseconds the guard still holds, so the next click on the confirming button
  // must leave the dialog open.
  vi.advanceTimersByTime(100);
  await userEvent.click(confirm);
  expect(topmostDialog()).not.toBeNull();
  // The clock now stands at 700 milliseconds since the opening, past the 600 of the guard, and the
  // same button answers.
  vi.advanceTimersByTime(600);
  await userEvent.click(confirm);
  // Exactly one call is expected, which also shows that the early click was dropped and not merely
  // delayed.
  await waitFor(() => expect(answered.mock.calls).toEqual([['confirm']]));
});

test('a notice tells once that it was closed', async () => {
  const closed = vi.fn();
  // Builds the same notice open or closed. Its onClose only records, so the test itself plays the
  // part of the owner that holds the state.
  const notice = (open: boolean) => (
    <NoticeDialog open={open} mark="sparkles" title="Neu" lead="Kurz" describedByLead doneLabel="Gut" onClose={closed}>
      Inhalt
    </NoticeDialog>
  );
  const { show } = renderInWindow(notice(false));
  const ways = [
    () => userEvent.click(screen.getByRole('button', { name: 'Schließen' })),
    () => userEvent.click(screen.getByRole('button', { name: 'Gut' })),
    () => userEvent.keyboard('{Escape}'),
  ];
  for (const leave of ways) {
    closed.mockClear();
    show(notice(true));
    // With describedByLead the lead "Kurz" is what a screen reader gets as the description, not
    // the content "Inhalt".
    expect(screen.getByRole('dialog', { name: 'Neu' })).toHaveAccessibleDescription('Kurz');
    // The dialog itself has the focus, not one of its two buttons.
    expect(screen.getByRole('dialog')).toHaveFocus();
    await leave();
    await waitFor(() => expect(closed).toHaveBeenCalledOnce());
    // Nothing else sets open back to false. Without this line the next round would find no change
    // from closed to open.
    show(notice(false));
  }
});

// With closedBy="none" neither the keyboard nor onClose may end the dialog, yet the field inside
// still gets the focus at once.
test('a dialog that must hold stays, whatever is pressed, and gives the focus where it is wanted', async () => {
  const closed = vi.fn();
  renderInWindow(
    <Modal open label="Läuft" closedBy="none" onClose={closed}>
      <ProductTextInput label="Name" autoFocus />
    </Modal>,
  );
  expect(screen.getByRole('textbox', { name: 'Name' })).toHaveFocus();
  // One press would prove too little: a browser may let a page refuse the first Escape and still
  // close a modal dialog on a repeated one.
  for (let press = 0; press < 3; press += 1) await userEvent.keyboard('{Escape}');
  expect(screen.getByRole('dialog', { name: 'Läuft' })).toBeVisible();
  expect(closed).not.toHaveBeenCalled();
});

test('toasts can be pressed above the topmost dialog, and go on when it closes', async () => {
  const undo = vi.fn();
  // The second dialog stands before the first in the tree although it opens later, so "topmost"
  // has to follow the order of opening. They also leave differently: the second stays mounted and
  // gets open={false}, while the first is removed while still open.
  const two = (first: boolean, second: boolean) => (
    <>
      <Modal open={second} label="Zweiter" onClose={() => undefined}>
        2
      </Modal>
      {first && (
        <Modal open label="Erster" onClose={() => undefined}>
          1
        </Modal>
      )}
    </>
  );
  const { toasts, show } = renderInWindow(two(false, false));
  // act lets React draw the toast before the next line looks for it, and void keeps the callback
  // from returning anything that act might wait for.
  act(() => void toasts.info('Verschoben', { duration: null, action: { label: 'Zurück', onClick: undo } }));
  const toast = screen.getByRole('status');
  // Gives the label of the dialog around the toast, or null when the toast stands outside every
  // dialog.
  const above = () => toast.closest('dialog')?.getAttribute('aria-label') ?? null;

  // Each step builds on the one before: the first dialog opens, the second opens over it, the
  // second closes, then the first goes too. The toast has to move along each time.
  const places = [
    [true, false, 'Erster'],
    [true, true, 'Zweiter'],
    [true, false, 'Erster'],
    [false, false, null],
  ] as const;
  for (const [first, second, place] of places) {
    show(two(first, second));
    expect(above()).toBe(place);
    undo.mockClear();
    await userEvent.click(screen.getByRole('button', { name: 'Zurück' }));
    expect(undo).toHaveBeenCalledOnce();
    // The element was looked up once, before the first step. That it is still in the page shows
    // that it was moved and not drawn anew, and its button has just worked in the new place.
    expect(toast.isConnected).toBe(true);
  }
});

// A hidden parent hides everything within it in the page, even a modal dialog. The question stays
// usable only if it is not inside that element in the DOM, although it is in React's tree.
test('a dialog stays in sight when the screen that opened it is hidden', async () => {
  const closed = vi.fn();
  const screenWith = (hidden: boolean) => (
    <div hidden={hidden}>
      <ConfirmDialog open icon="chat" title="Verwerfen?" confirmLabel="Ja" onConfirm={closed} onCancel={closed} />
    </div>
  );
  const { show } = renderInWindow(screenWith(false));
  expect(await screen.findByRole('dialog', { name: 'Verwerfen?' })).toBeVisible();
  show(screenWith(true));
  // getByRole passes over hidden elements, so finding the button already shows that the dialog did
  // not vanish with its screen.
  await userEvent.click(screen.getByRole('button', { name: 'Ja' }));
  expect(closed).toHaveBeenCalledOnce();
});

test('what opens by itself learns when no dialog is open any more', async () => {
  // Turns the answer of the hook into text that the test can read: "wartet" while a dialog is
  // open, "frei" otherwise.
  const Waiting = () => <output>{useDialogOpen() ? 'wartet' : 'frei'}</output>;
  // The second dialog is a child of the first, and neither onClose changes a state. Both keep
  // open={true} while Escape takes them away.
  const two = (first: boolean, second: boolean) => (
    <>
      <Waiting />
      <Modal open={first} label="Erster" onClose={() => undefined}>
        <Modal open={second} label="Zweiter" onClose={() => undefined}>
          2
        </Modal>
      </Modal>
    </>
  );
  const { show } = renderInWindow(two(false, false));
  const says = () => document.querySelector('output')?.textContent;
  expect(says()).toBe('frei');
  // To a browser, dialogs that came without anybody's press are one, and close together.
  await userEvent.click(document.body);
  // Both dialogs open in the same render, without a press between them.
  show(two(true, true));
  await waitFor(() => expect(says()).toBe('wartet'));
  // Escape closes the upper one, then the lower one.
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.queryByRole('dialog', { name: 'Zweiter' })).toBeNull());
  // The upper dialog has gone but the lower one is still open. A hook that took any closing for
  // the end would say "frei" too early.
  expect(says()).toBe('wartet');
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(says()).toBe('frei'));
});
