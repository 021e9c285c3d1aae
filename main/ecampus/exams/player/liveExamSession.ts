import { randomUUID } from 'node:crypto';
import {
  lastMomentsMs,
  type ExamPlayerState,
  type ExamTimeLeft,
  type FallbackReason,
  type LiveAnswer,
  type NavigationTarget,
  type QuestionNotice,
} from '../../../../bridge/player';
import { AppError, asUnconfirmed } from '../../../errors';
import { answerToSave, isSaved, saveForm, type AnswerToSave } from './answerToSave';
import type { ExamAnswer } from './examSend';
import { endsSession, ExamRequestError, mayHaveArrived, toTheMinuteMs, type Flow, type FlowResult } from './flow';
import { formBody } from '../../forms/formControls';
import { lastQuestion, stateOf, type ConfirmPhase, type FallbackPhase, type Phase, type QuestionPhase } from './phases';
import { remainingMsAt } from './pageScripts';
import { isPlayerPage, parsePlayerPage, type PlayerPage } from './questionPage';
import { ExamProtocolError, type ExamRequest } from './protocol';
import { playerRoute, resolve, type HopKind } from './route';
import { parseFinishConfirmPage, parseSummaryPage, testTitleOf, type ButtonPress } from './testPages';

/** Where a link of the question on screen leads. */
interface Step {
  /** As the page has it. */
  readonly link: string;
  readonly to: 'navigate' | 'question-read' | 'finish-request';
}

/** Some tests show their list of questions in place of the end. */
type Way = Step | { readonly link: string; readonly to: 'list' };

const stale = (message: string): AppError => new AppError('invalid-input', message, { reason: 'exam-stale' });

export const pressing = ({ actionUrl, fields }: ButtonPress, referer: string): ExamRequest => ({
  method: 'POST',
  url: actionUrl,
  body: formBody(fields),
  referer,
});

/**
 * One attempt at a test while it runs. Each step ends in a phase that says what the platform has; a step that fails
 * leaves the phase as it was. Nothing is ever done twice by itself: when an answer is lost that may have changed
 * something, the platform is asked once how things stand.
 */
export class LiveExamSession {
  #phase: Phase | undefined;
  #lastTitle = '';

  constructor(private readonly flow: Flow) {}

  get phaseKind(): Phase['kind'] {
    return this.#current.kind;
  }

