import { act, screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../../bridge';
import type { ExamRecord } from '../../../bridge/exams';
import { resultOf, type KnownExamDetails, type QuestionSolution, type SolutionAnswer } from '../../../bridge/review';
import type { WorkspaceSnapshots } from '../../../bridge/workspace';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { SnapshotsContext } from '../../workspace/useSnapshots';
import { ExamsView } from '../ExamsView';
import { evaluated, rowOf, solutionOf } from '../testing/evaluation';
import { someExams } from '../testing/exams';
import { SolutionBody } from './answers/SolutionBody';
import { totalsOf } from './evaluation';

const rows = [rowOf(1, 2), rowOf(2, 1), rowOf(3, 0), rowOf(4, 2, { hasSolution: false })];
const [offline, expired] = (['offline', 'session-expired'] as const).map(
  (code) => ({ ok: false, code, error: '' }) as const,
);

/** Opens the passed exam; each answer waits until the test gives it. */
async function openExam(evaluation: IpcResult<KnownExamDetails> = evaluated(rows), api: Partial<Api> = {}) {
  const waiting = new Map<string, (answer: IpcResult<QuestionSolution>) => void>();
  const getExamEvaluation = vi.fn<Api['getExamEvaluation']>(() => Promise.resolve(evaluation));
  const getQuestionSolution = vi.fn<Api['getQuestionSolution']>(
    (_refId, _activeId, _pass, id) => new Promise((answer) => waiting.set(id, answer)),
  );
  const view = (exams: readonly ExamRecord[] = someExams) => {
    const known = { exams: { mode: 'off', checkedAt: Date.now(), data: { exams } }, account: {} };
    return (
      <SnapshotsContext value={known as unknown as WorkspaceSnapshots}>
        <ExamsView active openRequest={{ id: 1, refId: '13' }} />
      </SnapshotsContext>
    );
  };
  const inWindow = renderInWindow(view(), {
    api: {
      getExamEvaluation,
      getQuestionSolution,
      onExamsProgress: () => () => undefined,
      markTargetSeen: () => Promise.resolve({ ok: true, data: null }),
      ...api,
    },
  });
  await heading('Dienste');
  return {
    getExamEvaluation,
    getQuestionSolution,
    resume: () => inWindow.show(view(), 1),
    list: (exams: readonly ExamRecord[]) => inWindow.show(view(exams)),
    answer: async (id: string, answer: IpcResult<QuestionSolution> = { ok: true, data: solutionOf(id) }) => {
      await waitFor(() => expect(waiting.has(id)).toBe(true));
      await act(() => Promise.resolve(waiting.get(id)?.(answer)));
      waiting.delete(id);
    },
  };
}

beforeEach(() => page.viewport(1280, 800));

const heading = (name: string | RegExp) => screen.findByRole('heading', { name });
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }));
const paneOf = (position: number) => screen.findByRole('region', { name: `Frage ${position} von 4` });

test('a question without points is no mistake, and adds nothing', () => {
  const free = rowOf(1, 0, { maxPoints: 0 });
  expect(resultOf(free)).toBe('full');
  expect(totalsOf([free])).toEqual({ reached: 0, max: 0, counts: { full: 1, partial: 0, none: 0 } });
  expect(totalsOf(rows)).toMatchObject({ reached: 5, max: 8, percent: 62.5 });
});

test('from the overview to the mistakes, and through them by arrow keys', async () => {
  const { answer, getQuestionSolution } = await openExam();
  expect(await screen.findByText('Antworten werden beim Öffnen aus zUdirav geladen und gespeichert.')).toBeVisible();
  expect(screen.getByRole('button', { name: 'Frage 2: Frage nach 2, 1 / 2 Pkt., Teilweise' })).toBeVisible();
  await press(/^Fehler ansehen\s*2$/);
  await heading(/^Auswertung/);
  expect(screen.getByText('5 / 8 Pkt. · 62,5 %')).toBeVisible();
  expect(await paneOf(2)).toHaveTextContent('1 / 2');
  expect(screen.queryByText('Frage nach 1')).toBeNull();
  await answer('2');
  expect(await screen.findByText('Antwort 2')).toBeVisible();

  await userEvent.keyboard('{ArrowDown}{ArrowDown}');
  expect(await paneOf(3)).toHaveTextContent('2 / 2');
  expect(screen.getByRole('button', { name: 'Nächste Frage' })).toBeDisabled();
  expect(screen.getByRole('button', { name: /Frage nach 3/ })).toHaveFocus();
  await userEvent.keyboard('{ArrowUp}');
  expect(await screen.findByText('Antwort 2')).toBeVisible();
  expect(getQuestionSolution.mock.calls.map(([, , , id]) => id)).not.toContain('1');
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  expect(await heading('Dienste')).toHaveFocus();
  expect(screen.getByText('1 von 3 Antworten auf diesem PC gespeichert')).toBeVisible();
});

