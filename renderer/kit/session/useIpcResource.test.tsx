/*
 * Drives useIpcResource through a button that shows its state and reloads on a click. The requests
 * stay open until a test answers them by their index, so answers can come late or in the wrong
 * order. Passing a higher count to show plays a new sign-in.
 */
import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { IpcResult } from '../../../bridge';
import { renderInWindow } from '../testing/renderInWindow';
import { useIpcResource } from './useIpcResource';

/** Answers its requests when the test wants, in any order. */
function requests() {
  // Holds the resolve function of each request in the order of asking, so its length also tells
  // how often the hook has loaded.
  const open: ((answer: IpcResult<string>) => void)[] = [];
  const load = () => new Promise<IpcResult<string>>((resolve) => open.push(resolve));
  const answer = (index: number, result: IpcResult<string>) =>
    act(async () => {
      open[index]?.(result);
      // Gives the hook's own then callback its turn inside act, so the new state is drawn before
      // the test looks.
      await Promise.resolve();
    });
  return { open, load, answer };
}

const good = (data: string) => ({ ok: true, data }) as const;
const expired = { ok: false, code: 'session-expired', error: '' } as const;

function Shown({ load, retry }: { readonly load: () => Promise<IpcResult<string>>; readonly retry?: boolean }) {
  const { result, reload } = useIpcResource(load, { retryAfterSignIn: retry });
  return <button onClick={reload}>{result === null ? 'loading' : result.ok ? result.data : result.code}</button>;
}

test('an answer that a newer load has overtaken is dropped', async () => {
  const { load, answer } = requests();
  renderInWindow(<Shown load={load} />);
  const button = screen.getByRole('button');
  act(() => button.click());
  // Index 1 is the request from the click. The first one is answered last, after its effect has
  // been cleaned up, and must change nothing.
  await answer(1, good('new'));
  await answer(0, good('old'));
  expect(button).toHaveTextContent('new');
});

test('what waited for a sign-in loads again once someone has signed in', async () => {
  const { open, load, answer } = requests();
  const { show } = renderInWindow(<Shown load={load} />);
  await answer(0, expired);
  expect(screen.getByRole('button')).toHaveTextContent('session-expired');
  show(<Shown load={load} />, 1);
  expect(screen.getByRole('button')).toHaveTextContent('loading');
  await answer(1, good('back'));
  show(<Shown load={load} />, 2);
  // The second sign-in finds a good answer, so nothing was waiting and no third request goes out.
  expect(open).toHaveLength(2);
});

test('what another sign-in has overtaken is asked again', async () => {
  const { load, answer } = requests();
  renderInWindow(<Shown load={load} />);
  await answer(0, { ok: false, code: 'session-changed', error: '' });
  // This failure is never shown: the hook asks again at once, without any new sign-in, and stays
  // at loading.
  expect(screen.getByRole('button')).toHaveTextContent('loading');
  await answer(1, good('back'));
  expect(screen.getByRole('button')).toHaveTextContent('back');
});

test('a screen may keep the failure until it asks itself', async () => {
  const { open, load, answer } = requests();
  const { show } = renderInWindow(<Shown load={load} retry={false} />);
  await answer(0, expired);
  show(<Shown load={load} retry={false} />, 1);
  expect(open).toHaveLength(1);
});
