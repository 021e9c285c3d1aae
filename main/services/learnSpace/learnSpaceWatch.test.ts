import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { learnSpaceClosed } from '../../../bridge/learnSpace';
import { LearnSpaceWatch } from './learnSpaceWatch';
import { backendHost, clientDetails, clientPid, serverHost } from './readings';

const now = Date.UTC(2026, 2, 10, 8);
beforeEach(() => vi.useFakeTimers({ now }));
afterEach(() => vi.useRealTimers());

const listed = (pid: number): string => `\r\n"VirtuelleFirma.exe","${pid}","Console","1","412.380 K"\r\n`;
const nothing = 'INFORMATION: Es werden keine Aufgaben mit den angegebenen Kriterien ausgeführt.\r\n';
const started = (at: number, backend: string): string => `${at}\r\n"C:\\ZUZ\\VirtuelleFirma.exe" -backend ${backend}`;

function watchWith(computer: { list: string | Error; details?: string }) {
  const looks: number[] = [];
  const lines: string[] = [];
  const changes = vi.fn();
  const watch = new LearnSpaceWatch({
    processes: () => {
      looks.push(Date.now() - now);
      return computer.list instanceof Error ? Promise.reject(computer.list) : Promise.resolve(computer.list);
    },
    details: vi.fn(() => Promise.resolve(computer.details ?? null)),
    onChange: changes,
    log: (line) => lines.push(line),
  });
  return { watch, looks, lines, changes, computer };
}

test('the client is found, followed to another server and forgotten when it ends', async () => {
  const { watch, changes, computer } = watchWith({ list: nothing });
  watch.run(true);
  await vi.advanceTimersByTimeAsync(0);
  expect(watch.status).toEqual(learnSpaceClosed);

  Object.assign(computer, { list: listed(4711), details: started(now, 'https://S16.learnspace.test:443/room') });
  await vi.advanceTimersByTimeAsync(20_000);
  expect(watch.status).toEqual({ running: true, server: 'S16', building: 'classroom', since: now });
  Object.assign(computer, { list: listed(4712), details: started(now + 10 * 60_000, 'schulung.learnspace.test') });
  await vi.advanceTimersByTimeAsync(20_000);
  // A start so far in the future is none.
  expect(watch.status).toEqual({ running: true, server: 'schulung.learnspace.test', building: null, since: null });
  computer.list = nothing;
  await vi.advanceTimersByTimeAsync(20_000);
  expect(watch.status).toEqual(learnSpaceClosed);
  expect(changes).toHaveBeenCalledTimes(3);
});

test('after a launch it looks sooner, and knows the building that was entered', async () => {
  const { watch, looks, computer } = watchWith({ list: nothing });
  watch.run(true);
  await vi.advanceTimersByTimeAsync(1000);
  watch.launched('s16.learnspace.test', 'tutor');
  Object.assign(computer, { list: listed(4711), details: started(now, 's16.learnspace.test') });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(looks).toEqual([0, 4000, 9000, 16_000, 36_000, 56_000]);
  expect(watch.status).toMatchObject({ server: 'S16', building: 'tutor' });
});

test('a list that cannot be read changes nothing and is told once', async () => {
  const { watch, lines, computer } = watchWith({ list: listed(4711), details: started(now, 's17.learnspace.test') });
  watch.run(true);
  await vi.advanceTimersByTimeAsync(0);
  computer.list = new Error('Zugriff verweigert');
  await vi.advanceTimersByTimeAsync(45_000);
  expect(watch.status).toMatchObject({ running: true, building: 'tutor' });
  expect(lines).toEqual(['The running programs could not be read: Zugriff verweigert']);
});

test('signing out in the middle of a look changes nothing afterwards', async () => {
  let answer: (list: string) => void = () => undefined;
  const changes = vi.fn();
  const watch = new LearnSpaceWatch({
    processes: () => new Promise((resolve) => (answer = resolve)),
    details: () => Promise.resolve(started(now, 's16.learnspace.test')),
    onChange: changes,
    log: expect.unreachable,
  });
  watch.run(true);
  watch.run(false);
  answer(listed(4711));
  await vi.advanceTimersByTimeAsync(60_000);
  expect(changes).not.toHaveBeenCalled();
  expect(vi.getTimerCount()).toBe(0);
});

test("the system's own words are read in both languages", () => {
  expect(clientPid(listed(4711))).toBe(4711);
  expect(clientPid('"virtuellefirma.exe","12","Services","0","1 K"')).toBe(12);
  expect(clientPid(nothing)).toBeNull();
  expect(clientPid('INFO: No tasks are running which match the specified criteria.\r\n')).toBeNull();
  expect(clientDetails('\r\n1773129600000\r\nVirtuelleFirma.exe\r\n-x\r\n')).toEqual({
    startedAt: 1773129600000,
    commandLine: 'VirtuelleFirma.exe -x',
  });
  expect(clientDetails('VirtuelleFirma.exe')).toEqual({ startedAt: null, commandLine: 'VirtuelleFirma.exe' });
  expect(clientDetails('\r\n')).toEqual({ startedAt: null, commandLine: null });
});

test.each([
  ['x.exe -Backend "https://s16.a.test/r?x=1"', 's16.a.test'],
  ['-backend s17.a.test:8443', 's17.a.test'],
  ['x.exe -no-backend s17.a.test', null],
  ['x.exe -backend', null],
])('the server in %s is %s', (line, host) => expect(backendHost(line)).toBe(host));

test('what is no host name is no server', () => {
  for (const text of ['', '  ', "''", 'zwei worte', '-a.test', 'ä.test']) expect(serverHost(text)).toBeNull();
});
