/*
 * Checks the path menu and the back button together, through the top bar that holds them. The
 * tests cover the keyboard, places that lie inside a page, and the cases in which neither control
 * may lead anywhere. Menu entries are found by role, so an absent menu means it is closed.
 */
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { PathEntry } from './path';
import { renderInWindow } from './testing/renderInWindow';
import { TopBarContent } from './TopBarContent';

const entry = (label: string, more: Partial<PathEntry> = {}): PathEntry => ({
  key: label,
  label,
  icon: 'folder',
  // A place with a handler can be gone to, so a disabled back button must have another cause than
  // a missing onSelect.
  onSelect: () => undefined,
  ...more,
});

test('the keyboard walks the way back', async () => {
  const select = vi.fn();
  const path = [entry('Kurse', { onSelect: select }), entry('Klasse', { onSelect: select }), entry('Woche 3')];
  renderInWindow(<TopBarContent path={path} />);
  const trigger = screen.getByRole('button', { name: 'Woche 3' });
  trigger.focus();
  // ArrowUp opens the menu at the place nearest to the current one; ArrowDown from there goes
  // round to the root.
  await userEvent.keyboard('{ArrowUp}');
  expect(screen.getByRole('menuitem', { name: 'Klasse' })).toHaveFocus();
  await userEvent.keyboard('{ArrowDown}');
  expect(screen.getByRole('menuitem', { name: 'Kurse' })).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  expect(trigger).toHaveFocus();
  expect(screen.queryByRole('menu')).toBeNull();
  // Enter opens the menu, End goes to its last entry, and the second Enter chooses it.
  await userEvent.keyboard('{Enter}{End}{Enter}');
  expect(select).toHaveBeenCalledOnce();
  expect(trigger).toHaveFocus();
  await userEvent.click(screen.getByRole('button', { name: 'Zurück zu Klasse' }));
  // Both places share one spy, so the count adds up: one call from the menu, one from the back
  // button.
  expect(select).toHaveBeenCalledTimes(2);
});

test('places inside a page do not name it', async () => {
  const path = [entry('Kurse'), entry('Datei'), entry('Seite 2', { inPage: true }), entry('Absatz', { inPage: true })];
  renderInWindow(<TopBarContent path={path} />);
  // The second press of a double click must not shut the menu that the first one opened.
  await userEvent.dblClick(screen.getByRole('button', { name: 'Datei' }));
  expect(screen.getAllByRole('menuitem').map((item) => item.textContent)).toEqual(['Kurse', 'Datei']);
  expect(document.querySelector('[aria-current]')).toBeNull();
});

test.each([
  ['the root', [entry('Kurse')], false],
  ['a place that must not be left', [entry('Kurse'), entry('Klasse')], true],
])('%s leads nowhere', async (_, path, locked) => {
  renderInWindow(<TopBarContent path={path} locked={locked} />);
  expect(screen.getByRole('button', { name: /^Zurück/ })).toBeDisabled();
  const title = screen.getByRole('button', { name: path.at(-1)?.label ?? '' });
  // The title may not accept clicks here, so force skips the checks that would otherwise hold the
  // click back.
  await userEvent.click(title, { force: true });
  expect(screen.queryByRole('menu')).toBeNull();
});
