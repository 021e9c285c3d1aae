import { AppError, asUnconfirmed } from '../../../errors';
import type { ExamEnds } from '../infoPage';
import { endsSession, ExamRequestError, Flow, type ExamPlayerDeps } from './flow';
import { LiveExamSession, pressing } from './liveExamSession';
import { parseLaunchPage, testTitleOf, type ButtonPress } from './testPages';

export type LaunchOutcome =
  /** A new attempt is offered; nothing has begun. */
  | {
      readonly kind: 'ready-to-start';
      readonly press: ButtonPress;
      readonly testTitle: string;
      /** The info page's address, which may not be the one that was known. */
      readonly infoUrl: string;
      readonly ends: ExamEnds;
    }
  | { readonly kind: 'session'; readonly session: LiveExamSession }
  | { readonly kind: 'unavailable'; readonly message?: string }
  | { readonly kind: 'unsupported' };

/** Reads the test's info page, and goes on with the attempt that runs. Nothing is started without the trainee's word. */
export async function launchExam(deps: ExamPlayerDeps): Promise<LaunchOutcome> {
  const { log, refId, transport } = deps;
  const flow = new Flow(deps);
  const info = await flow.readInfoPage();
  if (info === 'gone') {
    log('launch: the folder of the test has no way to it');
    return { kind: 'unavailable' };
  }
  if (info === 'elsewhere') {
    log('launch: unsupported (the info screen is another page)');
    return { kind: 'unsupported' };
  }
  const { offer, press, message, unsupported } = parseLaunchPage(info.page, transport.baseUrl, refId);
  if (unsupported !== undefined) {
    log(`launch: unsupported (${unsupported})`);
    return { kind: 'unsupported' };
  }
  if (!press) {
    log('launch: neither a start nor a resume is offered');
    return { kind: 'unavailable', ...(message !== undefined && { message }) };
  }
  if (offer === 'resume') return enter(flow, press, offer);
  log('launch: a start is offered; nothing started');
  const { infoUrl, ends } = flow;
  return { kind: 'ready-to-start', press, testTitle: testTitleOf(info.page), infoUrl, ends };
}

/** Starts a new attempt. The start goes out once; when nobody can say what became of it, the info page does. */
export async function startExam(deps: ExamPlayerDeps, press: ButtonPress): Promise<LaunchOutcome> {
  try {
    return await enter(new Flow(deps), press, 'start');
  } catch (failure) {
    // The list of questions may have come, and broken off behind it: then the time runs as well.
    const isLost =
      failure instanceof ExamRequestError && (failure.delivery === 'maybe' || failure.operation !== 'start');
    if (!isLost || endsSession(failure)) throw failure;
    deps.log('start: may have arrived without an answer; reading the info screen once');
    let outcome: LaunchOutcome;
    try {
      outcome = await launchExam(deps);
    } catch (further) {
      // That the look failed would hide that the time may be running.
      throw asUnconfirmed(endsSession(further) ? further : failure);
    }
    if (outcome.kind === 'ready-to-start') deps.log('start: zUdirav still offers the start; nothing runs');
    return outcome;
  }
}

/** Presses the info page's button, which leads into the test. */
async function enter(flow: Flow, press: ButtonPress, operation: 'start' | 'resume'): Promise<LaunchOutcome> {
  const { deps, infoUrl } = flow;
  if (!(await deps.mayCloseEcampusWindows())) {
    throw new AppError('cancelled', 'An answer in a window of zUdirav is not saved yet.');
  }
  deps.fence();
  deps.closeEcampusWindows();
  const result = await flow.run(pressing(press, infoUrl), operation);
  if (result.kind === 'stop') {
    const { kind } = result.hop;
    deps.log(`${operation}: zUdirav answered with ${kind} instead of the player`);
    if (kind === 'closed') return { kind: 'unavailable' };
    // Led away by trouble of a moment, the attempt may have begun all the same.
    if (operation !== 'start' || (kind !== 'overview' && kind !== 'away')) return { kind: 'unsupported' };
    const outcome = await launchExam({ ...deps, infoUrl });
    if (outcome.kind !== 'ready-to-start') return outcome;
    return { kind: kind === 'overview' ? 'unavailable' : 'unsupported' };
  }
  const session = new LiveExamSession(flow);
  await session.openFromAnswer(result.answer, operation);
  deps.log(`${operation}: result=${session.phaseKind}`);
  return { kind: 'session', session };
}
