import { fieldOf, redirect } from '../html';
import type { Attempt, Offer, Question } from '../life/exams';
import { testVisitOf, type TestVisit } from './exams';
import {
  afterwards,
  confirmationPage,
  infoAddress,
  listPage,
  passwordPage,
  questionPage,
  reviewPage,
  stepAddress,
  timeUpPage,
} from './playerPages';
import { postedAnswer } from './playerQuestion';
import { playerScript } from './playerScript';
import type { Pages } from './visit';

/** One request of somebody who takes a test. */
interface Step extends TestVisit {
  /** The question that the address names, counted from 1. */
  readonly sequence: number;
  readonly form: FormData;
}

/** Sends on, as the platform does: to a whole address. */
const to = ({ url }: Step, address: string): Response => redirect(new URL(address, url.origin).href);
const error = (): Response => redirect('/error.php');
const toInfo = (step: Step): Response => to(step, infoAddress(step));
const toQuestion = (step: Step, sequence = step.sequence): Response =>
  to(step, stepAddress(step, 'showQuestion', sequence, { pmode: 'edit' }));

const questionOf = ({ test, sequence }: Step): Question | undefined => test.questions[sequence - 1];
const offerTo = ({ world, refId, person }: Step): Offer => world.exams.offer(refId, person);
const runningOf = ({ world, refId, person }: Step): Attempt | undefined => world.exams.running(refId, person);

/** The attempt that runs. A page whose own attempt is over begins the next one without showing anything of it. */
function attemptFor({ world, refId, person }: Step): Attempt {
  const running = world.exams.running(refId, person);
  if (running) return running;
  const attempt = world.exams.start(refId, person);
  attempt.isUnseen = true;
  return attempt;
}

/** Remembers whether earlier answers are wanted: the form's box says so, and without one they are not. */
function rememberBox({ world, person, form }: Step): void {
  world.exams.habits(person).showsEarlierAnswers = form.has('chb_use_previous_answers');
}

/** The page that asks for the test's password, where that is still to be given. */
function passwordFirst(step: Step, nextCommand: 'startPlayer' | 'resumePlayer'): Response | undefined {
  const { world, refId, person, test, url } = step;
  const isGiven = world.exams.participation(refId, person).passwordGiven === world.signIns.tokenOf(person);
  if (test.password === undefined || isGiven) return undefined;
  const lock = url.searchParams.get('lock') ?? '';
  const place = { ref_id: refId, lock, sequence: '0', nextCommand: `iltestplayerfixedquestionsetgui::${nextCommand}` };
  return to(step, world.controls.address(protection, { ...place, cmd: 'showPasswordForm' }));
}

function takePassword(step: Step): Response {
  const { world, refId, person, test, form, url } = step;
  if (fieldOf(form, 'password') !== test.password) return passwordPage(step, protection);
  world.exams.participation(refId, person).passwordGiven = world.signIns.tokenOf(person);
  return url.searchParams.get('nextCommand')?.endsWith('resumePlayer') ? goOn(step) : begin(step);
}

function begin(step: Step): Response {
  const password = passwordFirst(step, 'startPlayer');
  if (password) return password;
  const participation = step.world.exams.participation(step.refId, step.person);
  const lock = step.url.searchParams.get('lock') ?? '';
  if (participation.usedLock === lock) return to(step, infoAddress(step, { lock }));
  participation.usedLock = lock;
  rememberBox(step);
  return to(step, stepAddress(step, 'initTest', 1));
}

function goOn(step: Step): Response {
  const password = passwordFirst(step, 'resumePlayer');
  if (password) return password;
  const { world, refId, person, test } = step;
  rememberBox(step);
  const running = world.exams.running(refId, person);
  if (running) running.isUnseen = false;
  const { lastQuestion } = world.exams.participation(refId, person);
  return test.list === 'first'
    ? to(step, stepAddress(step, 'outQuestionSummary', lastQuestion))
    : toQuestion(step, lastQuestion);
}