  state(attemptId: string, generation: number): ExamPlayerState {
    return stateOf(this.#current, {
      attemptId,
      generation,
      lastTitle: this.#lastTitle,
      keySecret: this.flow.deps.keySecret,
      timeLeft: (question) => this.#timeLeft(question),
      endMoved: this.flow.endMoved,
    });
  }

  /** Takes in the first page after a start or a resume. */
  async openFromAnswer(answer: ExamAnswer, operation: 'start' | 'resume'): Promise<void> {
    const { transport, refId } = this.flow.deps;
    const toQuestion = parseSummaryPage(answer.page, transport.baseUrl, refId);
    const first: FlowResult = toQuestion
      ? await this.flow.run(pressing(toQuestion, answer.url), 'question-read')
      : { kind: 'page', answer };
    this.#settle(first, undefined);
    if (this.phaseKind === 'fallback') this.#log(`${operation}: the first page is not the player Tovilo knows`);
  }

  /** Goes to another question, and saves the answer on the way where the platform does not have it. */
  async navigate(token: string, target: NavigationTarget, answer: LiveAnswer): Promise<void> {
    const question = this.#questionOnScreen(token);
    if (this.#stopIfTimeUp(question)) return;
    const way = wayTo(question.page, target);
    const isLastMoment = (this.#timeLeft(question)?.remainingMs ?? Infinity) <= lastMomentsMs;
    if (way === 'here' && !isLastMoment && !this.flow.endMoved) return;
    const save = answerToSave(question, answer, this.flow.deps.keySecret);
    if (way === 'here') await (save && this.#saveHere(question, save));
    else await (save ? this.#save(question, way, save) : this.#goOn(question, way));
    this.#log(`navigate: result=${this.phaseKind}`);
  }

  /** Asks the platform to end the attempt, which it does at once unless it wants a confirmation. */
  async requestFinish(token: string, answer: LiveAnswer): Promise<void> {
    const question = this.#questionOnScreen(token);
    if (this.#stopIfTimeUp(question)) return;
    const { finish, summary } = question.page.links;
    const link = finish ?? summary;
    if (link === undefined) throw new AppError('invalid-input', 'zUdirav offers no "Test beenden" on this page.');
    const save = answerToSave(question, answer, this.flow.deps.keySecret);
    const way: Way = { link, to: finish === undefined ? 'list' : 'finish-request' };
    await this.#finishing('finish-request', question, () =>
      save ? this.#save(question, way, save) : this.#goOn(question, way),
    );
  }

  async confirmFinish(): Promise<void> {
    const { confirmation, last, url } = this.#confirmOnScreen();
    if (this.#stopIfTimeUp(last)) return;
    await this.#finishing('finish-confirm', last, async () => {
      const result = await this.flow.run(pressing(confirmation.confirm, url), 'finish-confirm');
      if (result.kind === 'stop' && result.hop.kind === 'finished') {
        this.#finish(last);
        return;
      }
      if (result.kind === 'stop' && result.hop.kind === 'closed') {
        this.#settle(result, last);
        return;
      }
      this.#log('finish-confirm: zUdirav answered unexpectedly; reading the info screen once');
      await this.#recoverFinish(last);
    });
  }

  /** Goes back to the question; also when the time is up, so that nothing is left half handed in. */
  async cancelFinish(): Promise<void> {
    const { confirmation, last, url } = this.#confirmOnScreen();
    const notice = 'finish-cancelled';
    try {
      this.#settle(await this.flow.run(pressing(confirmation.cancel, url), 'finish-cancel'), last, notice);
    } catch (failure) {
      if (mayHaveArrived(failure)) await this.#reread(last, notice);
      else if (failure instanceof ExamProtocolError) await this.#recoverFinish(last);
      else throw failure;
    }
    this.#log(`finish-cancel: result=${this.phaseKind}`);
  }

  /** Where the attempt can be gone on with in a window of the platform. */
  get continueUrl(): string {
    const phase = this.#current;
    const last = lastQuestion(phase);
    if (last && this.#workingMs(last) === 0) return this.#infoUrl;
    return phase.kind === 'fallback' ? phase.url : this.#urlOf(last);
  }

  /** The trainee goes on in a window of the platform. */
  continuedInEcampus(): void {
    this.#fallBack('continued-in-ecampus', lastQuestion(this.#current), this.continueUrl);
  }

  get #current(): Phase {
    if (!this.#phase) throw new Error('The attempt has not been opened.');
    return this.#phase;
  }

  /**
   * The way on wherever the attempt may be over: its info page changes nothing, while the address of an old question
   * begins the next attempt and its time.
   */
  get #infoUrl(): string {
    return resolve(this.flow.infoUrl, this.flow.deps.transport.baseUrl);
  }

  /** The question's own address: from the list of questions or, where that is hidden, the one that brought the page. */
  #ownLink({ page, url }: QuestionPhase): string | undefined {
    const { transport, refId } = this.flow.deps;
    const listed = page.list?.find(({ active }) => active)?.href;
    if (listed !== undefined) return listed;
    const route = playerRoute(url, transport.baseUrl, refId);
    if (route?.cmd === 'showQuestion' && route.sequence === page.sequence && !route.hasRtoken) return url;
    // The question that answers a form has no address yet; the page's links name it with other commands.
    const [link] = Object.values(page.links);
    return link?.replace(/([?&]cmd=)\w+/, '$1showQuestion');
  }

  /** Where a question stands in the platform, as far as its page tells. */
  #urlOf(question: QuestionPhase | undefined): string {
    const link = question && (this.#ownLink(question) ?? question.page.links.summary);
    return link === undefined ? this.#infoUrl : resolve(link, this.flow.deps.transport.baseUrl);
  }

  #log(text: string): void {
    this.flow.deps.log(text);
  }

  #questionOnScreen(token: string): QuestionPhase {
    const phase = this.#current;
    if (phase.kind !== 'question') throw stale('No question is on screen.');
    if (phase.token !== token) throw stale('The question on screen has changed; nothing was sent.');
    return phase;
  }

  #confirmOnScreen(): ConfirmPhase {
    const phase = this.#current;
    if (phase.kind !== 'finish-confirm') throw stale('zUdirav has not asked to confirm the end.');
    return phase;
  }

  /** What is left of the working time, as the platform counts it: only this ends anything. */
  #workingMs({ page, anchor }: QuestionPhase): number | undefined {
    return page.timing && remainingMsAt(page.timing, anchor, this.flow.deps.clock());
  }

  /** What the trainee has left: the working time, or less where the test closes before. */
  #timeLeft(question: QuestionPhase): ExamTimeLeft | undefined {
    const { deps, endMoved } = this.flow;
    const closesAt = endMoved ? Infinity : this.flow.closesAt;
    const workingMs = this.#workingMs(question) ?? Infinity;
    const openMs = Math.max(0, closesAt - question.servedAt - Math.max(0, deps.clock() - question.anchor));
    // The working time is cut short by the test's own end, to the second, but not by the period for which it is open.
    const { endsAtMs = Infinity } = question.page.timing ?? {};
    const isExact = workingMs <= openMs || endsAtMs < closesAt + toTheMinuteMs;
    if (workingMs < Infinity && isExact) return { remainingMs: workingMs };
    return openMs === Infinity ? undefined : { remainingMs: openMs, isRough: true };
  }

  #stopIfTimeUp(question: QuestionPhase): boolean {
    if (this.#workingMs(question) !== 0) return false;
    this.#log('time: up; nothing sent');
    this.#fallBack('time-expired', question, this.#infoUrl);
    return true;
  }

  #fallBack(reason: FallbackReason, last: QuestionPhase | undefined, url: string): void {
    this.#phase = { kind: 'fallback', reason, url, last };
  }

  #follow({ link, to }: Step, { url: referer }: QuestionPhase, hop = false): Promise<FlowResult> {
    const url = resolve(link, this.flow.deps.transport.baseUrl);
    return this.flow.run({ method: 'GET', url, referer }, to, hop);
  }

  /** Takes in what the platform answered to a step. */
  #settle(result: FlowResult, last: QuestionPhase | undefined, notice?: QuestionNotice): void {
    if (result.kind === 'stop') {
      const { kind } = result.hop;
      const stillRuns = kind === 'player' || kind === 'unsupported-finish';
      const url = stillRuns ? this.#urlOf(last) : this.#infoUrl;
      this.#fallBack(isOver(kind) ? 'attempt-ended' : 'unsupported-page', last, url);
      return;
    }
    const { answer } = result;
    const { transport, refId } = this.flow.deps;
    const page = parsePlayerPage(answer.page, transport.baseUrl, refId);
    if (!isPlayerPage(page)) {
      this.#log(`page: unsupported (${page.refusal})`);
      this.#lastTitle ||= testTitleOf(answer.page);
      // What only shows something can be opened again; other commands would act a second time.
      const command = playerRoute(answer.url, transport.baseUrl, refId)?.cmd;
      const isShown = command === 'showQuestion' || command === 'outQuestionSummary';
      this.#fallBack('unsupported-page', last, isShown ? answer.url : this.#urlOf(last));
      return;
    }
    this.flow.activeId ??= page.activeId;
    if (page.activeId !== this.flow.activeId) throw new ExamProtocolError('zUdirav showed another attempt.');
    this.flow.sawRunning(answer.servedAt, page.timing);
    this.#lastTitle = page.testTitle;
    if (page.question.kind === 'unsupported') this.#log(`question: unsupported type (${page.question.reason})`);
    const question: QuestionPhase = {
      kind: 'question',
      page,
      token: randomUUID(),
      anchor: answer.dispatchedAt,
      servedAt: answer.servedAt,
      url: answer.url,
      ...(notice && { notice }),
    };
    this.#phase = question;
    this.#stopIfTimeUp(question);
  }

  /** Posts an answer; answers nothing where that may have arrived without a word. */
  async #post(question: QuestionPhase, link: string, save: AnswerToSave): Promise<FlowResult | undefined> {
    const { page, url: referer } = question;
    const body = saveForm(page, save, { link, stamp: this.flow.deps.stamps.next(page.formTimestamp) });
    const url = `${page.form.actionUrl}&test_answer_changed=1`;
    try {
      return await this.flow.run({ method: 'POST', url, body, referer }, 'answer-save');
    } catch (failure) {
      if (!mayHaveArrived(failure)) throw failure;
      this.#log('answer-save: may have arrived without an answer; reading the question once');
      return undefined;
    }
  }

  /** Saves an answer and goes on from there. */
  async #save(question: QuestionPhase, way: Way, save: AnswerToSave): Promise<void> {
    const { transport, refId } = this.flow.deps;
    const result = await this.#post(question, way.link, save);
    if (!result) return this.#recoverAnswer(question, save, true);
    if (this.#stopIfTimeUp(question)) return;
    if (result.kind === 'page') {
      this.#log('answer-save: zUdirav answered without its redirect; reading the question once');
      return this.#recoverAnswer(question, save);
    }
    const { location, hop } = result;
    if (location === resolve(way.link, transport.baseUrl)) {
      this.#log('answer-save: saved');
      return this.#goOn(question, way, save);
    }
    const route = playerRoute(location, transport.baseUrl, refId);
    if (route?.cmd === 'showQuestion' && route.sequence === question.page.sequence) {
      this.#log('answer-save: zUdirav did not take the answer');
      const back: Step = { link: location, to: 'question-read' };
      this.#settle(await this.#follow(back, question, true), question, 'save-rejected');
      return;
    }
    this.#log(`answer-save: zUdirav answered with ${hop.kind}; reading the question once`);
    return this.#recoverAnswer(question, save);
  }

  /**
   * Saves an answer without leaving its question, which keeps its name: whoever works on it goes on. The platform leads
   * back to it whether or not it took the answer, so that only the page tells.
   */
  async #saveHere(question: QuestionPhase, save: AnswerToSave): Promise<void> {
    const link = this.#ownLink(question);
    if (link === undefined) return;
    const result = await this.#post(question, link, save);
    if (this.#stopIfTimeUp(question)) return;
    if (result?.kind === 'stop' && isOver(result.hop.kind)) {
      this.#settle(result, question);
      return;
    }
    if (!(await this.#readAgain(question))) {
      this.#phase = withOpenChange(question);
      return;
    }
    const now = this.#current;
    // Nobody can say whether a lost answer came in time.
    if (!result && hasEnded(now)) this.#fallBack('uncertain', question, now.url);
    if (now.kind !== 'question' || now.page.sequence !== question.page.sequence) return;
    const saved = isSaved(now.page, save);
    const notice = noticeAfterSave(question.notice, saved);
    this.#phase = { ...now, token: question.token, ...(notice && { notice }) };
    this.#log(`answer-save: shortly before the end, ${saved ? 'saved' : 'not saved'}`);
  }

  /** Goes where a step leads; right behind a save it needs no turn of its own. */
  async #goOn(question: QuestionPhase, { link, to }: Way, saved?: AnswerToSave): Promise<void> {
    const hop = saved !== undefined;
    if (to === 'list') {
      // Its button ends the test without asking: that is for the trainee to press.
      this.#fallBack('unsupported-finish', question, resolve(link, this.flow.deps.transport.baseUrl));
    } else if (to === 'finish-request') {
      this.#settleFinish(await this.#follow({ link, to }, question, hop), question);
    } else {
      try {
        this.#settle(await this.#follow({ link, to }, question, hop), question);
      } catch (failure) {
        if (!saved || !(failure instanceof ExamRequestError) || endsSession(failure)) throw failure;
        this.#log('navigate: broke off after the save; reading the question once');
        await this.#recoverAnswer(question, saved);
      }
    }
  }

  #settleFinish(result: FlowResult, question: QuestionPhase): void {
    if (result.kind === 'stop') {
      const { kind } = result.hop;
      if (kind === 'finished') this.#finish(question);
      else if (kind === 'unsupported-finish') this.#fallBack(kind, question, result.location);
      else this.#fallBack(isOver(kind) ? 'attempt-ended' : 'unsupported-page', question, this.#infoUrl);
      return;
    }
    const { page, url, servedAt } = result.answer;
    const { transport, refId } = this.flow.deps;
    const confirmation = parseFinishConfirmPage(page, transport.baseUrl, refId);
    if (!confirmation) {
      this.#settle(result, question, 'save-rejected');
      return;
    }
    this.flow.sawRunning(servedAt);
    this.#phase = { kind: 'finish-confirm', confirmation, url, last: question };
  }

  #finish({ page }: QuestionPhase): void {
    this.#lastTitle = page.testTitle;
    this.#phase = { kind: 'finished' };
    // A window that still shows a question would hand in the next attempt when its time is up.
    this.flow.deps.closeEcampusWindows();
  }

  /**
   * Takes a finish step. Where it may have arrived without an answer, or was answered as no platform should, it is not
   * offered again before the platform has said how things stand.
   */
  async #finishing(name: string, question: QuestionPhase, step: () => Promise<void>): Promise<void> {
    try {
      await step();
    } catch (failure) {
      if (!mayHaveArrived(failure) && !(failure instanceof ExamProtocolError)) throw failure;
      this.#log(`${name}: may have arrived without an answer; reading the info screen once`);
      await this.#recoverFinish(question);
    }
    this.#log(`${name}: result=${this.phaseKind}`);
  }

  /** Asks the platform how things stand; answers false when it cannot say. The end of the sign-in ends everything. */
  async #found(look: () => Promise<boolean>): Promise<boolean> {
    try {
      return await look();
    } catch (failure) {
      if (endsSession(failure)) throw asUnconfirmed(failure);
      return false;
    }
  }

  /** Reads a question again, where that can be done without beginning the next attempt: not when the time is up. */
  #readAgain(question: QuestionPhase, notice?: QuestionNotice): Promise<boolean> {
    return this.#found(async () => {
      const link = this.#workingMs(question) === 0 ? undefined : this.#ownLink(question);
      if (link === undefined) return false;
      const result = await this.#follow({ link, to: 'question-read' }, question);
      // The attempt runs, and its question did not come: nothing has been read.
      if (result.kind === 'stop' && result.hop.kind === 'away') return false;
      this.#settle(result, question, notice);
      return true;
    });
  }

  /** Looks whether the platform has the answer. Of one that was lost, it no longer says so once the attempt is over. */
  async #recoverAnswer(question: QuestionPhase, save: AnswerToSave, isLost = false): Promise<void> {
    const asked = await this.#readAgain(question);
    const now = this.#current;
    if (asked && now.kind === 'question' && now.page.sequence === question.page.sequence && isSupported(now)) {
      const saved = isSaved(now.page, save);
      this.#phase = { ...now, notice: saved ? 'recovered-saved' : 'recovered-not-saved' };
      this.#log(`answer-save: recovered, ${saved ? 'saved' : 'not saved'}`);
    } else if (!asked || isLost || !hasEnded(now)) {
      this.#fallBack('uncertain', question, now.kind === 'fallback' ? now.url : this.#urlOf(question));
    }
  }

  /** Reads the info page to see whether the attempt still runs. */
  async #recoverFinish(question: QuestionPhase): Promise<void> {
    const found = await this.#found(async () => {
      const info = await this.flow.readInfoPage();
      const offered = typeof info === 'string' ? undefined : this.flow.offeredBy(info);
      if (!offered) return false;
      if (offered === 'resume') {
        this.#log('finish: recovered, the attempt still runs');
        await this.#reread(question, 'finish-interrupted');
      } else {
        this.#log('finish: recovered, the attempt runs no more');
        this.#lastTitle = question.page.testTitle;
        this.#fallBack('attempt-ended', question, this.#infoUrl);
        this.flow.deps.closeEcampusWindows();
      }
      return true;
    });
    if (!found) this.#fallBack('uncertain', question, this.#infoUrl);
  }

  /** Shows a question again after a finish step. */
  async #reread(question: QuestionPhase, notice: QuestionNotice): Promise<void> {
    if (!(await this.#readAgain(question, notice))) this.#fallBack('uncertain', question, this.#infoUrl);
  }
}

