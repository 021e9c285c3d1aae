/*
 * Drives the practice card and the practice itself through a real browser window, with the bridge
 * calls replaced by stubs. Two helpers set the stage: renderCard holds each preparation open until
 * the test settles it, and startPractice walks through the setup into a running practice. The
 * tests then act through roles and the German texts on screen, so a changed wording breaks them as
 * well as changed behaviour. Focus, announcements and layout are checked alongside the results.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { createRef } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../../bridge';
import type { PracticeInfo, PracticeRecord, UsableQuestion } from '../../../bridge/practice';
import { filledStatuses, listen } from '../../kit/testing/heard';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { UnsavedWorkRegistry } from '../../unsaved/UnsavedWorkRegistry';
import { UnsavedWorkContext } from '../../unsaved/useUnsavedWork';
import { examOf } from '../testing/exams';
import { matching, multipleChoice, practiceOf, singleChoice } from '../testing/practice';
import { PracticeCard } from './PracticeCard';
import { PracticeExam2, type PracticeHandle } from './PracticeExam2';

const exam = examOf('12', 'Netze');
/**
 * The time of finishing is the only thing that varies, which is how a test presents a newer
 * evaluation of the same exam.
 */
const evaluationAt = (finishedAt: string) =>
  ({ ok: true, data: { refId: '12', activeId: '5', pass: 0, finishedAt, rows: [] } }) as const;
const evaluation = evaluationAt('2026-02-27T09:41:00Z');
// Runs before each test because some of them shrink the window, and the size would otherwise stay
// for the next one.
beforeEach(() => page.viewport(1280, 800));

/**
 * Throws if no button or more than one matches, and does not wait: the button has to be on screen
 * already.
 */
const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }));
const found = <Data,>(data: Data): IpcResult<Data> => ({ ok: true, data });
/**
 * The numbers add up: 2 usable and 1 of an unsupported type make 3 questions.
 */
const summary = { questionCount: 3, usable: 2, unsupportedType: 1, noSolution: 0, unsafeContent: 0 };

/** Draws the card; each preparation waits until the test answers it. */
async function renderCard(info: IpcResult<PracticeInfo>) {
  // Does nothing until a preparation begins. Each call of preparePractice puts its own resolver
  // here, so an answer reaches the latest preparation.
  let answer: (answer: IpcResult<PracticeInfo>) => void = () => undefined;
  // Resolves without settling the preparation. A test that cancels must still answer the pending
  // call itself.
  const cancel = vi.fn<Api['cancelPracticePreparation']>(() => Promise.resolve(found(null)));
  const onOpen = vi.fn();
  const inWindow = renderInWindow(<PracticeCard exam={exam} evaluation={evaluation} onOpen={onOpen} />, {
    api: {
      getPracticeInfo: () => Promise.resolve(info),
      preparePractice: () => new Promise((settle) => (answer = settle)),
      cancelPracticePreparation: cancel,
    },
  });
  // Lets the promise of getPracticeInfo settle, so the card is drawn from it before the test
  // looks.
  await act(() => Promise.resolve());
  return {
    ...inWindow,
    cancel,
    onOpen,
    answer: (what: typeof info) =>
      act(async () => {
        // Settles the pending call and then yields once inside act, so the state updates that
        // follow from the answer are flushed too.
        answer(what);
        await Promise.resolve();
      }),
  };
}

// Each row holds the end of the test's name, what the bridge says and the text expected in the
// card; null means that no card may appear. A duration of 5400 seconds has to read as 1 hour 30
// minutes.
test.each<readonly [string, IpcResult<PracticeInfo>, string | null]>([
  [
    'is ready',
    found({ kind: 'ready', summary: { ...summary, originalDurationSeconds: 5400 } }),
    '2 Fragen als Übung · ca. 1 Std. 30 Min. im Original',
  ],
  ['has nothing to ask', found({ kind: 'none', summary }), 'Für diese Prüfung sind noch keine unterstützten Lösungen'],
  ['is none to practise', found({ kind: 'unavailable' }), null],
  ['cannot be asked about', { ok: false, code: 'unknown', error: '' }, null],
])('an exam that %s', async (_, info, text) => {
  await renderCard(info);
  if (text === null) expect(screen.queryByRole('heading')).toBeNull();
  else expect(screen.getByRole('region', { name: 'Als Übung wiederholen' })).toHaveTextContent(text);
});

