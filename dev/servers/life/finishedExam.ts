import type { World } from '../world';
import type { Answer, Question, TestSettings } from './exams';

const hour = 3_600_000;

interface FinishedExam extends Partial<TestSettings> {
  readonly title: string;
  readonly questions: readonly Question[];
  /** What was answered wrong, by question; undefined was left open. */
  readonly mistakes?: Readonly<Record<string, Answer | undefined>>;
}

/** One more exam of the class, which Amira took yesterday and whose answers can be seen. Gives its ref id. */
export function addFinishedExam(world: World, { title, mistakes = {}, ...settings }: FinishedExam): string {
  const { exams, people, repository } = world;
  const { refId } = repository.add({ kind: 'tst', title }, repository.titled('Prüfungen FISI 25-A').refId);
  exams.add(refId, { workingMinutes: 60, allowedAttempts: 1, details: true, bestSolution: true, ...settings });
  const amira = people.named('azeidler');
  const start = new Date(exams.now().getTime() - 24 * hour);
  const { answers } = exams.start(refId, amira, start);
  for (const { id, solution } of settings.questions) {
    const answer = id in mistakes ? mistakes[id] : solution;
    if (answer) answers.set(id, answer);
  }
  exams.finish(refId, amira, new Date(start.getTime() + hour / 2));
  return refId;
}
