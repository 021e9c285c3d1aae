/*
 * Drives the exams view in a real browser, from the first reading to an exam that is taken, with
 * the workspace snapshots and the window's api replaced. Readings stay pending until a test
 * answers them, so each state in between can be looked at. A test usually renders with some known
 * exams, acts by mouse or keyboard, answers or reports progress, and then checks text, focus and
 * the calls made. Showing again with other values stands for a workspace that changed under the
 * open view.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../bridge';
import type { ExamRecord, ExamsProgress } from '../../bridge/exams';
import type { OperationHandle } from '../../bridge/operation';
import type { SourceSnapshot, WorkspaceSnapshots } from '../../bridge/workspace';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { UnsavedWorkRegistry } from '../unsaved/UnsavedWorkRegistry';
import { UnsavedWorkContext } from '../unsaved/useUnsavedWork';
import type { OpenRequests } from '../workspace/openRequests';
import { SnapshotsContext } from '../workspace/useSnapshots';
import { ExamsView } from './ExamsView';
import { attemptApi, questionAt } from './testing/attempt';
import { examOf, someExams } from './testing/exams';

type Exams = readonly ExamRecord[];
type Progress = ExamsProgress & OperationHandle;

/**
 * What a test may vary between two drawings; whatever is left out goes back to its default, it is
 * not carried over from the last one.
 */
interface Shown {
  readonly known?: Exams | null;
  readonly source?: Partial<SourceSnapshot<unknown>>;
  readonly openRequest?: OpenRequests['exams'];
  readonly newExams?: readonly string[];
}

/** Draws the exams as they stand in the workspace; each reading waits until the test answers it. */
function renderExams(first: Shown = {}, api: Partial<Api> = {}) {
  // The resolvers of the readings still waiting, oldest first. Each call of getExams adds one and
  // each answer() takes one off, so the answers must be given in the order of the readings.
  const answers: ((answer: IpcResult<Exams>) => void)[] = [];
  const getExams = vi.fn<Api['getExams']>(() => new Promise((answer) => answers.push(answer)));
  const markTargetSeen = vi.fn(() => Promise.resolve({ ok: true, data: null } as const));
  const followers = new Set<(progress: Progress) => void>();
  // Made once, outside view(), so that drawing again does not swap the registry under work that is
  // already registered.
  const unsaved = new UnsavedWorkRegistry();
  const view = ({ known = null, source, openRequest = null, newExams = [] }: Shown) => {
    // A null list gives null data, meaning that nothing is known yet, whereas an empty array gives
    // a list without exams. The source is spread last and can therefore override the mode, the age
    // and even the data.
    const exams = { mode: 'off', checkedAt: Date.now(), data: known && { exams: known }, ...source };
    // The target has the form that markTargetSeen is later called with: '13' becomes 'exam:13'.
    const attention = newExams.map((refId) => ({ kind: 'exams', id: `exam:${refId}:1`, target: `exam:${refId}` }));
    return (
      <SnapshotsContext value={{ exams, account: { attention } } as unknown as WorkspaceSnapshots}>
        <UnsavedWorkContext value={unsaved}>
          <div className="view">
            <ExamsView active openRequest={openRequest} />
          </div>
        </UnsavedWorkContext>
      </SnapshotsContext>
    );
  };
  const inWindow = renderInWindow(view(first), {
    api: {
      getExams,
      markTargetSeen,
      onExamsProgress: (follower) => {
        followers.add(follower);
        return () => followers.delete(follower);
      },
      ...api,
    },
  });
  return {
    ...inWindow,
    getExams,
    markTargetSeen,
    show: (shown: Shown, resumes?: number) => inWindow.show(view(shown), resumes),
    // Waits inside act, so that the updates following the answer are drawn before the test goes
    // on. With no reading pending it does nothing.
    answer: (answer: IpcResult<Exams>) => act(() => Promise.resolve(answers.shift()?.(answer))),
    report: (progress: ExamsProgress) =>
      act(() => {
        // Progress carries the id that the view handed to its latest reading as first argument.
        // Call it after a reading has begun, else the id is empty.
        const [operationId = ''] = getExams.mock.lastCall ?? [];
        for (const follower of followers) follower({ ...progress, operationId, generation: 1 });
      }),
  };
}

const card = (name: string) => screen.findByRole('article', { name });
const heading = (name: string | RegExp) => screen.findByRole('heading', { level: 1, name });
const offline = { ok: false, code: 'offline', error: '' } as const;

