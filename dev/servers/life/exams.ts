import type { Person } from './people';

/**
 * What somebody answered, or what is right, part by part. Single choice: the option's number. Multiple choice: "1" for
 * each option that was chosen. Matching: the term's number for each definition. Ordering: the things' numbers from the
 * first place to the last. Cloze: the text in each gap. Numbers count from 0; an empty text is a part left open.
 */
export type Answer = readonly string[];

export type Question = {
  readonly id: string;
  readonly title: string;
  readonly text: string;
  readonly points: number;
  readonly solution: Answer;
  /** The name of a picture that stands under the text, or the picture itself as a data address. */
  readonly picture?: string;
  /**
   * What trainers have put on the question's page, around the question: a picture before it, a text and a file behind it.
   * All of it can stand in a section, in columns or in a table.
   */
  readonly beside?: {
    readonly picture?: string;
    readonly text?: string;
    readonly file?: string;
    readonly layout?: 'section' | 'columns' | 'table';
  };
  /** The test cannot be handed in before this is answered. */
  readonly obligatory?: boolean;
  /** Its answer is never shown, whatever the test does. */
  readonly answerHidden?: boolean;
} & (
  | { readonly kind: 'single' | 'multiple'; readonly options: readonly string[] }
  | {
      readonly kind: 'matching';
      readonly definitions: readonly string[];
      readonly terms: readonly string[];
      /** Names of pictures that stand in place of the definitions, which then name them. */
      readonly pictures?: readonly string[];
      /** Numbers of terms that fit wherever one of them does. */
      readonly interchangeable?: readonly string[];
    }
  | { readonly kind: 'ordering'; readonly things: readonly string[] }
  /** Each "{}" in the cloze is a gap; one with choices is chosen from, another is written into. */
  | { readonly kind: 'cloze'; readonly cloze: string; readonly choices?: readonly (readonly string[] | undefined)[] }
);

export interface Mark {
  readonly name: string;
  /** From this percentage on. */
  readonly from: number;
  readonly passed: boolean;
}

const plainMarks: readonly Mark[] = [
  { name: 'nicht bestanden', from: 0, passed: false },
  { name: 'bestanden', from: 50, passed: true },
];

/** How a test is set up. What is left out is the platform's own default. */
export interface TestSettings {
  readonly questions: readonly Question[];
  start?: Date;
  end?: Date;
  /** For how long the trainer has opened it; nobody gets to any of its pages before or after. */
  access?: { readonly from: Date; readonly until: Date };
  workingMinutes?: number;
  /** The working time begins anew with each attempt. */
  ownTimeEach?: boolean;
  /** Without it there may be any number of attempts. */
  allowedAttempts?: number;
  /** Who has passed cannot try again. */
  untilPassed?: boolean;
  /** How long to wait after an attempt before the next. */
  waitMinutes?: number;
  offline?: boolean;
  /** When somebody sees results: from the start, after an attempt, after passing, from a day on, or never. */
  results?: 'from-start' | 'after-attempt' | 'after-passing' | 'never' | Date;
  /** Whether the results lead on to those of each question. */
  details?: boolean;
  /** Where these show what was answered: on a page for each question, below them, in rows that unfold, or nowhere. */
  answers?: 'pages' | 'below' | 'rows' | 'none';
  /** The answer pages also show the best solution. */
  bestSolution?: boolean;
  /** These show the answers alone, without the pages on which their questions stand. */
  answersOnly?: boolean;
  /** In a single choice they judge every option, not only the one that was chosen. */
  marksEveryOption?: boolean;
  /** The attempt that counts. */
  scored?: 'last' | 'best';
  marks?: readonly Mark[];
  /**
   * The list of questions stands beside each question unless it is hidden. It can also come as a page of its own, first
   * of all or in place of the end; there can be none at all.
   */
  list?: 'hidden' | 'first' | 'before-end' | 'none';
  /** All answers are shown once more before the end. */
  submissionReview?: boolean;
  /** Whoever takes the test sees nothing of the platform around it, and its title or not even that. */
  examView?: 'titled' | 'untitled';
  /** Asked for once in each sign-in, before an attempt begins or goes on. */
  password?: string;
  /** What was answered in an earlier attempt can be shown again in the next. */
  earlierAnswers?: boolean;
  /** Whether an answer is right can be asked for, or is told as soon as it is saved. */
  feedback?: 'on-request' | 'forced';
  /** The platform's own page sends changes by itself every half minute. */
  savesInBackground?: boolean;
  /** So many of the next saves are refused. */
  refusedSaves?: number;
  /** Its pages answer with an error. */
  broken?: boolean;
}

