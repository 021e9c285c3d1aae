/*
 * Turns Markdown text into a tree of blocks. The text is cut into lines, and a reader walks them
 * with an index: each block method takes the index of its first line and returns the block with
 * the index after its last, where reading goes on. Quotes and list items strip their marks and
 * hand the rest to a new reader one level deeper. All levels of one parse share a single budget of
 * table cells.
 */
import { drawableText } from '../../bridge/drawableText';
import { parseInline } from './inline';
import {
  closesFence,
  expandTabs,
  fenceOf,
  headingOf,
  indentOf,
  isBlank,
  isRule,
  listItemOf,
  startsBlock,
  unquoted,
  type Fence,
  type ListItem,
} from './lines';
import type { InlineNode, MarkdownBlock } from './model';
import { alignOf, cells, isDelimiterRow } from './table';

/**
 * From this depth on a reader makes paragraphs only, so a line with hundreds of quote marks cannot
 * drive the recursion further.
 */
const maxDepth = 12;

/** Empty cells that short table rows may still get: a wide head over thousands of short rows would fill the memory. */
interface Budget {
  cells: number;
}

/** A block, and the line after it. */
type Parsed = readonly [MarkdownBlock, next: number];

/** One group of lines at one nesting depth. */
class BlockReader {
  constructor(
    private readonly lines: readonly string[],
    private readonly depth: number,
    private readonly budget: Budget,
  ) {}

  read(): readonly MarkdownBlock[] {
    const blocks: MarkdownBlock[] = [];
    for (let at = 0; at < this.lines.length;) {
      if (isBlank(this.#line(at))) {
        at += 1;
        continue;
      }
      // The next index must lie beyond the current one, or this loop would never end; even a
      // paragraph takes its first line untested for that reason.
      const [block, next] = this.#block(at);
      blocks.push(block);
      at = next;
    }
    return blocks;
  }

  #line(at: number): string {
    return this.lines[at] ?? '';
  }

