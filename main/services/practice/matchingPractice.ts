/*
 * Turns a kept matching answer into a practice question, or into the reason why it cannot be one.
 * Checks run from type through completeness and proof to uniqueness, and the pairs serve as the
 * solution only after all of them. Definitions become sources and terms become targets under local
 * ids, which the view later swaps for keys through keyOf.
 */
import type { MatchingView } from '../../../bridge/practice';
import type { MatchingPair } from '../../../bridge/review';
import { excluded, hasFullPoints, promptIsWhole, type MatchingQuestion, type PracticeAdapter } from './adapter';
import { allDifferent, askable, byLabel, contentOf, plainLabel, readable } from './content';

/** The page rounds its points in another way than the table of results. */
const isSameFigure = (one: number, other: number): boolean => Math.abs(one - other) <= 0.005 + Number.EPSILON;

const identityOf = ({ definitionHtml, definitionImages = [] }: MatchingPair): string =>
  JSON.stringify([readable(definitionHtml), definitionImages]);

/** Whether the best solution has the same pairs. Of terms that may be swapped, it knows another order or names one twice. */
function agrees(pairs: readonly MatchingPair[], best: readonly MatchingPair[]): boolean {
  // Sorting makes the order of the pairs irrelevant, while a pair named twice still counts twice.
  const named = (all: readonly MatchingPair[]) => all.map((pair) => identityOf(pair) + pair.termHtml).toSorted();
  return JSON.stringify(named(pairs)) === JSON.stringify(named(best));
}

/** What is right are the trainee's own pairs, where the platform took all of them. */
export const matchingPractice: PracticeAdapter = {
  type: 'matching',
  fromEvaluation(solution, row) {
    if (solution.type !== 'matching') return excluded('type');
    // Without a best solution the pairs are compared with themselves, so that check then passes.
    const { pairs, exactRows, maxPoints, bestPairs = pairs } = solution;
    if (exactRows === undefined) return excluded('no-solution');
    // A term that is more than plain words drops out here, so the length comparison below notices
    // it.
    const labels = pairs.flatMap(({ termHtml }) => plainLabel(termHtml) ?? []);
    const isWhole =
      exactRows &&
      promptIsWhole(
        solution,
        pairs.flatMap(({ definitionImages, termImages }) => [definitionImages, termImages]),
      ) &&
      pairs.length >= 2 &&
      labels.length === pairs.length &&
      pairs.every(({ definitionHtml, definitionImages }) => askable(definitionHtml, definitionImages));
    if (!isWhole) return excluded('content');
    const isProven =
      pairs.every(({ verdict }) => verdict === 'correct') &&
      hasFullPoints(row) &&
      agrees(pairs, bestPairs) &&
      (maxPoints === undefined || isSameFigure(maxPoints, row.maxPoints));
    if (!isProven) return excluded('no-solution');
    // Equal definitions could not be told apart, and equal labels would make indexOf below give
    // the same target twice.
    if (!allDifferent(pairs.map(identityOf)) || !allDifferent(labels)) return excluded('content');

    const sorted = labels.toSorted(byLabel);
    // Targets are numbered by sorted place, so their order does not give the pairs away: labels
    // "Port 10", "Port 9" sort to "Port 9", "Port 10", giving s0 to t1 and s1 to t0.
    const correct = labels.map((label, at) => ({ source: `s${at}`, target: `t${sorted.indexOf(label)}` }));
    return {
      kind: 'matching',
      question: {
        prompt: contentOf(solution.questionHtml, solution.questionImages),
        sources: pairs.map(({ definitionHtml, definitionImages }, at) => ({
          id: `s${at}`,
          content: contentOf(definitionHtml, definitionImages),
        })),
        targets: sorted.map((label, at) => ({ id: `t${at}`, label })),
      },
      correct,
      originalAnswers: correct,
    };
  },
};

/**
 * The keys match those of the correct assignments only if both are made with the same keyOf.
 */
export const matchingView = (
  { prompt, sources, targets }: MatchingQuestion,
  keyOf: (localId: string) => string,
): MatchingView => ({
  kind: 'matching',
  prompt,
  sources: sources.map(({ id, content }) => ({ key: keyOf(id), content })),
  targets: targets.map(({ id, label }) => ({ key: keyOf(id), label })),
});
