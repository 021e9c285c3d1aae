/*
 * Drives the exam player in a real browser page, from opening to handing in, with bridge calls
 * that stay pending until the test settles them. A test acts as the trainee, checks which call
 * went out, answers it and then checks the screen, and that order matters because an answer goes
 * to the call sent last. Opening and starting are answered with a launch result that wraps the
 * state, whereas a step is answered with the state itself. Several tests about time freeze or move
 * performance.now instead of waiting.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { createRef } from 'react';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcFailure } from '../../../bridge';
import type { ExamPlayerState, FallbackReason, QuestionState } from '../../../bridge/player';
import { SessionGenerationContext } from '../../kit/session/sessionContexts';
import { filledStatuses, listen } from '../../kit/testing/heard';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { UnsavedWorkRegistry } from '../../unsaved/UnsavedWorkRegistry';
import { UnsavedWorkContext } from '../../unsaved/useUnsavedWork';
import { attemptApi, questionAt, shownAgain } from '../testing/attempt';
import { examOf } from '../testing/exams';
import { ExamPlayer2, type ExamPlayerHandle } from './ExamPlayer2';
import { StartPanel } from './StartPanel';

/**
 * The values come back in the expectations: '12' is the first argument of openExamPlayer, and the
 * 45 minutes and the single attempt are read from the start panel.
 */
const exam = examOf('12', 'Sicherheit', { info: { durationMinutes: 45, maxAttempts: 1 } });
// In a smaller window, a message may lie over the buttons.
beforeEach(() => page.viewport(1280, 800));

/** Opens the player; what the main process answers, the test says step by step. */
async function openPlayer(state?: ExamPlayerState, more: Partial<Api> = {}) {
  // The sent list grows with the calls the player makes, and closed collects the ids of attempts
  // that were closed. Both are read live, so a test sees entries that are added after openPlayer
  // has returned.
  const { api, sent, closed } = attemptApi();
  const registry = new UnsavedWorkRegistry();
  const handle = createRef<ExamPlayerHandle>();
  const title = createRef<HTMLHeadingElement>();
  const onClose = vi.fn();
  // A function of the generation, so that the same tree can be rendered again with a higher one.
  // Registry, handle and onClose stay the same objects, which lets React keep the player mounted
  // and its state alive.
  const player = (generation: number) => (
    <SessionGenerationContext value={generation}>
      <UnsavedWorkContext value={registry}>
        <main style={{ height: '100vh' }}>
          <ExamPlayer2
            ref={handle}
            exam={exam}
            active
            titleRef={title}
            onClose={onClose}
            onLateChange={() => undefined}
          />
        </main>
      </UnsavedWorkContext>
    </SessionGenerationContext>
  );
  // Entries in more come last and replace the prepared ones. A call replaced this way is not
  // recorded in sent unless the replacement does so itself.
  const inWindow = renderInWindow(player(1), { api: { ...api, ...more } });
  // Settles the most recent call, whichever it was. Wrapping it in act lets React finish the
  // updates that follow, so that a plain getBy query can come next. With nothing sent yet, it does
  // nothing.
  const answer = (data: unknown) => act(() => Promise.resolve(sent.at(-1)?.answer({ ok: true, data })));
  const fail = (failure: Partial<IpcFailure> = {}) =>
    act(() => Promise.resolve(sent.at(-1)?.answer({ ok: false, code: 'offline', error: '', ...failure })));
  // The call that opens the exam is already pending after the render. Answering it here puts the
  // test straight on the given state, while without a state the test has to answer the opening
  // itself.
  if (state) await answer({ kind: 'player', state });
  return {
    ...inWindow,
    sent,
    closed,
    registry,
    onClose,
    answer,
    fail,
    leave: (proceed: (changed: boolean) => void) => act(() => handle.current?.requestLeave(proceed)),
    // Generation 2 stands for the new sign-in. Calls made afterwards are expected to carry 2 where
    // they carried 1 before.
    signInAgain: () => inWindow.show(player(2), 1),
    // Leaves out the answer function of the entry, so that toEqual can compare a call by name and
    // arguments alone.
    last: () => ({ name: sent.at(-1)?.name, args: sent.at(-1)?.args }),
    count: (name: string) => sent.filter((each) => each.name === name).length,
  };
}

