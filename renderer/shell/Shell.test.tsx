/*
 * Runs `Shell` against the api from `shellApi`, whose helpers push session, policy, update and
 * quit-check events, while mocked calls decide the answers. The workspace is replaced by
 * `DraftWorkspace`, which offers one report field to leave unsaved. Before each test the seen
 * version is set to the running one, so no notice opens unless the test changes that. The clock
 * behind `performance` stands still, which lets `pressAfter` place a click to the millisecond.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { ErrorCode, SessionState } from '../../bridge';
import type { UpdateState } from '../../bridge/updates';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { releases } from './releases/releases';
import { Shell } from './Shell';
import { failed, shellApi } from './testing/shellApi';

// Vitest lifts this above the imports, so it already holds when `Shell`, imported further up,
// comes to load the workspace.
vi.mock('../frame/Workspace', () => import('./testing/DraftWorkspace'));

/**
 * The tests count up from generation 4, so sending this same object again later amounts to an
 * outdated state.
 */
const signedIn: SessionState = { status: 'signed-in', generation: 4, workspace: 2 };
const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }));
const seenVersion = () => localStorage.getItem('tovilo.lastSeenVersion');
/**
 * Waits for the button, where `press` fails at once if it is missing; the sign-in appears only
 * after the version has been let through.
 */
const signInButton = () => screen.findByRole('button', { name: 'Bei zUdirav anmelden' });

/** Presses a button so many milliseconds after the question came up; needs a clock that stands still. */
function pressAfter(ms: number, button: HTMLElement): void {
  // `timeStamp` is a read-only getter that the constructor does not take, so a property on the
  // event itself has to cover it.
  const click = new MouseEvent('click', { bubbles: true });
  Object.defineProperty(click, 'timeStamp', { value: performance.now() + ms });
  act(() => void button.dispatchEvent(click));
}

beforeEach(() => {
  localStorage.setItem('tovilo.lastSeenVersion', '2.7.1');
  // Only `performance` is faked. Timers stay real, because `waitFor` and the `setTimeout` further
  // down would otherwise never get on.
  vi.useFakeTimers({ toFake: ['performance'] });
});
afterEach(() => vi.useRealTimers());

function open(session?: SessionState) {
  const main = shellApi(session);
  const { toasts } = renderInWindow(<Shell />, { api: main.api });
  return {
    ...main,
    // A toast on its way out is still in the list; without the filter it would count as a message
    // that is being shown.
    toastTexts: () =>
      toasts
        .getToasts()
        .filter(({ leaving }) => !leaving)
        .map(({ text }) => text),
  };
}

/** A signed-in window with something written that is not saved. */
async function openWithDraft() {
  const main = open(signedIn);
  await userEvent.fill(await screen.findByLabelText('Bericht'), 'Montag');
  return main;
}

