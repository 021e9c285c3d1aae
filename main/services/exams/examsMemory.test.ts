import { expect, test } from 'vitest';
import type { KeptExams } from '../../ecampus/exams/knownExams';
import { ExamsMemory, readExamsDocument, type ExamsDocument } from './examsMemory';

const exam = { refId: '7', folderRefId: '8', title: 'Test', infoUrl: 'https://zudirav.test', status: 'open' } as const;
const kept = (checkedAt: number): KeptExams => ({
  exams: [exam],
  checkedAt,
  folders: { refIds: ['8'], foundAt: checkedAt, closedSince: { 9: checkedAt } },
});

function inMemory(): ExamsMemory {
  let document: ExamsDocument | undefined;
  return new ExamsMemory({
    read: () => Promise.resolve(document),
    update: (change) => {
      document = change(document);
      return Promise.resolve(true);
    },
  });
}

test('keeps the eight accounts that were checked last', async () => {
  const memory = inMemory();
  for (const account of [9, 1, 2, 3, 4, 5, 6, 7, 8])
    expect(await memory.set(String(account), kept(account))).toBe(true);
  expect(await memory.get('1')).toBeUndefined();
  expect(await memory.get('9')).toEqual(kept(9));
  expect(await memory.set('nobody', kept(1))).toBe(false);
});

test('takes of a file only the accounts whose listing is whole', () => {
  const broken = [
    { ...kept(1), exams: [{ ...exam, error: 'offline' }] },
    { ...kept(1), exams: [{ ...exam, status: 'later' }] },
    { ...kept(1), exams: [{ ...exam, result: { attempts: ['1'] } }] },
    { ...kept(1), folders: { refIds: [8], foundAt: 1 } },
    { ...kept(1), checkedAt: null },
    { exams: [], checkedAt: 1 },
  ];
  const accounts = Object.fromEntries([{ ...kept(1), more: true }, ...broken].map((each, at) => [at, each]));
  // As earlier versions have stored it.
  const earlier = { ...kept(1), folders: { refIds: ['8'], foundAt: 1 } };
  expect(readExamsDocument({ format: 1, accounts: { ...accounts, 99: earlier, me: kept(1) } })).toEqual({
    format: 1,
    accounts: { 0: kept(1), 99: { ...earlier, folders: { ...earlier.folders, closedSince: {} } } },
  });
  expect(readExamsDocument({ format: 2, accounts })).toBeUndefined();
});