/**
 * getByRole throws when no button or more than one has the name, so a press also proves that the
 * button is there exactly once.
 */
const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }));
const question = (position: number) => screen.findByRole('heading', { name: `Frage ${position} von 4` });
const option = (name: string) => screen.getByRole('radio', { name });
const single = (optionKey: string | null) => ({ kind: 'single-choice', optionKey });

// Covers the whole way by keyboard: start panel, start, pick, step, and the notice that the answer
// was saved. The focus checks matter as much as the texts, because the Tab presses rely on focus
// having been put on the heading.
test('from the start through a question by the keyboard; what was saved is said once', async () => {
  const heard = listen();
  const { answer, last, count } = await openPlayer();
  expect(screen.getByText('Prüfung wird geöffnet…')).toBeVisible();
  await answer({ kind: 'ready-to-start', launchToken: 'launch-1', testTitle: 'Grundlagen' });
  const start = screen.getByRole('heading', { name: 'Prüfung jetzt starten?' });
  expect(start).toHaveFocus();
  // The description joins the exam's name and the attempt limit. The closing time adds nothing,
  // since the panel leaves it out for an exam with a working time.
  expect(start).toHaveAccessibleDescription('Sicherheit Höchstens 1 Durchlauf');
  expect(screen.getByText('Bearbeitungszeit: 45 Min.')).toBeVisible();
  expect(screen.getByText('Höchstens 1 Durchlauf')).toBeVisible();
  await userEvent.keyboard('{Tab}{Enter}');
  expect(last()).toEqual({ name: 'startExamAttempt', args: ['launch-1', 1] });
  await answer({ kind: 'player', state: questionAt(2) });

  expect(await question(2)).toHaveFocus();
  // The clock may already have ticked when it is read, so both the full 45 minutes and anything in
  // the minute below pass.
  expect(screen.getByRole('timer')).toHaveTextContent(/44:\d\d|45:00/);
  // Tab goes from the heading into the answers, Space picks the option in focus, and ArrowDown
  // moves the pick on to Antwort B, as native radio buttons do.
  await userEvent.keyboard('{Tab} ');
  await userEvent.keyboard('{ArrowDown}');
  expect(option('Antwort B')).toBeChecked();
  // Whoever has missed it can read it again.
  expect(
    screen.getByText('Antwort nicht gespeichert', { ignore: '.said, [aria-hidden] *, [aria-hidden]' }),
  ).toBeVisible();
  // The double click checks that one step goes out, not two. The arguments are the attempt, its
  // generation, the token of the question, where to go, and the answer that is saved on the way.
  await userEvent.dblClick(screen.getByRole('button', { name: 'Weiter' }));
  expect(last()).toEqual({
    name: 'navigateExam',
    args: ['attempt-1', 1, 'question-2', { kind: 'next' }, single('2B')],
  });
  expect(count('navigateExam')).toBe(1);
  // The list has to show question 2 as answered, because statusAfterStep reports a save only when
  // the platform's own list confirms the question that was left. With the plain questionAt(3) the
  // status would be clean and nothing would be announced.
  const navigation = questionAt(3).navigation?.map((place) => ({ ...place, status: 'answered' as const })) ?? [];
  await answer(questionAt(3, { navigation }));
  expect(await question(3)).toHaveFocus();
  expect(screen.getAllByText('Antwort gespeichert')[0]).toBeVisible();
  // Counts what was announced over the whole test, so a second announcement of the same words
  // would fail here even if the screen looked right.
  await waitFor(() => expect(heard.filter((words) => words === 'Antwort gespeichert')).toHaveLength(1));
  // A dialog that closes would have it read out again.
  await waitFor(() => expect(filledStatuses()).not.toContain('Antwort gespeichert'));
});

