/*
 * Checks the toast store by itself and the toasts it puts on screen, in a real browser. The first
 * two tests drive a bare ToastStore and read its list. The others go through shown, which draws an
 * empty window and hands out its store, a function to draw page content under the toasts, and
 * helpers that wrap each step in act. Time limits pass by stepping faked timers, while layout,
 * hover and focus are the browser's own, so tests on places wait for them with vi.waitFor or
 * pictures.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeDialog, openDialog } from './page/dialogs';
import { renderInWindow } from './testing/renderInWindow';
import { ToastStore, type ToastOptions } from './toastStore';

// Faking these two alone leaves requestAnimationFrame running, which pictures depends on.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => vi.useRealTimers());

const texts = (store: ToastStore) => store.getToasts().map((toast) => toast.text);

test('the oldest toast that is not at work makes room for a fifth', () => {
  const store = new ToastStore();
  for (const name of ['1', '2', '3', '4', '5']) store.info(name);
  expect(texts(store)).toEqual(['2', '3', '4', '5']);

  // With four toasts at work, the info is the one toast that may go, so it is dropped at once. A
  // fifth toast at work finds none to push out, and the list grows to five.
  const working = new ToastStore();
  for (const name of ['a', 'b', 'c', 'd']) working.progress(name);
  working.info('info');
  expect(texts(working)).toEqual(['a', 'b', 'c', 'd']);
  working.progress('e');
  expect(texts(working)).toEqual(['a', 'b', 'c', 'd', 'e']);
});

test('a key keeps one toast, also when the first is just leaving', () => {
  const store = new ToastStore();
  const id = store.error('Erster', { key: 'x', detail: 'Grund' });
  // Neither tone nor detail is given, so the error keeps both, and revision goes from 0 to 1.
  store.show('Zweiter', { key: 'x' });
  expect(store.getToasts()).toEqual([{ id, text: 'Zweiter', tone: 'error', detail: 'Grund', revision: 1 }]);
  // From here the toast is leaving. Showing its key again keeps the id but starts afresh: tone
  // info, no detail, revision 0. The second that passes proves that the pending removal no longer
  // takes it away.
  store.dismiss(id);
  store.show('Dritter', { key: 'x' });
  vi.advanceTimersByTime(1_000);
  expect(store.getToasts()).toEqual([{ id, text: 'Dritter', tone: 'info', revision: 0 }]);
});

function shown() {
  const { toasts, show: draw } = renderInWindow(null);
  return {
    toasts,
    draw,
    // The text doubles as the key, which makes the id predictable. Two calls with the same text
    // therefore change one toast.
    show: (tone: 'error' | 'progress', text: string, options: ToastOptions) => {
      act(() => void toasts[tone](text, { ...options, key: text }));
      return `key-${text}`;
    },
    wait: (ms: number) => act(() => void vi.advanceTimersByTime(ms)),
  };
}

test('a toast at work stays until it is done, then has its full time', () => {
  const { toasts, show, wait } = shown();
  // A progress above 1 is drawn as a full bar: 1.4 gives 100%, not 140%.
  const id = show('progress', 'Lädt', { progress: 1.4 });
  expect(screen.getByRole('status').querySelector('i')).toHaveStyle({ width: '100%' });
  wait(60_000);
  act(() => toasts.update(id, { tone: 'success', text: 'Fertig', progress: undefined }));
  expect(screen.getByRole('status').querySelector('i')).toBeNull();
  // The time starts with the update, not with the first showing: after 3,999 ms the toast is still
  // there, and 1 ms more completes its 4,000. The 180 ms after that are for its leaving, waited
  // separately so that React draws in between.
  wait(3_999);
  expect(screen.getByText('Fertig')).toBeVisible();
  wait(1);
  wait(180);
  expect(screen.queryByText('Fertig')).toBeNull();
});

test('a toast waits for the pointer on it and for the keyboard on its button', async () => {
  const { show, wait } = shown();
  show('error', 'Fehler', { action: { label: 'Noch einmal', onClick: () => undefined } });
  const toast = screen.getByRole('alert');
  const button = screen.getByRole('button', { name: 'Noch einmal' });
  await userEvent.hover(toast);
  wait(20_000);
  await userEvent.unhover(toast);
  // This stays below the 10,000 ms after which the toast would go, so it is still there when the
  // focus takes over from the pointer.
  wait(9_000);
  act(() => button.focus());
  wait(20_000);
  expect(toast).toBeVisible();
  act(() => button.blur());
  wait(10_000);
  wait(180);
  expect(screen.queryByRole('alert')).toBeNull();
});

/** The browser tells what has come under the pointer, or gone from there, with its next pictures. */
const pictures = async () => {
  // The promise hands its resolve function to requestAnimationFrame, so each turn of the loop
  // lasts one frame.
  for (let count = 0; count < 20; count++) await new Promise(requestAnimationFrame);
};

