/*
 * Tests the wording of ended runs through planJoinSaid alone, and the rest through the hook
 * useClassPlans as a user meets it. startPlans renders the small component Plans with a made-up
 * api; a test then presses buttons by their German names and decides through the mocks how the
 * list or the run answers. The mocks come back from startPlans, so answers are queued after
 * rendering but before the press that needs them.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api } from '../../bridge';
import type { ClassPlanList, PlanJoinProgress, PlanJoinResult, PlanOutcome } from '../../bridge/classPlans';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { planJoinSaid } from './planJoinSaid';
import { unreachable } from './testing/fakeSites';
import { useClassPlans } from './useClassPlans';

/**
 * Takes the outcomes as words: 'joined skipped' makes two plans, both titled Plan. An empty word
 * is dropped, so an empty text gives a run without plans.
 */
const resultOf = (outcomes: string, stopped: PlanJoinResult['stopped'] = null): PlanJoinResult => ({
  plans: outcomes
    .split(' ')
    .flatMap((outcome) => (outcome ? [{ title: 'Plan', outcome: outcome as PlanOutcome }] : [])),
  stopped,
});

// The rows reach each of the eight keys. They also fix which cause wins: 'joined skipped' is an
// error when the run broke off as unreachable, but a success when it was cancelled.
test.each([
  [resultOf('', 'list-unread'), 'error', 'listUnread'],
  [resultOf(''), 'info', 'none'],
  [resultOf('joined skipped', 'signed-out'), 'error', 'signedOut'],
  [resultOf('joined skipped', 'unreachable'), 'error', 'unreachable'],
  [resultOf('joined skipped', 'cancelled'), 'success', 'joined'],
  [resultOf('already already'), 'success', 'allThere'],
  [resultOf('already skipped', 'cancelled'), 'info', 'cancelled'],
  [resultOf('already failed unclear'), 'info', 'noneJoined'],
])('a run that ended is told in one sentence: %#', (result, tone, key) => {
  expect(planJoinSaid(result)).toMatchObject({ tone, key });
});

/**
 * The ids are the places in the list as text, '0' to '2', and the run is later expected to get
 * them in this order.
 */
const plans = ['Netzwerke', 'Datenbanken', 'Prüfungsvorbereitung'].map((title, at) => ({ id: String(at), title }));

/**
 * Puts the three parts that the hook returns on screen; its props let a test take away the area or
 * the offer.
 */
function Plans({ active = true, offered = true }) {
  const { button, dialog, status } = useClassPlans(offered, active);
  return (
    <>
      {button}
      <p>{status}</p>
      {dialog}
    </>
  );
}

function startPlans(list: ClassPlanList = { plans, state: 'ready' }) {
  let tell: (progress: PlanJoinProgress) => void = () => undefined;
  // Has no answer by default. A test that starts a run must queue one first, as the hook reads
  // `ok` from what it awaits.
  const joinClassPlans = vi.fn<Api['joinClassPlans']>();
  const listClassPlans = vi.fn<Api['listClassPlans']>(() => Promise.resolve({ ok: true, data: list }));
  const stopClassPlans = vi.fn<Api['stopClassPlans']>(() => Promise.resolve({ ok: true, data: null }));
  const onPlanJoinProgress: Api['onPlanJoinProgress'] = (listener) => {
    tell = listener;
    return () => undefined;
  };
  const api = { joinClassPlans, listClassPlans, stopClassPlans, onPlanJoinProgress };
  const { show } = renderInWindow(<Plans />, { api });
  // Looks up `tell` at the time of the call, because the listener is put there when the hook's
  // effect subscribes.
  return { ...api, show, tell: (progress: PlanJoinProgress) => tell(progress) };
}
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }));
const dialog = () => within(screen.getByRole('dialog'));