describe('at the start', () => {
  test('a new person is greeted until the welcome is closed', async () => {
    localStorage.clear();
    open();
    const welcome = await screen.findByRole('dialog', { name: 'Willkommen bei Tovilo' });
    // The welcome counts as seen when it is closed, not when it appears, so a start that is broken
    // off greets again.
    expect(seenVersion()).toBeNull();
    await userEvent.click(within(welcome).getByRole('button', { name: "Los geht's" }));
    await waitFor(() => expect(seenVersion()).toBe('2.7.1'));
    await waitFor(async () => expect(await signInButton()).toHaveFocus());
  });

  test('an update tells what is new, once', async () => {
    localStorage.setItem('tovilo.lastSeenVersion', '2.5.0');
    open();
    const news = await screen.findByRole('dialog', { name: 'Was ist neu in v2.7.1?' });
    // The pattern is tied to the start, so the dialog's own title, which has its version at the
    // end, is not counted.
    expect(within(news).getAllByRole('heading', { name: /^v\d/ })).toHaveLength(releases.length - 1);
    // Unlike the welcome, the news counts as seen while it is still open.
    expect(seenVersion()).toBe('2.7.1');
  });

  test('nothing is offered until the version is known to be supported, and a late answer hides nothing', async () => {
    localStorage.clear();
    const main = shellApi();
    // Replaced as soon as the promise is made, so the test picks the moment at which the query is
    // answered.
    let answer = (): void => undefined;
    main.api.getVersionPolicy.mockReturnValue(
      new Promise((resolve) => (answer = () => resolve({ ok: true, data: { status: 'checking' } }))),
    );
    renderInWindow(<Shell />, { api: main.api });
    expect(await screen.findByText(/ob diese Version noch unterstützt wird/)).toBeInTheDocument();
    expect(screen.queryByRole('dialog')).toBeNull();
    act(() => main.policy({ status: 'allowed' }));
    // The query from the start answers `checking` only now, after `allowed` was pushed. Taking it
    // would close the gate again and hide the welcome. The awaited promise gives the handlers of
    // the answer time to run inside `act`.
    await act(async () => {
      answer();
      await Promise.resolve();
    });
    expect(await screen.findByRole('dialog', { name: 'Willkommen bei Tovilo' })).toBeVisible();
  });

  test('a welcome that the version gate closes comes back when the gate opens', async () => {
    localStorage.clear();
    const main = open();
    const welcome = await screen.findByRole('dialog', { name: 'Willkommen bei Tovilo' });
    // A dialog sends its `close` event some time after it has closed, so the listener is set
    // before the gate shuts. Only after the event has been handled does it mean something that no
    // version was marked as seen.
    const closed = new Promise((resolve) => welcome.addEventListener('close', resolve));
    act(() => main.policy({ status: 'update-required', minimumVersion: '2.8.0' }));
    await act(() => closed);
    expect(seenVersion()).toBeNull();
    act(() => main.policy({ status: 'allowed' }));
    expect(await screen.findByRole('dialog', { name: 'Willkommen bei Tovilo' })).toBeVisible();
  });

  test('an update that fills the window is not covered by the welcome, which comes after it', async () => {
    localStorage.clear();
    const main = shellApi();
    const loads: UpdateState = { phase: 'applying', version: '2.8.0', step: 'download', percent: 4, total: null };
    main.api.getUpdateState.mockResolvedValue({ ok: true, data: loads });
    renderInWindow(<Shell />, { api: main.api });
    await screen.findByRole('dialog', { name: 'Tovilo wird aktualisiert' });
    // Once the sign-in stands there, the version gate no longer holds the welcome back, so its
    // absence is down to the update alone.
    await waitFor(() => expect(document.getElementById('sign-in')).toBeInTheDocument());
    expect(screen.queryByRole('dialog', { name: 'Willkommen bei Tovilo' })).toBeNull();
    // Going from `applying` to `downloading` frees the window and the welcome comes. Going back
    // closes it again, which must not count as having been read.
    act(() => main.update({ ...loads, phase: 'downloading', step: null }));
    const welcome = await screen.findByRole('dialog', { name: 'Willkommen bei Tovilo' });
    act(() => main.update(loads));
    await waitFor(() => expect(welcome).not.toBeVisible());
    expect(seenVersion()).toBeNull();
  });

  test('a version that is no longer supported leads to the update only', async () => {
    const main = open();
    await signInButton();
    act(() => main.policy({ status: 'update-required', minimumVersion: '2.8.0' }));
    expect(screen.getByText('Mindestens Version 2.8.0 erforderlich.')).toBeVisible();
    expect(screen.queryByRole('button', { name: 'Bei zUdirav anmelden' })).toBeNull();
    await press('Nach Updates suchen');
    expect(await screen.findByRole('alert')).toHaveTextContent('Die Suche nach Updates ist fehlgeschlagen.');
    expect(screen.getByRole('button', { name: 'Erneut prüfen' })).toBeEnabled();
    // An app that cannot look for updates by itself must not be the end of the road.
    await press('Download-Seite');
    expect(main.api.openExternal).toHaveBeenCalledWith(expect.stringMatching(/\/tovilo\/$/));
  });
});

