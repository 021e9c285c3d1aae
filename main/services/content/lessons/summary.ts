/*
 * Checks the summary of a day's lessons, which comes in as an unknown value, against the types
 * declared here. checkSummary goes through the sections and hands their blocks to checkBlocks,
 * which finds a rule by the block's type, checks the fields and then runs the rule's own check.
 * Boxes and groups lead back into checkBlocks one level deeper. Nothing is returned: findings go
 * into the Problems object that is passed along, and one Counter serves the whole walk, so that
 * the block limit holds for the summary and not for a section.
 */
import type { Fields } from '../../values';
import type { Problems } from './problems';

/** A piece of text with its marks. */
export interface Run {
  /**
   * At most 8001 characters; a single blank will do, an empty string will not.
   */
  readonly text: string;
  readonly strong?: boolean;
  readonly emphasis?: boolean;
  readonly code?: boolean;
}
type Inline = readonly Run[];

export type Block =
  | { readonly type: 'heading'; readonly text: Inline }
  | { readonly type: 'paragraph'; readonly text: Inline; readonly role?: 'lead' | 'caption' }
  | {
      readonly type: 'list';
      readonly ordered: boolean;
      /**
       * Sub-items are plain inline texts without items of their own, so a list nests one level at
       * most.
       */
      readonly items: readonly { readonly text: Inline; readonly items?: readonly Inline[] }[];
    }
  | { readonly type: 'table'; readonly header: readonly Inline[] | null; readonly rows: readonly (readonly Inline[])[] }
  | { readonly type: 'steps'; readonly items: readonly { readonly text: Inline; readonly detail: Inline | null }[] }
  | { readonly type: 'tags'; readonly items: readonly Inline[] }
  | { readonly type: 'preformatted'; readonly text: string }
  | { readonly type: 'figure'; readonly description: string | null; readonly caption: Inline | null }
  | {
      readonly type: 'box';
      /**
       * The type is drawn from the runtime list below, so a tone added there is known to both the
       * compiler and the check.
       */
      readonly tone: (typeof tones)[number];
      readonly kicker: string | null;
      readonly title: Inline | null;
      readonly blocks: readonly Block[];
    }
  | { readonly type: 'group'; readonly blocks: readonly Block[] };

export interface Section {
  readonly kicker: string | null;
  readonly title: string | null;
  readonly blocks: readonly Block[];
}

/** What a day's lessons were about. */
export interface Summary {
  readonly topic: string | null;
  readonly lead: string | null;
  readonly sections: readonly Section[];
  /** How many pictures were left out. */
  readonly omittedFigures: number;
}

const tones = ['plain', 'key', 'info', 'warning', 'danger', 'report'] as const;
/**
 * `blocks` bounds two things: the blocks of the whole summary, and the entries of any single list
 * inside a block. `title` bounds the topic and a figure's description, while kickers go by `text`.
 */
const most = { text: 8001, title: 500, sections: 1000, blocks: 3000, depth: 40 };

/** Counts the blocks of all sections, those inside others too. */
interface Counter {
  count: number;
}

export function checkSummary(problems: Problems, value: unknown): void {
  const path = 'pack.summary';
  // The lines below read named fields, so a value that fails here ends the check.
  if (!problems.fields(path, value, ['topic', 'lead', 'sections', 'omittedFigures'])) return;
  problems.text(`${path}.topic`, value['topic'], most.title, true);
  problems.text(`${path}.lead`, value['lead'], most.text, true);
  problems.count(`${path}.omittedFigures`, value['omittedFigures']);
  const { sections } = value;
  if (!problems.list(`${path}.sections`, sections, most.sections)) return;
  // Made once, outside the loop: a counter for each section would let every section have 3000
  // blocks.
  const counter: Counter = { count: 0 };
  for (const [at, section] of sections.entries()) {
    const place = `${path}.sections[${at}]`;
    // A malformed section is passed over, and the ones after it are still checked.
    if (!problems.fields(place, section, ['kicker', 'title', 'blocks'])) continue;
    problems.text(`${place}.kicker`, section['kicker'], most.text, true);
    problems.text(`${place}.title`, section['title'], most.text, true);
    checkBlocks(problems, `${place}.blocks`, section['blocks'], 0, counter);
  }
  // Judged after the walk, when the total is known, so that it is reported once: 3000 blocks pass,
  // 3001 do not.
  problems.expect(counter.count <= most.blocks, `${path}.sections`, `more than ${most.blocks} blocks`);
}

/**
 * `check` runs only after the field names have been accepted, which is why the rules can take the
 * block apart at once. `type` has to stand in `required`, since the names are checked for the
 * whole block.
 */
interface BlockRule {
  readonly required: readonly string[];
  readonly optional?: readonly string[];
  readonly check: (problems: Problems, path: string, block: Fields, depth: number, counter: Counter) => void;
}

/** Checks each entry of a list inside a block. */
function each(
  problems: Problems,
  path: string,
  list: unknown,
  check: (problems: Problems, path: string, entry: unknown) => void,
): void {
  if (problems.list(path, list, most.blocks))
    for (const [at, entry] of list.entries()) check(problems, `${path}[${at}]`, entry);
}

/**
 * Lets null through and nothing else: an undefined value still reaches the check.
 */
const orNull =
  (check: typeof checkInline) =>
  (problems: Problems, path: string, value: unknown): void => {
    if (value !== null) check(problems, path, value);
  };