// Without durationMinutes the panel falls back to the end of the window, and without maxAttempts
// that id points at nothing, so the description is the name and the closing time. 14:15 UTC in
// December is expected as 15:15, the winter time of Central Europe; a summer date would not give
// the same offset.
test('an exam without a working time says before the start when it closes', () => {
  const closing = examOf('12', 'Sicherheit', { info: { end: '2026-12-31T14:15:00Z' } });
  renderInWindow(
    <StartPanel exam={closing} busy={false} headingRef={null} onStart={() => undefined} onCancel={() => undefined} />,
  );
  const start = screen.getByRole('heading', { name: 'Prüfung jetzt starten?' });
  expect(start).toHaveAccessibleDescription('Sicherheit Zeitfenster bis 15:15 Uhr');
  expect(screen.getByText('Zeitfenster bis 15:15 Uhr')).toBeVisible();
});

test('the second click of a double click does nothing to what the first one has brought', async () => {
  const { answer, count } = await openPlayer();
  await answer({ kind: 'ready-to-start', launchToken: 'launch-1', testTitle: '' });
  // The browser counts the clicks of a series in detail, so 2 marks the second click of a double
  // click. fireEvent sends that click alone, as it would land on a button that the first click has
  // just brought onto the screen.
  fireEvent.click(screen.getByRole('button', { name: 'Prüfung starten' }), { detail: 2 });
  expect(count('startExamAttempt')).toBe(0);
  await press('Prüfung starten');
  await answer({ kind: 'player', state: questionAt(2) });
  // The same holds for the question that has just appeared: neither the step button nor the
  // option, by its label or by its radio button, may take the leftover click.
  fireEvent.click(screen.getByRole('button', { name: 'Weiter' }), { detail: 2 });
  fireEvent.click(screen.getByText('Antwort B'), { detail: 2 });
  fireEvent.click(option('Antwort B'), { detail: 2 });
  expect(count('navigateExam')).toBe(0);
  expect(option('Antwort B')).not.toBeChecked();
});

// Two kinds of failure are told apart. First the call itself fails and the old question stays;
// then the call succeeds, but the state that comes back says that the save was rejected.
test('a pick outlives a refused save and a step that failed, and goes out again with the next one', async () => {
  const { answer, fail, last } = await openPlayer(questionAt(2));
  await userEvent.click(option('Antwort C'));
  await press('Frage 4, Unbeantwortet');
  await fail();
  expect(await screen.findByText('Der Schritt konnte nicht ausgeführt werden.')).toBeVisible();
  expect(option('Antwort C')).toBeChecked();
  await press('Weiter');
  // The question comes back under the token question-2-again. A pick is bound to a token, so
  // carryOver has to bind it anew: position 2 matches and 2C is still offered, which turns
  // question-2 with 2C into question-2-again with 2C.
  await answer(shownAgain(questionAt(2), 'save-rejected'));
  expect(screen.getByText(/^zUdirav hat deine Antwort nicht gespeichert/)).toBeVisible();
  expect(option('Antwort C')).toBeChecked();
  await press('Weiter');
  expect(last().args?.slice(2)).toEqual(['question-2-again', { kind: 'next' }, single('2C')]);
});

test('a question that is no longer the current one is read again, with the pick', async () => {
  const { answer, fail, last } = await openPlayer(questionAt(2));
  await userEvent.click(option('Antwort C'));
  await press('Weiter');
  // This reason means that the token is out of date, so the player asks for the current state by
  // itself instead of showing the failed step. The pick must then be bound to the token newer, or
  // the next step would be refused again.
  await fail({ code: 'invalid-input', reason: 'exam-stale' });
  expect(last().name).toBe('getExamPlayerState');
  await answer({ ...questionAt(2), question: { ...questionAt(2).question, token: 'newer' } });
  expect(option('Antwort C')).toBeChecked();
  await press('Weiter');
  expect(last().args?.[2]).toBe('newer');
});

