/*
 * Drives usePreviewEntries through five file buttons and a status line that joins the state of
 * each file. The single test follows the cache through a double press, an overflow and a change of
 * sign-in, so its steps build on each other and their order matters.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Api } from '../../bridge';
import { SessionGenerationContext } from '../kit/session/sessionContexts';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { usePreviewEntries } from './usePreviewEntries';

const files = ['1', '2', '3', '4', '5'].map((id) => ({ id, type: 'file', title: id }));

function Previews() {
  const { entryOf, load } = usePreviewEntries();
  return (
    <>
      {files.map((file) => (
        <button key={file.id} type="button" onClick={() => load(file)}>
          {file.id}
        </button>
      ))}
      <p role="status">{files.map((file) => entryOf(file).state).join()}</p>
    </>
  );
}

const inSignIn = (generation: number) => (
  <SessionGenerationContext value={generation}>
    <Previews />
  </SessionGenerationContext>
);

test('the last four previews of a sign-in are there without asking again', async () => {
  const answer = { ok: true, data: { kind: 'unsupported', reason: 'type' } } as const;
  const previewMaterial = vi.fn<Api['previewMaterial']>(() => Promise.resolve(answer));
  const { show } = renderInWindow(inSignIn(1), { api: { previewMaterial } });
  const states = (expected: string) => waitFor(() => expect(screen.getByRole('status').textContent).toBe(expected));
  const press = (id: string) => fireEvent.click(screen.getByRole('button', { name: id }));

  press('1');
  // Nothing awaits between the two presses, so the second finds the entry still loading and
  // returns without a call.
  press('1');
  await states('done,idle,idle,idle,idle');
  expect(previewMaterial).toHaveBeenCalledExactlyOnceWith('1', expect.any(String), 1);
  // With 1 stored already, these make five entries; keeping the last four leaves 2 to 5 and drops
  // 1.
  for (const id of ['2', '3', '4', '5']) press(id);
  await states('idle,done,done,done,done');

  let late: (value: typeof answer) => void = () => undefined;
  // The promise hands out its resolver, so the test decides when this answer of sign-in 1 arrives.
  previewMaterial.mockImplementationOnce(() => new Promise((resolve) => (late = resolve)));
  press('1');
  show(inSignIn(2));
  await states('idle,idle,idle,idle,idle');
  press('2');
  await states('idle,done,idle,idle,idle');
  await act(async () => {
    // The answer carries generation 1 while the cache, since the press on 2, holds generation 2,
    // so storing it changes nothing.
    late(answer);
    await Promise.resolve();
  });
  await states('idle,done,idle,idle,idle');
});