test('Escape stops a preparation; what cannot be kept is said; a card that is gone opens nothing', async () => {
  const { answer, cancel, onOpen, show } = await renderCard(found({ kind: 'prepare', questionCount: 3, missing: 2 }));
  // Goes through the card's button and the dialog's confirmation. As no progress is ever reported
  // here, the dialog must show the reading of the evaluation, with the focus on its heading.
  const begin = async () => {
    await press('Als Übung wiederholen');
    await press('Fragen laden');
    expect(screen.getByRole('dialog', { name: 'Übung wird vorbereitet' })).toHaveTextContent('Auswertung wird gelesen');
    expect(screen.getByRole('heading', { name: 'Übung wird vorbereitet' })).toHaveFocus();
  };
  await begin();
  await userEvent.keyboard('{Escape}');
  expect(cancel).toHaveBeenCalledOnce();
  // Escape has only asked for the stop; it is this answer that closes the dialog and brings the
  // message and the focus back to the card's button.
  await answer({ ok: false, code: 'cancelled', error: '' });
  expect(await screen.findByText(/^Vorbereitung abgebrochen/)).toBeVisible();
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(screen.getByRole('button', { name: 'Als Übung wiederholen' })).toHaveFocus();

  await begin();
  // An answer that still says "prepare" means that questions are missing after the attempt, which
  // has to be reported as a failure.
  await answer(found({ kind: 'prepare', questionCount: 3, missing: 2 }));
  expect(await screen.findByText('Die Übung konnte nicht vorbereitet werden.')).toBeVisible();

  await begin();
  // What became of the last one would stand over the practice.
  expect(document.querySelector('.toast:not([data-leaving])')).toBeNull();
  // Replaces the card while its preparation is pending. The answer "ready" that arrives afterwards
  // must not open a practice for an exam the user has left.
  show(<p>Eine andere Prüfung</p>);
  await answer(found({ kind: 'ready', summary }));
  expect(onOpen).not.toHaveBeenCalled();
});

test('a preparation that finds nothing to practise leads on to what is said about it', async () => {
  const { answer } = await renderCard(found({ kind: 'prepare', questionCount: 3, missing: 2 }));
  // Uses the keyboard rather than clicks, since browsers show a focus ring after keyboard input
  // that they may omit after a mouse click. Without that, the outline check at the end could pass
  // for the wrong reason.
  for (const name of ['Als Übung wiederholen', 'Fragen laden']) {
    screen.getByRole('button', { name }).focus();
    await userEvent.keyboard('{Enter}');
  }
  await answer(found({ kind: 'none', summary }));
  const nothing = screen.getByText(/^Für diese Prüfung sind noch keine/);
  expect(nothing).toHaveFocus();
  // Nothing can be done with it.
  expect(nothing).toHaveStyle({ outlineStyle: 'none' });
});

/** Opens a practice and starts a run with all its questions. */
async function startPractice(record: PracticeRecord, timed = false) {
  const handle = createRef<PracticeHandle>();
  const onFinished = vi.fn();
  const unsaved = new UnsavedWorkRegistry();
  // Read anew at each openPractice call, so replacing it changes what the next opening returns.
  let current = record;
  // Builds the same tree around another evaluation. The handle and the registry are shared between
  // calls, so a second rendering updates the running practice instead of starting over.
  const view = (known: typeof evaluation) => (
    <UnsavedWorkContext value={unsaved}>
      <main style={{ height: '100vh' }}>
        <PracticeExam2
          ref={handle}
          exam={exam}
          active
          evaluation={known}
          titleRef={createRef()}
          lastMistakes={[]}
          onFinished={onFinished}
          onClose={() => undefined}
        />
      </main>
    </UnsavedWorkContext>
  );
  const { show } = renderInWindow(view(evaluation), {
    api: { openPractice: () => Promise.resolve(found(current)) },
  });
  await screen.findByRole('heading', { name: 'Übung einrichten' });
  // This radio exists only for a record with an original duration; a timed start without one would
  // fail here.
  if (timed) await userEvent.click(screen.getByRole('radio', { name: /^Originales Zeitlimit/ }));
  await press(/starten$/);
  return {
    onFinished,
    unsaved,
    leave: (proceed: () => void) => act(() => handle.current?.requestLeave(proceed)),
    // The order matters: the corrected record must be in place before the newer evaluation is
    // shown, because that is what makes the practice fetch it. The last step lets the fetched
    // record arrive.
    correct: async (corrected: PracticeRecord) => {
      current = corrected;
      show(view(evaluationAt('2026-02-27T09:42:00Z')));
      await act(() => Promise.resolve());
    },
  };
}

