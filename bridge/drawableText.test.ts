import { expect, test } from 'vitest';
import { drawableText } from './drawableText';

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
