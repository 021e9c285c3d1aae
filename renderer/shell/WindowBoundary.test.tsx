import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { WindowBoundary } from './WindowBoundary';

test('a window that cannot be drawn says so and offers to load it anew', () => {
  const told = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  function Sidebar(): never {
    throw new Error('The sidebar has a fault.');
  }
  renderInWindow(
    <WindowBoundary>
      <Sidebar />
    </WindowBoundary>,
  );
  expect(screen.getByRole('alert')).toHaveTextContent('Das Fenster kann gerade nicht gezeigt werden.');
  expect(screen.getByRole('button', { name: 'Fenster neu laden' })).toHaveFocus();
  told.mockRestore();
});