test('the first reading shows how far it is, then exams as they come, then all of them', async () => {
  const { answer, report } = renderExams();
  expect(await screen.findByText('Prüfungsbereich wird ermittelt')).toBeVisible();
  const [none] = someExams;
  // Just one exam is known in this phase, and its card has to say that it is still being read.
  report({ phase: 'listing', current: 0, total: 5, exams: none ? [none] : [] });
  expect(await card('Ohne Termin')).toHaveTextContent('Wird gelesen…');
  expect(screen.getByRole('heading', { name: 'Noch nicht zugeordnet (1)' })).toBeVisible();
  report({ phase: 'details', current: 2, total: 5, exams: someExams });
  // Two of five pages are 40 percent.
  expect(screen.getByRole('progressbar', { name: 'Gelesene Prüfungsseiten' })).toHaveAttribute('value', '40');
  await answer({ ok: true, data: someExams });
  expect(await card('Sicherheit')).toHaveTextContent('noch 3 Std.');
  expect(await card('Ohne Termin')).toHaveTextContent('Status unbekannt');
  expect(screen.queryByRole('progressbar')).toBeNull();
  // Two exams stand under the results, but the missed one has no result. That leaves 1 of 1
  // passed, and the mean is the 80 % of the other.
  expect(screen.getByText('1 von 1 bestanden · Ø 80 % · 1 jetzt bearbeitbar · 1 anstehend')).toBeVisible();
});

test('a card names the day of its title where the exam is open for longer, and else that of its start', async () => {
  // Open from 2 to 20 March. The 9th lies within and is shown as the day; 23 February lies before
  // the start, so the card falls back to the 2nd.
  const info = { start: '2026-03-02T07:00:00Z', end: '2026-03-20T15:00:00Z' };
  const on = (refId: string, title: string, examDate: string) =>
    examOf(refId, title, { examDate, info, status: 'unknown' });
  renderExams({ known: [on('1', 'Netze', '2026-03-09'), on('2', 'Dienste', '2026-02-23')] });
  const days = [await card('Netze'), await card('Dienste')].map(
    (each) => within(each).getByRole('group', { name: 'Termin' }).textContent,
  );
  expect(days).toEqual(['09März 2026', '02März 2026']);
});

test('known exams are there at once; they are read only when they are old and nobody else reads them', async () => {
  const { getExams, show } = renderExams({ known: someExams });
  await card('Netze');
  expect(getExams).not.toHaveBeenCalled();
  // Eighty minutes, which is enough for the list to count as old.
  const old = { checkedAt: Date.now() - 80 * 60_000 };
  // Mode 'active' means that the workspace does the reading: the view tells the age but does not
  // read as well.
  show({ known: someExams, source: { ...old, mode: 'active' } });
  expect(await screen.findByText('Datenstand älter als die Prüf-Intervalle')).toBeVisible();
  expect(getExams).not.toHaveBeenCalled();
  // The mode is back at the default 'off', and the same age now leads to a reading.
  show({ known: someExams, source: old });
  await waitFor(() => expect(getExams).toHaveBeenCalledTimes(1));
  expect(await screen.findByText('Aktualisierung läuft …')).toBeVisible();
  expect(await card('Netze')).toBeVisible();
});

test('where a course cannot be read, what was read since takes the place of the old list and loses no exam', async () => {
  // Netze gets a folder here, and this is what tells it apart below: it survives the partial
  // reading, while Ohne Termin, absent from the answer, goes.
  const known = someExams.map((exam) => (exam.title === 'Netze' ? { ...exam, folderRefId: '3' } : exam));
  const day = 24 * 60 * 60_000;
  // A day old, so that the view starts a reading by itself, and marked as incomplete, so that its
  // answer is not taken for the whole.
  const { answer, show } = renderExams({ known, source: { checkedAt: Date.now() - day, problem: 'incomplete' } });
  expect(await card('Ohne Termin')).toBeVisible();
  await answer({ ok: true, data: [examOf('15', 'Datenbanken')] });
  expect(await card('Datenbanken')).toBeVisible();
  expect(await card('Netze')).toBeVisible();
  expect(screen.queryByRole('article', { name: 'Ohne Termin' })).toBeNull();
  expect(screen.queryByText('Datenstand älter als die Prüf-Intervalle')).toBeNull();
  // Dated a day ahead to be newer than the answer just read, and without a problem: the snapshot's
  // list counts again.
  show({ known, source: { checkedAt: Date.now() + day, problem: null } });
  expect(await card('Ohne Termin')).toBeVisible();
});

