/*
 * Sets up sample exams around a given moment: open now, still to come, over, locked, broken or
 * free to repeat. An exam needs its repository object first, because the ref id of that object is
 * the key under which `Exams` keeps settings and attempts. Past attempts are played through
 * `start`, the answer map and `finish`, with explicit dates in place of the clock. Dates are
 * derived from `now`, so the exams keep their states whenever this runs.
 */
import { incidentQuestions, networkQuestions, programmingQuestions, securityQuestions } from './examQuestions';
import type { Answer, Exams, Mark, Question, TestSettings } from './exams';
import type { People, Person } from './people';
import type { NewObject, Repository } from './repository';

const minute = 60_000;

/**
 * The fixed time zone keeps the day in a title independent of the machine's own zone.
 */
const berlinDay = new Intl.DateTimeFormat('de-DE', {
  timeZone: 'Europe/Berlin',
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
});

/** The firm's own marks. */
const marks: readonly Mark[] = [
  { name: 'ungenügend', from: 0, passed: false },
  { name: 'mangelhaft', from: 30, passed: false },
  { name: 'ausreichend', from: 50, passed: true },
  { name: 'befriedigend', from: 67, passed: true },
  { name: 'gut', from: 81, passed: true },
  { name: 'sehr gut', from: 92, passed: true },
];

/** An answer that is wrong, as a person errs: a neighbour in place of the right thing. */
function mistaken(question: Question): Answer {
  const [first = '', ...rest] = question.solution;
  // The modulo wraps the last option round to the first: with four options, 3 becomes 0.
  if (question.kind === 'single') return [String((Number(first) + 1) % question.options.length)];
  // Flips the first option alone, so with four options three quarters of the points remain.
  if (question.kind === 'multiple') return [first === '' ? '1' : '', ...rest];
  // Rotates the parts, so 0, 1, 2 becomes 1, 2, 0; the result is wrong only where neighbouring
  // parts differ.
  return [...rest, first];
}

/** Fills an attempt that lasted so long, with mistakes in the first questions. */
function take(exams: Exams, refId: string, person: Person, from: Date, minutes: number, mistakes: number): void {
  // `start` hands back an attempt that still runs, so the one before must be finished before the
  // same person takes the exam again.
  const attempt = exams.start(refId, person, from);
  exams.test(refId).questions.forEach((question, at) => {
    attempt.answers.set(question.id, at < mistakes ? mistaken(question) : question.solution);
  });
  exams.finish(refId, person, new Date(from.getTime() + minutes * minute));
}

/** The exams of both classes: one has a folder for them, the other finds its exam in a course. */
export function fillExams(exams: Exams, repository: Repository, people: People, now: Date): void {
  const { fisi, fiae } = people.classes;
  const on = (days: number, time: string): Date => {
    const [hours = 0, minutes = 0] = time.split(':').map(Number);
    const date = new Date(now);
    // Days past either end of the month roll over into the neighbouring one.
    date.setDate(date.getDate() + days);
    date.setHours(hours, minutes, 0, 0);
    return date;
  };
  /** A full quarter of an hour, so many minutes from now. */
  const around = (minutes: number): Date =>
    new Date(Math.round((now.getTime() + minutes * minute) / (15 * minute)) * 15 * minute);

  const folder = repository.titled('Prüfungen FISI 25-A');
  const exam = (title: string, settings: TestSettings, more: Partial<NewObject> = {}): string => {
    const { refId } = repository.add({ kind: 'tst', title, ...more }, folder.refId);
    // `marks` stands before the spread, so settings that bring their own marks win.
    exams.add(refId, { marks, ...settings });
    return refId;
  };
  const dated = (code: string, date: Date, name: string): string =>
    `FISI25A_${code} - Prüfung am ${berlinDay.format(date)} - ${name}`;

  // Rounding shifts each end by at most seven and a half minutes, so the exam is open at `now`: at
  // 10:07 it runs from 08:00 to 12:45.
  exam(dated('LF11', now, 'Grundlagen der IT-Sicherheit'), {
    questions: incidentQuestions,
    start: around(-120),
    end: around(165),
    workingMinutes: 90,
    allowedAttempts: 1,
  });
  const nextWeek = on(9, '09:00');
  exam(dated('LF10', nextWeek, 'Serverdienste bereitstellen'), {
    questions: networkQuestions,
    start: nextWeek,
    end: on(9, '11:00'),
    workingMinutes: 60,
    allowedAttempts: 1,
  });
  exam('Fachenglisch: Probeprüfung', { questions: securityQuestions }, { description: 'So oft du willst' });

  const [amira] = fisi;
  const passed = exam(dated('LF09', on(-24, '09:00'), 'Netzwerke und Dienste'), {
    questions: networkQuestions,
    start: on(-24, '08:00'),
    end: on(-17, '16:00'),
    workingMinutes: 60,
    ownTimeEach: true,
    allowedAttempts: 2,
    details: true,
    bestSolution: true,
  });
  const failed = exam(dated('LF04', on(-38, '09:00'), 'Schutzbedarfsanalyse'), {
    questions: securityQuestions,
    start: on(-38, '09:00'),
    end: on(-38, '12:00'),
    workingMinutes: 45,
    allowedAttempts: 1,
    details: true,
  });
  if (amira) {
    // The older attempt comes first, since attempts are numbered in call order and the last one
    // counts by default. Both fit the window and the 60 minutes: 09:05 to 09:46, then 13:10 to
    // 13:46.
    take(exams, passed, amira, on(-24, '09:05'), 41, 5);
    take(exams, passed, amira, on(-18, '13:10'), 36, 1);
    take(exams, failed, amira, on(-38, '09:02'), 39, 4);
  }
  exam(dated('LF05', on(-12, '10:00'), 'Software zur Verwaltung von Daten'), {
    questions: programmingQuestions,
    start: on(-12, '10:00'),
    end: on(-12, '12:00'),
  });
  // `locked` goes to the repository object, not to the settings, so `offer` takes no account of
  // it.
  exam(
    dated('LF12', on(37, '09:00'), 'Kundenspezifische Systemintegration'),
    { questions: networkQuestions },
    {
      locked: true,
    },
  );
  exam('Nachprüfung Datenbanken', { questions: programmingQuestions, broken: true });

  const [jonas] = fiae;
  // Added without `exam`, so it lies in the course and is judged by the plain marks, passed from
  // 50 percent.
  const inCourse = repository.add(
    { kind: 'tst', title: 'Prüfung Klassen und Objekte' },
    repository.titled('Objektorientiert programmieren').refId,
  );
  exams.add(inCourse.refId, { questions: programmingQuestions, allowedAttempts: 3, details: true });
  if (jonas) take(exams, inCourse.refId, jonas, on(-6, '11:20'), 18, 1);

  exams.add(repository.titled('Lernkontrolle Subnetting').refId, { questions: networkQuestions, workingMinutes: 30 });
}
