/*
 * Sets up an exam on the simulated server, opens it in the app and leads it to a certain state.
 * The steps build on each other: exam opens it, picked chooses an answer, finishing asks to end
 * the test, and asked goes on to the hand-in. A Scene travels down this chain and decides the time
 * left, the question shown and the settings of the test. Places that need a failure bring it about
 * only once the exam is open, so that opening it still works.
 */
import type { RunningApp } from '../runningApp';
import { incidentQuestions, networkQuestions } from '../servers/life/examQuestions';
import type { TestSettings } from '../servers/life/exams';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

/**
 * Hidden views stay in the page, so without this limit a locator could find the same things in
 * another area.
 */
const main = ({ page }: RunningApp) => page.locator('.view:not([hidden]) main');
const press = (running: RunningApp, name: RegExp) => main(running).getByRole('button', { name }).first().click();
const answer = (running: RunningApp, name: RegExp) =>
  running.page.locator('dialog[open]').getByRole('button', { name }).click();

/**
 * Positions count from one. 7, 12 and 13 are left out, so the twelfth question, where an attempt
 * resumes by default, has no answer yet.
 */
const answered = [1, 2, 3, 4, 5, 6, 8, 9, 10, 11, 14];
const minute = 60_000;

/**
 * The times are in milliseconds. Without left, exam starts no attempt, and then at has no effect.
 */
interface Scene {
  /** How long the attempt still has; without it none has begun. */
  readonly left?: number;
  /** The question shown last. */
  readonly at?: number;
  /**
   * Laid over the settings the exam already has, so only what differs needs to be named.
   */
  readonly test?: Partial<TestSettings>;
}

/** Sets up the exam that is open now, and opens it. */
const exam =
  ({ left, at = 12, test = {} }: Scene = {}): GoTo =>
  async (running) => {
    const { exams, people, repository } = running.servers.world;
    const [found] = repository
      .inside(repository.titled('Prüfungen FISI 25-A').refId)
      .filter(({ title }) => title.includes('LF11'));
    const refId = found?.refId ?? '';
    const settings = exams.add(refId, { ...exams.test(refId), ...test });
    const amira = people.named('azeidler');
    if (left !== undefined) {
      const working = (settings.workingMinutes ?? 0) * minute;
      // The start is moved back so that the wanted time remains. With 90 working minutes and 43.2
      // left, the attempt began 46.8 minutes ago. It is reckoned by the clock of the exams, not by
      // that of this process.
      const attempt = exams.start(refId, amira, new Date(exams.now().getTime() + left - working));
      for (const position of answered) {
        // Turns the position into an index. A scene can bring its own, shorter list of questions,
        // so a position beyond its end is passed over.
        const question = settings.questions[position - 1];
        if (question) attempt.answers.set(question.id, question.solution);
      }
      exams.participation(refId, amira).lastQuestion = at;
    }
    await chooseArea(running, 'exams');
    await main(running).getByRole('tablist').waitFor();
    // The tabs can be there while exams are still loading, so the button is pressed only after the
    // progress bar is gone.
    await main(running).getByRole('progressbar').waitFor({ state: 'detached' });
    // The label depends on whether an attempt has begun. If none has, this only leads to the start
    // page, where the exam is started with a second press.
    await press(running, /^(Prüfung starten|Start exam|Prüfung fortsetzen|Continue exam)$/);
    await main(running).locator('h2:visible').first().waitFor();
  };

/** An attempt at its twelfth question, with an answer that is not saved yet. */
const picked =
  (scene: Scene = {}): GoTo =>
  async (running) => {
    // The scene is spread last, so its own left wins over the default of 43 minutes and 12
    // seconds.
    await exam({ left: 43.2 * minute, ...scene })(running);
    await main(running).getByRole('radio').first().check();
  };

const finishing =
  (scene: Scene = {}): GoTo =>
  async (running) => {
    await picked(scene)(running);
    await press(running, /^(Test beenden|Finish test)$/);
    await running.page.locator('dialog[open] footer').waitFor();
  };

/**
 * Ends with the press and waits for nothing, because what follows depends on the settings: a
 * further question in the dialog, or a panel in the page. The places wait for their own result.
 */
const asked =
  (scene: Scene = {}): GoTo =>
  async (running) => {
    await finishing(scene)(running);
    await answer(running, /^(Weiter zur Abgabe|Continue to hand in)$/);
  };