// Handing in takes two calls: requestExamFinish carries the answer on screen and leads to the
// platform's confirmation, and confirmExamFinish then hands in for good.
test('handing in: what is open is said, a failed confirmation can be tried again', async () => {
  const { answer, fail, last, count, onClose } = await openPlayer(questionAt(2));
  await userEvent.click(option('Antwort A'));
  await press('Test beenden');
  const first = within(await screen.findByRole('dialog', { name: 'Test wirklich beenden?' }));
  // The number is presented as the platform's, and the pick on question 2 has not reached the
  // platform yet. That is why the dialog mentions it in a sentence of its own.
  expect(first.getByText('3 von 4 Fragen sind laut zUdirav noch unbeantwortet.')).toBeVisible();
  expect(first.getByText('Deine Antwort auf Frage 2 wird dabei gespeichert.')).toBeVisible();
  await userEvent.click(first.getByRole('button', { name: 'Weiter zur Abgabe' }));
  await waitFor(() =>
    expect(last()).toEqual({ name: 'requestExamFinish', args: ['attempt-1', 1, 'question-2', single('2A')] }),
  );
  expect(screen.getAllByText('Antwort wird gespeichert…')[0]).toBeVisible();
  const { attemptId, generation, testTitle, timing } = questionAt(2);
  await answer({
    kind: 'finish-confirm',
    attemptId,
    generation,
    testTitle,
    timing,
    ecampusNotice: 'Letzter Durchlauf.',
  });

  // Used twice, before and after a failure, so it looks for the dialog anew and counts from the
  // number of calls made so far. waitFor repeats the press until one counts; a press that sent two
  // calls would never match and would fail the test.
  const confirm = async () => {
    const dialog = within(await screen.findByRole('dialog', { name: 'Test endgültig abgeben?' }));
    expect(dialog.getByText('Letzter Durchlauf.')).toBeVisible();
    const sent = count('confirmExamFinish');
    // The first presses come too soon to count.
    await waitFor(async () => {
      await userEvent.click(dialog.getByRole('button', { name: 'Endgültig abgeben' }));
      expect(count('confirmExamFinish')).toBe(sent + 1);
    });
  };
  await confirm();
  // A confirmation that failed leaves the dialog open for another try and must not withdraw the
  // finish, which the count of cancelExamFinish checks.
  await fail();
  await confirm();
  expect(count('cancelExamFinish')).toBe(0);
  await answer({ kind: 'finished', attemptId, generation, testTitle });
  await press('Zur Prüfung');
  // The argument says whether the exam may have changed. It is true here because an attempt was
  // handed in, and false when the player closes without having opened anything.
  expect(onClose).toHaveBeenCalledWith(true);
});

test('little time is said once, in words; when it is up, nothing can be sent but the way on', async () => {
  // 200 ms above five minutes, so the limit is crossed shortly after the player opens and the
  // warning can be seen to arrive.
  const { answer, count } = await openPlayer(questionAt(2, { timing: { remainingMs: 300_200 } }));
  await waitFor(() => expect(filledStatuses()).toContain('Weniger als 5 Minuten verbleibend'));
  await waitFor(() => expect(filledStatuses()).not.toContain('Weniger als 5 Minuten verbleibend'));
  // The longer warning is in the document from the start but hidden, and it becomes visible once
  // there is a pick that is not saved yet.
  expect(screen.getByText(/^Weniger als 5 Minuten übrig/)).not.toBeVisible();
  await userEvent.click(option('Antwort A'));
  expect(screen.getByText(/^Weniger als 5 Minuten übrig/, { ignore: '.said' })).toBeVisible();
  await press('Weiter');
  // With 900 ms left, question 3 runs out while the test looks on. Answers and steps are then
  // locked, while the ways to the platform's window stay open, and the one navigateExam counted
  // below is the step that led here.
  await answer(questionAt(3, { timing: { remainingMs: 900 } }));
  expect(await screen.findByText(/^Die Bearbeitungszeit ist abgelaufen/)).toBeVisible();
  expect(screen.getByRole('timer')).toHaveTextContent('00:00');
  expect(option('Antwort A')).toBeDisabled();
  for (const name of ['Zurück', 'Weiter', 'Test beenden']) expect(screen.getByRole('button', { name })).toBeDisabled();
  for (const each of screen.getAllByRole('button', { name: 'Im zUdirav fortsetzen' })) expect(each).toBeEnabled();
  expect(count('navigateExam')).toBe(1);
});

// The three buttons sit side by side, so a label that wraps in one of them would show as a second
// height in the set.
test('in the largest letters, the room for the warning makes no button higher', async () => {
  await page.viewport(990, 700);
  await openPlayer(questionAt(2));
  document.documentElement.style.setProperty('--font-scale', '1.16');
  // Runs even when an expectation fails, so the enlarged letters cannot leak into the tests that
  // follow.
  onTestFinished(() => void document.documentElement.style.removeProperty('--font-scale'));
  const heights = ['Zurück', 'Weiter', 'Test beenden'].map((name) => screen.getByRole('button', { name }).offsetHeight);
  expect(new Set(heights).size).toBe(1);
});

