import type { EvaluationRow, SolutionAnswer } from '../../../bridge/review';
import { excluded, hasFullPoints, promptIsWhole, type PracticeAdapter } from './adapter';
import { allDifferent, askable, contentOf, optionIdentity } from './content';

type SingleChoice = Extract<SolutionAnswer, { readonly type: 'single_choice' }>;

/** The option that the best solution marks; nothing where it does not mark exactly one of these options. */
function bestOption({ bestSolution = [], options }: SingleChoice): number | undefined {
  const isOne = bestSolution.length === options.length && bestSolution.filter(Boolean).length === 1;
  return isOne ? bestSolution.indexOf(true) : undefined;
}

/**
 * Which option is right where every one carries a verdict. "wrong" then says that the option should have been the opposite
 * of what it was: after a wrong choice that is the chosen one, and the one that should have been.
 */
export function singleChoiceMarkedEverywhere(
  solution: SingleChoice,
  chosen: number,
  row: EvaluationRow,
): number | undefined {
  const { options } = solution;
  if (options.some(({ verdict }) => verdict === 'partial')) return undefined;
  const missed = options.flatMap(({ verdict }, at) => (verdict === 'wrong' && at !== chosen ? at : []));
  const isRight = options[chosen]?.verdict === 'correct';
  const isSure = isRight ? missed.length === 0 && hasFullPoints(row) : missed.length === 1 && !hasFullPoints(row);
  const right = isRight ? chosen : missed[0];
  return isSure && (!solution.bestSolution || bestOption(solution) === right) ? right : undefined;
}

/** Which option is right where at most the chosen one carries a verdict. */
function rightOption(solution: SingleChoice, chosen: number | undefined, row: EvaluationRow): number | undefined {
  const best = bestOption(solution);
  if (solution.bestSolution && best === undefined) return undefined;
  const verdict = chosen === undefined ? undefined : solution.options[chosen]?.verdict;
  if (verdict === 'correct') return hasFullPoints(row) && (best ?? chosen) === chosen ? chosen : undefined;
  // Full points for another answer than the right one contradict the page.
  const isDoubtful = hasFullPoints(row) || (chosen !== undefined && (best === chosen || !verdict));
  return isDoubtful ? undefined : best;
}

export const singleChoicePractice: PracticeAdapter = {
  type: 'single_choice',
  fromEvaluation(solution, row) {
    if (solution.type !== 'single_choice') return excluded('type');
    const { options } = solution;
    const picked = options.flatMap(({ selected }, at) => (selected ? at : []));
    const isWhole =
      promptIsWhole(
        solution,
        options.map(({ images }) => images),
      ) &&
      options.length >= 2 &&
      options.every(({ html, images }) => askable(html, images)) &&
      allDifferent(options.map(({ html, images }) => optionIdentity(html, images)));
    if (!isWhole || picked.length > 1) return excluded('content');

    const [chosen] = picked;
    const isMarkedEverywhere = chosen !== undefined && options.every(({ verdict }) => verdict);
    const hasStrayVerdict = chosen !== undefined && options.some(({ verdict }, at) => verdict && at !== chosen);
    if (hasStrayVerdict && !isMarkedEverywhere) return excluded('content');
    const right = isMarkedEverywhere
      ? singleChoiceMarkedEverywhere(solution, chosen, row)
      : rightOption(solution, chosen, row);
    if (right === undefined || row.maxPoints <= 0) return excluded('no-solution');
    return {
      kind: 'single-choice',
      question: {
        kind: 'single-choice',
        prompt: contentOf(solution.questionHtml, solution.questionImages),
        options: options.map(({ html, images }, at) => ({ id: String(at), content: contentOf(html, images) })),
      },
      correct: String(right),
      ...(chosen !== undefined && { originalAnswer: String(chosen) }),
    };
  },
};