test('an exam is opened and left by the keyboard, and its pages open in zUdirav', async () => {
  const openExam = vi.fn(() => Promise.resolve(offline));
  const { markTargetSeen } = renderExams({ known: someExams, newExams: ['13'] }, { openExam });
  await userEvent.click(await screen.findByRole('tab', { name: 'Anstehend (2)' }));
  // The arrow key moves from the upcoming exams to the next tab, the results.
  await userEvent.keyboard('{ArrowRight}');
  const row = await screen.findByRole('button', { name: /^Dienste\s*Neu/ });
  expect(row).toHaveTextContent('8 / 10 Pkt. · 80 %');
  expect(screen.getByRole('button', { name: /^Verpasst/ })).toHaveTextContent('Kein Ergebnis');
  row.focus();
  await userEvent.keyboard('{Enter}');
  expect(await heading('Dienste')).toHaveFocus();
  expect(markTargetSeen).toHaveBeenCalledWith('exam:13');
  await userEvent.click(screen.getByRole('button', { name: 'Ergebnisse in zUdirav öffnen' }));
  // This call answers that it is offline, hence the message that follows.
  expect(openExam).toHaveBeenCalledWith('13', 'results');
  expect(await screen.findByText('Die Seite konnte nicht geöffnet werden.')).toBeVisible();
  // Alt and the left arrow go back to the list. The tab chosen before must still be selected
  // there.
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  expect(await heading('Prüfungen')).toHaveFocus();
  expect(screen.getByRole('tab', { name: 'Ergebnisse (2)' })).toHaveAttribute('aria-selected', 'true');
});

test('the columns of the results stand in line, however long a result is', async () => {
  await page.viewport(1280, 800);
  // 35.25 of 38 points are 92.76 percent, a far longer text than '8 / 10' and '80 %' in another
  // row.
  const result = { attempts: [], passed: true, points: 35.25, maxPoints: 38, percent: 92.76 };
  renderExams({ known: [...someExams, examOf('15', 'Datenbanken', { status: 'passed', result })] });
  await userEvent.click(await screen.findByRole('tab', { name: 'Ergebnisse (3)' }));
  const places = screen
    .getAllByText('Punkte · Prozent', { selector: 'small' })
    .map(({ parentElement }) => parentElement?.getBoundingClientRect().left);
  // Checked first, since a single match would also give a set of size one and prove nothing about
  // alignment.
  expect(places).toHaveLength(3);
  expect(new Set(places).size).toBe(1);
});

test('a wish from elsewhere waits for the list that may hold its exam, and is dropped when it does not', async () => {
  // Exam 13 is Dienste, but no list is known yet, so the wish cannot be met at once.
  const { answer, show } = renderExams({ openRequest: { id: 1, refId: '13' } });
  await screen.findByText('Prüfungsbereich wird ermittelt');
  await answer({ ok: true, data: someExams });
  expect(await heading('Dienste')).toBeVisible();
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  // The list is settled and has no exam 99, which drops the second wish.
  show({ known: someExams, openRequest: { id: 2, refId: '99' } });
  await heading('Prüfungen');
  const [first] = someExams;
  // The same wish again, now with its exam in the list. A dropped wish must not come back to life
  // and lead the reader away.
  show({ known: first ? [...someExams, { ...first, refId: '99' }] : [], openRequest: { id: 2, refId: '99' } });
  // The added exam copies one without a folder, so the count of 2 shows that the new list is
  // drawn. Only then does it mean something that the view stayed on the list.
  await waitFor(() => expect(screen.getByRole('heading', { name: 'Noch nicht zugeordnet (2)' })).toBeVisible());
  expect(await heading('Prüfungen')).toBeVisible();
});

test('a failed reading says why; it goes on by itself after a new sign-in', async () => {
  const { answer, getExams, show } = renderExams();
  await answer(offline);
  const failed = await screen.findByRole('region', { name: 'Laden fehlgeschlagen' });
  await userEvent.click(within(failed).getByRole('button', { name: 'Erneut versuchen' }));
  // Trying again would not help without a session, so the button has to go.
  await answer({ ok: false, code: 'session-expired', error: '' });
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Erneut versuchen' })).toBeNull());
  show({}, 1);
  // The first reading, the one by button and the one after the sign-in.
  await waitFor(() => expect(getExams).toHaveBeenCalledTimes(3));
  await answer({ ok: true, data: [] });
  await userEvent.click(await screen.findByRole('button', { name: 'Erneut versuchen' }));
  // An empty answer offers the button as well, and a reading asked for by hand passes true.
  expect(getExams.mock.lastCall?.[1]).toBe(true);
});

