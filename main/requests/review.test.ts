/*
 * Runs the exam review requests against the test servers, with the real session, wrappers,
 * readings and details cache; only the storage beneath them is held in memory. It is one long
 * scenario whose steps build on each other: an answer is read, outlives the platform hiding it, is
 * dropped by a refresh, and a last one is cut off by the end of the sign-in. Changing the order
 * changes what the cache holds at each step.
 */
import type { IpcMainInvokeEvent } from 'electron';
import { expect, test } from 'vitest';
import type { IpcResult, RequestName } from '../../bridge';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { getAccountId, knownAccountId } from '../ecampus/account/accountId';
import { ExamDetailsCache, type ExamDetailsDocument } from '../services/exams/examDetailsCache';
import { ExamReadings } from '../services/exams/examReadings';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { SessionManager } from '../session';
import { reviewAnswers } from './review';
import { RequestWrappers } from './wrappers';

const servers = await serversForTests();
const { exams, people, repository, signIns } = servers.world;
const refId =
  repository.inside(repository.titled('Prüfungen FISI 25-A').refId).find(({ title }) => title.includes('LF09'))
    ?.refId ?? '';
const attempt = [refId, exams.participation(refId, people.named('azeidler')).activeId, 1] as const;

test('a refresh begins without answers; a sign-in that ends in its middle keeps nothing', async () => {
  let stored: ExamDetailsDocument | undefined;
  const details = new ExamDetailsCache({
    read: () => Promise.resolve(stored),
    // A change that yields nothing leaves the stored document as it was; the result tells whether
    // there is a document at all.
    update: (change) => Promise.resolve(Boolean((stored = change(stored) ?? stored))),
  });
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: knownAccountId });
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: () => true,
    readAccount: getAccountId,
    log: () => undefined,
  });
  const memory = { get: () => Promise.resolve(undefined), set: () => Promise.resolve(true) };
  const workspace = { isCurrent: () => false } as unknown as WorkspaceData;
  const readings = new ExamReadings({ memory, workspace });
  const answers = reviewAnswers(wrappers, { readings, details });
  // Calls the listener directly, with an event that has nothing but the address of the sending
  // frame.
  const ask = (name: keyof typeof answers & RequestName, ...args: unknown[]): Promise<IpcResult<unknown>> =>
    answers[name].listener(name)({ senderFrame: { url: 'file:///app' } } as IpcMainInvokeEvent, ...args);
  await sessions.signIn((signal) => signedInClient(servers, 'azeidler', { signal }));

  expect(await ask('getExamEvaluation', refId, '1', 1001, false)).toMatchObject({ code: 'invalid-input' });
  expect(await ask('getQuestionSolution', ...attempt, 'x')).toMatchObject({ code: 'invalid-input' });
  // This reading puts the answer to 70211 into the cache, where the evaluation below finds it
  // without a refresh.
  expect(await ask('getQuestionSolution', ...attempt, '70211')).toMatchObject({ ok: true });
  expect(await ask('getExamEvaluation', ...attempt, false)).toMatchObject({
    data: { solutions: { '70211': { type: 'single_choice' } } },
  });

  // The platform does not show answers for ever; the one that was read stays to be seen.
  const test = exams.test(refId);
  // The setting is noted so that it can be put back further down; where the test has none, 'pages'
  // is taken.
  const { answers: shown = 'pages' } = test;
  test.answers = 'none';
  await readings.readExams(sessions.lease());
  // 70212 was not read while answers were shown, so nothing is kept for it and the request fails.
  expect(await ask('getQuestionSolution', ...attempt, '70212')).toMatchObject({ ok: false });
  expect(await ask('getExamEvaluation', ...attempt, false)).toMatchObject({
    data: {
      evaluation: { rows: [{ questionId: '70211', hasSolution: true }, { hasSolution: false }, {}, {}, {}] },
      solutions: { '70211': {} },
    },
  });
  test.answers = shown;
  // The refresh empties the kept solutions. The last check of this test relies on it: whatever
  // were found there could only come from the request that was cut off.
  expect(await ask('getExamEvaluation', ...attempt, true)).toMatchObject({ data: { solutions: {} } });

  const held = servers.faults.hold('cmd=outCorrectSolution');
  // Not awaited here, because the server holds the reply until release is called; awaiting it now
  // would never end.
  const late = ask('getQuestionSolution', ...attempt, '70212');
  await held.arrived;
  // The sign-ins end after the request has arrived and before its reply goes out, which is the
  // middle that the test is about.
  signIns.endAll();
  held.release();
  expect(await late).toMatchObject({ code: 'session-expired' });
  // The cache is asked directly, since the session that a request would need has ended.
  expect((await details.get({ refId, activeId: attempt[1], pass: 1 }))?.solutions).toEqual({});
});
