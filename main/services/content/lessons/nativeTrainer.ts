/*
 * Turns the raw question data of a day pack into a trainer with fixed upper limits on its lists.
 * The description of the trainer comes from the pack first, and its areas then decide which blocks
 * of the raw data are read and in what order. Each raw entry becomes one item through the builders
 * for questions, recall or cards, which share a single id source. Tabs, importance and group are
 * derived per area, and the counts come last because they need the finished items.
 */
import { fieldsOf, listOf, type Fields } from '../../values';
import type { DayPack, PackTrainer, TrainerArea as InfoArea } from './dayPack';
import { feedKeyOf } from './learningKey';
import { isInheritedName } from './shapes';
import { cardItem, Ids, questionItem, recallItem, text, texts, type TrainerItem } from './trainerItems';

/** What a day's trainer holds, without its questions. */
export interface TrainerInfo {
  readonly key: string;
  readonly moduleCode: string;
  readonly dayNumber: number;
  readonly date: string;
  readonly title: string | null;
  readonly format: PackTrainer['sourceFormat'];
  readonly areas: PackTrainer['areas'];
  readonly groups: PackTrainer['groups'];
}

export interface TrainerArea extends Pick<InfoArea, 'id' | 'title' | 'description'> {
  readonly eyebrow: string | null;
  readonly intro: string | null;
  readonly orderIntro: string | null;
  readonly importance: 'high' | 'medium' | null;
  /** The title of its group. */
  readonly group: string | null;
  readonly tabs: readonly string[];
  readonly items: readonly TrainerItem[];
}

/** A day's questions, ready to practise. */
export interface NativeTrainer {
  readonly trainerId: string;
  readonly info: TrainerInfo;
  readonly areas: readonly TrainerArea[];
  readonly glossary: readonly { readonly term: string; readonly definition: string }[];
  readonly hints: Readonly<Record<string, string>>;
  readonly counts: { readonly playable: number; readonly unavailable: number };
}

interface BuildOptions {
  /** A question that came with a figure had a graphic, which was left out. */
  readonly publishedFigures: boolean;
}

/**
 * Whatever goes beyond these limits is dropped silently. The item limit holds for the whole
 * trainer, while the one for tabs holds for each area.
 */
const most = { areas: 60, items: 5000, tabs: 30, glossary: 2000, hints: 300 };

/**
 * The areas and groups are cloned, so the result shares no objects with the pack.
 */
export function trainerInfoOfPack({ module, day, date, trainer }: DayPack): TrainerInfo {
  return {
    key: feedKeyOf(module.code, day, date),
    moduleCode: module.code,
    dayNumber: day,
    date,
    title: trainer.title,
    format: trainer.sourceFormat,
    areas: structuredClone(trainer.areas),
    groups: structuredClone(trainer.groups),
  };
}

export function nativeTrainerOfPack(pack: DayPack): NativeTrainer {
  const info = trainerInfoOfPack(pack);
  return buildNativeTrainer(pack.trainer.data, info, info.key, { publishedFigures: true });
}

export function buildNativeTrainer(
  data: Fields,
  info: TrainerInfo,
  trainerId: string,
  options: BuildOptions,
): NativeTrainer {
  // Choice blocks are keyed by area id. Without any, the empty object makes each lookup below come
  // out undefined.
  const choice = fieldsOf(data['choice']) ?? {};
  // A later group takes an area from an earlier one.
  const groups = new Map(info.groups.flatMap(({ title, areas }) => areas.map((area) => [area, title] as const)));
  const ids = new Ids();
  // The number of items the remaining areas may still use. If the first area takes 4990 of the
  // 5000, the second gets at most 10, and areas after that still appear, but empty. The map below
  // must therefore run in order.
  let left = most.items;
  // The cut comes before the filter, so an area that is left out still uses up one of the 60
  // places. The glossary is returned as a list of its own and not as an area.
  const areas = info.areas
    .slice(0, most.areas)
    .filter(({ id }) => id !== 'glossary' && !isInheritedName(id))
    .map(({ id, title, description }): TrainerArea => {
      const ownBlock = fieldsOf(choice[id]);
      const block = ownBlock ?? {};
      // A block under choice wins over the older top-level list, even if it has no items: then the
      // area stays empty.
      const items = (listOf(ownBlock ? ownBlock['items'] : sourceOf(id, data)) ?? []).slice(0, left).map((raw, at) => {
        // The block decides before the id does, so an area called recall that has a choice block
        // yields questions.
        if (ownBlock || id === 'mc') return questionItem(raw, block, id, at, ids, options);
        return id === 'recall' ? recallItem(raw, id, at, ids) : cardItem(raw, id, at, ids);
      });
      left -= items.length;
      const eyebrow = text(block['eyebrow']);
      return {
        id,
        title,
        description,
        eyebrow,
        intro: text(block['desc']),
        orderIntro: text(block['orderDesc']),
        importance: importanceOf(eyebrow),
        group: groups.get(id) ?? null,
        tabs: tabsOf(block, items),
        items,
      };
    });
  const all = areas.flatMap(({ items }) => items);
  const unavailable = all.filter(({ kind }) => kind === 'unavailable').length;
  return {
    trainerId,
    info,
    areas,
    glossary: (listOf(data['glossary']) ?? []).slice(0, most.glossary).flatMap((entry) => {
      // An entry is a pair of term and definition. It is dropped when either half gives no text,
      // and anything after the second value is ignored.
      const [term, definition] = (listOf(entry) ?? []).map(text);
      return term && definition ? [{ term, definition }] : [];
    }),
    hints: Object.fromEntries(
      Object.entries(fieldsOf(data['hints']) ?? {})
        .slice(0, most.hints)
        .flatMap(([name, hint]) => {
          const [known, told] = [text(name), text(hint)];
          return known && told ? [[known, told] as const] : [];
        }),
    ),
    counts: { playable: all.length - unavailable, unavailable },
  };
}

/** Older trainers keep three areas apart from the others. */
const sourceOf = (areaId: string, data: Fields): unknown =>
  ['mc', 'recall', 'cards'].includes(areaId) ? data[areaId] : undefined;

/**
 * The block's own tabs win. Otherwise the labels of the items are used, each once and in order of
 * first appearance: labels A, B, A give the tabs A, B. Recall items are left out, as are items
 * whose label is null.
 */
export function tabsOf(block: Fields, items: readonly TrainerItem[]): readonly string[] {
  const own = texts(block['tabs'], 1, most.tabs);
  const labels = items.flatMap((item) => (item.kind !== 'recall' && item.label !== null ? [item.label] : []));
  return own ?? [...new Set(labels)].slice(0, most.tabs);
}

/**
 * Only the start of the eyebrow counts, in either case: "Sehr wichtig: Herz" gives medium, but
 * "Nicht sehr wichtig" gives null. The word boundary also rules out longer words such as
 * "wichtiger".
 */
export function importanceOf(eyebrow: string | null): TrainerArea['importance'] {
  if (/^\s*extrem wichtig\b/i.test(eyebrow ?? '')) return 'high';
  return /^\s*sehr wichtig\b/i.test(eyebrow ?? '') ? 'medium' : null;
}
