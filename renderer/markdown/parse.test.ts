/*
 * Pins down what parseMarkdown makes of small texts, and that it copes with very long ones. show
 * writes a tree as one line, so a whole result is compared as a string, including where one text
 * node ends and the next begins. parsed joins the two steps. The tables of blocks, lists and
 * tables expect the full string, while those of texts and links add the p(…) around their single
 * paragraph themselves.
 */
import { expect, test } from 'vitest';
import type { InlineNode, MarkdownBlock } from './model';
import { parseMarkdown } from './parse';

/** The tree in short: "h1(…)", "strong(…)", with texts in ‹›. */
function show(nodes: readonly (MarkdownBlock | InlineNode)[]): string {
  return nodes
    .map((node) => {
      switch (node.type) {
        case 'text':
          return `‹${node.text}›`;
        case 'code':
          // Blocks and inline nodes share the type 'code'; only the block has a language, which
          // may be empty and is then left out.
          return 'language' in node ? `pre${node.language && `:${node.language}`}‹${node.text}›` : `code‹${node.text}›`;
        case 'break':
        case 'rule':
          return node.type;
        case 'image':
          return `image‹${node.alt}›`;
        case 'link':
          return `link:${node.href}(${show(node.children)})`;
        case 'heading':
          return `h${node.level}(${show(node.children)})`;
        case 'paragraph':
          return `p(${show(node.children)})`;
        case 'list': {
          const name = node.ordered ? `ol${node.start}` : 'ul';
          return `${name}${node.tight ? '' : ':loose'}[${node.items.map(show).join('; ')}]`;
        }
        case 'table': {
          const row = (cells: readonly (readonly InlineNode[])[]) => cells.map(show).join(' ');
          // String is needed because join would turn a null alignment into nothing; this way it
          // reads "null".
          return `table:${node.align.map(String).join()}[${[node.head, ...node.rows].map(row).join('; ')}]`;
        }
        default:
          return `${node.type}(${show(node.children)})`;
      }
    })
    .join(' ');
}

const parsed = (text: string): string => show(parseMarkdown(text));

// Lines indented by four spaces or a tab are text here, not code. In the last row twelve of the 14
// markers become quotes and the remaining two stay text, which shows the nesting limit.
test.each([
  ['####### x', 'p(‹####### x›)'],
  ['#x', 'p(‹#x›)'],
  ['# Title ##\n## Title#\n# ##', 'h1(‹Title›) h2(‹Title#›) h1(‹##›)'],
  ['- - -\n***', 'rule rule'],
  ['    x\n\ty', 'p(‹ x\n y›)'],
  ['~~~~ ts x\n  a\n~~~\n~~~~~ \nb', 'pre:ts‹  a\n~~~› p(‹b›)'],
  ['  ```\n   a\n b\r\n\r\nc', 'pre‹ a\nb\n\nc›'],
  ['``` a`b\nc', 'p(‹``` a`b\nc›)'],
  ['> a\nb\n>\nc', 'quote(p(‹a\nb›)) p(‹c›)'],
  ['> a\n- b', 'quote(p(‹a›)) ul[p(‹b›)]'],
  [`${'>'.repeat(14)} x`, `${'quote('.repeat(12)}p(‹>> x›)${')'.repeat(12)}`],
])('the blocks of %j', (text, expected) => {
  expect(parsed(text)).toBe(expected);
});

// A numbered item cuts into a paragraph only if its number is 1, so "2. x" stays text after "a"
// while "1. y" begins a list. A change of bullet, or of the sign after the number, begins a new
// list.
test.each([
  ['-', 'ul[]'],
  ['-x', 'p(‹-x›)'],
  ['1. a\n1) b', 'ol1[p(‹a›)] ol1[p(‹b›)]'],
  ['3. x', 'ol3[p(‹x›)]'],
  ['a\n2. x\n1. y', 'p(‹a\n2. x›) ol1[p(‹y›)]'],
  ['- a\n\n- b', 'ul:loose[p(‹a›); p(‹b›)]'],
  ['- a\n* b', 'ul[p(‹a›)] ul[p(‹b›)]'],
  ['- a\n  - b\n  c\nd\n\ne', 'ul[p(‹a›) ul[p(‹b\nc\nd›)]] p(‹e›)'],
  ['- a\n\n  b\n\n\nc', 'ul:loose[p(‹a›) p(‹b›)] p(‹c›)'],
])('the list %j', (text, expected) => {
  expect(parsed(text)).toBe(expected);
});

