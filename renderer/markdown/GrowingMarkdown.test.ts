/*
 * Feeds a text to one reader character by character. At each step the result must equal a fresh
 * parse, and each block before the former last one must be the very same object.
 */
import { expect, test } from 'vitest';
import { GrowingMarkdown } from './GrowingMarkdown';
import { parseMarkdown } from './parse';

test('a text that grows is read as a whole, and what did not change stays the same', () => {
  const text = '# Netze\n\nEins **zwei**\n\n- a\n- b\n  - c\n\n|x|y|\n|-|-|\n|1|2|\n\nDrei\n===\n```\nSELECT';
  const reader = new GrowingMarkdown();
  let before = reader.read('');
  for (let end = 1; end <= text.length; end++) {
    const blocks = reader.read(text.slice(0, end));
    expect(blocks).toEqual(parseMarkdown(text.slice(0, end)));
    // Only the end can change: a paragraph turns into a table's head with the line below it.
    for (const [at, block] of before.slice(0, -1).entries()) expect(blocks[at]).toBe(block);
    before = blocks;
  }

  // A list with a new item is a new block, yet its first item must stay the same object.
  const list = reader.read('- a\n- b');
  const longer = reader.read('- a\n- b\n- c');
  const items = [list, longer].map(([block]) => (block?.type === 'list' ? block.items : []));
  expect(items[1]?.[0]).toBe(items[0]?.[0]);
});
