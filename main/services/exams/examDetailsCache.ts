import {
  attemptKey,
  type ExamAttemptKey,
  type ExamEvaluation,
  type KnownExamDetails,
  type QuestionSolution,
} from '../../../bridge/review';
import type { ExamDetailsKeeper } from '../../ecampus/review/examDetails';
import type { SecureJsonFile } from '../../storage/secureJsonFile';
import { united } from '../../storage/united';
import { entriesOf, fieldsOf, listOf } from '../values';

interface StoredAttempt extends KnownExamDetails {
  /** When the evaluation was saved, as an ISO text. */
  readonly savedAt: string;
}

export interface ExamDetailsDocument {
  readonly format: 2;
  readonly attempts: Readonly<Record<string, StoredAttempt>>;
}

function readAttempt(value: unknown): StoredAttempt | undefined {
  const stored = fieldsOf(value);
  const isUsable = listOf(fieldsOf(stored?.['evaluation'])?.['rows']) && fieldsOf(stored?.['solutions']);
  return isUsable ? (value as StoredAttempt) : undefined;
}

/** Reads the stored document; what is none counts as an empty one, and attempts that are not usable are left out. */
export function readExamDetails(value: unknown): ExamDetailsDocument {
  const document = fieldsOf(value);
  const attempts = document?.['format'] === 2 ? document['attempts'] : undefined;
  return { format: 2, attempts: entriesOf(attempts, () => true, readAttempt) };
}

/** Answers that only the earlier file has may be nowhere else any more. */
export const unitedExamDetails = (earlier: ExamDetailsDocument, newer: ExamDetailsDocument): ExamDetailsDocument => ({
  format: 2,
  attempts: united(earlier.attempts, newer.attempts, (one, other) => ({
    ...other,
    solutions: { ...one.solutions, ...other.solutions },
  })),
});

/**
 * The evaluations and answers of finished exams that were opened on this computer. They are shown without the platform,
 * which may not show them for ever; whether a trainer has corrected them is looked up behind that.
 */
export class ExamDetailsCache implements ExamDetailsKeeper {
  constructor(private readonly file: Pick<SecureJsonFile<ExamDetailsDocument>, 'read' | 'update'>) {}

  /** What is kept of the attempt; nothing also while the file cannot be read. */
  async get(attempt: ExamAttemptKey): Promise<KnownExamDetails | undefined> {
    const document = await this.file.read().catch(() => undefined);
    return document?.attempts[attemptKey(attempt)];
  }

  /** Answers that are to be read anew go, but for those that the platform no longer shows: there is no other copy. */
  async saveEvaluation(
    evaluation: ExamEvaluation,
    { keepSolutions }: { readonly keepSolutions: boolean },
  ): Promise<boolean> {
    const key = attemptKey(evaluation);
    const shown = new Set(evaluation.rows.filter((row) => row.hasSolution).map(({ questionId }) => questionId));
    return this.#change((attempts) => {
      const { solutions = {}, unreadable } = attempts[key] ?? {};
      const kept = Object.entries(solutions).filter(([id]) => keepSolutions || !shown.has(id));
      return {
        ...attempts,
        [key]: {
          evaluation,
          solutions: Object.fromEntries(kept),
          savedAt: new Date().toISOString(),
          ...(keepSolutions && unreadable && { unreadable }),
        },
      };
    });
  }

  /** Answers false also where the attempt is not kept, or has no such question. */
  async saveSolution(attempt: ExamAttemptKey, solution: QuestionSolution): Promise<boolean> {
    const key = attemptKey(attempt);
    return this.#change((attempts) => {
      const stored = attempts[key];
      const { questionId } = solution;
      if (!stored?.evaluation.rows.some((row) => row.questionId === questionId)) return undefined;
      const { solutions, unreadable, ...rest } = stored;
      const changed = {
        ...rest,
        solutions: { ...solutions, [questionId]: solution },
        ...(unreadable && { unreadable: unreadable.filter((id) => id !== questionId) }),
      };
      return { ...attempts, [key]: changed };
    });
  }

  async saveUnreadable(attempt: ExamAttemptKey, questionIds: readonly string[]): Promise<boolean> {
    const key = attemptKey(attempt);
    return this.#change((attempts) => {
      const stored = attempts[key];
      if (!stored) return undefined;
      const unreadable = [...new Set([...(stored.unreadable ?? []), ...questionIds])];
      return { ...attempts, [key]: { ...stored, unreadable } };
    });
  }

  /** A file that cannot be read at the moment stays as it is. */
  #change(
    change: (attempts: ExamDetailsDocument['attempts']) => ExamDetailsDocument['attempts'] | undefined,
  ): Promise<boolean> {
    return this.file
      .update((document) => {
        const attempts = change(document?.attempts ?? {});
        return attempts && { format: 2, attempts };
      })
      .catch(() => false);
  }
}
