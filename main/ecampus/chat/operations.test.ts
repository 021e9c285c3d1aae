/*
 * Checks that a query passes only when reading it and writing it again gives the same string, and
 * that ids come out as text whether they arrive as numbers or text.
 */
import { expect, test } from 'vitest';
import { zuzChatIdOf, zuzChatRequestOf } from './operations';

test('only the requests that the app makes may go out, each written in one way', () => {
  expect(zuzChatRequestOf('GET', '')).toEqual({ kind: 'bootstrap' });
  expect(zuzChatRequestOf('GET', '?load=messages&chat=7&before=')).toMatchObject({ kind: 'messages', chatId: '7' });
  expect(zuzChatRequestOf('POST', '?load=answer&chat=0')).toEqual({ kind: 'answer', chatId: null });
  // For example, 025 is read as 25 and written back without the zero, 30 is no multiple of 25, and
  // the last entry lacks the question mark that zuzChatQuery writes.
  const refused = [
    ['GET', '?load=chats&count=025'],
    ['GET', '?load=chats&count=30'],
    ['GET', '?load=messages&chat=7'],
    ['GET', '?load=delete&chat=7&x=1'],
    ['GET', '?load=delete&chat=07'],
    ['GET', '?load=answer&chat=7'],
    ['POST', '?load=chats&count=25'],
    ['GET', '?load=rename&chat=7'],
    ['POST', '?load=tos'],
    ['GET', 'load=chats&count=25'],
  ] as const;
  for (const [method, query] of refused) expect(zuzChatRequestOf(method, query), query).toBeUndefined();
});

test('an id is a whole number without a leading zero', () => {
  expect([42, '42', '999999999999999'].map(zuzChatIdOf)).toEqual(['42', '42', '999999999999999']);
  expect([0, -1, 1.5, '042', '1e3', '1234567890123456', null].every((value) => zuzChatIdOf(value) === null)).toBe(true);
});
