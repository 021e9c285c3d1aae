/*
 * Checks the changes of a record's news, recent files and the folders they lead to. Folders have
 * no life of their own here: they come with items and go with the last item that needs them. Many
 * cases compare with toBe, because an unchanged record has to be the very same object.
 */
import { expect, test } from 'vitest';
import { emptyAccountRecord as empty, type AttentionItem } from './accountRecord';
import { withAllSeen, withNews, withoutGone, withoutStale, withRecentMaterials, withTargetSeen } from './newsChanges';

const now = Date.parse('2026-03-02T09:00:00Z');
const day = 24 * 60 * 60 * 1000;
const folder = { title: 'Woche 1', type: 'fold', path: [] } as const;
const file = (id: number, folderId: number, firstSeen = now): AttentionItem => ({
  id: `material:${id}`,
  kind: 'materials',
  target: `folder:${folderId}`,
  firstSeen,
});
const mail = (id: number, firstSeen = now): AttentionItem => ({
  id: `mail:${id}`,
  kind: 'mail',
  target: `mail:${id}`,
  firstSeen,
});
const ids = (items: readonly { readonly id: string }[]): string[] => items.map(({ id }) => id);

test('news that come again move to the end, and invalid ones change nothing', () => {
  const record = withNews(empty, [mail(1), mail(2)], {});
  expect(withNews(record, [mail(1, now + 1)], {}).attention).toEqual([mail(2), mail(1, now + 1)]);
  // The id and the target name different mails, so the item is refused and the record stays as it
  // is.
  expect(withNews(record, [{ ...mail(3), target: 'mail:4' }], {})).toBe(record);
});

test('a folder is remembered while news or a recent file lead to it', () => {
  const news = withNews(empty, [file(1, 7), file(2, 8)], { 7: folder, 8: folder, 9: folder });
  // Folder 9 was handed over too, but no item leads to it.
  expect(Object.keys(news.folders)).toEqual(['7', '8']);
  const recent = withRecentMaterials(news, [file(2, 8)], {});
  const opened = withTargetSeen(recent, 'folder:7');
  expect(ids(opened.attention)).toEqual(['material:2']);
  // The news are gone, yet the recent file 2 still leads to folder 8.
  expect(Object.keys(withAllSeen(opened).folders)).toEqual(['8']);
  // With nothing present, file 2 leaves both lists, and folder 8 loses its last reason to stay.
  expect(withoutGone(opened, 'materials', new Set())).toMatchObject({
    attention: [],
    recentMaterials: [],
    folders: {},
  });
});

test('news count for 30 days, the newest 300 of them', () => {
  // Both limits are inclusive: exactly 30 days old and exactly one day ahead still count, one
  // millisecond more does not.
  const ages = [-30 * day - 1, -30 * day, 0, day, day + 1];
  const record = { ...empty, attention: ages.map((age, at) => mail(at, now + age)) };
  expect(ids(withoutStale(record, now).attention)).toEqual(['mail:1', 'mail:2', 'mail:3']);
  // Each item is a millisecond older than the one before, so mail:300 is the oldest and the one
  // too many.
  const many = { ...empty, attention: Array.from({ length: 301 }, (_, at) => mail(at, now - at)) };
  expect(ids(withoutStale(many, now).attention)).not.toContain('mail:300');
});

test('of the recent files the latest 100 stay', () => {
  const files = Array.from({ length: 101 }, (_, at) => file(at, 7, now - at));
  const { recentMaterials } = withRecentMaterials(empty, files, {});
  expect(recentMaterials).toHaveLength(100);
  // The list runs from old to new: file 100 was cut, which leaves file 99 in front.
  expect(recentMaterials[0]).toMatchObject({ id: 'material:99' });
});

test('a change that changes nothing gives back the same record', () => {
  const record = withRecentMaterials(withNews(empty, [mail(1), file(2, 7)], { 7: folder }), [file(2, 7)], {});
  // A folder without valid news is not stored, so even this leaves the record alone.
  expect(withNews(record, [], { 8: folder })).toBe(record);
  expect(withRecentMaterials(record, [], {})).toBe(record);
  expect(withoutStale(record, now)).toBe(record);
  expect(withoutGone(record, 'mail', new Set(['mail:1']))).toBe(record);
  expect(withTargetSeen(record, 'mail:9')).toBe(record);
  expect(withAllSeen(empty)).toBe(empty);
});
