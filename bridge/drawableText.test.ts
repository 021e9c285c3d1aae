import { expect, test } from 'vitest';
import { drawableText, mostTurns, turnsIn, untilTurnedOften } from './drawableText';

const link = `https://zudirav.test/?${'x'.repeat(2000)}`;

test.each([
  ['a letter under a pile of marks', `Zo\u0308e${'\u0301'.repeat(100_000)}!`, `Zo\u0308e${'\u0301'.repeat(30)}!`],
  ['a word without end', 'ب'.repeat(1200), `${'ب'.repeat(500)} ${'ب'.repeat(500)} ${'ب'.repeat(200)}`],
  ['a long address among other letters', `„${link}“ … ${link}`, `„${link}“ … ${link}`],
  [
    'vowel signs and long words as people write them',
    'مُحَمَّدٌ Donau\u00addampf\u00adschiff\u00adfahrts\u00adgesellschaft',
    undefined,
  ],
])('%s', (_what, text, drawn = text) => {
  expect(drawableText(text)).toBe(drawn);
  expect(drawableText(drawn)).toBe(drawn);
});

test.each([
  ['letters', 'aب'],
  ['words and blanks', 'Haus بيت '],
  ['Arabic digits', 'ب٣'],
  ['direction signs', 'a\u202eb\u202c'],
])('a text that turns its direction without end, by %s, ends before a window must draw it', (_what, pair) => {
  const text = untilTurnedOften(pair.repeat(100_000));
  expect([turnsIn(text), text.at(-1), untilTurnedOften(text)]).toEqual([mostTurns, '…', text]);
  const long = `${'بيت كبير '.repeat(20_000)}\n${'Ein Haus '.repeat(20_000)}`;
  expect(untilTurnedOften(long)).toBe(long);
});