test('a sign-in that failed says why, unless the person gave it up', async () => {
  const main = open();
  // Each code with `null` follows one with a text, so an alert left over from the round before
  // would be noticed.
  const said: readonly (readonly [ErrorCode, string | null])[] = [
    ['account-mismatch', 'Diese Anmeldung ließ sich nicht als dein zUdirav-Konto bestätigen.'],
    ['cancelled', null],
    ['session-expired', 'zUdirav hat die Anmeldung nicht angenommen.'],
    ['session-changed', null],
    ['update-required', 'Diese Version von Tovilo wird nicht mehr unterstützt.'],
    ['offline', 'zUdirav ist momentan nicht erreichbar.'],
    ['unknown', 'Die Anmeldung hat nicht geklappt.'],
  ];
  for (const [code, text] of said) {
    main.api.login.mockResolvedValueOnce(failed(code));
    await userEvent.click(await signInButton());
    // Lets the attempt come to its end first; looking for a missing alert while it still runs
    // would prove nothing.
    await waitFor(async () => expect(await signInButton()).toBeEnabled());
    if (text === null) expect(screen.queryByRole('alert')).toBeNull();
    else expect(screen.getByRole('alert')).toHaveTextContent(text);
    // The reason also belongs to the button itself, so a screen reader gives it to whoever lands
    // there.
    expect(await signInButton()).toHaveAccessibleDescription(text === null ? '' : new RegExp(text));
  }
});

describe('an expired sign-in', () => {
  test('keeps what was written through a new sign-in', async () => {
    const main = await openWithDraft();
    // Marked, as by whoever copies it to be safe.
    await userEvent.keyboard('{ControlOrMeta>}a{/ControlOrMeta}');
    // Generation 5 is newer than 4 and the workspace is still 2, so the state is taken over and
    // the draft stays where it is.
    act(() => main.session({ status: 'expired', generation: 5, workspace: 2 }));
    // An older state that arrives late changes nothing.
    act(() => main.session(signedIn));
    expect(screen.getByText('Anmeldung erforderlich')).toBeVisible();

    main.api.login.mockResolvedValueOnce(failed('offline'));
    await press('Neu anmelden');
    expect(await screen.findByRole('alert')).toHaveTextContent('zUdirav ist momentan nicht erreichbar.');

    // The new session is pushed before the call itself resolves. Both tell of the same sign-in,
    // and still just one toast may come of it.
    main.api.login.mockImplementationOnce(() => {
      main.session({ status: 'signed-in', generation: 6, workspace: 2 });
      return Promise.resolve({ ok: true, data: null });
    });
    await press('Neu anmelden');
    await waitFor(() => expect(main.toastTexts()).toEqual(['Du bist wieder angemeldet.']));
    expect(screen.queryByText('Anmeldung erforderlich')).toBeNull();
    expect(screen.getByLabelText('Bericht')).toHaveValue('Montag');
    await waitFor(() => expect(screen.getByLabelText('Bericht')).toHaveFocus());
    // The whole text was marked before the sign-in expired. If that selection came back with the
    // focus, typing would replace `Montag`, so the caret has to stand at the end.
    await userEvent.keyboard(', Dienstag');
    expect(screen.getByLabelText('Bericht')).toHaveValue('Montag, Dienstag');

    // Someone else's workspace starts afresh, and what was reported before is not for them.
    act(() => main.session({ status: 'signed-in', generation: 7, workspace: 3 }));
    expect(screen.getByLabelText('Bericht')).toHaveValue('');
    expect(main.toastTexts()).toEqual([]);
  });
});

