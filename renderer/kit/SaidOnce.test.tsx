/*
 * Checks with fake timers that SaidOnce holds a sentence back while a dialog outside it is open,
 * says it once the dialog has closed, and empties itself afterwards.
 */
import { act } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { Modal } from './Modal';
import { SaidOnce } from './SaidOnce';
import { filledStatuses } from './testing/heard';
import { renderInWindow } from './testing/renderInWindow';

afterEach(() => vi.useRealTimers());

test('what comes below a dialog can be heard once that has closed, and then goes', () => {
  vi.useFakeTimers();
  const screenWith = (sentence: string | null, isAsked: boolean) => (
    <>
      <SaidOnce sentence={sentence} />
      <Modal open={isAsked} label="Frage" onClose={() => undefined}>
        Wirklich?
      </Modal>
    </>
  );
  // Ten seconds outlast the 3000 ms SaidOnce keeps a sentence, and act applies the state change
  // the timer makes.
  const passes = () =>
    act(() => {
      vi.advanceTimersByTime(10_000);
    });
  const { show } = renderInWindow(screenWith(null, true));
  show(screenWith('Neu', true));
  passes();
  expect(filledStatuses()).toEqual([]);
  show(screenWith('Neu', false));
  expect(filledStatuses()).toEqual(['Neu']);
  passes();
  expect(filledStatuses()).toEqual([]);
});