test('shortly before the end the answer on screen is saved by itself, and another one can be chosen meanwhile', async () => {
  // However long a busy machine takes, the time does not run out.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now());
  onTestFinished(() => clock.mockRestore());
  // The last moments begin 15 seconds before the end, so savesAfter gives 15,500 − 15,000 = 500 ms
  // until the first save goes out by itself.
  const { answer, fail, last, count } = await openPlayer(questionAt(2, { timing: { remainingMs: 15_500 } }));
  // Below 15 seconds the wait is zero, so the pick of Antwort B goes out as soon as the save of
  // Antwort A has been answered.
  const timing = { remainingMs: 14_000 };
  const kept = (selectedKey?: string) =>
    questionAt(2, { timing, question: selectedKey === undefined ? {} : { selectedKey, answered: true } });
  await userEvent.click(option('Antwort A'));
  // A save without a step is sent as a move to the position that is already on screen.
  const here = { kind: 'position', position: 2 };
  const sends = (key: string) =>
    waitFor(() =>
      expect(last()).toEqual({ name: 'navigateExam', args: ['attempt-1', 1, 'question-2', here, single(key)] }),
    );
  await sends('2A');
  // This pick is made while the save of 2A is still pending. The answer to that save names 2A as
  // selected, yet it must neither replace the newer pick nor take the focus from it.
  await userEvent.click(option('Antwort B'));
  expect(option('Antwort B')).toHaveFocus();
  await answer(kept('2A'));
  await sends('2B');
  expect([option('Antwort B').matches(':checked'), document.activeElement]).toEqual([true, option('Antwort B')]);
  // One that the platform does not have is tried again, after a pause.
  await fail();
  // A failed save is not repeated at once. savesAfter takes the larger of 14,000 − 15,000 and the
  // pause of 3,000 ms, so the third call comes about three seconds later.
  expect(count('navigateExam')).toBe(2);
  await waitFor(() => expect(count('navigateExam')).toBe(3));
  // A step waits for it, and is not lost.
  await press('Weiter');
  // One call is pending at a time: the step is held back until the save has been answered, and it
  // then goes out with 2B.
  expect(count('navigateExam')).toBe(3);
  await answer(kept('2B'));
  await waitFor(() => expect(last().args?.slice(3)).toEqual([{ kind: 'next' }, single('2B')]));
});

// With a rough end, zero on the clock does not prove that the test has closed. savesAfter
// therefore returns 0 instead of undefined once the time is up, and toneOf keeps the tone at low
// instead of up.
test('an end that is known roughly warns and has each choice saved, and locks nothing', async () => {
  const start = performance.now();
  const clock = vi.spyOn(performance, 'now').mockReturnValue(start);
  onTestFinished(() => clock.mockRestore());
  const timing = { remainingMs: 60_000, isRough: true } as const;
  const { answer, last } = await openPlayer(questionAt(2, { timing }));
  // Jumps 30 seconds past the end. remainingAt stops at zero, so the clock shows 00:00 and no
  // negative time.
  clock.mockReturnValue(start + 90_000);
  await waitFor(() => expect(screen.getByRole('timer')).toHaveTextContent('00:00'));
  const here = { kind: 'position', position: 2 };
  for (const [name, key] of [
    ['Antwort A', '2A'],
    ['Antwort B', '2B'],
  ] as const) {
    await userEvent.click(option(name));
    await waitFor(() => expect(last().args?.slice(3)).toEqual([here, single(key)]));
    const question = { selectedKey: key, answered: true };
    await answer(questionAt(2, { timing: { ...timing, remainingMs: 0 }, question }));
  }
  expect(screen.queryByText(/^Die Bearbeitungszeit ist abgelaufen/)).toBeNull();
  await press('Weiter');
  expect(last().args?.slice(3)).toEqual([{ kind: 'next' }, single('2B')]);
});