export interface Attempt {
  /** Counted from 1; addresses count from 0. */
  readonly number: number;
  readonly startedAt: Date;
  finishedAt?: Date;
  /** By question; what is missing was not answered. */
  readonly answers: Map<string, Answer>;
  /** Changes that the platform keeps without counting them as answers yet; undefined takes an answer back. */
  readonly changes: Map<string, Answer | undefined>;
  /** An older page has begun it: its questions are shown only once somebody goes on with it. */
  isUnseen?: boolean;
}

/** One person's part in one test. */
export interface Participation {
  /** The platform's number for it, "active_id" in addresses. */
  readonly activeId: string;
  readonly attempts: Attempt[];
  /** The question shown last, counted from 1. */
  lastQuestion: number;
  /** Whether the list of questions was folded away, or out. */
  showsList?: boolean;
  /** The token of the sign-in in which the test's password was given. */
  passwordGiven?: string;
  /** The lock of the form that began the last attempt; it begins no other. */
  usedLock?: string;
}

/** What the platform remembers of somebody across all tests. */
export interface Habits {
  showsEarlierAnswers: boolean;
  /** They have set the platform to English. Here that changes what a test's info page says of times. */
  readsEnglish?: boolean;
  /** What the last form with an answer said of its time. */
  lastTimestamp?: string;
}

export interface Score {
  readonly answered: number;
  readonly questions: number;
  readonly points: number;
  readonly maxPoints: number;
  readonly percent: number;
  readonly mark: Mark;
}

/** What the info page offers somebody at this moment. */
export type Offer =
  | { readonly kind: 'start'; readonly again: boolean }
  | { readonly kind: 'resume' }
  /** Nothing, and why. */
  | {
      readonly kind: 'none';
      readonly reason: 'offline' | 'not-yet' | 'ended' | 'passed' | 'no-attempt-left' | 'time-up';
    }
  | { readonly kind: 'none'; readonly reason: 'waiting'; readonly until: Date };

const minute = 60_000;
const rounded = (value: number): number => Math.round(value * 100) / 100;

/** Whether this part of an answer is right. */
export function isRight(question: Question, answer: Answer, at: number): boolean {
  const [given = '', wanted = ''] = [answer[at], question.solution[at]];
  const { interchangeable = [] } = question.kind === 'matching' ? question : {};
  return given === wanted || (interchangeable.includes(given) && interchangeable.includes(wanted));
}

/** The points that an answer brings. One choice and an order are right or wrong; other answers count part by part. */
export function pointsFor(question: Question, answer: Answer | undefined): number {
  if (!answer) return 0;
  const { kind, solution, points } = question;
  const right = solution.filter((_, at) => isRight(question, answer, at)).length;
  if (kind === 'single' || kind === 'ordering') return right === solution.length ? points : 0;
  return rounded((points * right) / solution.length);
}

/** The tests of the platform, and how people have taken them. */
export class Exams {
  readonly #tests = new Map<string, TestSettings>();
  readonly #participations = new Map<string, Participation>();
  readonly #habits = new Map<string, Habits>();
  #nextActiveId = 31_200;

  constructor(readonly now: () => Date) {}

  /** Sets up the test that the repository holds under this ref id. */
  add(refId: string, settings: TestSettings): TestSettings {
    this.#tests.set(refId, settings);
    return settings;
  }

  /** How a test is set up; one that nobody has set up yet is empty. */
  test(refId: string): TestSettings {
    return this.#tests.get(refId) ?? this.add(refId, { questions: [] });
  }

  /** Whether somebody gets to the pages of a test. */
  isAccessible(refId: string): boolean {
    const { access } = this.test(refId);
    return !access || (this.now() >= access.from && this.now() <= access.until);
  }