// The head decides the width: a short row gets empty cells and a third value under two columns is
// dropped. If the line of dashes has another number of columns than the head, there is no table.
test.each([
  ['a | b\n-|:-:\nc |\nd', 'table:null,center[‹a› ‹b›; ‹c› ] p(‹d›)'],
  ['a |\n---', 'table:null[‹a›]'],
  ['| a \\| b | `c|d` |\n|:--|--:|\n| 1 | 2 | 3 |', 'table:left,right[‹a | b› code‹c|d›; ‹1› ‹2›]'],
  ['a | b\n--', 'p(‹a | b\n--›)'],
])('the table %j', (text, expected) => {
  expect(parsed(text)).toBe(expected);
});

// Filling up each short row would cost columns times rows, far more than the text's own length.
// Here the first row is filled to 6000 cells and the later two keep their single one.
test('short rows get their empty cells only as long as there are few of them', () => {
  const head = '|a'.repeat(6000);
  const [table] = parseMarkdown(`${head}\n${'|-'.repeat(6000)}\n|1\n|2\n|3`);
  expect(table?.type === 'table' && table.rows.map((row) => row.length)).toEqual([6000, 1, 1]);
});

test.each([
  ['**a *b***', 'strong(‹a › em(‹b›))'],
  ['***x***', 'strong(em(‹x›))'],
  ['*a **b** c*', 'em(‹a › strong(‹b›) ‹ c›)'],
  ['~~x~~ ~x~ ~~~x~~~', 'del(‹x›) ‹ ~x~ ~~~x~~~›'],
  ['_a_b_ snake_case_name __x__', '‹_a_b_ snake_case_name › strong(‹x›)'],
  ['2 * 3 * 4 **', '‹2 * 3 * 4 **›'],
  ['*a `*` b*', 'em(‹a › code‹*› ‹ b›)'],
  ['`a``b` `` ` `` `x', 'code‹a``b› ‹ › code‹`› ‹ `x›'],
  ['\\*x\\* \\a \\`b`', '‹*x* \\a `b`›'],
  ['a  \nb\\\nc \nd', '‹a› break ‹b› break ‹c \nd›'],
  ['&amp; <b>x</b>', '‹&amp; <b>x</b>›'],
])('the text %j', (text, expected) => {
  expect(parsed(text)).toBe(`p(${expected})`);
});

// Brackets may nest in labels and parentheses in addresses. An http address, one with credentials
// or another scheme still gives a link node, but with a null address.
test.each([
  ['[a](https://x.de/?b)', 'link:https://x.de/?b(‹a›)'],
  ['[*a* [b]](<https://x.de/a b> "t")', 'link:https://x.de/a%20b(em(‹a›) ‹ [b]›)'],
  ['[a](https://x.de/(b)) [c] (d)', 'link:https://x.de/(b)(‹a›) ‹ [c] (d)›'],
  ['[a](http://x.de) [b](https://u:p@x.de) [c](javascript:x)', 'link:null(‹a›) ‹ › link:null(‹b›) ‹ › link:null(‹c›)'],
  ['![a *b*](https://x.de/p.png)', 'image‹a b›'],
  ['(siehe https://x.de/a_(b)).', '‹(siehe › link:https://x.de/a_(b)(‹https://x.de/a_(b)›) ‹).›'],
  ['<https://x.de> xhttps://x.de', 'link:https://x.de/(‹https://x.de›) ‹ xhttps://x.de›'],
  ['<http://x.de>', 'link:null(‹http://x.de›)'],
])('the link %j', (text, expected) => {
  expect(parsed(text)).toBe(`p(${expected})`);
});

test('text made to be slow is still read in one go', () => {
  // With any search that starts over at each opener, one of these takes minutes.
  const size = 200_000;
  const hostile = [
    '*',
    '[',
    '`',
    '_a ',
    '**a ',
    '*a',
    '~~a',
    '[a](',
    '[a](<',
    '![',
    '(',
    '<http://',
    '\\`',
    '> ',
    '- ',
    '|',
  ];
  // The x in front keeps markers such as "> " and "- " from beginning a block, so every text is a
  // single paragraph.
  for (const piece of hostile) expect(parseMarkdown(`x${piece.repeat(size / piece.length)}`)).toHaveLength(1);
  // These pieces repeat whole lines and so strain the reading of blocks. The bound on the count is
  // loose; finishing in time matters more.
  for (const piece of ['\n', '- a\n', '> a\n\n', 'a|b\n-|-\n', '* * a\n']) {
    expect(parseMarkdown(piece.repeat(size / piece.length)).length).toBeLessThan(size);
  }
});
