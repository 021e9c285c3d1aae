/*
 * Plays one listed exam through the request listeners of playerAnswers, with a signed-in session
 * and the exam services working against the development servers, while the app's windows are
 * stubbed. The order of the calls matters: opening the exam yields a launch token, starting with
 * it yields an attempt and a question token, and the later requests name these. Malformed input is
 * sent in between, so the step to position 2 that follows also shows that the refusals moved
 * nothing. At the end the exam goes on in an eCampus window, the player is closed, and its attempt
 * is asked for once more.
 */
import type { IpcMainInvokeEvent } from 'electron';
import { expect, test } from 'vitest';
import type { IpcResult } from '../../bridge';
import type { ExamLaunchResult } from '../../bridge/player';
import type { PlayerRequests } from '../../bridge/requests/player';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { getAccountId, knownAccountId } from '../ecampus/account/accountId';
import { examPlayerTransport } from '../ecampus/exams/player/examSend';
import { ExamPlayerService } from '../services/exams/examPlayerService';
import { ExamReadings } from '../services/exams/examReadings';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { SessionManager } from '../session';
import { playerAnswers } from './player';
import { RequestWrappers } from './wrappers';

const servers = await serversForTests();
const { repository } = servers.world;
const refId =
  repository.inside(repository.titled('Prüfungen FISI 25-A').refId).find(({ title }) => title.includes('Fachenglisch'))
    ?.refId ?? '';

test('the window takes an exam that is listed, and names only what it was given', async () => {
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: knownAccountId });
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: () => true,
    readAccount: getAccountId,
    log: () => undefined,
  });
  // Reads find nothing and writes resolve to true without keeping anything, so no listing carries
  // over from an earlier run.
  const memory = { get: () => Promise.resolve(undefined), set: () => Promise.resolve(true) };
  const opened: string[] = [];
  const answers = playerAnswers(wrappers, {
    player: new ExamPlayerService({
      transportOf: examPlayerTransport,
      holdBackground: (client) => client.holdBackground(),
      closeEcampusWindows: () => undefined,
      mayCloseEcampusWindows: () => Promise.resolve(true),
      examsChanged: () => undefined,
      log: () => undefined,
    }),
    readings: new ExamReadings({ memory, workspace: { isCurrent: () => false } as unknown as WorkspaceData }),
    origin: 'https://zudirav.test',
    // void turns the new length that push returns into undefined, which fits Promise<void>; the
    // address stays in opened for the check near the end.
    openEcampusWindow: (url) => Promise.resolve(void opened.push(url)),
  });
  // listener(name) gives the function that takes the event and then the window's arguments. They
  // are unknown here so that values of a wrong type can be sent as well.
  const ask = (name: keyof PlayerRequests, ...args: unknown[]): Promise<IpcResult<unknown>> =>
    answers[name].listener(name)({ senderFrame: { url: 'file:///app' } } as IpcMainInvokeEvent, ...args);
  const refused = (error: string): unknown => ({ ok: false, code: 'invalid-input', error });
  await sessions.signIn((signal) => signedInClient(servers, 'azeidler', { signal }));
  // Read after signing in, because requests have to name the current generation; generation - 1
  // below plays a window that still holds an earlier one.
  const { generation } = sessions.state;

  expect(await ask('openExamPlayer', '1234567890123', generation)).toEqual(
    refused('refId must be a numeric ILIAS ref_id.'),
  );
  expect(await ask('openExamPlayer', refId, generation - 1)).toMatchObject({ code: 'session-changed' });
  // '1' has the form of a ref_id and passes the guard, so the answer is not-found and not
  // invalid-input.
  expect(await ask('openExamPlayer', '1', generation)).toMatchObject({ code: 'not-found' });
  const offered = (await ask('openExamPlayer', refId, generation)) as { readonly data: ExamLaunchResult };
  const token = offered.data.kind === 'ready-to-start' ? offered.data.launchToken : '';
  const launched = (await ask('startExamAttempt', token, generation)) as { readonly data: ExamLaunchResult };
  const state = launched.data.kind === 'player' ? launched.data.state : undefined;
  if (state?.kind !== 'question') throw new Error('The exam did not begin.');
  // The arguments that navigateExam and requestExamFinish both begin with, in their order:
  // attempt, generation, question token.
  const attempt = [state.attemptId, generation, state.question.token];

  expect(await ask('startExamAttempt', 'x y', generation)).toEqual(
    refused('The start is not a token of the exam player.'),
  );
  expect(await ask('getExamPlayerState', '../etc', generation)).toEqual(
    refused('The attempt is not a token of the exam player.'),
  );
  // null has no kind, 'last' is no known kind, position 0 lies below 1, and the last one lacks its
  // position.
  for (const target of [null, { kind: 'last' }, { kind: 'position', position: 0 }, { kind: 'position' }]) {
    expect(await ask('navigateExam', ...attempt, target, null)).toEqual(refused('Unknown navigation target.'));
  }
  // The string has no kind, '0' is not an option key, and 'text' is refused for its kind although
  // an optionKey of null would pass.
  for (const answer of ['1', { kind: 'single-choice', optionKey: '0' }, { kind: 'text', optionKey: null }]) {
    expect(await ask('requestExamFinish', ...attempt, answer)).toEqual(
      refused('The answer is not one the exam player takes.'),
    );
  }
  expect(await ask('navigateExam', ...attempt, { kind: 'next' }, null)).toMatchObject({ data: { position: 2 } });
  expect(await ask('continueExamInEcampus', state.attemptId, generation)).toMatchObject({
    data: { kind: 'fallback', reason: 'continued-in-ecampus' },
  });
  expect(opened).toEqual([expect.stringMatching(/cmd=showQuestion.*/)]);
  expect(await ask('closeExamPlayer', state.attemptId)).toEqual({ ok: true, data: null });
  // The token is still well formed and the generation current, so the request reaches the service,
  // which answers with a reason.
  expect(await ask('getExamPlayerState', state.attemptId, generation)).toMatchObject({ reason: 'exam-stale' });
});