  /** Whether a test that can be opened has this picture. */
  shows(picture: string): boolean {
    const isIn = (question: Question): boolean =>
      [question.picture, question.beside?.picture].includes(picture) ||
      (question.kind === 'matching' && question.pictures?.includes(picture) === true);
    return [...this.#tests.values()].some(({ offline, questions }) => !offline && questions.some(isIn));
  }

  participation(refId: string, person: Person): Participation {
    const key = `${refId}:${person.id}`;
    const known = this.#participations.get(key);
    if (known) return known;
    const made: Participation = { activeId: String((this.#nextActiveId += 3)), attempts: [], lastQuestion: 1 };
    this.#participations.set(key, made);
    return made;
  }

  habits({ id }: Person): Habits {
    const known = this.#habits.get(id);
    const habits = known ?? { showsEarlierAnswers: false };
    if (!known) this.#habits.set(id, habits);
    return habits;
  }

  /** The attempt that was begun and not handed in. */
  running(refId: string, person: Person): Attempt | undefined {
    return this.participation(refId, person).attempts.find(({ finishedAt }) => !finishedAt);
  }

  /** Begins the next attempt, or goes on with the one that runs. */
  start(refId: string, person: Person, startedAt = this.now()): Attempt {
    const running = this.running(refId, person);
    if (running) return running;
    const { attempts } = this.participation(refId, person);
    const attempt: Attempt = { number: attempts.length + 1, startedAt, answers: new Map(), changes: new Map() };
    attempts.push(attempt);
    return attempt;
  }

  finish(refId: string, person: Person, finishedAt = this.now()): void {
    const running = this.running(refId, person);
    if (running) running.finishedAt = finishedAt;
  }

  /** When the working time of the running attempt, or of the next one, is over. */
  deadline(refId: string, person: Person): Date | undefined {
    const { workingMinutes, ownTimeEach } = this.test(refId);
    const { attempts } = this.participation(refId, person);
    const counted = ownTimeEach ? this.running(refId, person) : attempts[0];
    return workingMinutes === undefined || !counted
      ? undefined
      : new Date(counted.startedAt.getTime() + workingMinutes * minute);
  }

  /**
   * What somebody can do with the test now. Nothing is handed in when the time is up, except that the first look at a
   * test with a time of its own for each attempt ends the old one, so that the next can begin.
   */
  offer(refId: string, person: Person): Offer {
    const test = this.test(refId);
    const now = this.now();
    const { attempts } = this.participation(refId, person);
    const left = test.allowedAttempts === undefined || attempts.length < test.allowedAttempts;
    const deadline = this.deadline(refId, person);
    const timeUp = deadline !== undefined && now > deadline;
    if (timeUp && test.ownTimeEach && left) this.finish(refId, person, deadline);
    const running = this.running(refId, person);
    const last = attempts.findLast(({ finishedAt }) => finishedAt);

    if (test.offline) return { kind: 'none', reason: 'offline' };
    if (test.start && now < test.start) return { kind: 'none', reason: 'not-yet' };
    if (test.end && now > test.end) return { kind: 'none', reason: 'ended' };
    if (running) return timeUp ? { kind: 'none', reason: 'time-up' } : { kind: 'resume' };
    if (test.untilPassed && this.scored(refId, person)?.score.mark.passed) return { kind: 'none', reason: 'passed' };
    // That comes first, also once the only attempt was handed in.
    if (timeUp && !test.ownTimeEach) return { kind: 'none', reason: 'time-up' };
    if (!left) return { kind: 'none', reason: 'no-attempt-left' };
    if (test.waitMinutes !== undefined && last?.finishedAt) {
      const until = new Date(last.finishedAt.getTime() + test.waitMinutes * minute);
      if (now < until) return { kind: 'none', reason: 'waiting', until };
    }
    return { kind: 'start', again: attempts.length > 0 };
  }

  score(refId: string, attempt: Attempt): Score {
    const { questions, marks = plainMarks } = this.test(refId);
    const points = rounded(questions.reduce((sum, each) => sum + pointsFor(each, attempt.answers.get(each.id)), 0));
    const maxPoints = questions.reduce((sum, each) => sum + each.points, 0);
    const percent = maxPoints === 0 ? 0 : rounded((points / maxPoints) * 100);
    const mark = marks.findLast(({ from }) => percent >= from) ?? { name: '', from: 0, passed: false };
    return { answered: attempt.answers.size, questions: questions.length, points, maxPoints, percent, mark };
  }

  /** The attempts that the results list, the oldest first; undefined while somebody may see no results. */
  shownAttempts(refId: string, person: Person): readonly Attempt[] | undefined {
    const { results = 'after-attempt' } = this.test(refId);
    const { attempts } = this.participation(refId, person);
    // A running attempt whose time is up is listed all the same.
    const timeUp = (this.deadline(refId, person) ?? Infinity) < this.now();
    const finished = attempts.filter(({ finishedAt }) => finishedAt ?? timeUp);
    if (results instanceof Date) return this.now() < results ? undefined : finished;
    switch (results) {
      case 'from-start':
        return attempts.length > 0 ? attempts : undefined;
      case 'after-attempt':
        return finished.length > 0 ? finished : undefined;
      case 'after-passing':
        return finished.some((attempt) => this.score(refId, attempt).mark.passed) ? finished : undefined;
      case 'never':
        return undefined;
    }
  }

  /** The attempt that counts among those that were begun. */
  scored(refId: string, person: Person): { readonly attempt: Attempt; readonly score: Score } | undefined {
    const { scored = 'last' } = this.test(refId);
    const all = this.participation(refId, person).attempts.map((attempt) => ({
      attempt,
      score: this.score(refId, attempt),
    }));
    if (scored === 'last') return all.at(-1);
    return [...all].sort((one, other) => other.score.points - one.score.points)[0];
  }
}
