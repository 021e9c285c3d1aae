import { once } from 'node:events';
import { createServer, type AddressInfo } from 'node:net';
import { expect, test } from 'vitest';
import { AppError, errorCode, SessionChangedError } from '../../../errors';
import type { IliasClient, IliasRequest } from '../../client';
import { readPage } from '../../page';
import { Transport } from '../../transport';
import { examPlayerTransport, type ExamAnswer, type SendOptions } from './examSend';
import { deliveryOf, Flow } from './flow';
import { FormStamps } from './formStamps';
import type { ExamRequest } from './protocol';

const origin = 'https://zudirav.test';
const page = await readPage('<html></html>');
const stepTo = (cmd: string, activeId = '7'): string =>
  `${origin}/ilias.php?ref_id=118&active_id=${activeId}&cmdClass=iltestplayerfixedquestionsetgui&cmd=${cmd}`;
const asking = (cmd: string): ExamRequest => ({ method: 'GET', url: stepTo(cmd) });
const saving: ExamRequest = {
  method: 'POST',
  url: `${stepTo('post')}&fallbackCmd=submitIntermediateSolution&rtoken=${'a'.repeat(32)}`,
  body: new URLSearchParams({
    test_player_navigation_url: stepTo('nextQuestion'),
    'cmd[submitSolution]': 'Save',
  }).toString(),
};

interface Platform {
  /** Where each request is sent on to; nothing for a page. */
  readonly answer?: (asked: readonly string[]) => string | undefined;
  readonly fence?: () => void;
}

function flowWith({ answer = () => undefined, fence = () => undefined }: Platform): [Flow, string[]] {
  const asked: string[] = [];
  const send = ({ url }: ExamRequest, { beforeSend }: SendOptions): Promise<ExamAnswer> => {
    beforeSend();
    asked.push(url);
    const location = answer(asked);
    return Promise.resolve({
      status: location === undefined ? 200 : 302,
      url,
      location,
      page,
      dispatchedAt: 0,
      servedAt: 0,
    });
  };
  const flow = new Flow({
    transport: { baseUrl: origin, send: async (...args) => send(...args) },
    refId: '118',
    infoUrl: origin,
    findInfoUrl: () => Promise.resolve(undefined),
    fence,
    clock: () => 0,
    keySecret: '',
    stamps: new FormStamps(),
    closeEcampusWindows: () => undefined,
    mayCloseEcampusWindows: () => Promise.resolve(true),
    log: () => undefined,
  });
  return [flow, asked];
}

test('six redirects are followed, and the seventh is not', async () => {
  const [flow, asked] = flowWith({ answer: () => stepTo('showQuestion') });
  expect(await flow.run(asking('showQuestion'), 'question-read')).toMatchObject({
    kind: 'stop',
    hop: { kind: 'player', cmd: 'showQuestion' },
  });
  expect(asked).toHaveLength(7);
});

test('a flow belongs to the attempt that the platform named first', async () => {
  const [flow] = flowWith({ answer: (asked) => (asked.length === 1 ? stepTo('showQuestion', '8') : undefined) });
  await expect(flow.run(asking('nextQuestion'), 'navigate')).resolves.toMatchObject({ kind: 'page' });
  expect(flow.activeId).toBe('8');
  await expect(flow.run(asking('nextQuestion'), 'navigate')).rejects.toThrow('the request names another attempt.');
  const [known] = flowWith({ answer: () => stepTo('showQuestion', '8') });
  known.activeId = '7';
  await expect(known.run(asking('nextQuestion'), 'navigate')).rejects.toThrow('zUdirav named another attempt.');
});

test('a request that does something else than was due never leaves', async () => {
  const [flow, asked] = flowWith({});
  await expect(flow.run(asking('finishTest'), 'navigate')).rejects.toThrow(
    'a finish-request request where a navigate was due.',
  );
  expect(asked).toEqual([]);
});

const offline = (code: string): AppError =>
  new AppError('offline', '', { cause: Object.assign(new Error(code), { code }) });

test.each([
  ['the host is not found', saving, offline('ENOTFOUND'), 'not-sent', undefined],
  ['the connection breaks over a save', saving, offline('ECONNRESET'), 'maybe', 'unconfirmed'],
  ['it breaks over a question', asking('showQuestion'), offline('ECONNRESET'), 'maybe', undefined],
  ['the sign-in has ended', saving, new AppError('session-expired', ''), 'refused', undefined],
])('how far a request got when %s', async (_what, request, failure, delivery, reason) => {
  const answer = (): never => {
    throw failure;
  };
  const due = request === saving ? 'answer-save' : 'question-read';
  const error: unknown = await flowWith({ answer })[0]
    .run(request, due)
    .catch((thrown: unknown) => thrown);
  expect(error).toMatchObject({ delivery, operation: due, code: failure.code });
  expect(error instanceof AppError && error.reason).toBe(reason);
});

test('what changes something is waited for longer than a page that is only read', async () => {
  const waits: (number | undefined)[] = [];
  const client = {
    baseUrl: origin,
    assertAuthenticated: () => undefined,
    isEcampusUrl: () => true,
    waitForRateLimit: () => Promise.resolve(),
    request: ({ url, timeoutMs }: IliasRequest) => {
      waits.push(timeoutMs);
      return Promise.resolve({ status: 200, responseUrl: url, page, headers: {} });
    },
  } as unknown as IliasClient;
  const { deps } = flowWith({})[0];
  const flow = new Flow({ ...deps, transport: examPlayerTransport(client) });
  await flow.run(saving, 'answer-save');
  await flow.run(asking('finishTest'), 'finish-request');
  await flow.run(asking('showQuestion'), 'question-read');
  expect(waits).toEqual([60_000, 60_000, undefined]);
});

test('an answer comes with the time on the platform’s clock: that of this computer can be wrong', async () => {
  const headers = { date: 'Thu, 03 Dec 2026 10:00:05 GMT' };
  const client = {
    baseUrl: origin,
    assertAuthenticated: () => undefined,
    isEcampusUrl: () => true,
    waitForRateLimit: () => Promise.resolve(),
    request: () => Promise.resolve({ status: 200, responseUrl: origin, page, headers }),
  } as unknown as IliasClient;
  const request = asking('showQuestion');
  const options = { hop: false, changes: false, beforeSend: () => undefined };
  const { servedAt } = await examPlayerTransport(client).send(request, options);
  expect(servedAt).toBe(Date.UTC(2026, 11, 3, 10, 0, 5));
});

test('nothing leaves for a sign-in that has ended', async () => {
  const fence = (): never => {
    throw new SessionChangedError();
  };
  const [flow, asked] = flowWith({ fence });
  await expect(flow.run(saving, 'answer-save')).rejects.toMatchObject({
    delivery: 'not-sent',
    code: 'session-changed',
  });
  expect(asked).toEqual([]);
});

test('what waits for a connection that never comes about has not been sent', async () => {
  const silent = createServer().listen(0, '127.0.0.1');
  await once(silent, 'listening');
  const { port } = silent.address() as AddressInfo;
  const transport = new Transport({ baseUrl: `https://127.0.0.1:${port}`, userAgent: '' });
  const failure: unknown = await transport
    .text({ url: '/', body: '', timeoutMs: 100 })
    .catch((reason: unknown) => reason);
  silent.close();
  expect([errorCode(failure), deliveryOf(failure)]).toEqual(['offline', 'not-sent']);
});