test('whoever searches again by keyboard waits at the heading, and goes on from there', async () => {
  const { answer } = renderExams();
  const button = () => screen.findByRole('button', { name: 'Erneut versuchen' });
  const searchAgain = async () => {
    await userEvent.keyboard('{Enter}');
    await waitFor(async () => expect(await heading('Prüfungen')).toHaveFocus());
  };
  await answer(offline);
  (await button()).focus();
  await searchAgain();
  await answer({ ok: true, data: [] });
  // With no exams found, the focus moves from the heading to the button, ready for another Enter.
  // Once exams arrive, it stays on the heading.
  expect(await button()).toHaveFocus();
  await searchAgain();
  await answer({ ok: true, data: someExams });
  await card('Netze');
  expect(await heading('Prüfungen')).toHaveFocus();
});

test('a list that is on screen stays when it cannot be refreshed', async () => {
  const { answer } = renderExams({ known: someExams });
  await userEvent.click(await screen.findByRole('button', { name: 'Aktualisieren' }));
  // The known list is fresh, so this answers the reading that the button began.
  await answer(offline);
  expect(await screen.findByText('Die Prüfungen konnten nicht aktualisiert werden.')).toBeVisible();
  expect(await card('Netze')).toBeVisible();
});

test('nothing leads away from an exam that is taken; after it, the exams are read anew', async () => {
  const { api, sent } = attemptApi();
  const { getExams, show } = renderExams({ known: someExams }, api);
  const start = within(await card('Sicherheit')).getByRole('button', { name: 'Prüfung starten' });
  expect(start).toHaveAccessibleDescription('Sicherheit');
  await userEvent.click(start);
  // The start is answered with a running question at once, without the step in between that asks
  // for confirmation.
  await act(() => Promise.resolve(sent[0]?.answer({ ok: true, data: { kind: 'player', state: questionAt(2) } })));
  expect(screen.getByRole('button', { name: 'Aktualisieren' })).toBeDisabled();
  // The list loses the taken exam while a wish for another one arrives. The player holds its own
  // record of the exam, so neither may disturb it.
  show({ known: [], openRequest: { id: 1, refId: '13' } });
  expect(await screen.findByRole('heading', { name: 'Frage 2 von 4' })).toHaveFocus();
  show({ known: someExams, openRequest: { id: 1, refId: '13' } });

  await userEvent.click(screen.getByRole('radio', { name: 'Antwort A' }));
  // Going back asks first. Staying keeps the chosen answer; the second time, the exam is really
  // left.
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await userEvent.click(await screen.findByRole('button', { name: 'Zurück zur Prüfung' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(screen.getByRole('radio', { name: 'Antwort A' })).toBeChecked();
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await userEvent.click(await screen.findByRole('button', { name: 'Verlassen ohne Speichern' }));
  expect(await heading(/^Sicherheit/)).toHaveFocus();
  // False marks a reading that nobody asked for by hand. The check also fails if no reading took
  // place, as there would be no last call.
  expect(getExams.mock.lastCall?.[1]).toBe(false);
});

test('whoever leaves while an exam is being started has the exams read again once it runs', async () => {
  const { api, sent, closed } = attemptApi();
  const { getExams } = renderExams({ known: someExams }, api);
  await userEvent.click(within(await card('Sicherheit')).getByRole('button', { name: 'Prüfung starten' }));
  // Answers the latest request of the attempt, not a reading of the exams as the helper of the
  // same name does elsewhere.
  const answer = (data: unknown) => act(() => Promise.resolve(sent.at(-1)?.answer({ ok: true, data })));
  await answer({ kind: 'ready-to-start', launchToken: 'launch-1', testTitle: '' });
  await userEvent.click(await screen.findByRole('button', { name: 'Prüfung starten' }));
  // Leaves while the second request, the actual start, is still unanswered.
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await heading(/^Sicherheit/);
  // The list was fresh at first, so this single reading comes from leaving.
  expect(getExams).toHaveBeenCalledTimes(1);
  // The start succeeds after all: the attempt is closed and the exams are read a second time,
  // although the first reading is still pending.
  await answer({ kind: 'player', state: questionAt(1) });
  expect(closed).toEqual(['attempt-1']);
  await waitFor(() => expect(getExams).toHaveBeenCalledTimes(2));
});
