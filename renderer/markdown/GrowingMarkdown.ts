import type { MarkdownBlock } from './model';
import { parseMarkdown } from './parse';

type Blocks = readonly MarkdownBlock[];

const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null;

/** Whether two plain records say the same. */
function isEqual(one: unknown, other: unknown): boolean {
  if (!isRecord(one) || !isRecord(other)) return one === other;
  const [parts, others] = [Object.values(one), Object.values(other)];
  return parts.length === others.length && parts.every((part, at) => isEqual(part, others[at]));
}

function keptBlock(before: MarkdownBlock | undefined, now: MarkdownBlock): MarkdownBlock {
  if (before && isEqual(before, now)) return before;
  if (before?.type === 'list' && now.type === 'list') {
    return { ...now, items: now.items.map((item, at) => keptBlocks(before.items[at], item)) };
  }
  return now;
}

function keptBlocks(before: Blocks = [], now: Blocks): Blocks {
  const blocks = now.map((block, at) => keptBlock(before[at], block));
  return blocks.length === before.length && blocks.every((block, at) => block === before[at]) ? before : blocks;
}

/** Reads a text that grows. Blocks that say the same as before stay the same objects, so that nobody draws them again. */
export class GrowingMarkdown {
  #text = '';
  #blocks: Blocks = [];

  read(text: string): Blocks {
    if (text !== this.#text) {
      this.#blocks = keptBlocks(this.#blocks, parseMarkdown(text));
      this.#text = text;
    }
    return this.#blocks;
  }
}
