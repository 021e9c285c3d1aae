/*
 * Turns the raw entries of a trainer into items to practise. The three builders work alike: each
 * takes an id, reads its texts through `text`, and returns either a full item or an unavailable
 * one, so that a malformed entry still keeps its place and id. Ids are unique only among items
 * built with the same Ids object, and as earlier takers keep theirs, the order of the calls
 * decides who gets a changed one.
 */
import { fieldsOf, isWhole, listOf, titleOf } from '../../values';
import { mixedOrder } from './mixedOrder';
import { isInheritedName } from './shapes';
import { itemKey } from './trainerData';

interface ItemBase {
  readonly id: string;
  readonly areaId: string;
}
interface Told {
  readonly category: string | null;
  readonly label: string | null;
  readonly source: string | null;
}

/** Something to practise. */
export type TrainerItem = ItemBase &
  (
    | (Told & {
        readonly kind: 'choice';
        readonly prompt: string;
        readonly options: readonly string[];
        /** Where the right one stands. */
        readonly correct: number;
        readonly explanation: string | null;
        readonly heading: string | null;
        readonly letters: boolean;
      })
    | (Told & {
        readonly kind: 'order';
        readonly prompt: string;
        /** The steps in their right order, and in the one that they are shown in at first. */
        readonly order: readonly string[];
        /**
         * Holds the same steps as `order`, mixed by mixedOrder.
         */
        readonly start: readonly string[];
      })
    | { readonly kind: 'recall'; readonly prompt: string; readonly answer: string; readonly category: string | null }
    | { readonly kind: 'card'; readonly label: string | null; readonly front: string; readonly back: string }
    | (Told & {
        readonly kind: 'unavailable';
        /**
         * "figure" where a graphic is not there to be shown, "format" where the entry could not be
         * read as an item.
         */
        readonly reason: 'figure' | 'format';
        readonly prompt: string | null;
        readonly figureText: string | null;
      })
  );

const longest = { text: 4000, figure: 300 };

/** A text without blanks around it; nothing when it is none, empty or too long. */
export function text(value: unknown): string | null {
  const trimmed = typeof value === 'string' ? value.trim() : '';
  // The length is measured after trimming, so blanks at the ends do not count towards the 4000.
  return trimmed === '' || trimmed.length > longest.text ? null : trimmed;
}

/** So many texts; nothing when one of them is none. */
export function texts(value: unknown, min: number, max: number): readonly string[] | null {
  const list = listOf(value) ?? [];
  // Refused texts are dropped here, so a result shorter than the list shows that one was refused,
  // and the whole list is then given up.
  const read = list.map(text).filter((one) => one !== null);
  return read.length === list.length && list.length >= min && list.length <= max ? read : null;
}

/** Gives each item of a trainer an id of its own. */
export class Ids {
  readonly #taken = new Set<string>();

  /**
   * Prefers the entry's own key, then area and index, then a counted suffix. If one entry has the
   * key "a#1" and a later one in area "a" has index 1 and no key, the later one finds "a#1" taken
   * and becomes "a#1~2".
   */
  take(key: unknown, areaId: string, index: number): string {
    const numbered = `${areaId}#${index}`;
    const own = typeof key === 'string' && itemKey.test(key) && !isInheritedName(key) ? key : numbered;
    let id = this.#taken.has(own) ? numbered : own;
    for (let next = 2; this.#taken.has(id); next++) id = `${numbered}~${next}`;
    this.#taken.add(id);
    return id;
  }
}

const untold: Told = { category: null, label: null, source: null };
const unavailable = { kind: 'unavailable', reason: 'format', figureText: null } as const;

/** What the questions of an area share stands in its block. */
export function questionItem(
  raw: unknown,
  block: Readonly<Record<string, unknown>>,
  areaId: string,
  index: number,
  ids: Ids,
  { publishedFigures }: { readonly publishedFigures: boolean },
): TrainerItem {
  // An entry that is no object becomes an empty one; it has no prompt and so ends as refused.
  const item = fieldsOf(raw) ?? {};
  const prompt = text(item['prompt']);
  const shared = {
    id: ids.take(item['key'], areaId, index),
    areaId,
    category: text(item['category']) ?? text(block['category']),
    label: text(item['label']),
    source: text(item['source']),
  };
  // Spread last, `unavailable` and the prompt make a complete answer that each early return below
  // can use.
  const refused = { ...shared, ...unavailable, prompt };
  // Stands before the prompt check, so that a question without a prompt is still told as one with
  // a graphic.
  if (publishedFigures && Object.hasOwn(item, 'figure')) {
    const figureText = titleOf(item['figure']).slice(0, longest.figure) || null;
    return { ...refused, reason: 'figure', figureText };
  }
  if (prompt === null) return refused;
  if (item['kind'] === 'order') {
    const order = texts(item['order'], 2, 12);
    // A step that appears twice is refused, as in ["a", "b", "a"], where the set has 2 entries and
    // the list 3.
    if (!order || new Set(order).size < order.length) return refused;
    return { ...shared, kind: 'order', prompt, order, start: mixedOrder(order, shared.id) };
  }
  // The question's own options win; the block's serve only where it has none.
  const options = texts(item['options'] ?? block['options'], 2, 10);
  const { correct } = item;
  // A choice is recognised by having no kind at all; any kind but "order" is refused.
  const isKnown = item['kind'] === undefined && isWhole(correct) && correct >= 0;
  // `correct` counts from 0, so with four options 3 is the highest that passes.
  if (!isKnown || !options || correct >= options.length) return refused;
  return {
    ...shared,
    kind: 'choice',
    prompt,
    options,
    correct,
    explanation: text(item['explanation']),
    heading: text(block['qlabel']),
    letters: item['letters'] === true || block['letters'] === true,
  };
}

export function recallItem(raw: unknown, areaId: string, index: number, ids: Ids): TrainerItem {
  // The defaults fill in for a short row: two texts give a null category. Entries after the third
  // are ignored.
  const [prompt = null, answer = null, category = null] = (listOf(raw) ?? []).map(text);
  const base = { id: ids.take(`recall#${index}`, areaId, index), areaId };
  return prompt === null || answer === null
    ? { ...base, ...untold, ...unavailable, prompt, category }
    : { ...base, kind: 'recall', prompt, answer, category };
}

export function cardItem(raw: unknown, areaId: string, index: number, ids: Ids): TrainerItem {
  const [label = null, front = null, back = null] = (listOf(raw) ?? []).map(text);
  const base = { id: ids.take(`cards#${index}`, areaId, index), areaId };
  // A card can do without its label but not without a side; the front then serves as the prompt.
  return front === null || back === null
    ? { ...base, ...untold, ...unavailable, prompt: front, label }
    : { ...base, kind: 'card', label, front, back };
}
