/*
 * Builds practice questions of three kinds and a record around them. The keys start with the
 * question's id, so option A of 'q3' is 'q3A' and the correct answers can be named from the id
 * alone.
 */
import type { PracticeRecord, UsableQuestion } from '../../../bridge/practice';

const options = ['A', 'B', 'C'];
const contents = (id: string) =>
  options.map((html) => ({ key: `${id}${html}`, content: { html: `${html} zu ${id}` } }));

/**
 * The id has to be one character followed by a number: 'q3' gives the original position 3, while
 * 'abc' would give NaN. Without `points` the field is left out, not set to undefined.
 */
export const singleChoice = (id: string, points?: number): UsableQuestion => ({
  kind: 'single-choice',
  id,
  originalPosition: Number(id.slice(1)),
  title: `Titel ${id}`,
  view: { kind: 'single-choice', prompt: { html: `Frage ${id}?` }, options: contents(id) },
  correctKey: `${id}A`,
  original: { result: 'full', answerKey: `${id}A` },
  ...(points !== undefined && { points }),
});

/**
 * A and C are correct and B is not, so choosing A alone is partly right.
 */
export const multipleChoice = (id: string): UsableQuestion => ({
  kind: 'multiple-choice',
  id,
  originalPosition: Number(id.slice(1)),
  view: { kind: 'multiple-choice', prompt: { html: `Frage ${id}?` }, options: contents(id) },
  correctKeys: [`${id}A`, `${id}C`],
  points: 1,
  original: { result: 'partial', answerKeys: [] },
});

/**
 * Sources and targets are paired by place: for 'q3' that is 'q3A' with 'q31', 'q3B' with 'q32' and
 * 'q3C' with 'q33'.
 */
export const matching = (id: string): UsableQuestion => ({
  kind: 'matching',
  id,
  originalPosition: Number(id.slice(1)),
  view: {
    kind: 'matching',
    prompt: { html: `Frage ${id}?` },
    sources: contents(id),
    targets: ['1', '2', '3'].map((label) => ({ key: `${id}${label}`, label: `Ziel ${label}` })),
  },
  correctAssignments: options.map((source, at) => ({ sourceKey: `${id}${source}`, targetKey: `${id}${at + 1}` })),
  points: 1,
  original: { result: 'none', assignments: [] },
});

export const practiceOf = (
  questions: PracticeRecord['questions'],
  more: Partial<PracticeRecord> = {},
): PracticeRecord => ({ id: 'p1', title: 'Netze', questions, ...more });