/**
 * A row is a list of cells and a cell a list of runs, so indexes pile up in the path: the second
 * run in the first cell of the third row is at `rows[2][0][1]`.
 */
const cells = (problems: Problems, path: string, row: unknown): void => each(problems, path, row, checkInline);

/**
 * The Record type asks for a rule for each block type; a type added to Block without one does not
 * compile.
 */
const rules: Readonly<Record<Block['type'], BlockRule>> = {
  heading: {
    required: ['type', 'text'],
    check: (problems, path, { text }) => checkInline(problems, `${path}.text`, text),
  },
  paragraph: {
    required: ['type', 'text'],
    optional: ['role'],
    check: (problems, path, { text, role }) => {
      checkInline(problems, `${path}.text`, text);
      const isRole = role === undefined || role === 'lead' || role === 'caption';
      problems.expect(isRole, `${path}.role`, 'not "lead" or "caption"');
    },
  },
  list: {
    required: ['type', 'ordered', 'items'],
    check: (problems, path, { ordered, items }) => {
      problems.expect(typeof ordered === 'boolean', `${path}.ordered`, 'not true or false');
      each(problems, `${path}.items`, items, (_problems, place, item) => {
        if (!problems.fields(place, item, ['text'], ['items'])) return;
        checkInline(problems, `${place}.text`, item['text']);
        // The field is optional, so only undefined is skipped; null goes on to the list check.
        if (item['items'] !== undefined) cells(problems, `${place}.items`, item['items']);
      });
    },
  },
  table: {
    required: ['type', 'header', 'rows'],
    check: (problems, path, { header, rows }) => {
      orNull(cells)(problems, `${path}.header`, header);
      each(problems, `${path}.rows`, rows, cells);
    },
  },
  steps: {
    required: ['type', 'items'],
    check: (problems, path, { items }) =>
      each(problems, `${path}.items`, items, (_problems, place, item) => {
        if (!problems.fields(place, item, ['text', 'detail'])) return;
        checkInline(problems, `${place}.text`, item['text']);
        orNull(checkInline)(problems, `${place}.detail`, item['detail']);
      }),
  },
  tags: {
    required: ['type', 'items'],
    check: (problems, path, { items }) => cells(problems, `${path}.items`, items),
  },
  preformatted: {
    required: ['type', 'text'],
    // Plain text rather than runs, so it is not sent through checkInline.
    check: (problems, path, { text }) => problems.text(`${path}.text`, text, most.text),
  },
  figure: {
    required: ['type', 'description', 'caption'],
    check: (problems, path, { description, caption }) => {
      problems.text(`${path}.description`, description, most.title, true);
      orNull(checkInline)(problems, `${path}.caption`, caption);
    },
  },
  box: {
    required: ['type', 'tone', 'kicker', 'title', 'blocks'],
    check: (problems, path, { tone, kicker, title, blocks }, depth, counter) => {
      // The cast widens the element type, as `includes` would otherwise refuse an argument of
      // unknown type.
      problems.expect((tones as readonly unknown[]).includes(tone), `${path}.tone`, 'not a tone');
      problems.text(`${path}.kicker`, kicker, most.text, true);
      orNull(checkInline)(problems, `${path}.title`, title);
      // The depth grows by one while the counter stays the same object, so nested blocks count
      // towards the same total.
      checkBlocks(problems, `${path}.blocks`, blocks, depth + 1, counter);
    },
  },
  group: {
    required: ['type', 'blocks'],
    check: (problems, path, { blocks }, depth, counter) =>
      checkBlocks(problems, `${path}.blocks`, blocks, depth + 1, counter),
  },
};

const ruleOf = (value: unknown): BlockRule | undefined => {
  const type = typeof value === 'object' && value !== null && 'type' in value ? value.type : undefined;
  // Only the table's own names count: a block of type "constructor" would otherwise find what
  // every object inherits and take it for a rule.
  return typeof type === 'string' && Object.hasOwn(rules, type) ? rules[type as Block['type']] : undefined;
};

/**
 * Depths 0 to 40 are walked. A list at depth 41 gets one problem and is not entered, which bounds
 * the recursion; its blocks are not counted either.
 */
export function checkBlocks(problems: Problems, path: string, list: unknown, depth: number, counter: Counter): void {
  if (depth > most.depth) {
    problems.add(path, `nested deeper than ${most.depth}`);
    return;
  }
  each(problems, path, list, (_problems, place, block) => {
    // Counted before the rule is looked up, so entries that are not blocks use up the limit too.
    counter.count++;
    const rule = ruleOf(block);
    if (!rule) problems.add(place, 'not a block');
    else if (problems.fields(place, block, rule.required, rule.optional))
      rule.check(problems, place, block, depth, counter);
  });
}

export function checkInline(problems: Problems, path: string, runs: unknown): void {
  each(problems, path, runs, (_problems, place, run) => {
    // Serves both as the optional field names and as the list of values to check below.
    const marks = ['strong', 'emphasis', 'code'];
    if (!problems.fields(place, run, ['text'], marks)) return;
    const { text } = run;
    // A blank between two words may be a run of its own.
    if (typeof text !== 'string' || text === '') problems.add(`${place}.text`, 'not a text');
    else if (text.length > most.text) problems.add(`${place}.text`, `longer than ${most.text} characters`);
    // An absent mark has the type "undefined" and passes, as do true and false; null has the type
    // "object" and is reported.
    for (const mark of marks)
      problems.expect(['undefined', 'boolean'].includes(typeof run[mark]), `${place}.${mark}`, 'not true or false');
  });
}