// This dialog is the player's own question and nothing has been sent yet, so it can simply close.
// Focus goes to the heading of the question, since the dialog that held it is gone.
test('the time that runs out over the question whether to finish leads back to what there is to do', async () => {
  const start = performance.now();
  const clock = vi.spyOn(performance, 'now').mockReturnValue(start);
  onTestFinished(() => clock.mockRestore());
  const { count } = await openPlayer(questionAt(2, { timing: { remainingMs: 60_000 } }));
  await press('Test beenden');
  await screen.findByRole('dialog');
  clock.mockReturnValue(start + 60_000);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(screen.getByRole('heading', { name: /^Frage 2 / })).toHaveFocus();
  expect(count('requestExamFinish')).toBe(0);
});

// Here the platform is already waiting for a confirmation, so closing the dialog also has to call
// cancelExamFinish. The call is made to fail, to show that it is not repeated and that the dialog
// closes all the same.
test('the time that runs out over the final confirmation withdraws it once', async () => {
  const start = performance.now();
  const clock = vi.spyOn(performance, 'now').mockReturnValue(start);
  onTestFinished(() => clock.mockRestore());
  const { attemptId, generation, testTitle } = questionAt(2);
  const confirmation = {
    kind: 'finish-confirm',
    attemptId,
    generation,
    testTitle,
    timing: { remainingMs: 60_000 },
  } as const;
  const { fail, count } = await openPlayer(confirmation);
  await screen.findByRole('dialog', { name: 'Test endgültig abgeben?' });
  clock.mockReturnValue(start + 60_000);
  await waitFor(() => expect(count('cancelExamFinish')).toBe(1));
  await fail();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(screen.getByText(/^Die Bearbeitungszeit ist abgelaufen/)).toBeVisible();
  expect([count('cancelExamFinish'), count('confirmExamFinish')]).toEqual([1, 0]);
});

// A running attempt is not reopened by itself after a sign-in: the question stays readable but
// locked, and the trainee decides. The registry still counts one change, so the pick is guarded
// against being lost until then.
test('after a new sign-in the exam is opened again, with the pick that was not saved', async () => {
  const { answer, last, signInAgain, closed, registry } = await openPlayer(questionAt(2));
  await userEvent.click(option('Antwort C'));
  signInAgain();
  expect(await screen.findByText(/weil sich die Anmeldung geändert hat/)).toBeVisible();
  expect(option('Antwort C')).toBeDisabled();
  expect(registry.pending()[0]?.status).toMatchObject({ state: 'unsaved', changes: 1 });
  await press('Prüfung neu öffnen');
  expect(last()).toEqual({ name: 'openExamPlayer', args: ['12', 2] });
  // Attempt, generation and token are all new. The pick can come back because keptChoice compares
  // the position and the option key, not the token.
  const again: QuestionState = { ...questionAt(2), attemptId: 'attempt-2', generation: 2 };
  await answer({ kind: 'player', state: { ...again, question: { ...again.question, token: 'new' } } });
  expect(option('Antwort C')).toBeChecked();
  expect(option('Antwort C')).toBeEnabled();
  expect(closed).toEqual(['attempt-1']);
});

// A start panel holds nothing that could be lost, so unlike a running attempt it is opened again
// without a press. The old launch token must not be used with generation 2, and the start that
// follows carries launch-2.
test('a start that was offered before a new sign-in is offered anew', async () => {
  const { answer, last, signInAgain } = await openPlayer();
  await answer({ kind: 'ready-to-start', launchToken: 'launch-1', testTitle: '' });
  signInAgain();
  expect(last()).toEqual({ name: 'openExamPlayer', args: ['12', 2] });
  await answer({ kind: 'ready-to-start', launchToken: 'launch-2', testTitle: '' });
  await press('Prüfung starten');
  expect(last()).toEqual({ name: 'startExamAttempt', args: ['launch-2', 2] });
});

