import { expect, test } from 'vitest';
import { itemOf } from '../testing/items';
import { withRecent, type RecentlyOpenedFile } from './recentFiles';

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
