import { expect, test } from 'vitest';
import type { FolderStep } from '../../../bridge/navigation';
import { emptyAccountRecord as empty, type AccountRecord } from './accountRecord';
import {
  withCourseLevel,
  withDailyPreferences,
  withMailFavorite,
  withMaterialsScan,
  withOnboarding,
  withStock,
  withZuzChatFiles,
} from './recordChanges';

const step = (refId: number, title = 'Woche'): FolderStep => ({ refId: String(refId), title, type: 'fold' });
const steps = (count: number): FolderStep[] => Array.from({ length: count }, (_, at) => step(at));
const pdf = ['pdf', 'application/pdf'] as const;

/** Each change, made twice: the second time it finds nothing to do. */
const changes: Readonly<Record<string, readonly [(record: AccountRecord) => AccountRecord, Partial<AccountRecord>]>> = {
  'ids once each, an exam without its outcome': [
    (record) => withStock(record, 'exams', ['exam:4:1:passed:2', 'exam:4:1:failed:5', 'mail:3', 'exam:5::']),
    { stocks: { exams: ['exam:4:1', 'exam:5:'] } },
  ],
  'the first 80 folders of a level': [
    (record) => withCourseLevel(record, '9', steps(81), record === empty ? 5 : 6),
    { courseTree: { 9: { at: 5, folders: steps(80) } } },
  ],
  'that the courses were too large': [
    (record) => withMaterialsScan(record, { state: 'too-large', detectedAt: 5, limit: 200 }),
    { materialsScan: { state: 'too-large', detectedAt: 5, limit: 200 } },
  ],
  'which files the assistant takes, since when': [
    (record) => withZuzChatFiles(record, { state: 'on', readAt: record === empty ? 5 : 6, types: [pdf] }),
    { zuzChatFiles: { state: 'on', readAt: 5, types: [pdf] } },
  ],
  'the first steps, since when': [
    (record) => withOnboarding(record, 'started', record === empty ? 5 : 6),
    { onboarding: { state: 'started', at: 5 } },
  ],
  'a starred mail': [(record) => withMailFavorite(record, '7', true), { mailFavorites: ['7'] }],
  'the preferences': [
    (record) => withDailyPreferences(record, { ...empty.daily, weather: true }),
    { daily: { ...empty.daily, weather: true } },
  ],
};

test.each(Object.entries(changes))('keeps %s', (_what, [change, kept]) => {
  const record = change(empty);
  expect(record).toEqual({ ...empty, ...kept });
  expect(change(record)).toBe(record);
});

test.each<[string, (record: AccountRecord) => AccountRecord]>([
  [
    'a level with a folder that cannot be kept',
    (record) => withCourseLevel(record, '9', [step(1), step(2, 'x'.repeat(301))], 5),
  ],
  ['a limit that is none', (record) => withMaterialsScan(record, { state: 'too-large', detectedAt: 5, limit: 0 })],
  ['a mail id that is none', (record) => withMailFavorite(record, '07', true)],
  [
    'file types that cannot be checked',
    (record) => withZuzChatFiles(record, { state: 'on', readAt: 5, types: [['exe', 'application/x-msdownload']] }),
  ],
])('leaves out %s', (_what, change) => {
  expect(change(empty)).toBe(empty);
});

test('first steps that were completed stay completed', () => {
  const completed = withOnboarding(withOnboarding(empty, 'dismissed', 1), 'completed', 2);
  expect(completed.onboarding).toEqual({ state: 'completed', at: 2 });
  expect(withOnboarding(completed, 'dismissed', 3)).toBe(completed);
});

test('lists that are full let their oldest entry go', () => {
  const stars = { ...empty, mailFavorites: Array.from({ length: 1000 }, (_, at) => String(at + 1)) };
  expect(withMailFavorite(stars, '2000', true).mailFavorites.slice(0, 1)).toEqual(['2']);
  const tree = Object.fromEntries(steps(300).map(({ refId }, at) => [refId, { at: at === 7 ? 1 : 2, folders: [] }]));
  const { courseTree } = withCourseLevel({ ...empty, courseTree: tree }, '900', [], 3);
  expect(Object.keys(courseTree)).toHaveLength(300);
  expect(courseTree).not.toHaveProperty('7');
});
