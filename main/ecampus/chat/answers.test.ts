/*
 * Checks how replies of the chat platform become conversations, messages and moments in UTC. The
 * samples mix complete entries with defective ones, to fix which defects drop an entry, which
 * leave a null and which throw. Most expected times lie one hour before the written ones, as they
 * fall in Berlin's winter.
 */
import { expect, test } from 'vitest';
import { berlinLocalInstant, instantOf, parseZuzChatDeleted, parseZuzChatList, parseZuzChatMessages } from './answers';

test('conversations come in the listed order, without those that have no id', () => {
  // An entry without an id is dropped, but a missing title or time only leaves it blank. Ids come
  // out as strings, whether they were sent as numbers or not.
  const chats = [
    { id: 7, title: ' Subnetze \n berechnen ', ctime: '2024-03-05 10:15:00', mtime: '2024-03-05T11:00' },
    { title: 'Ohne Nummer' },
    { id: '6', title: null },
  ];
  expect(parseZuzChatList({ chats })).toEqual([
    {
      id: '7',
      title: 'Subnetze berechnen',
      createdAt: '2024-03-05T09:15:00.000Z',
      modifiedAt: '2024-03-05T10:00:00.000Z',
    },
    { id: '6', title: '', createdAt: null, modifiedAt: null },
  ]);
  expect(() => parseZuzChatList({ chats: null })).toThrow('no list of conversations');
});

test('questions come with their files and the first answer, the oldest first', () => {
  // Only two of these survive: the inline image and the file with a blank name are left out. An
  // odd type such as "?" costs the type, not the file.
  const files = [
    { disposition: 'inline', filename: 'bild.png', mimetype: 'image/png' },
    { disposition: 'attachment', filename: 'Blatt\u0000 3.pdf', mimetype: 'Application/PDF' },
    { disposition: 'attachment', filename: ' ', mimetype: 'text/plain' },
    { disposition: 'attachment', filename: 'notiz', mimetype: '?' },
  ];
  // Sent newest first and expected the other way round. The answer without an id counts as none
  // yet, so question 9 stays with a null answer.
  const messages = [
    { id: 9, content: 'Und jetzt?', answers: [{ content: 'noch ohne Nummer' }] },
    {
      id: 8,
      content: 'Was steht hier?',
      ctimestampjs: '1709633700000',
      attachments: files,
      answers: [{ id: 80, content: '**Viel**', ctime: '2024-03-05 11:16', model: { title: ' Sol ' } }, { id: 81 }],
    },
  ];
  expect(parseZuzChatMessages({ messages })).toEqual([
    {
      id: '8',
      question: {
        content: 'Was steht hier?',
        createdAt: '2024-03-05T10:15:00.000Z',
        attachments: [
          { name: 'Blatt 3.pdf', mime: 'application/pdf' },
          { name: 'notiz', mime: null },
        ],
      },
      answer: { id: '80', content: '**Viel**', createdAt: '2024-03-05T10:16:00.000Z', model: 'Sol' },
    },
    { id: '9', question: { content: 'Und jetzt?', createdAt: null }, answer: null },
  ]);
});

test('a refusal carries the words of the platform, without its markup', () => {
  const refusal = { code: 'refused', ecampusMessage: 'Limit reached' };
  for (const error of ['<b>Limit</b>\n reached', { message: 'Limit reached' }]) {
    expect(() => parseZuzChatList({ error, chats: [] })).toThrow(expect.objectContaining(refusal) as Error);
  }
  // The mere presence of an error key is no refusal: false lets the list through.
  expect(parseZuzChatList({ error: false, chats: [] })).toEqual([]);
  // The word "true" as a string is accepted as success, while 0 makes the call throw.
  expect(() => parseZuzChatDeleted({ success: 'true' })).not.toThrow();
  expect(() => parseZuzChatDeleted({ success: 0 })).toThrow('did not say it deleted');
});

test('times are those of clocks in Berlin', () => {
  expect(berlinLocalInstant('2024-07-01 10:00:30.5')).toBe('2024-07-01T08:00:30.500Z');
  // Half past midnight in January is still the previous day in UTC, and digits beyond milliseconds
  // are cut off.
  expect(berlinLocalInstant('2024-01-01 00:30:00.123456')).toBe('2023-12-31T23:30:00.123Z');
  for (const text of ['2024-02-30 10:00', '2024-02-03 24:00', '3.2.2024 10:00', 5, null]) {
    expect(berlinLocalInstant(text)).toBeNull();
  }
  // A timestamp of 0 isn't read as 1970; the written time is used instead.
  expect(instantOf(0, '2024-01-01 12:00')).toBe('2024-01-01T11:00:00.000Z');
});
