/*
 * Feeds hand-written streams to the parser and to the reader above it. The parser tests vary where
 * the text is split and how lines end; the reader tests vary the JSON inside the events and check
 * the items and where they stop.
 */
import { expect, test } from 'vitest';
import { SseParser, ZuzChatStreamReader, type ZuzChatStreamItem } from './answerStream';

/**
 * Each piece is a push of its own, so the arguments decide where the stream is torn apart; end()
 * then adds whatever it still completes.
 */
const dataOf = (...pieces: readonly string[]): readonly string[] => {
  const parser = new SseParser();
  return [...pieces.flatMap((piece) => parser.push(piece)), ...parser.end()].map(({ data }) => data);
};

test('events are cut as the rules for them say, however their text arrives', () => {
  expect(dataOf('\uFEFFdata:hello\n\ndata:  hello\n\n')).toEqual(['hello', ' hello']);
  // The first piece ends in half a line end. Were "\r" cut at once, the "\n" that follows would
  // count as an empty line and send "a" off as an event of its own.
  expect(dataOf('data: a\r', '\ndata: b\r\n\r', '\n')).toEqual(['a\nb']);
  expect(dataOf('data: a\r\rdata: b\r\r')).toEqual(['a', 'b']);
  // The first block has no data and yields nothing. A bare "data" counts as one empty line of
  // data, so its event does appear.
  expect(dataOf(': ping\nretry: 1000\nevent: x\n\ndata\n\n')).toEqual(['']);
  expect(dataOf('data: unfinished\n')).toEqual([]);
  const whole = 'event: x\r\ndata: ä: b\r\n\r\n';
  expect(dataOf(...whole.split(''))).toEqual(['ä: b']);
  expect(new SseParser().push(whole)).toEqual([{ event: 'x', data: 'ä: b' }]);
});

test('a line without an end is given up, one with an end may be as long', () => {
  // One character over the limit. Unended, it fails the parser after the finished event "a" was
  // handed out; with its line end in the same push, it is cut before the rest is measured.
  const long = 'x'.repeat(1024 * 1024 + 1);
  const parser = new SseParser();
  expect(parser.push(`data: a\n\n${long}`)).toHaveLength(1);
  expect(parser.failed).toMatchObject({ reason: 'zuz-chat-interrupted' });
  expect(parser.push('\n\ndata: b\n\n')).toEqual([]);
  expect(dataOf(`data:${long}\n\n`)).toEqual([long]);
});

const delta = (content: string): unknown => ({ choices: [{ delta: { content } }] });
function read(...events: readonly unknown[]): readonly ZuzChatStreamItem[] {
  const reader = new ZuzChatStreamReader();
  const texts = events.map((event) => `data: ${typeof event === 'string' ? event : JSON.stringify(event)}\n\n`);
  return [...reader.push(texts.join('')), ...reader.end()];
}

test('an answer begins, is written, and gives the conversation its title', () => {
  const start = {
    chat: { id: 'abc' },
    message: { id: 7, answers: [{ id: '8', model: { name: 'sol-2', title: 'Sol' } }, { id: 9 }] },
  };
  // The number 5 is valid JSON but no object, so it is skipped like the empty piece. The broken
  // "{" does no harm because nothing is read after "[DONE]".
  expect(read(start, delta('Hal'), delta(''), 5, delta('lo'), { entitle: true }, delta('Gruß'), '[DONE]', '{')).toEqual(
    [
      { kind: 'start', start: { chatId: null, questionId: '7', answerId: '8', model: { id: 'sol-2', label: 'Sol' } } },
      { kind: 'text', text: 'Hal' },
      { kind: 'text', text: 'lo' },
      { kind: 'title', text: 'Gruß' },
      { kind: 'done' },
    ],
  );
});

test('an answer ends with the first thing that goes wrong', () => {
  const refusal = { kind: 'failed', error: { code: 'refused', ecampusMessage: 'quota' } };
  expect(read({ error: { message: 'quota' } }, delta('a'))).toMatchObject([refusal]);
  expect(read(delta('a'), '<html>', delta('b'))).toMatchObject([
    { kind: 'text' },
    { kind: 'failed', error: { code: 'ecampus-unavailable', reason: 'zuz-chat-interrupted' } },
  ]);
  // Twenty pieces make exactly 2,000,000 characters, which still pass; the twenty-first goes over
  // and becomes the failure.
  const tooMuch = Array.from({ length: 21 }, () => delta('x'.repeat(100_000)));
  expect(read(...tooMuch).at(-1)).toMatchObject({ kind: 'failed' });
});
