/*
 * Turns a kept multiple-choice answer into a practice question whose solution is the set of ticked
 * options, or gives the reason for leaving it out. An option's position serves as its local id in
 * both question and solution, until the view replaces it with a key.
 */
import type { MultipleChoiceView } from '../../../bridge/practice';
import { excluded, hasFullPoints, promptIsWhole, type MultipleChoiceQuestion, type PracticeAdapter } from './adapter';
import { askable, contentOf, optionIdentity } from './content';

/** What is right is the trainee's own answer, where the platform took all of it. */
export const multipleChoicePractice: PracticeAdapter = {
  type: 'multiple_choice',
  fromEvaluation(solution, row) {
    if (solution.type !== 'multiple_choice') return excluded('type');
    const { options, exactRows } = solution;
    if (exactRows === undefined) return excluded('no-solution');
    const isWhole =
      exactRows &&
      promptIsWhole(
        solution,
        options.map(({ images }) => images),
      ) &&
      options.length >= 2 &&
      options.every(({ html, images }) => askable(html, images));
    if (!isWhole) return excluded('content');
    // Unticked options need the verdict too: only then is leaving them unticked known to be right.
    if (options.some(({ verdict }) => verdict !== 'correct') || !hasFullPoints(row)) return excluded('no-solution');

    const correct = options.flatMap(({ selected }, at) => (selected ? String(at) : []));
    // Of two options that look the same, nobody could tell which one to tick.
    const ticked = new Map<string, boolean>();
    // The first of several lookalikes is compared with itself and passes; a later one must be
    // ticked alike. Ticked then unticked gives true against false, so the question is ambiguous,
    // while two ticked lookalikes are accepted.
    const isAmbiguous = options.some(({ html, images, selected }) => {
      const identity = optionIdentity(html, images);
      const same = ticked.get(identity) ?? selected;
      ticked.set(identity, selected);
      return same !== selected;
    });
    // A question where nothing was ticked is left out, even with full points.
    if (correct.length === 0 || isAmbiguous) return excluded('content');
    return {
      kind: 'multiple-choice',
      question: {
        prompt: contentOf(solution.questionHtml, solution.questionImages),
        options: options.map(({ html, images }, at) => ({ id: String(at), content: contentOf(html, images) })),
      },
      correct,
      originalAnswers: correct,
    };
  },
};

export const multipleChoiceView = (
  { prompt, options }: MultipleChoiceQuestion,
  keyOf: (localId: string) => string,
): MultipleChoiceView => ({
  kind: 'multiple-choice',
  prompt,
  options: options.map(({ id, content }) => ({ key: keyOf(id), content })),
});
