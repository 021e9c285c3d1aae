/*
 * Describes as shapes what a trainer's data may hold and checks unknown data against them.
 * checkTrainerData works in two passes that add to one list of messages: checkByShape compares the
 * data with the table, then a second pass looks at how the fields of a question go together, which
 * a shape cannot say. An empty result means that neither pass found anything.
 */
import { fieldsOf, listOf } from '../../values';
import { checkByShape, type Shape } from './shapes';

const text: Shape = { kind: 'text', max: 4000 };
/**
 * The same limit of 4000, but blanks pass: cells of a row may be left empty.
 */
const blankText: Shape = { ...text, empty: true };
const texts = (max: number): Shape => ({ kind: 'list', of: text, max, min: 1 });
const yesNo: Shape = { kind: 'boolean' };
const idPattern = /^[\w-]{1,40}$/;
const areaId: Shape = { kind: 'match', pattern: idPattern };
const areaIds: Shape = { kind: 'list', of: areaId, max: 100 };
/** Lists of texts, each of so many. */
const rows = (max: number, most: number, least = most) =>
  ({ kind: 'list', of: { kind: 'list', of: blankText, max: most, min: least }, max }) as const;

export const itemKey = /^[\w#.:~-]{1,100}$/;

const question: Shape = {
  kind: 'record',
  fields: {
    key: { kind: 'match', pattern: itemKey },
    kind: { kind: 'match', pattern: /^[a-z][a-z\d-]{0,31}$/ },
    prompt: text,
    options: texts(20),
    correct: { kind: 'integer', min: 0, max: 99 },
    explanation: text,
    category: text,
    label: text,
    source: text,
    letters: yesNo,
    order: texts(30),
    figure: { kind: 'text-or-null', max: 300 },
  },
};
/**
 * With `hold`, an empty object passes unchecked, so the questions after it keep their index.
 */
const questions: Shape = { kind: 'list', of: question, max: 5000, hold: true };

const choiceBlock: Shape = {
  kind: 'record',
  fields: {
    eyebrow: text,
    desc: text,
    orderDesc: text,
    qlabel: text,
    options: texts(20),
    letters: yesNo,
    category: text,
    tabs: texts(30),
    items: questions,
  },
};

/**
 * A recall row has two or three texts, a card three and a glossary row two. No field is required,
 * so an empty object passes.
 */
const trainerData: Shape = {
  kind: 'record',
  fields: {
    learningModes: areaIds,
    titles: { kind: 'map', key: idPattern, of: text, max: 200 },
    modeMeta: { kind: 'map', key: idPattern, of: { kind: 'list', of: blankText, max: 5 }, max: 200 },
    groups: { kind: 'list', of: { kind: 'record', fields: { title: text, areas: areaIds } }, max: 30 },
    choice: { kind: 'map', key: idPattern, of: choiceBlock, max: 100 },
    mc: questions,
    recall: { ...rows(5000, 3, 2), hold: true },
    cards: { ...rows(5000, 3), hold: true },
    glossary: rows(2000, 2),
    hints: { kind: 'map', key: /^[^\u0000-\u001F\u007F]{1,200}$/, of: text, max: 300 },
  },
};

/** What may stand beside a graphic that was left out. */
const besideFigure: ReadonlySet<string> = new Set(['key', 'prompt', 'category', 'label', 'source', 'figure']);

/** What is wrong with a trainer's data, each problem with its place. */
export function checkTrainerData(data: unknown): readonly string[] {
  const path = 'pack.trainer.data';
  const messages: string[] = [];
  checkByShape(data, trainerData, path, messages);
  // The first pass does not stop at problems, so the data may still have any form here; the
  // fallbacks turn what is unreadable into empty lists.
  const fields = fieldsOf(data);
  const lists: [string, unknown][] = Object.entries(fieldsOf(fields?.['choice']) ?? {}).map(([area, block]) => [
    `choice.${area}.items`,
    fieldsOf(block)?.['items'],
  ]);
  for (const [place, list] of [...lists, ['mc', fields?.['mc']] as const])
    for (const [at, item] of (listOf(list) ?? []).entries()) {
      const names = Object.keys(fieldsOf(item) ?? {});
      // The name alone decides, even where the figure is null. A question with `figure`, `prompt`
      // and `options` then gets one message, for `options`.
      if (!names.includes('figure')) continue;
      for (const name of names.filter((other) => !besideFigure.has(other)))
        messages.push(`${path}.${place}[${at}]: a question whose graphic was left out has "${name}"`);
    }
  return messages;
}
