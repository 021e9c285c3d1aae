import { expect, test } from 'vitest';
import { assertMailId, mailIdList } from './mail';

const ids = (count: number): readonly string[] => Array.from({ length: count }, (_, index) => String(index));
const refused = expect.objectContaining({ code: 'invalid-input' }) as Error;

test('mails are named by the numbers that the platform gave them', () => {
  expect(() => assertMailId('7')).not.toThrow();
  for (const id of ['٣', null]) expect(() => assertMailId(id)).toThrow(refused);
  expect(mailIdList(ids(800))).toHaveLength(800);
  for (const list of [[], ids(801), ['5', 5], ['5', '5', 'x'], '5']) expect(() => mailIdList(list)).toThrow(refused);
});

test('mail ids come once each, in their order', () => {
  expect(mailIdList(['5', '3', '5'])).toEqual(['5', '3']);
});
