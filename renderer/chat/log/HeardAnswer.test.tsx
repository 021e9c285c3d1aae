import { act } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { listen } from '../../kit/testing/heard';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import type { AnswerEntry } from '../model/conversation';
import { HeardAnswer } from './HeardAnswer';

afterEach(() => vi.useRealTimers());

const begins: AnswerEntry = {
  key: 'a',
  role: 'assistant',
  status: 'streaming',
  content: '',
  createdAt: null,
  model: null,
};
const grows = (content: string): AnswerEntry => ({ ...begins, content });
const answering = 'ZUZ ChatGPT antwortet …';

/** What is heard of answers that follow each other 100 ms apart. */
async function heardOf(...answers: readonly (AnswerEntry | undefined)[]): Promise<readonly string[]> {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { show } = renderInWindow(<HeardAnswer answer={undefined} />);
  const heard = listen();
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  for (const answer of answers) {
    show(<HeardAnswer answer={answer} />);
    await pass(100);
  }
  await pass(1000);
  return heard;
}

test('a paragraph is not lost to a short one right behind it, nor the last ones to the end', async () => {
  const text = 'Eins.\n\nZwei.\n\nDrei.';
  expect(await heardOf(begins, grows('Eins.\n\nZ'), grows('Eins.\n\nZwei.\n\nD'), grows(text))).toEqual([
    answering,
    'Eins.\nZwei.',
  ]);
  const done: AnswerEntry = { ...grows(text), status: 'done' };
  expect(await heardOf(begins, grows('Eins.\n\nZ'), done)).toEqual([answering, 'Eins.\nZwei.\nDrei.']);
});

test('an answer that fails says so after its last words, and a question that comes back does too', async () => {
  const failed: AnswerEntry = { ...grows('Eins.'), status: 'failed' };
  expect(await heardOf(begins, grows('Ei'), failed)).toEqual([answering, 'Eins.\nDie Antwort wurde unterbrochen.']);
  expect(await heardOf(begins, undefined)).toEqual([answering, 'Deine Frage steht wieder im Eingabefeld.']);
  // One that has long been there is no news.
  expect(await heardOf(failed, undefined)).toEqual([]);
});