/** What the page says in place of a question. */
const panel = (running: RunningApp) => main(running).locator('[role="alert"] h2, [role="status"] h2').waitFor();

const broken = { kind: 'break-off' } as const;

export const places: Places = {
  'player-start': exam(),
  'player-question': picked(),
  'player-little-time': picked({ left: 4.6 * minute }),
  'player-time-up': async (running) => {
    // Four seconds must be enough to open the exam and choose an answer; the alert is then waited
    // for while the rest runs out.
    await picked({ left: 4000 })(running);
    await main(running).locator('[role="alert"]').waitFor();
  },
  'player-password': async (running) => {
    await exam({ test: { password: 'Ahorn' } })(running);
    await press(running, /^(Prüfung starten|Start exam)$/);
    await panel(running);
  },
  'player-list-hidden': picked({ test: { list: 'none' } }),
  'player-other-kind': exam({
    at: 13,
    left: 43 * minute,
    test: { questions: [...incidentQuestions.slice(0, 11), ...networkQuestions] },
  }),
  'player-not-saved': async (running) => {
    await picked({ test: { refusedSaves: 1 } })(running);
    await press(running, /^(Weiter|Next)$/);
    await main(running).locator('.notice').waitFor();
  },
  'player-list': async (running) => {
    await picked()(running);
    // Only a narrow window has it: --size 820x700
    const list = main(running).getByRole('button', { name: /^(Fragen|Questions) 12/ });
    // isVisible answers at once instead of waiting, so in a wide window the place is simply the
    // question without the list.
    if (await list.isVisible()) await list.click();
  },
  'player-finish': finishing(),
  'player-confirm': async (running) => {
    await asked()(running);
    await running.page.locator('dialog[open] .btn-danger').waitFor();
  },
  'player-finished': async (running) => {
    await asked({ test: { allowedAttempts: 2 } })(running);
    await panel(running);
  },
  'player-finish-elsewhere': async (running) => {
    await asked({ test: { submissionReview: true } })(running);
    await panel(running);
  },
  'player-continued': async (running) => {
    await exam({ left: 43 * minute })(running);
    await press(running, /^(Im zUdirav fortsetzen|Continue in zUdirav)$/);
    await panel(running);
  },
  'player-page-unknown': async (running) => {
    await exam({ left: 43 * minute })(running);
    // A function, so that a request gets a Response of its own: the body of one can be read only
    // once.
    const page = () => new Response('<h1>Wartung</h1>', { headers: { 'Content-Type': 'text/html' } });
    running.servers.faults.add('cmd=showQuestion', { kind: 'answer', answer: page });
    await press(running, /^(Weiter|Next)$/);
    await panel(running);
  },
  'player-uncertain': async (running) => {
    await picked()(running);
    running.servers.faults.add('ref_id', broken, 9);
    await press(running, /^(Weiter|Next)$/);
    await panel(running);
  },
  'player-ended': async (running) => {
    await exam({ left: 43 * minute })(running);
    // Ends the attempt on the server while the page still shows a question. The app finds out with
    // the next press.
    const { exams, people, repository } = running.servers.world;
    for (const { refId } of repository.inside(repository.titled('Prüfungen FISI 25-A').refId))
      exams.finish(refId, people.named('azeidler'));
    await press(running, /^(Weiter|Next)$/);
    await panel(running);
  },
  'player-expired': async (running) => {
    await exam({ left: 6000 })(running);
    // The answer is held back while the six seconds run down. It is let go only when the timer
    // shows 00:01, so it comes in at the very end of the time.
    const held = running.servers.faults.hold('cmd=showQuestion');
    await press(running, /^(Weiter|Next)$/);
    await held.arrived;
    // The page still names a second, but has been on its way for longer.
    await main(running).getByRole('timer').getByText('00:01').waitFor();
    held.release();
    await panel(running);
  },
  'player-cut-off': async (running) => {
    await picked()(running);
    // The exam must be open by now; the next press is then the first request without a valid
    // sign-in.
    running.servers.world.signIns.endAll();
    await press(running, /^(Weiter|Next)$/);
    await main(running).locator('[role="alert"]').waitFor();
  },
  'player-leave': async (running) => {
    await picked()(running);
    await running.page.keyboard.press('Alt+ArrowLeft');
    await running.page.locator('dialog[open] footer').waitFor();
  },
};
