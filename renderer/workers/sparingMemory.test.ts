/*
 * Checks the limit that importing sparingMemory puts on the global DecompressionStream and
 * Uint8Array. The blanks are packed as a stream and only counted when unpacked, so the test does
 * not collect them itself.
 */
import { expect, test } from 'vitest';
import './sparingMemory';

const million = new Uint8Array(1_000_000).fill(32);

/** So many million blanks, packed. */
function packed(millions: number): Promise<ArrayBuffer> {
  let left = millions;
  const blanks = new ReadableStream<Uint8Array<ArrayBuffer>>({
    pull: (to) => {
      to.enqueue(million);
      if (--left === 0) to.close();
    },
  });
  return new Response(blanks.pipeThrough(new CompressionStream('deflate'))).arrayBuffer();
}

async function unpackedLength(bytes: ArrayBuffer): Promise<number> {
  let length = 0;
  const unpacking = new Blob([bytes]).stream().pipeThrough(new DecompressionStream('deflate'));
  for await (const part of unpacking as ReadableStream<Uint8Array> & AsyncIterable<Uint8Array>) length += part.length;
  return length;
}

test('what a document unpacks has an end, long before the computer’s memory has one', async () => {
  expect(await unpackedLength(await packed(2))).toBe(2_000_000);
  // The limit is 256 * 1024 * 1024 = 268,435,456 bytes: 270 million blanks go past it, 2 million
  // stay far below.
  await expect(unpackedLength(await packed(270))).rejects.toThrow('unpacks to too much');
  expect(() => new Uint8Array(300_000_000)).toThrow('unpacks to too much');
});