/**
 * The question when nobody knows whether the platform has its old answer or the new one: the next step sends the one on
 * screen, also where that is the old one again.
 */
function withOpenChange(question: QuestionPhase): QuestionPhase {
  const { page } = question;
  return page.editControl
    ? { ...question, page: { ...page, editControl: { ...page.editControl, isAnswerChanged: true } } }
    : question;
}

/**
 * What stands above a question whose answer was sent once more. Something stays there as long as it can be true: without
 * it, the options would move under the pointer.
 */
function noticeAfterSave(notice: QuestionNotice | undefined, saved: boolean): QuestionNotice | undefined {
  if (notice === 'recovered-saved' || notice === 'recovered-not-saved') {
    return saved ? 'recovered-saved' : 'recovered-not-saved';
  }
  return saved && notice === 'save-rejected' ? undefined : notice;
}

const hasEnded = (phase: Phase): phase is FallbackPhase =>
  phase.kind === 'fallback' && phase.reason === 'attempt-ended';
const isSupported = ({ page }: QuestionPhase): boolean => page.question.kind === 'supported';
const over: ReadonlySet<HopKind['kind']> = new Set(['overview', 'results', 'finished', 'closed']);
const isOver = (kind: HopKind['kind']): boolean => over.has(kind);

/** Where a target lies; "here" for the question on screen. */
function wayTo({ links, list, position }: PlayerPage, target: NavigationTarget): Step | 'here' {
  const isPlace = target.kind === 'position';
  if (isPlace && target.position === position) return 'here';
  const link = isPlace ? list?.find((place) => place.position === target.position)?.href : links[target.kind];
  if (link === undefined) throw new AppError('invalid-input', 'zUdirav offers no such way on this page.');
  return { link, to: isPlace ? 'question-read' : 'navigate' };
}