test('a toast that only comes up under the pointer leaves by itself', async () => {
  const { draw, show, wait } = shown();
  // The box lies in the corner where the toast will appear, so the pointer rests there before
  // there is a toast.
  draw(<div style={{ position: 'fixed', inset: 'auto 24px 24px auto', width: 340, height: 40 }}>Antworten</div>);
  const place = screen.getByText('Antworten');
  await userEvent.hover(place);
  show('error', 'Gesendet', {});
  await pictures();
  // Makes sure that the toast really lies under the pointer; otherwise its leaving would prove
  // nothing.
  expect(screen.getByRole('alert').matches(':hover')).toBe(true);
  wait(10_000);
  wait(180);
  expect(screen.queryByRole('alert')).toBeNull();
});

test('a toast leaves by itself that a dialog has moved away from the pointer', async () => {
  const { show, wait } = shown();
  show('error', 'Nicht gesendet', {});
  const toast = screen.getByRole('alert');
  await userEvent.hover(toast);
  const dialog = document.createElement('dialog');
  // The footer fills the whole dialog, so the toast has to clear all 300px of it and ends up away
  // from the pointer, which itself never moves.
  dialog.innerHTML = '<footer style="height: 100%"></footer>';
  dialog.style.cssText = 'position: fixed; inset: auto 0 0 auto; margin: 0; width: 500px; height: 300px';
  document.body.append(dialog);
  // The dialog hangs on the body, outside of what React draws, and has to go even when an
  // expectation fails.
  onTestFinished(() => {
    act(() => closeDialog(dialog));
    dialog.remove();
  });
  act(() => openDialog(dialog));
  await pictures();
  wait(20_000);
  wait(180);
  expect(screen.queryByRole('alert')).toBeNull();
});

test('a toast takes one press while it leaves, and gives the focus back when it has gone', async () => {
  const { toasts, draw, show, wait } = shown();
  draw(<input aria-label="Suche" />);
  const search = screen.getByRole('textbox', { name: 'Suche' });
  const undo = vi.fn(() => toasts.dismiss('key-Verschoben'));
  show('progress', 'Lädt', {});
  show('error', 'Verschoben', { action: { label: 'Rückgängig', onClick: undo } });
  // The focus goes from the field to a toast's close button and on to the undo button. It must
  // come back to the field, not to the button of another toast.
  act(() => search.focus());
  const button = screen.getByRole('button', { name: 'Rückgängig' });
  const close = screen.getAllByRole('button', { name: 'Meldung schließen' })[0];
  act(() => close?.focus());
  act(() => button.focus());
  fireEvent.click(button);
  // The first press has dismissed the toast, but its button stays for another 180 ms. The second
  // press falls into that time and must not run undo again.
  fireEvent.click(button);
  expect(undo).toHaveBeenCalledOnce();
  wait(180);
  expect(button).not.toBeInTheDocument();
  await vi.waitFor(() => expect(search).toHaveFocus());
});

test('a toast on screen makes room for a bar of buttons that comes, grows or goes below it', async () => {
  const { show, draw } = shown();
  // The hidden attribute sits on the parent, so the bar stays in the page but takes up no height.
  const bar = (height: number, hidden = false) => (
    <div hidden={hidden}>
      <div data-lifts-toasts style={{ position: 'fixed', insetInline: 0, bottom: 0, height }} />
    </div>
  );
  // A toast at work has no time limit, so the waits below cannot end it.
  show('progress', 'Lädt', {});
  const toast = screen.getByRole('status');
  // The toast keeps 24px from the window's edge, or from the bar: 24 + 50 = 74, and 24 + 80 = 104.
  const room = () => window.innerHeight - toast.getBoundingClientRect().bottom;
  draw(bar(50));
  await vi.waitFor(() => expect(room()).toBe(74));
  draw(bar(80));
  await vi.waitFor(() => expect(room()).toBe(104));
  // One beside it reaches no higher than the two together.
  draw(
    <>
      {bar(80)}
      {bar(60)}
    </>,
  );
  await vi.waitFor(() => expect(room()).toBe(104));
  draw(bar(80, true));
  await vi.waitFor(() => expect(room()).toBe(24));
});

test('a toast in a dialog leaves its buttons free, and goes up for nothing else', async () => {
  const { show } = shown();
  const dialog = document.createElement('dialog');
  dialog.innerHTML = '<footer style="height: 60px"></footer>';
  dialog.style.cssText = 'position: fixed; inset: auto 40px 30px auto; margin: 0; width: 500px; height: 100px';
  document.body.append(dialog);
  show('error', 'Nicht gesendet', {});
  const toast = () => screen.getByRole('alert').getBoundingClientRect();
  act(() => openDialog(dialog));
  // Without a footer the comparison below falls back to 0, which a toast on screen cannot get
  // under, so the test would fail rather than pass by chance.
  const buttons = () => dialog.querySelector('footer')?.getBoundingClientRect();
  await vi.waitFor(() => expect(toast().bottom).toBeLessThan(buttons()?.top ?? 0));
  // Beside it there is room.
  dialog.style.right = '400px';
  // The dialog now ends 400px from the right edge, clear of the toast, which drops back to its
  // usual 24px.
  dialog.style.width = '300px';
  await vi.waitFor(() => expect(window.innerHeight - toast().bottom).toBe(24));
  act(() => closeDialog(dialog));
  dialog.remove();
  expect(screen.getByText('Nicht gesendet')).toBeVisible();
});
