/*
 * Checks list rows in a browser with the real styles, since opacity, cut-off text and icon width
 * depend on layout. The first test covers presses and the action's visibility, the second the
 * tooltip, the third the space an empty icon takes.
 */
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { Icon } from './Icon';
import { ListRow } from './ListRow';
import { RowAction } from './RowAction';
import { RowList } from './RowList';
import { renderInWindow } from './testing/renderInWindow';

test('only a row that is a button answers a press, and shows then what the press does', async () => {
  const open = vi.fn();
  renderInWindow(
    <RowList label="Dateien">
      <ListRow kind="static" title="Still" onClick={open} />
      <ListRow title="Offen" onClick={open}>
        <RowAction label="Öffnen" />
      </ListRow>
    </RowList>,
  );
  await userEvent.click(screen.getByText('Still'));
  expect(open).not.toHaveBeenCalled();
  const action = screen.getByText('Öffnen');
  // Polled because the computed opacity may still be on its way to its final value.
  await expect.poll(() => getComputedStyle(action).opacity).toBe('0');
  await userEvent.keyboard('{Tab}');
  expect(screen.getByRole('button', { name: /Offen/ })).toHaveFocus();
  await expect.poll(() => getComputedStyle(action).opacity).toBe('1');
  await userEvent.keyboard('{Enter}');
  expect(open).toHaveBeenCalledOnce();
});

test('only a line that is cut off tells its whole text', async () => {
  // The trim matters: getByText trims the text it finds in the page but not the string it is
  // given, so a trailing space would match nothing.
  const long = 'Netzwerke planen und einrichten '.repeat(20).trim();
  renderInWindow(
    <div style={{ width: 300 }}>
      <ListRow title={long} description="Kurz" truncates />
    </div>,
  );
  for (const [text, tooltip] of [
    [long, long],
    ['Kurz', ''],
  ] as const) {
    await userEvent.hover(screen.getByText(text));
    // The tooltip sits on the whole line, while a plain title's text is in a span inside it;
    // closest finds the line from either.
    expect(screen.getByText(text).closest<HTMLElement>('.row-title, .row-description')?.title).toBe(tooltip);
  }
});

test('an icon without a name keeps its place', () => {
  const { container } = renderInWindow(<Icon className="here" />);
  expect(container.querySelector('.here')?.getBoundingClientRect().width).toBe(16);
});
