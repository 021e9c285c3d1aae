/*
 * Checks what is left of stored data after reading: good values come through, damaged ones vanish
 * without harming their neighbours, and long lists are cut. Reading a second time must not change
 * anything, since a record is read again from what was stored of it.
 */
import { expect, test } from 'vitest';
import { emptyAccountRecord } from './accountRecord';
import { accountRecord, readAccountMemory } from './readRecord';

const many = <Value>(count: number, value: (at: number) => Value): Value[] =>
  Array.from({ length: count }, (_, at) => value(at));
/**
 * Pads to the 16 hex digits of a fingerprint: print(1) is fifteen zeros and a 1.
 */
const print = (at: number): string => at.toString(16).padStart(16, '0');
const step = { refId: '1', title: 'Netze', type: 'crs' };
const mailNews = (id: number, target: string) => ({ id: `mail:${id}`, kind: 'mail', target, firstSeen: 1 });
/**
 * The digits after the second colon may be missing, so this id is valid.
 */
const examNews = { id: 'exam:4:', kind: 'exams', target: 'exam:4', firstSeen: 1 };
const classPage = {
  refId: '9',
  title: 'Klasse',
  buildings: {},
  noticesFingerprint: print(1),
  noticesChangedAt: null,
  noticesParts: [],
  noticesChangedParts: [],
  readAt: 5,
};
const pdf = ['pdf', 'application/pdf'];
const day = '2026-03-02|NET1|4';
const revision = 'a'.repeat(64);

// Each row holds a field, what was stored in it and what is read. Of 350 news the last 300 stay,
// so the list begins with mail:50. A folder with one unfit step and a course level with 81 folders
// are dropped whole, while a report only loses its unfit due date and week 54. A folder title of
// 301 characters is refused, but a class title is cut to 300. Among the favorites 007 and the
// number 7 are no ids, and the second '7' is a double.
test.each([
  ['attention', [mailNews(5, 'mail:6'), mailNews(5, 'mail:5'), examNews], [mailNews(5, 'mail:5'), examNews]],
  ['attention', many(350, (at) => mailNews(at, `mail:${at}`)), many(300, (at) => mailNews(at + 50, `mail:${at + 50}`))],
  // The cut comes first, so an entry of another kind leaves its place empty.
  [
    'stocks',
    { inbox: ['mail:1', ...many(19_999, (at) => `mail:${at}`), 'exam:1:1'] },
    { inbox: many(19_999, (at) => `mail:${at}`) },
  ],
  [
    'folders',
    { 1: { ...step, title: 'x'.repeat(301), path: [] }, 2: { title: ' A \n B ', type: 'fold', path: [step] } },
    { 2: { title: 'A B', type: 'fold', path: [step] } },
  ],
  ['folders', { 1: { title: 'A', type: 'fold', path: [step, { ...step, type: 'file' }] } }, {}],
  [
    'berichtsheft',
    {
      readAt: 5,
      reports: [
        { requestId: '1', status: 'new', dueDate: 'soon', calendarWeek: 54 },
        { requestId: '2', status: 'lost' },
      ],
    },
    { readAt: 5, reports: [{ requestId: '1', status: 'new' }] },
  ],
  ['reportNumber', { week: '2026-03-02', number: '1234567' }, null],
  ['reportLinesDeclined', ['2026-03-03', '2026-03-02', '2026-03-03', 'today'], ['2026-03-02', '2026-03-03']],
  [
    'courseTree',
    { 1: { at: 5, folders: many(81, () => step) }, 2: { at: 5, folders: [step] } },
    { 2: { at: 5, folders: [step] } },
  ],
  [
    'classPage',
    { ...classPage, title: 'x'.repeat(301), buildings: { classroom: '7', tutor: 'x' }, noticesParts: many(41, print) },
    { ...classPage, title: 'x'.repeat(300), buildings: { classroom: '7' } },
  ],
  ['classPage', { ...classPage, noticesChangedAt: 'yesterday' }, null],
  ['materialsScan', { state: 'too-large', detectedAt: 5, limit: 100_001 }, null],
  [
    'zuzChatFiles',
    { state: 'on', readAt: 5, types: [pdf, ['exe', 'application/x-msdownload'], pdf] },
    { state: 'on', readAt: 5, types: [pdf] },
  ],
  ['zuzChatFiles', { state: 'on', readAt: 5, types: [['exe', 'application/x-msdownload']] }, null],
  [
    'learningFeed',
    { baseline: null, opened: { [day]: { summary: { revision, at: 5 } }, today: { summary: { revision, at: 5 } } } },
    { baseline: null, opened: { [day]: { summary: { revision, at: 5 } } } },
  ],
  ['onboarding', { state: 'new', at: 5 }, null],
  ['mailFavorites', ['007', '7', '8', '7', 7], ['7', '8']],
  [
    'daily',
    { weather: 'yes', city: 'Paris', digest: false },
    { weather: false, city: null, digest: false, motion: 'system' },
  ],
])('reads the stored %s %#', (field, stored, read) => {
  // The other fields are missing from the input, so this also shows that each of them falls back
  // to its empty value.
  expect(accountRecord({ [field]: stored })).toEqual({ ...emptyAccountRecord, [field]: read });
});

test('a record that was read once reads the same again', () => {
  const record = accountRecord({
    attention: [examNews],
    classPage,
    mailFavorites: ['7'],
    stocks: { exams: ['exam:4:1'] },
  });
  // Passing through JSON text makes plain data of the record, with nothing left that only lives in
  // memory.
  expect(accountRecord(JSON.parse(JSON.stringify(record)))).toEqual(record);
});

// Another format or a list of accounts refuses the whole document. Inside a good one, the id of 13
// digits and the id x are dropped, while account 7 stays with an empty record although null was
// stored for it.
test.each([
  [{ format: 2, accounts: {} }, undefined],
  [{ format: 1, accounts: [] }, undefined],
  [
    { format: 1, accounts: { '1234567890123': {}, x: {}, 7: null } },
    { format: 1, accounts: { 7: emptyAccountRecord } },
  ],
])('takes only a document of accounts %#', (document, read) => {
  expect(readAccountMemory(document)).toEqual(read);
});
