import { expect, test } from 'vitest';
import type { AttentionEntry } from '../../../bridge/workspace';
import { marksDuringVisit, missedAt, newFilesOf, newTotalOf, noMarks } from './newFiles';

const entry = (file: string, ...path: string[]): AttentionEntry => {
  const refId = path.at(-1) ?? '';
  const steps = path.map((step) => ({ refId: step, title: step, type: 'fold' as const }));
  const folder = { refId, title: refId, path: steps };
  return { kind: 'materials', id: `material:${file}`, target: `folder:${refId}`, firstSeen: Number(file), folder };
};

test('a new file counts in its folder and in every level above', () => {
  const news = newFilesOf([
    entry('11', '1'),
    entry('12', '1', '2'),
    entry('13', '1', '2'),
    { kind: 'mail', id: 'mail:5', target: 'mail:5', firstSeen: 1 },
  ]);
  expect([...news.below]).toEqual([
    ['1', 3],
    ['2', 2],
  ]);
  expect(news.inFolder.get('1')).toEqual(new Set(['11']));
});

test('a list misses a new file when it does not lead to it, or not yet', () => {
  const { ways } = newFilesOf([entry('11', '1', '2'), entry('12', '1', '2'), entry('13', '1')]);
  expect(missedAt(ways, undefined, [])).toBe(13);
  expect(missedAt(ways, undefined, [{ id: '1' }])).toBe(0);
  expect(missedAt(ways, '1', [{ id: '13' }])).toBe(12);
  expect(missedAt(ways, '1', [{ id: '13' }, { id: '2', locked: true }])).toBe(12);
  expect(missedAt(ways, '1', [{ id: '13' }, { id: '2' }])).toBe(0);
  expect(missedAt(ways, '2', [{ id: '12' }])).toBe(11);
});

test('files stay marked for the whole visit, and only for it', () => {
  const opened = marksDuringVisit(noMarks, '1', newFilesOf([entry('11', '1'), entry('14', '1', '2')]));
  const seen = marksDuringVisit(opened, '1', newFilesOf([]));
  expect(seen).toBe(opened);
  const more = marksDuringVisit(seen, '1', newFilesOf([entry('12', '1')]));
  expect([...more.files]).toEqual(['11', '12']);
  expect(newTotalOf(more, ['2', '3'], newFilesOf([entry('14', '1', '2')]))).toBe(3);
  const home = marksDuringVisit(more, undefined, newFilesOf([]));
  expect(marksDuringVisit(home, '1', newFilesOf([])).files.size).toBe(0);
});