/** The time of an attempt begins here. */
function startTest(step: Step): Response {
  const { world, refId, person } = step;
  if (!world.exams.running(refId, person)) world.exams.participation(refId, person).lastQuestion = 1;
  world.exams.start(refId, person).isUnseen = false;
  return step.test.list === 'first' ? to(step, stepAddress(step, 'outQuestionSummary', 1)) : toQuestion(step, 1);
}

/** A page of the running attempt. Asked for when none runs, it begins the next one and fails. */
function showing(step: Step, page: (attempt: Attempt) => Response): Response {
  const attempt = attemptFor(step);
  return attempt.isUnseen ? error() : page(attempt);
}

const showQuestion = (step: Step): Response =>
  showing(step, (attempt) => {
    const question = questionOf(step);
    if (!question) return error();
    step.world.exams.participation(step.refId, step.person).lastQuestion = step.sequence;
    return questionPage(step, attempt, question, step.sequence);
  });

/** Stores what the form holds as the answer. */
function store(step: Step): void {
  const question = questionOf(step);
  if (!question) return;
  const attempt = attemptFor(step);
  const answer = postedAnswer(question, step.form);
  if (answer) attempt.answers.set(question.id, answer);
  else attempt.answers.delete(question.id);
  attempt.changes.delete(question.id);
}

/**
 * Whether this save is a new one: two forms of the same second are taken for one that was sent twice. People take longer
 * than that and tests don't, so forms that come from a browser's window are not held against it.
 */
function isNew({ world, person, test, form, request }: Step): boolean {
  if (test.refusedSaves) {
    test.refusedSaves -= 1;
    return false;
  }
  if (request.headers.has('sec-fetch-dest')) return true;
  const habits = world.exams.habits(person);
  const timestamp = fieldOf(form, 'formtimestamp');
  const isOther = habits.lastTimestamp !== timestamp;
  habits.lastTimestamp = timestamp;
  return isOther;
}

function save(step: Step): Response {
  if (!isNew(step)) return toQuestion(step);
  store(step);
  const next = fieldOf(step.form, 'test_player_navigation_url');
  return next ? to(step, next) : toQuestion(step);
}

/** A form without a button leaves a change that does not count as an answer yet. */
function keepChange(step: Step): Response {
  const question = questionOf(step);
  if (question) attemptFor(step).changes.set(question.id, postedAnswer(question, step.form));
  return toQuestion(step);
}

function takeBack(step: Step, what: 'changes' | 'answers'): Response {
  const running = runningOf(step);
  const question = questionOf(step);
  if (question) {
    running?.changes.delete(question.id);
    if (what === 'answers') running?.answers.delete(question.id);
  }
  return toQuestion(step);
}

function handIn(step: Step): Response {
  step.world.exams.finish(step.refId, step.person);
  return to(step, stepAddress(step, 'afterTestPassFinished', step.sequence));
}

/** Ends the attempt, unless something has to be looked at before. */
function askToFinish(step: Step): Response {
  const { test, url, world, refId, person, sequence } = step;
  const running = runningOf(step);
  if (!running) return handIn(step);
  if (test.questions.some(({ id, obligatory }) => obligatory && !running.answers.has(id))) {
    const cmd = test.list === 'none' ? 'outObligationsOnlySummary' : 'outQuestionSummaryWithObligationsInfo';
    return to(step, stepAddress(step, cmd, sequence));
  }
  if (test.submissionReview && url.searchParams.get('reviewed') !== '1') {
    const { activeId } = world.exams.participation(refId, person);
    const place = { ref_id: refId, active_id: activeId, sequence: String(sequence) };
    return to(step, world.controls.address(review, { ...place, cmd: 'show' }));
  }
  const isLast = running.number === test.allowedAttempts;
  return isLast ? confirmationPage(step, sequence) : handIn(step);
}

const review = [
  'ilRepositoryGUI',
  'ilObjTestGUI',
  'ilTestPlayerFixedQuestionSetGUI',
  'ilTestSubmissionReviewGUI',
] as const;
const protection = [
  'ilRepositoryGUI',
  'ilObjTestGUI',
  'ilTestPlayerFixedQuestionSetGUI',
  'ilTestPasswordProtectionGUI',
] as const;

type Answers = Readonly<Record<string, (step: Step) => Response>>;