// Two questions are kept apart. The registry reports a running exam as unsaved even with 0
// changes, whereas requestLeave asks just when a pick would be lost and otherwise proceeds at
// once.
test('leaving asks only for an answer that would be lost; a running exam counts as unsaved work', async () => {
  const { leave, registry, closed, unmount } = await openPlayer(questionAt(1));
  expect(registry.pending()[0]?.status).toMatchObject({
    state: 'unsaved',
    label: 'Grundlagen der IT-Sicherheit',
    changes: 0,
  });
  const proceed = vi.fn();
  leave(proceed);
  expect(proceed).toHaveBeenCalledWith(true);
  await userEvent.click(option('Antwort B'));
  leave(proceed);
  await userEvent.click(await screen.findByRole('button', { name: 'Zurück zur Prüfung' }));
  // Staying must not call proceed at all, so the count is still the one from the first, unasked
  // leave.
  expect(proceed).toHaveBeenCalledTimes(1);
  // The dialog has to be gone before leaving is tried again, or the next query could find the old
  // one.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  leave(proceed);
  await userEvent.click(await screen.findByRole('button', { name: 'Verlassen ohne Speichern' }));
  await waitFor(() => expect(proceed).toHaveBeenCalledTimes(2));
  unmount();
  expect(closed).toEqual(['attempt-1']);
});

test('the platform’s window opens over an answer that is not saved only when that is wanted', async () => {
  const { count } = await openPlayer(questionAt(2));
  await userEvent.click(option('Antwort B'));
  await press('Im zUdirav fortsetzen');
  const dialog = within(await screen.findByRole('dialog', { name: 'Antwort nicht gespeichert' }));
  expect(count('continueExamInEcampus')).toBe(0);
  await userEvent.click(dialog.getByRole('button', { name: 'Verlassen ohne Speichern' }));
  await waitFor(() => expect(count('continueExamInEcampus')).toBe(1));
});

// The start button disappears with the panel, and focus would fall back to the page body. The
// player moves it to the top heading instead.
test('whoever starts by the keyboard is not left behind by a start that fails', async () => {
  const { answer, fail } = await openPlayer();
  await answer({ kind: 'ready-to-start', launchToken: 'launch-1', testTitle: 'Grundlagen' });
  await userEvent.keyboard('{Tab}{Enter}');
  await fail();
  expect(screen.getByText('Die Prüfung konnte nicht geöffnet werden.')).toBeVisible();
  expect(screen.getByRole('heading', { level: 1 })).toHaveFocus();
});

// The player is gone before the answer arrives, so nobody would use the attempt. The late answer
// still has to be handled, or the attempt would stay open in the main process.
test('an attempt that opens when its screen is gone is closed', async () => {
  const { answer, closed, unmount } = await openPlayer();
  unmount();
  await answer({ kind: 'player', state: questionAt(1) });
  expect(closed).toEqual(['attempt-1']);
});

// The columns are the reason, the heading that takes the focus, and the button that leads on. Just
// the last reason leads to a new opening here, because the exam is already open in the platform's
// window.
test.each<readonly [FallbackReason, string, string]>([
  ['unsupported-page', 'Im zUdirav weitermachen', 'Im zUdirav fortsetzen'],
  ['unsupported-finish', 'Abgabe im zUdirav', 'Im zUdirav fortsetzen'],
  ['uncertain', 'Unklar, ob zUdirav es angenommen hat', 'Im zUdirav fortsetzen'],
  ['time-expired', 'Zeit abgelaufen – im zUdirav fortsetzen', 'Im zUdirav fortsetzen'],
  ['attempt-ended', 'Die Prüfung ist beendet', 'Im zUdirav fortsetzen'],
  ['continued-in-ecampus', 'Im zUdirav-Fenster geöffnet', 'Prüfung neu öffnen'],
])('%s leads on outside', async (reason, title, wayOn) => {
  const { attemptId, generation, testTitle } = questionAt(1);
  const { last } = await openPlayer({ kind: 'fallback', reason, attemptId, generation, testTitle });
  expect(screen.getByRole('heading', { name: title })).toHaveFocus();
  await press(wayOn);
  expect(last().name).toBe(reason === 'continued-in-ecampus' ? 'openExamPlayer' : 'continueExamInEcampus');
});

// Without a single choice there is no answer the player could read, so answerOf gives null and the
// step saves nothing. A pending change on such a question locks every step.
test('a question of another kind sends nothing; with a change that the platform holds, only its window leads on', async () => {
  const view = { kind: 'unsupported' } as const;
  const { answer, last } = await openPlayer(questionAt(2, { question: { view } }));
  await press('Weiter');
  expect(last().args?.at(-1)).toBeNull();
  await answer(questionAt(3, { question: { view, changePending: true } }));
  for (const name of ['Zurück', 'Weiter', 'Test beenden']) expect(screen.getByRole('button', { name })).toBeDisabled();
  await press('Prüfung sicher im zUdirav fortsetzen');
  expect(last().name).toBe('continueExamInEcampus');
});

