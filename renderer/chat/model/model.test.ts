import { describe, expect, test } from 'vitest';
import type { ZuzChatFile, ZuzChatSummary } from '../../../bridge/chat';
import { startTexts, translate } from '../../kit/texts/texts';
import { fileOf, ready } from '../testing/renderChat';
import { chatGroupOf, nextListCount, sameListCount } from './chats';
import { entriesOf, fileExtension, withOlder } from './conversation';
import { fileIcon, filesLine, filesTooLarge, fileTint, takenFiles } from './files';
import { filterChats } from './filterChats';
import { modelHint } from './models';
import { whenLabel } from './whenLabel';

startTexts();
const { attachments } = ready;

test.each([
  ['2026-05-12T23:59:00', 'yesterday'],
  ['2026-05-13T09:00:00', 'today'],
  ['2026-05-07T00:00:00', 'week'],
  ['2026-05-06T23:59:00', 'month'],
  ['2026-04-30T12:00:00', 'older'],
  ['no time', 'older'],
  [null, 'older'],
])('a minute after midnight on 13 May, %s is "%s"', (time, group) => {
  expect(chatGroupOf(time, new Date('2026-05-13T00:01:00'))).toBe(group);
});

test.each([
  ['2026-05-13T09:05:00', '09:05'],
  ['2026-05-12T09:05:00', '12.05.'],
  ['2025-05-12T09:05:00', '12.05.2025'],
  [null, ''],
])('%s is shown as "%s"', (time, label) => {
  expect(whenLabel(time, new Date('2026-05-13T00:00:00'))).toBe(label);
});

test('the list grows in whole pages up to what the platform gives at once', () => {
  expect([0, 24, 25, 30, 499, 500].map(nextListCount)).toEqual([25, 25, 50, 50, 500, 500]);
  expect([0, 25, 26, 500].map(sameListCount)).toEqual([25, 25, 50, 500]);
});

test.each([
  ['ubung LERN', ['1']],
  ['ohne titel', ['2']],
  ['  ', ['1', '2']],
  ['übung 4', []],
])('the search for "%s" finds %j', (query, ids) => {
  const chat = (id: string, title: string): ZuzChatSummary => ({ id, title, createdAt: null, modifiedAt: null });
  const found = filterChats([chat('1', 'Übung Lernfeld 3'), chat('2', '')], query, translate('chatgpt.untitled'));
  expect(found.map(({ id }) => id)).toEqual(ids);
});

test('an older page comes above the log without doubling what is there', () => {
  const turn = (id: string) => ({ id, question: { content: id, createdAt: null }, answer: null });
  const entries = withOlder(entriesOf([turn('2'), turn('3')]), entriesOf([turn('1'), turn('2')]));
  expect(entries.map(({ key }) => key)).toEqual(['q1', 'q2', 'q3']);

  // What was asked here while the page was on its way has a key of its own, and its answer still grows.
  const [question] = entriesOf([turn('3')]);
  const asked = question ? [{ ...question, key: 'local-1-q' }] : [];
  const answer = { id: '30', content: 'a', createdAt: null, model: null };
  const page = entriesOf([turn('2'), { ...turn('3'), answer }]);
  expect(withOlder(asked, page).map(({ key }) => key)).toEqual(['q2', 'local-1-q']);
});

test.each([
  ['Blatt.PDF', 'pdf', 'red', 'filePdf'],
  ['Plan.docx', 'docx', 'blue', undefined],
  ['Notiz.txt', 'txt', 'slate', 'fileUnknown'],
  ['Lied.mp3', 'mp3', 'pink', 'fileAudio'],
  ['.profile', '', 'slate', 'fileUnknown'],
  ['Ende.', '', 'slate', 'fileUnknown'],
  ['a.extension', 'exten', 'slate', 'fileUnknown'],
])('%s looks like its type', (name, extension, tint, icon) => {
  expect([fileExtension(name), fileTint(extension), fileIcon(extension)]).toEqual([extension, tint, icon]);
});

test('the accepted types are named once, the usual ones first', () => {
  expect(filesLine(attachments, false, translate)).toBe('PDF, DOCX, TXT und 2 weitere · max. 4 MB pro Datei');
  expect(filesLine({ ...attachments, maxFileBytes: null }, true, translate)).toBe('PDF, DOCX, TXT, PNG, JPG');
});

test('files count as they go out, a third larger than they are', () => {
  const files = [fileOf('a', 'a.pdf', 3_000_000), fileOf('b', 'b.pdf', 3_000_000)];
  const exact = 2 * ('data:application/pdf;base64,'.length + 4_000_000);
  expect(filesTooLarge(files, { ...attachments, maxRequestBytes: exact })).toBe(false);
  expect(filesTooLarge(files, { ...attachments, maxRequestBytes: exact - 1 })).toBe(true);
});

describe('taking files', () => {
  const [a, b, c] = [fileOf('a', 'A.pdf'), fileOf('b', 'B.pdf'), fileOf('c', 'C.pdf')];
  const again = fileOf('a2', 'A.pdf');
  test.each<readonly [string, number, ZuzChatFile[], ZuzChatFile[], string[], string[], string[]]>([
    ['up to the limit', 2, [a], [b, c], ['a', 'b'], ['c'], ['c']],
    ['the last one where there is room for one', 1, [a], [b, c], ['c'], ['a', 'b'], []],
    ['a newer copy in the place of the older', 10, [a, b], [again, c], ['a2', 'b', 'c'], ['a'], []],
    ['a newer copy also when there is no more room', 2, [a, b], [again], ['a2', 'b'], ['a'], []],
    ['one of two that are the same', 10, [], [a, again], ['a2'], ['a'], []],
  ])('takes %s', (_, limit, held, prepared, kept, left, tooMany) => {
    const tokens = (files: readonly ZuzChatFile[]) => files.map(({ token }) => token);
    const taken = takenFiles(held, prepared, limit);
    expect([taken.kept, taken.left, taken.tooMany].map(tokens)).toEqual([kept, left, tooMany]);
  });
});

test.each([
  ['Schnell mini 4o', 'fast'],
  ['Modell 4o', 'thorough'],
  ['Sol', 'thorough'],
  ['Solar', null],
  ['Gemini', null],
])('the model "%s" is "%s"', (label, hint) => {
  expect(modelHint({ id: 'x', label })).toBe(hint);
});
