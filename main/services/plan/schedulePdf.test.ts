import { EventEmitter } from 'node:events';
import { expect, test } from 'vitest';
import { largestPdf, parseSchedulePdfWithReview } from './schedulePdf';

/** A thread that answers this, or nothing. */
const answering = (reply?: object) => () => {
  const thread = new EventEmitter();
  return Object.assign(thread, {
    postMessage: () => {
      if (reply) setImmediate(() => thread.emit('message', reply));
    },
    terminate: () => Promise.resolve(),
  });
};
const review = { schedule: { entries: [] }, warnings: [] };
const reads = answering({ kind: 'read', review });

const pdf = (size: number, signatureAt: number) => {
  const bytes = new Uint8Array(size);
  bytes.set(Buffer.from('%PDF-1.7'), signatureAt);
  return bytes;
};

test.each([
  [largestPdf, 0, undefined],
  [largestPdf + 1, 0, 'schedule-too-large'],
  [2000, 1019, undefined],
  [2000, 1020, 'schedule-not-pdf'],
])('a file of %d bytes with its signature at %d: %s', async (size, signatureAt, reason) => {
  const reading = parseSchedulePdfWithReview(pdf(size, signatureAt), reads);
  if (reason === undefined) expect(await reading).toEqual(review);
  else await expect(reading).rejects.toMatchObject({ code: 'invalid-input', reason });
});

test('why a document gives no plan is told, also when it takes too long', async () => {
  const refused = answering({ kind: 'refused', reason: 'schedule-not-a-plan', message: 'Kein Plan.' });
  await expect(parseSchedulePdfWithReview(pdf(9, 0), refused)).rejects.toMatchObject({
    reason: 'schedule-not-a-plan',
    message: 'Kein Plan.',
  });
  await expect(parseSchedulePdfWithReview(pdf(9, 0), answering(), 10)).rejects.toMatchObject({
    reason: 'schedule-timeout',
  });
});