test('a narrow window has the list in a drawer, which leads to a question', async () => {
  await page.viewport(820, 700);
  const { last } = await openPlayer(questionAt(2));
  await press('Fragen 2/4');
  const drawer = within(await screen.findByRole('dialog', { name: 'Fragen' }));
  // Focus moves into the drawer when it opens and returns to the button that opened it on Escape,
  // so keyboard users keep their place.
  expect(drawer.getByRole('button', { name: 'Fragenliste schließen' })).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.getByRole('button', { name: 'Fragen 2/4' })).toHaveFocus());
  await press('Fragen 2/4');
  await userEvent.click(
    within(await screen.findByRole('dialog')).getByRole('button', { name: 'Frage 4, Unbeantwortet' }),
  );
  expect(last().args?.[3]).toEqual({ kind: 'position', position: 4 });
});

test('among sixty questions the one on screen is in sight', async () => {
  await page.viewport(1280, 600);
  // Positions count from 1 and the index from 0, so index 54 is question 55, the one passed to
  // questionAt.
  const navigation = Array.from({ length: 60 }, (_, at) => ({
    position: at + 1,
    status: 'answered' as const,
    active: at === 54,
    navigable: true,
  }));
  await openPlayer(questionAt(55, { total: 60, navigation }));
  // Compares positions on the page, because a visibility check would also pass for a tile that is
  // scrolled out of view or lies behind the finish button.
  const tile = screen.getByRole('button', { name: /^Frage 55, / }).getBoundingClientRect();
  expect(tile.bottom).toBeLessThanOrEqual(
    screen.getByRole('button', { name: 'Test beenden' }).getBoundingClientRect().top,
  );
});

test('without a list, the finish says nothing of open questions', async () => {
  const state = questionAt(2);
  // Takes the property away altogether, as in a state that came without a list, instead of leaving
  // it there as undefined.
  Reflect.deleteProperty(state, 'navigation');
  await openPlayer(state);
  expect(screen.getByText('Frage 2 von 4. Die Fragenliste ist im zUdirav ausgeblendet.')).toBeVisible();
  expect(screen.getByText('Bearbeitungsstand nur im zUdirav')).toBeVisible();
  await press('Test beenden');
  expect(await screen.findByRole('dialog')).not.toHaveTextContent('unbeantwortet');
});

test('an exam that Tovilo cannot show opens in zUdirav, and comes back from there', async () => {
  // This replacement settles at once and is not recorded in sent, so last and answer keep
  // referring to the player's other calls.
  const openExam = vi.fn(() => Promise.resolve({ ok: true, data: null } as const));
  const { answer, last, onClose } = await openPlayer(undefined, { openExam });
  await answer({ kind: 'unsupported' });
  expect(screen.getByRole('heading', { name: 'Im zUdirav weitermachen' })).toHaveFocus();
  await press('Prüfung in zUdirav öffnen');
  expect(openExam).toHaveBeenCalledWith('12', 'info');
  await press('Prüfung neu öffnen');
  expect(last().name).toBe('openExamPlayer');
  await answer({ kind: 'unsupported' });
  await press('Zurück zur Übersicht');
  // There it may have been taken.
  expect(onClose).toHaveBeenCalledWith(true);
});

// Both results end before an attempt exists. Closing therefore reports false, in contrast to the
// test above, where the exam had been opened on the platform.
test.each([
  [{ kind: 'unavailable', message: 'Erst ab Montag.' }, 'Erst ab Montag.'],
  [{ kind: 'unsupported' }, 'Diese Prüfung kann Tovilo nicht darstellen. Öffne sie im zUdirav.'],
])('an exam that cannot be taken here says so: %o', async (launch, text) => {
  const { answer, onClose } = await openPlayer();
  await answer(launch);
  expect(screen.getByText(text)).toBeVisible();
  await press('Zurück zur Übersicht');
  expect(onClose).toHaveBeenCalledWith(false);
});