test('the filter keeps the question that it shows, else takes the first', async () => {
  await openExam();
  await press('Antworten ansehen');
  await press(/Frage nach 3/);
  await userEvent.click(screen.getByRole('radio', { name: 'Fehler 2' }));
  await paneOf(3);
  await userEvent.click(screen.getByRole('radio', { name: 'Alle Fragen 4' }));
  await press(/Frage nach 4/);
  expect(await paneOf(4)).toHaveTextContent('zUdirav zeigt für diese Prüfung nur die Punkte');
  await userEvent.click(screen.getByRole('radio', { name: 'Fehler 2' }));
  await paneOf(2);
});

test('what a trainer has corrected takes the place of what was kept, the answer on screen too', async () => {
  let correct: (corrected: IpcResult<KnownExamDetails>) => void = () => undefined;
  const { answer } = await openExam(evaluated(rows, [solutionOf('3')]), {
    getExamCorrections: () => new Promise((settle) => (correct = settle)),
  });
  await press('Antworten ansehen');
  await press(/Frage nach 3/);
  expect(await screen.findByText('Antwort 3')).toBeVisible();
  await act(async () => {
    correct(evaluated(rows.with(2, rowOf(3, 2))));
    await Promise.resolve();
  });
  expect(await screen.findByText('7 / 8 Pkt. · 87,5 %')).toBeVisible();
  await answer('3', { ok: true, data: { ...solutionOf('3'), questionHtml: 'Neu bewertet' } });
  expect(await screen.findByText('Neu bewertet')).toBeVisible();
});

test('all answers load one after the other until someone stops it', async () => {
  const { answer, getQuestionSolution } = await openExam(evaluated(rows, [solutionOf('1')]));
  await press('Antworten ansehen');
  expect(await screen.findByText('Antwort 1')).toBeVisible();
  await userEvent.dblClick(await screen.findByRole('button', { name: /^Alle Antworten laden\s*2$/ }));
  await answer('2');
  await press(/^Antworten 1 \/ 2\s*Anhalten$/);
  await answer('3', offline);
  expect(await screen.findByText('Nicht alle Antworten konnten geladen werden.')).toBeVisible();
  await press(/^Alle Antworten laden\s*1$/);
  await answer('3');
  expect(await screen.findByText('Alle Antworten gespeichert')).toBeVisible();
  expect(getQuestionSolution.mock.calls.map(([, , , id]) => id)).toEqual(['2', '3', '3']);
});

test('after a reload, a question is asked for anew, and the old answer does not count', async () => {
  const { answer, getExamEvaluation, getQuestionSolution } = await openExam();
  await press('Antworten ansehen');
  await waitFor(() => expect(getQuestionSolution).toHaveBeenCalledTimes(1));
  await press('Auswertung neu aus zUdirav laden');
  expect(getExamEvaluation.mock.lastCall).toEqual(['13', '5', 0, true]);
  await waitFor(() => expect(getQuestionSolution).toHaveBeenCalledTimes(2));
  await answer('1');
  expect(await screen.findByText('Antwort 1')).toBeVisible();
});

test('points that a trainer corrects while the exams are open bring the evaluation anew', async () => {
  const { getExamEvaluation, list } = await openExam();
  const corrected = 'Frage 2: Frage nach 2, 2 / 2 Pkt., Volle Punkte';
  await screen.findByRole('button', { name: /^Frage 2: .* 1 \/ 2 Pkt/ });
  list(someExams.map((exam) => ({ ...exam })));
  getExamEvaluation.mockResolvedValue(evaluated([rowOf(1, 2), rowOf(2, 2), ...rows.slice(2)]));
  list(someExams.map((exam) => (exam.result ? { ...exam, result: { ...exam.result, points: 9 } } : exam)));
  expect(await screen.findByRole('button', { name: corrected })).toBeVisible();
  expect(getExamEvaluation).toHaveBeenCalledTimes(2);
});

test('an answer that failed can be tried again; one that waits for the sign-in goes on by itself', async () => {
  const { answer, resume } = await openExam();
  await press('Antworten ansehen');
  await answer('1', offline);
  expect(await screen.findByText('Die Antwort konnte nicht geladen werden.')).toBeVisible();
  await press('Erneut versuchen');
  await answer('1', expired);
  await waitFor(() => expect(screen.queryByRole('status', { name: 'Antwort wird geladen' })).toBeNull());
  resume();
  await answer('1');
  expect(await screen.findByText('Antwort 1')).toBeVisible();
});

test('whoever asks again for an answer reads on at its question, and goes on from there by arrow keys', async () => {
  const { answer } = await openExam();
  await press('Antworten ansehen');
  await answer('1', offline);
  (await screen.findByRole('button', { name: 'Erneut versuchen' })).focus();
  await userEvent.keyboard('{Enter}');
  await waitFor(async () => expect(await heading('Frage nach 1')).toHaveFocus());
  await userEvent.keyboard('{ArrowDown}');
  await waitFor(() => expect(screen.getByRole('button', { name: /Frage nach 2/ })).toHaveFocus());
});