  #inner(lines: readonly string[]): readonly MarkdownBlock[] {
    return new BlockReader(lines, this.depth + 1, this.budget).read();
  }

  #block(at: number): Parsed {
    const line = this.#line(at);
    // Marks stay in the text here, because nothing below this level will read them.
    if (this.depth >= maxDepth) return this.#paragraph(at, (text) => text);

    const fence = fenceOf(line);
    // A backtick fence with another backtick in its info is code within a line, so it falls
    // through to the checks below.
    if (fence && !(fence.run.startsWith('`') && fence.info.includes('`'))) return this.#code(at, fence);

    const heading = headingOf(line);
    if (heading) {
      return [{ type: 'heading', level: heading.level, children: parseInline(heading.text) }, at + 1];
    }
    // Must come before the list check: "* * *" would otherwise begin a list item.
    if (isRule(line)) return [{ type: 'rule' }, at + 1];
    if (unquoted(line) !== undefined) return this.#quote(at);
    const item = listItemOf(line);
    if (item) return this.#list(at, item);
    return this.#table(at) ?? this.#paragraph(at, (text) => text.replace(/^ {1,3}/, ''));
  }

  #code(at: number, fence: Fence): Parsed {
    let end = at + 1;
    // Without a closing fence the code runs to the last line. The returned index may then be one
    // past the end, which the loop in read() takes as finished.
    while (end < this.lines.length && !closesFence(this.#line(end), fence)) end += 1;
    // Each line loses at most the fence's own indent: behind a fence indented by 2, a line with 4
    // spaces keeps 2 and a line with 1 keeps none.
    const text = this.lines
      .slice(at + 1, end)
      .map((line) => line.slice(Math.min(fence.indent, /^ */.exec(line)?.[0].length ?? 0)))
      .join('\n');
    // Only the first word counts, and only if all of it fits the pattern: "ts title=x" gives "ts",
    // while a word of 33 letters gives no language.
    const language = /^[\p{L}\p{N}_+#.-]{1,32}$/u.exec(fence.info.trim().split(/\s/, 1)[0] ?? '')?.[0] ?? '';
    return [{ type: 'code', language, text }, end + 1];
  }

  #quote(at: number): Parsed {
    const inside: string[] = [];
    let end = at;
    for (; end < this.lines.length; end += 1) {
      const line = this.#line(end);
      // A line without a mark may carry on the paragraph above it: "> a" followed by "b" is one
      // quote holding both lines.
      const taken = unquoted(line) ?? (this.#continues(line, inside) ? line : undefined);
      if (taken === undefined) break;
      inside.push(taken);
    }
    return [{ type: 'quote', children: this.#inner(inside) }, end];
  }

  /** Whether a line without the marks of what it follows still belongs to its last paragraph. */
  #continues(line: string, inside: readonly string[]): boolean {
    return !isBlank(line) && inside.length > 0 && !isBlank(inside.at(-1)) && !startsBlock(line);
  }

  #list(at: number, first: ListItem): Parsed {
    const items: (readonly MarkdownBlock[])[] = [];
    let tight = true;
    let next = at;
    for (let item: ListItem | undefined = first; item && this.#sameList(item, first);) {
      const [lines, end] = this.#itemLines(next, item);
      // The first line is left out because it is the marker's own line, which may be blank without
      // loosening the list.
      if (lines.slice(1).some(isBlank)) tight = false;
      items.push(this.#inner(lines));

      next = end;
      while (next < this.lines.length && isBlank(this.#line(next))) next += 1;
      item = next < this.lines.length ? listItemOf(this.#line(next)) : undefined;
      // The index moved past the item's end only if blank lines stood between the two items.
      if (item && next > end && this.#sameList(item, first)) tight = false;
    }
    return [{ type: 'list', ordered: first.ordered, start: first.number, tight, items }, next];
  }

  #sameList(item: ListItem, first: ListItem): boolean {
    // When either differs, the list ends before that item and reading goes on from its line.
    return item.ordered === first.ordered && item.kind === first.kind;
  }

  /** The lines of the item that begins here, without its marker and indent. */
  #itemLines(at: number, { column, content }: ListItem): readonly [readonly string[], next: number] {
    const inside = [content];
    let end = at + 1;
    while (end < this.lines.length) {
      const line = this.#line(end);
      if (isBlank(line)) {
        let next = end + 1;
        while (next < this.lines.length && isBlank(this.#line(next))) next += 1;
        // Blank lines belong to the item only if the next text is indented far enough. Otherwise
        // the end stays before them, which is how #list notices the gap.
        if (next === this.lines.length || indentOf(this.#line(next)) < column) break;
        while (end < next) {
          inside.push('');
          end += 1;
        }
      } else {
        if (indentOf(line) >= column) inside.push(line.slice(column));
        else if (this.#continues(line, inside) && !listItemOf(line)) inside.push(line.trim());
        else break;
        end += 1;
      }
    }
    return [inside, end];
  }

  #table(at: number): Parsed | undefined {
    const line = this.#line(at);
    const delimiters = this.lines[at + 1];
    if (!line.includes('|') || delimiters === undefined || !isDelimiterRow(delimiters)) return undefined;
    const head = cells(line);
    const align = cells(delimiters).map(alignOf);
    // "a | b" over "---" has two cells against one, so it is no table and is read as a paragraph.
    if (head.length !== align.length) return undefined;

    const rows: (readonly (readonly InlineNode[])[])[] = [];
    let end = at + 2;
    for (; end < this.lines.length; end += 1) {
      const row = this.#line(end);
      if (isBlank(row) || !row.includes('|') || startsBlock(row)) break;
      // Cells beyond the head's width are dropped before the row is filled, so the number of
      // missing cells is never negative.
      rows.push(this.#fill(cells(row).slice(0, head.length), head.length).map((cell) => parseInline(cell)));
    }
    return [{ type: 'table', align, head: head.map((cell) => parseInline(cell)), rows }, end];
  }

  /**
   * With a head of 1,000 cells, ten rows of one cell cost 999 each and leave 10 of 10,000. The
   * eleventh does not fit: it stays short and sets the budget to 0, so later short rows stay short
   * too. A row can therefore have fewer cells than the head.
   */
  #fill(row: readonly string[], width: number): readonly string[] {
    const missing = width - row.length;
    const fits = missing <= this.budget.cells;
    this.budget.cells = fits ? this.budget.cells - missing : 0;
    return fits ? [...row, ...Array.from({ length: missing }, () => '')] : row;
  }

  #paragraph(at: number, strip: (line: string) => string): Parsed {
    const end = this.#paragraphEnd(at);
    const text = this.lines.slice(at, end).map(strip).join('\n');
    return [{ type: 'paragraph', children: parseInline(text) }, end];
  }

  #paragraphEnd(at: number): number {
    let end = at + 1;
    while (end < this.lines.length) {
      const line = this.#line(end);
      // Looks one line ahead, so that a table's head is not swallowed by the paragraph above it.
      // Cell counts are not compared here; #table does that.
      if (isBlank(line) || startsBlock(line) || (line.includes('|') && isDelimiterRow(this.lines[end + 1]))) break;
      end += 1;
    }
    return end;
  }
}

/** Reads Markdown; any text is some Markdown, so this never fails. */
export function parseMarkdown(text: string): readonly MarkdownBlock[] {
  const lines = drawableText(text).replace(/\r\n?/g, '\n').split('\n').map(expandTabs);
  return new BlockReader(lines, 0, { cells: 10_000 }).read();
}