/**
 * Ends a run by hand, which takes a confirmation. The search stays within the dialog, and the
 * title awaited at the end is the one for a run that did not run out of time.
 */
const finish = async () => {
  await press('Übung beenden');
  await userEvent.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Übung auswerten' }));
  await screen.findByRole('heading', { name: 'Übung ausgewertet' });
};

test('only answers are worth a question before one leaves', async () => {
  const { leave, unsaved } = await startPractice(practiceOf([singleChoice('q1'), singleChoice('q2')]));
  const proceed = vi.fn();
  // Nothing is answered yet, so leaving goes ahead at once and no dialog is awaited.
  leave(proceed);
  expect(proceed).toHaveBeenCalledOnce();
  // Tab reaches the first answer and the space selects it, which also shows that the focus stands
  // just before the answers after the start.
  await userEvent.keyboard('{Tab} ');
  expect(screen.getByRole('radio', { name: 'A zu q1' })).toBeChecked();
  // One answer counts as one change, and it cannot be saved, only discarded.
  expect(unsaved.pending()).toMatchObject([{ status: { label: 'Netze', changes: 1, canSave: false } }]);
  leave(proceed);
  await userEvent.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Übung verwerfen' }));
  // The count includes the call from before the answer, so two means that discarding led to
  // exactly one more.
  await waitFor(() => expect(proceed).toHaveBeenCalledTimes(2));
});

test('what is matched is said as it changes, not again with each question or dialog, and the result in the end', async () => {
  // Has to listen before the practice is drawn, or early announcements would be missed.
  const heard = listen();
  await startPractice(practiceOf([singleChoice('q1'), matching('q2')]));
  await press('Weiter');
  expect(filledStatuses()).toEqual([]);
  const question = within(screen.getByRole('group', { name: 'Frage q2?' }));
  await userEvent.click(question.getByRole('combobox', { name: 'A zu q2' }));
  await userEvent.click(screen.getByRole('option', { name: 'Ziel 1' }));
  // Comparing the whole filtered list, not just its last entry, proves that the count was
  // announced once.
  await waitFor(() => expect(heard.filter((words) => words.includes('zugeordnet'))).toEqual(['1 von 3 zugeordnet']));
  await finish();
  // The first question is unanswered and the second has 1 of 3 pairs, so neither is right. The \s
  // also accepts a non-breaking space before the percent sign.
  await waitFor(() => expect(heard.at(-1)).toMatch(/^0 von 2 richtig, 0\s%$/));
});

test('the time that runs out answers whoever was asked about leaving', async () => {
  // A limit of 600 seconds, which the test later jumps over in one step instead of waiting.
  const { leave } = await startPractice(practiceOf([singleChoice('q1')], { originalDurationSeconds: 600 }), true);
  await userEvent.click(screen.getByRole('radio', { name: 'A zu q1' }));
  const proceed = vi.fn();
  leave(proceed);
  await screen.findByRole('dialog');
  // Sets the clock 600,000 milliseconds ahead, the full limit, and holds it there until the mock
  // is restored.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 600_000);
  await waitFor(() => expect(screen.getByRole('heading', { name: 'Zeit abgelaufen' })).toHaveFocus());
  clock.mockRestore();
  expect(screen.queryByRole('dialog')).toBeNull();
  // Running out of time closes the question about leaving without a yes, so the results stay on
  // screen.
  expect(proceed).not.toHaveBeenCalled();
});

