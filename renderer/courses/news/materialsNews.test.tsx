import { screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { IpcResult } from '../../../bridge';
import type { CheckNowResult } from '../../../bridge/workspace';
import { courseOf } from '../testing/items';
import { holding, renderCourses } from '../testing/renderCourses';

const started: IpcResult<CheckNowResult> = { ok: true, data: { started: true } };
const tooLarge = {
  mode: 'active',
  capability: 'too-large',
  problem: 'too-large',
  checking: false,
  attemptedAt: 1,
} as const;

async function tryAgain(answer: IpcResult<CheckNowResult>) {
  const retryMaterials = vi.fn(() => Promise.resolve(answer));
  const drawn = renderCourses({
    courses: [courseOf('1', 'Netzwerke')],
    contents: () => holding(),
    api: { retryMaterials },
  });
  drawn.show({ materials: tooLarge });
  await userEvent.click(await screen.findByRole('button', { name: 'Erneut versuchen' }));
  expect(retryMaterials).toHaveBeenCalledOnce();
  return drawn;
}

const paused = () => screen.queryByText(/Datei-Neuigkeiten sind für dieses große Kursarchiv pausiert/);

test.each([
  [{ capability: 'available', problem: null }, /sind wieder aktiv/],
  [{}, /ist weiterhin zu groß/],
  [{ problem: 'offline' }, /konnte gerade nicht geprüft werden/],
  // The sign-in ended in the middle: nothing is known of the new attempt.
  [{ mode: 'paused' }, /konnte gerade nicht geprüft werden/],
] as const)('a new try ends with %o', async (end, said) => {
  const { show } = await tryAgain(started);
  expect(screen.getByText(/wird noch einmal geprüft/)).toBeVisible();
  show({ materials: { ...tooLarge, checking: true, attemptedAt: 2 } });
  expect(screen.getByRole('button', { name: 'Erneut versuchen' })).toBeDisabled();
  show({ materials: { ...tooLarge, attemptedAt: 2, ...end } });
  expect(await screen.findByText(said)).toBeVisible();
  expect(paused() === null).toBe('capability' in end);
});

test.each([
  [{ ok: true, data: { started: false, reason: 'recent' } }, /Gerade erst geprüft/],
  [{ ok: false, code: 'unknown', error: '' }, /konnte gerade nicht geprüft werden/],
] as const)('a new try that does not begin says why, and may be repeated', async (answer, said) => {
  await tryAgain(answer);
  expect(await screen.findByText(said)).toBeVisible();
  await waitFor(() => expect(screen.getByRole('button', { name: 'Erneut versuchen' })).toBeEnabled());
});

test('where nobody looks for new files, nothing is said of them', async () => {
  const { show } = renderCourses({ courses: [courseOf('1', 'Netzwerke')], contents: () => holding() });
  show({ materials: { ...tooLarge, mode: 'off' } });
  await screen.findByRole('option', { name: /Netzwerke/ });
  expect(paused()).toBeNull();
});
