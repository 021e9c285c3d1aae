/*
 * Checks that `AreaBoundary` shows its message for an area that throws while drawing, and draws
 * the area again on retry.
 */
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { AreaBoundary } from './AreaBoundary';

test('an area that fails leaves the window as it is and can be tried again', async () => {
  // React reports caught drawing errors on the console; this keeps the expected one out of the
  // test's output.
  const told = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  let broken = true;
  function Area() {
    if (broken) throw new Error('The area has a fault.');
    return <h1>Posteingang</h1>;
  }
  renderInWindow(
    <AreaBoundary>
      <Area />
    </AreaBoundary>,
  );
  expect(screen.getByRole('alert')).toHaveTextContent('Dieser Bereich kann gerade nicht gezeigt werden.');
  // Has to come before the click, or the retry would throw again.
  broken = false;
  await userEvent.click(screen.getByRole('button', { name: 'Erneut versuchen' }));
  expect(screen.getByRole('heading', { name: 'Posteingang' })).toBeVisible();
  told.mockRestore();
});