/** What an address leads to by its command, and a form by the button that was pressed; both in lower case. */
const steps: Answers = {
  startplayer: begin,
  inittest: (step) => to(step, stepAddress(step, 'startTest', 1)),
  starttest: startTest,
  resumeplayer: goOn,
  showpasswordform: (step) => passwordPage(step, protection),
  saveenteredpassword: takePassword,
  showquestion: showQuestion,
  nextquestion: (step) => toQuestion(step, step.sequence + 1),
  previousquestion: (step) => toQuestion(step, step.sequence - 1),
  submitsolution: save,
  submitintermediatesolution: keepChange,
  revertchanges: (step) => takeBack(step, 'changes'),
  discardsolution: (step) => takeBack(step, 'answers'),
  togglesidelist: (step) => {
    const participation = step.world.exams.participation(step.refId, step.person);
    participation.showsList = !(participation.showsList ?? step.test.list !== 'hidden');
    return toQuestion(step);
  },
  suspendtest: toInfo,
  backtoinfoscreen: toInfo,
  outquestionsummary: (step) => showing(step, (attempt) => listPage(step, attempt, step.sequence)),
  outquestionsummarywithobligationsinfo: (step) =>
    showing(step, (attempt) => listPage(step, attempt, step.sequence, 'all-with-open-ones')),
  outobligationsonlysummary: (step) => showing(step, (attempt) => listPage(step, attempt, step.sequence, 'obligatory')),
  finishtest: askToFinish,
  confirmfinish: (step) => (runningOf(step) ? handIn(step) : toInfo(step)),
  backfromfinishing: toQuestion,
};

/** What is answered whether or not the test can be taken at the moment. */
const always: Answers = {
  aftertestpassfinished: (step) => to(step, afterwards(step)),
  // The page sends its form by itself when the time is up; what that leads to hands in.
  autosaveontimelimit: (step) => {
    if (!runningOf(step) && offerTo(step).kind !== 'start') return toInfo(step);
    store(step);
    return to(step, stepAddress(step, 'redirectAfterAutosave', step.sequence));
  },
  redirectafterdashboard: (step) => to(step, stepAddress(step, 'redirectAfterAutosave', step.sequence)),
  redirectafterautosave: (step) => {
    step.world.exams.finish(step.refId, step.person);
    return timeUpPage(step);
  },
};

/** The button of a form that was pressed. */
const pressed = (form: FormData): string | undefined =>
  [...form.keys()].flatMap((name) => /^cmd\[([a-z]+)\]$/i.exec(name)?.[1] ?? [])[0];

export const playerPages: Pages = async (visit) => {
  const { url, control, command, request, world } = visit;
  if (url.pathname === '/Modules/Test/js/player.js') {
    return new Response(playerScript, { headers: { 'Content-Type': 'text/javascript' } });
  }
  const isReview = control === 'iltestsubmissionreviewgui';
  if (!isReview && !['iltestplayerfixedquestionsetgui', 'iltestpasswordprotectiongui'].includes(control)) {
    return undefined;
  }
  const found = testVisitOf(visit);
  if (!found || found instanceof Response) return found;

  const isPost = request.method === 'POST';
  const { searchParams } = url;
  // The player is found by its nodes alone, and takes no form without its token.
  if (!searchParams.has('cmdNode') || (isPost && !searchParams.has('rtoken'))) return error();
  const { activeId } = world.exams.participation(found.refId, found.person);
  if ((searchParams.get('active_id') ?? activeId) !== activeId) return error();

  const form = isPost ? await request.formData() : new FormData();
  const step: Step = { ...found, sequence: Number(searchParams.get('sequence') ?? '1'), form };
  const name = (isPost ? (pressed(form) ?? searchParams.get('fallbackCmd') ?? '') : command).toLowerCase();
  const unconditional = always[name];
  if (unconditional) return unconditional(step);
  const before = runningOf(step);
  const offer = offerTo(step);
  // The first look after the time was up can end an attempt: it shows nothing of the next one yet.
  if (offer.kind === 'none' || before?.finishedAt) return toInfo(step);
  if (isReview) return showing(step, (attempt) => reviewPage(step, attempt, step.sequence));
  return steps[name]?.(step) ?? error();
};