test('plans are chosen from a list, and the run is followed and stopped from the top bar', async () => {
  const { joinClassPlans, stopClassPlans, tell } = startPlans();
  // The run stays open until the test calls `end`, which leaves time to look at progress and at
  // stopping.
  let end: (result: PlanJoinResult) => void = () => undefined;
  joinClassPlans.mockReturnValueOnce(new Promise((answer) => (end = (data) => answer({ ok: true, data }))));
  await press('Kursmodule hinzufügen');
  await userEvent.click(await dialog().findByRole('checkbox', { name: 'Datenbanken' }));
  // Neither the spaces around the word nor the missing umlaut may matter: Prüfungsvorbereitung is
  // found. Datenbanken is out of sight now but still counts as chosen.
  await userEvent.fill(dialog().getByRole('searchbox'), ' prufung ');
  expect(dialog().getAllByRole('checkbox')).toHaveLength(1);
  expect(dialog().getByText('1 von 3 ausgewählt')).toBeVisible();
  // The search is still filled in, yet this chooses all three plans and not just the one in sight.
  await press('Alle auswählen');
  expect(dialog().getByText('3 von 3 ausgewählt')).toBeVisible();
  expect(dialog().getByRole('button', { name: 'Alle auswählen' })).toHaveFocus();
  await press('Auswahl aufheben');
  expect(dialog().getByRole('button', { name: 'Ausgewählte hinzufügen (0)' })).toBeDisabled();
  await press('Alle auswählen');
  await press('Ausgewählte hinzufügen (3)');

  await waitFor(() => expect(joinClassPlans).toHaveBeenCalledExactlyOnceWith(['0', '1', '2']));
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(await screen.findByText('Kursmodule werden geladen')).toBeVisible();
  // The index counts from 0, so 1 is told as the second of 3.
  tell({ index: 1, total: 3, title: 'Datenbanken' });
  expect(await screen.findByText('Kursmodul 2 von 3 · Datenbanken')).toBeVisible();
  expect(screen.getByRole('button', { name: 'Abbrechen' })).toHaveFocus();
  await press('Abbrechen');
  // Stopping merely asks. The message waits for the answer of joinClassPlans, given here through
  // `end`.
  expect(stopClassPlans).toHaveBeenCalledOnce();
  end(resultOf('joined already skipped', 'cancelled'));
  expect(await screen.findByText('1 Kursmodul hinzugefügt')).toBeVisible();
  expect(screen.getByText('1 war schon da · 1 noch offen')).toBeVisible();

  // A call that fails as a whole has no outcomes to count, so a general message takes the place of
  // the summary.
  joinClassPlans.mockResolvedValueOnce(unreachable);
  await press('Kursmodule hinzufügen');
  await press('Alle auswählen');
  await press(/^Ausgewählte hinzufügen/);
  expect(await screen.findByText('Die Kursmodule ließen sich nicht hinzufügen.')).toBeVisible();
});

test('where a run breaks off, it says what was added before', async () => {
  const { joinClassPlans } = startPlans();
  // The headline names the break, so the detail has to carry the 2 that were added and the 1 left
  // open.
  joinClassPlans.mockResolvedValueOnce({ ok: true, data: resultOf('joined joined skipped', 'unreachable') });
  await press('Kursmodule hinzufügen');
  await press('Alle auswählen');
  await press(/^Ausgewählte hinzufügen/);
  expect(await screen.findByText('simpleclub war nicht erreichbar')).toBeVisible();
  expect(screen.getByText('2 Kursmodule hinzugefügt · 1 noch offen')).toBeVisible();
});

test('closing the list chooses nothing, and so does leaving the area', async () => {
  const { joinClassPlans, show } = startPlans();
  const leave = () => {
    show(<Plans active={false} />);
    return Promise.resolve();
  };
  // Leaving must come last: afterwards `active` is false, and the dialog would not open for
  // another round.
  for (const close of [() => userEvent.keyboard('{Escape}'), leave]) {
    await press('Kursmodule hinzufügen');
    await userEvent.click(await dialog().findByRole('checkbox', { name: 'Netzwerke' }));
    await close();
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  }
  expect(joinClassPlans).not.toHaveBeenCalled();
  show(<Plans offered={false} />);
  expect(screen.queryByRole('button')).toBeNull();
});

test.each([
  [{ plans, state: 'stale' }, /^Gemerkte Modulliste/],
  [{ plans: [], state: 'ready' }, 'Für deine Klasse sind noch keine Kursmodule hinterlegt'],
] as const)('a list that is old or empty says so', async (list, text) => {
  startPlans(list);
  await press('Kursmodule hinzufügen');
  expect(await screen.findByText(text)).toBeVisible();
});

test('a list that cannot be read can be asked for again', async () => {
  const { listClassPlans } = startPlans();
  // Two kinds of failure look the same to the user: a call that fails, and one that succeeds with
  // the state 'unavailable'. Once both are used up, the mock falls back to the full list, which
  // the second retry gets.
  listClassPlans.mockResolvedValueOnce(unreachable);
  listClassPlans.mockResolvedValueOnce({ ok: true, data: { plans: [], state: 'unavailable' } });
  await press('Kursmodule hinzufügen');
  for (let failures = 0; failures < 2; failures++) {
    expect(await screen.findByText('Die Liste der Kursmodule ließ sich nicht laden')).toBeVisible();
    await press('Erneut versuchen');
  }
  expect(await dialog().findAllByRole('checkbox')).toHaveLength(3);
});

test('on a small laptop the button leaves its words to the tooltip: the bar has no room for them', async () => {
  await page.viewport(1093, 614);
  startPlans();
  // The button is still found by its name, though no text is left inside it.
  expect(screen.getByRole('button', { name: 'Kursmodule hinzufügen' })).toHaveTextContent(/^$/);
});