test('the review says what was right of each kind, answered or not', async () => {
  const record = practiceOf([singleChoice('q1'), multipleChoice('q2'), matching('q3')]);
  const { onFinished, unsaved } = await startPractice(record);
  await userEvent.click(screen.getByRole('radio', { name: 'B zu q1' }));
  await press('Weiter');
  for (const option of ['A zu q2', 'B zu q2']) await userEvent.click(screen.getByRole('checkbox', { name: option }));
  await finish();
  // All three count as mistakes: q1 has B instead of A, q2 has A and B ticked where A and C are
  // right, and q3 was never answered.
  expect(onFinished).toHaveBeenCalledWith(['q1', 'q2', 'q3']);
  expect(unsaved.pending()).toEqual([]);
  await press('Antworten ansehen');
  // The first list items on the page belong to the question navigation, one for each question, so
  // as many are skipped to reach the answers. It is a function because the rows change with each
  // question.
  const rows = () => within(screen.getByRole('main')).getAllByRole('listitem').slice(record.questions.length);
  const marks = () => rows().map(({ textContent }) => textContent);
  expect(marks()).toEqual(['A zu q1Richtige Antwort', 'B zu q1Deine Antwort', 'C zu q1']);
  await press('Weiter');
  expect(marks()).toEqual([
    'A zu q2Richtige Auswahl · von dir gewählt',
    'B zu q2Deine Übungsauswahl · falsch',
    'C zu q2Richtige Auswahl · von dir nicht gewählt',
  ]);
  await press('Weiter');
  // An unanswered matching question still names the right target beside the note that nothing was
  // assigned.
  expect(marks()[0]).toBe('A zu q3Deine Zuordnung: Noch nicht zugeordnetRichtige Zuordnung: Ziel 1');
  expect(screen.getByText('Du hast diese Frage nicht beantwortet.')).toBeVisible();
});

test('what a trainer has corrected counts in the middle of a run; a question without a right answer goes', async () => {
  const [first, second, third] = [singleChoice('q1'), singleChoice('q2'), singleChoice('q3')];
  const { correct } = await startPractice(practiceOf([first, second, third]));
  await press('Weiter');
  await userEvent.click(screen.getByRole('radio', { name: 'B zu q2' }));
  // Stands in for q1 once it has lost its right answer: the id stays the same, but the question
  // can no longer be asked.
  const leftOut = { kind: 'unsupported', id: 'q1', originalPosition: 1, reason: 'no-solution' } as const;
  await correct(practiceOf([leftOut, { ...singleChoice('q2'), correctKey: 'q2B' } as UsableQuestion, third]));
  // The run stood at question 2 of 3. With q1 gone, q2 is question 1 of 2 and keeps the answer
  // already given.
  expect(screen.getByRole('heading', { name: 'Übungsfrage 1 von 2' })).toBeVisible();
  expect(screen.getByRole('radio', { name: 'B zu q2' })).toBeChecked();
  await finish();
  // B is now the right key for q2, and q3 is unanswered, hence 1 of 2.
  expect(screen.getByText('1 / 2 richtig')).toBeVisible();
  // Brings back the old key for q2 after the run has ended. The same answer B is now wrong, so the
  // results on screen must drop to 0 of 2.
  await correct(practiceOf([leftOut, second, third]));
  expect(screen.getByText('0 / 2 richtig')).toBeVisible();
});

test('a narrow window has the questions in a drawer', async () => {
  await page.viewport(820, 700);
  await startPractice(practiceOf([singleChoice('q1'), singleChoice('q2')]));
  // The button's label carries the position, here question 1 of 2.
  await press('Fragen 1/2');
  await userEvent.click(
    within(await screen.findByRole('dialog', { name: 'Fragen' })).getByRole('button', { name: /^Übungsfrage 2/ }),
  );
  // Choosing a question has to close the drawer as well as move there.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(screen.getByRole('radio', { name: 'A zu q2' })).toBeVisible();
});

test('in a low window a long title leaves the room to the answers', async () => {
  await page.viewport(1093, 614);
  await startPractice(
    practiceOf([singleChoice('q1')], { title: 'Serverdienste bereitstellen und verwalten '.repeat(9) }),
  );
  const title = screen.getByRole('heading', { level: 1 });
  // Allows two lines of title. The extra pixel covers rounding, as clientHeight is a whole number
  // while the line height may be a fraction; at 28.8 pixels per line the limit is 58.6.
  expect(title.clientHeight).toBeLessThanOrEqual(2 * Number.parseFloat(getComputedStyle(title).lineHeight) + 1);
});
