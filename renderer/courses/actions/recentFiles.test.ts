import { expect, test } from 'vitest';
import { itemOf } from '../testing/items';
import { asListedNow, withRecent, type RecentlyOpenedFile } from './recentFiles';

const step = (refId: string) => ({ refId, title: refId, type: 'fold' }) as const;

test('keeps the last five files, each once, with the level on which it lies', () => {
  let recent: readonly RecentlyOpenedFile[] = [];
  for (const id of ['1', '2', '3', '4', '5', '6']) recent = withRecent(recent, itemOf(id, 'file', id), [step(id)]);
  // Opened again from the list, while another level is open.
  recent = withRecent(recent, itemOf('3', 'file', '3'), [step('9')]);
  recent = withRecent(recent, itemOf('7', 'webr', '7'), [step('9')]);
  expect(recent.map(({ item, path }) => [item.id, path[0]?.refId])).toEqual(
    ['3', '6', '5', '4', '2'].map((id) => [id, id]),
  );
});

test('a file that a trainer has replaced is listed as it is now, wherever it was opened from', () => {
  const recent = withRecent(
    withRecent([], itemOf('1', 'file', 'Plan'), [step('8')]),
    itemOf('2', 'file', 'Skript'),
    [],
  );
  const replaced = itemOf('1', 'file', 'Plan, berichtigt');
  const contents = { items: [itemOf('3', 'file', 'Neu'), replaced], capabilities: { members: false } };
  const listed = asListedNow(recent, (refId) => (refId === '8' ? contents : undefined));
  expect(listed.map(({ item }) => item.title)).toEqual(['Skript', 'Plan, berichtigt']);
});