test('what an expired sign-in kept from loading comes after the next one, also where nobody looked at it then', async () => {
  const { answer, getExamEvaluation, resume } = await openExam();
  await press('Antworten ansehen');
  await answer('1', expired);
  await press('Nächste Frage');
  await answer('2');
  expect(await screen.findByText('Antwort 2')).toBeVisible();
  resume();
  await press('Vorherige Frage');
  await answer('1');
  expect(await screen.findByText('Antwort 1')).toBeVisible();
  expect(getExamEvaluation).toHaveBeenCalledTimes(1);
});

test('an evaluation that cannot be loaded says so, and one without mistakes too', async () => {
  const { getExamEvaluation } = await openExam(offline);
  expect(await screen.findByText('Die Auswertung konnte nicht geladen werden.')).toBeVisible();
  getExamEvaluation.mockResolvedValue(evaluated([rowOf(1, 2)]));
  await press('Erneut versuchen');
  await press('Antworten ansehen');
  expect(screen.queryByRole('button', { name: /Fehler ansehen/ })).toBeNull();
  await userEvent.click(await screen.findByRole('radio', { name: 'Fehler 0' }));
  expect(await screen.findByText('Keine Fehler: Jede Frage brachte volle Punkte.')).toBeVisible();
  expect(screen.getByText('Wähle links eine Frage, um deine Antwort zu sehen.')).toBeVisible();
});

test('a narrow window shows either the list or the question', async () => {
  await page.viewport(900, 700);
  await openExam();
  await press('Antworten ansehen');
  await paneOf(1);
  expect(screen.queryByRole('button', { name: /Frage nach 3/ })).toBeNull();
  await press('Alle Fragen');
  await press(/Frage nach 3/);
  await paneOf(3);
});

const option = (html: string, selected: boolean, verdict?: 'correct' | 'wrong') => ({
  html,
  selected,
  ...(verdict && { verdict }),
});

test.each<readonly [string, SolutionAnswer, readonly string[], readonly string[]]>([
  [
    'a wrong single choice',
    { type: 'single_choice', options: [option('A', true, 'wrong'), option('B', false)], showsBest: false },
    ['Falsch', 'zUdirav zeigt bei Single Choice nicht, welche Antwort richtig gewesen wäre.'],
    ['Du hast diese Frage nicht beantwortet.'],
  ],
  [
    'a wrong single choice whose right option zUdirav shows',
    { type: 'single_choice', options: [option('A', true, 'wrong'), option('B', false)], showsBest: true },
    ['Falsch'],
    ['zUdirav zeigt bei Single Choice nicht, welche Antwort richtig gewesen wäre.'],
  ],
  [
    'a wrong single choice beside the option that should have been chosen',
    {
      type: 'single_choice',
      options: [option('A', true, 'wrong'), option('B', false, 'wrong'), option('C', false, 'correct')],
      showsBest: false,
    },
    [],
    ['zUdirav zeigt bei Single Choice nicht, welche Antwort richtig gewesen wäre.'],
  ],
  [
    'a single choice without an answer',
    { type: 'single_choice', options: [option('A', false, 'wrong'), option('B', false, 'wrong')] },
    ['Du hast diese Frage nicht beantwortet.'],
    ['Falsch'],
  ],
  [
    'a multiple choice without an answer',
    { type: 'multiple_choice', exactRows: true, options: [option('A', false, 'wrong'), option('B', false, 'correct')] },
    ['Fälschlich ausgelassen', 'Richtig ausgelassen', 'Du hast diese Frage nicht beantwortet.'],
    [],
  ],
  [
    'gaps',
    {
      type: 'cloze',
      textHtml: 'Ein <span data-gap="0"></span> und <span data-gap="1"></span><span data-gap="7"></span>.',
      gaps: [{ value: '' }, { value: '62', verdict: 'correct' }],
    },
    ['leer', '62'],
    [],
  ],
  ['no pairs', { type: 'matching', exactRows: false, pairs: [] }, ['Du hast nichts zugeordnet.'], []],
])('%s', async (_, answer, texts, absent) => {
  const onOpen = vi.fn();
  renderInWindow(<SolutionBody solution={solutionOf('1', answer, true)} onOpenInEcampus={onOpen} />);
  await screen.findByText('Text 1');
  for (const text of texts) expect(screen.getByText(text)).toBeVisible();
  for (const text of absent) expect(screen.queryByText(text)).toBeNull();
  await userEvent.click(within(document.body).getByRole('button', { name: 'Ergebnisse in zUdirav öffnen' }));
  expect(onOpen).toHaveBeenCalled();
});