describe('leaving', () => {
  test('with unsaved work goes back, or on without it', async () => {
    const main = await openWithDraft();
    await press('Abmelden');
    const question = await screen.findByRole('dialog', { name: 'Ungespeicherte Änderungen' });
    expect(question).toHaveTextContent('Berichtsheft KW 12');
    // The focus starts on the way back, so an Enter pressed too early loses nothing.
    expect(within(question).getByRole('button', { name: 'Zurück' })).toHaveFocus();
    await userEvent.keyboard('{Escape}');
    // The button is disabled while the gate is busy; being enabled shows that the first attempt is
    // over and a second can begin.
    await waitFor(() => expect(screen.getByRole('button', { name: 'Abmelden' })).toBeEnabled());
    expect(main.api.signOut).not.toHaveBeenCalled();

    await press('Abmelden');
    const discard = await screen.findByRole('button', { name: 'Ohne Speichern abmelden' });
    // A press that was meant for what stood there before.
    pressAfter(399, discard);
    // A turn of the real timer lets anything the early press might have set off run, before the
    // check that nothing happened.
    await act(() => new Promise((resolve) => setTimeout(resolve)));
    expect(main.api.signOut).not.toHaveBeenCalled();
    // The limit itself counts: a press at 399 ms is ignored, one at 400 ms is taken.
    pressAfter(400, discard);
    await waitFor(() => expect(main.toastTexts()).toEqual(['Du bist abgemeldet.']));
    expect(main.api.signOut).toHaveBeenCalledOnce();
    // Any generation above 0, here 5, makes `Shell` tell the sign-in to take the focus.
    act(() => main.session({ status: 'signed-out', generation: 5, workspace: 5 }));
    expect(await signInButton()).toHaveFocus();
  });

  test('can save first', async () => {
    const main = await openWithDraft();
    // Told once with `false` at the start and once with `true` when the draft arises.
    expect(main.api.setUnsavedWork.mock.calls).toEqual([[false], [true]]);
    await press('Abmelden');
    pressAfter(400, await screen.findByRole('button', { name: 'Speichern und abmelden' }));
    await waitFor(() => expect(main.api.signOut).toHaveBeenCalledOnce());
    expect(screen.getByText('Montag')).toBeInTheDocument();
    expect(main.api.setUnsavedWork).toHaveBeenLastCalledWith(false);
  });

  test('says nothing when the trainee went back to an answer in another window', async () => {
    const main = open(signedIn);
    // The answer `cancelled` means that the person stayed after all, so the button becomes usable
    // again and no toast reports a failure.
    main.api.signOut.mockResolvedValue(failed('cancelled'));
    await userEvent.click(await screen.findByRole('button', { name: 'Abmelden' }));
    await waitFor(() => expect(main.api.signOut).toHaveBeenCalledOnce());
    expect(await screen.findByRole('button', { name: 'Abmelden' })).toBeEnabled();
    expect(main.toastTexts()).toEqual([]);
  });

  test('deletes the local data only when told twice, and says when something stayed', async () => {
    const main = open(signedIn);
    main.api.deleteLocalData.mockResolvedValue(failed('unknown'));
    await userEvent.click(await screen.findByRole('button', { name: 'Löschen' }));
    await userEvent.click(await screen.findByRole('button', { name: 'Abbrechen' }));
    await press('Löschen');
    // By now the first question was cancelled and the second is merely open; neither may have
    // started the deletion.
    expect(main.api.deleteLocalData).not.toHaveBeenCalled();
    await userEvent.click(await screen.findByRole('button', { name: 'Daten löschen' }));
    // Even when the deletion fails the person is signed out, so the one message has to tell both.
    await waitFor(() =>
      expect(main.toastTexts()).toEqual(['Du bist abgemeldet, aber nicht alle Daten ließen sich löschen.']),
    );
  });
});

test('the app asks before it quits and learns what the person decided', async () => {
  const main = await openWithDraft();
  act(() => main.check({ id: 7, action: 'quit' }));
  const discard = await screen.findByRole('button', { name: 'Ohne Speichern beenden' });
  const answers = () => main.api.answerUnsavedWorkCheck.mock.calls.map((call: readonly unknown[]) => call);
  // Both answers carry the id of the check, here 7, and come in this order: first the receipt,
  // then that the person is being asked. The decision follows with the press.
  expect(answers()).toEqual([
    [7, 'received'],
    [7, 'asking'],
  ]);
  pressAfter(400, discard);
  await waitFor(() => expect(answers()).toContainEqual([7, 'proceed']));
});

test('Escape does not close an update that installs', async () => {
  const main = open(signedIn);
  await screen.findByLabelText('Bericht');
  act(() => main.update({ phase: 'applying', version: '2.8.0', step: 'install', percent: null, total: null }));
  const update = await screen.findByRole('dialog', { name: 'Tovilo wird aktualisiert' });
  // A browser may close a modal dialog on a repeated Escape although the first was held back, so a
  // single press would show too little.
  for (let press = 0; press < 4; press++) await userEvent.keyboard('{Escape}');
  expect(update).toBeVisible();
  act(() => main.update({ phase: 'failed', version: '2.8.0', step: null, percent: null, total: null }));
  expect(await screen.findByText(/Tovilo läuft mit Version 2\.7\.1 weiter\./)).toBeVisible();
  expect(screen.getByRole('button', { name: 'Weiter' })).toHaveFocus();
});

test('a start after an update that failed leads on with one key', async () => {
  const main = open();
  await signInButton();
  // No `applying` came before this, so the focus has to be set when the screen opens with the
  // failure, not just on the way from one phase to the next.
  act(() => main.update({ phase: 'failed', version: '2.8.0', step: null, percent: null, total: null }));
  expect(await screen.findByRole('button', { name: 'Weiter' })).toHaveFocus();
});
