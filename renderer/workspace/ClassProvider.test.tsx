/*
 * Runs the provider in a window with a stubbed getClassNotices and counts how often the class is
 * read. A small consumer shows the class title on one button, which calls lookAgain, and puts
 * readMissing on another, so the tests drive the provider as a page would. The clock is faked,
 * which lets them step across the one-minute gap, the single automatic retry and the change of day
 * without waiting.
 */
import { act, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { Api, IpcResult } from '../../bridge';
import type { ClassNotices } from '../../bridge/class';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { ClassProvider } from './ClassProvider';
import { useClassData } from './useClassData';

afterEach(() => void vi.useRealTimers());

function Today() {
  const { notices, lookAgain, readMissing } = useClassData();
  return (
    <>
      <button type="button" onClick={lookAgain}>
        {notices?.ok ? notices.data.group.title : 'Keine Klasse'}
      </button>
      <button type="button" onClick={readMissing}>
        Jetzt prüfen
      </button>
    </>
  );
}

/**
 * Finds the button both before the class is known, as Keine Klasse, and afterwards by its title,
 * but not the one named Jetzt prüfen.
 */
const classButton = () => screen.getByRole('button', { name: /Klasse|FISI/ });

const classCalled = (title: string, more: Partial<ClassNotices> = {}): IpcResult<ClassNotices> => ({
  ok: true,
  data: { group: { refId: '7', title }, announcements: [], members: [], representatives: [], buildings: {}, ...more },
});

test('a class that could not be read is tried again after a minute, then whenever somebody looks', async () => {
  // Date is faked along with the timers, since the provider compares Date.now() as well as
  // waiting. From nine o'clock, the 21 minutes that pass before the jump to the next day stay
  // within one date.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: new Date(2026, 2, 4, 9) });
  const getClassNotices = vi.fn<Api['getClassNotices']>(() =>
    Promise.resolve({ ok: false, code: 'ecampus-unavailable', error: '' }),
  );
  renderInWindow(
    <ClassProvider>
      <Today />
    </ClassProvider>,
    { api: { getClassNotices } },
  );
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  const look = () => act(() => classButton().click());
  // The first answer.
  await pass(0);
  await pass(59_000);
  // 59 seconds after the first answer is still inside the 60-second gap, so looking reads nothing.
  // The retry then comes by itself at 60 seconds.
  look();
  expect(getClassNotices).toHaveBeenCalledTimes(1);
  await pass(2000);
  expect(getClassNotices).toHaveBeenCalledTimes(2);
  await pass(600_000);
  expect(getClassNotices).toHaveBeenCalledTimes(2);

  getClassNotices.mockResolvedValue(classCalled('FISI 25-A'));
  look();
  await pass(0);
  expect(classButton()).toHaveTextContent('FISI 25-A');
  await pass(600_000);
  // The class was read today, so looking reads nothing although the gap is long over.
  look();
  expect(getClassNotices).toHaveBeenCalledTimes(3);

  // The window is still open on the next day. What cannot be read anew stays.
  const day = 24 * 3_600_000;
  getClassNotices.mockResolvedValue({ ok: false, code: 'session-expired', error: '' });
  await pass(day);
  look();
  await pass(0);
  expect(classButton()).toHaveTextContent('FISI 25-A');
  getClassNotices.mockResolvedValue(classCalled('FISI 25-B'));
  // An answer that waits for a new sign-in does not count as asked, so this look reads at once
  // instead of being held back for a minute.
  look();
  await pass(0);
  expect(classButton()).toHaveTextContent('FISI 25-B');
  look();
  expect(getClassNotices).toHaveBeenCalledTimes(5);
});

test('a class that is unknown for another reason is tried again once, and whenever somebody asks for news', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: new Date(2026, 2, 4, 9) });
  const getClassNotices = vi.fn<Api['getClassNotices']>(() =>
    Promise.resolve({ ok: false, code: 'unknown', error: '' }),
  );
  renderInWindow(
    <ClassProvider>
      <Today />
    </ClassProvider>,
    { api: { getClassNotices } },
  );
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  const press = (button: HTMLElement) => act(() => button.click());
  await pass(0);
  await pass(61_000);
  expect(getClassNotices).toHaveBeenCalledTimes(2);
  await pass(600_000);
  // This failure is not one that passes by itself, so after the single retry looking reads nothing
  // more.
  press(classButton());
  expect(getClassNotices).toHaveBeenCalledTimes(2);

  getClassNotices.mockResolvedValue(classCalled('FISI 25-A'));
  const check = screen.getByRole('button', { name: 'Jetzt prüfen' });
  press(check);
  await pass(0);
  expect(classButton()).toHaveTextContent('FISI 25-A');
  // The class is known by now, so readMissing does nothing and the count stays at 3.
  press(check);
  expect(getClassNotices).toHaveBeenCalledTimes(3);
});

test.each<[string, IpcResult<ClassNotices>]>([
  ['FISI 25-A', { ok: false, code: 'offline', error: '' }],
  ['FISI 25-A, ganz', classCalled('FISI 25-A, ganz')],
])('a class without its members is read once more, and is then %s', async (shown, second) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: new Date(2026, 2, 4, 9) });
  const getClassNotices = vi.fn<Api['getClassNotices']>(() =>
    Promise.resolve(classCalled('FISI 25-A', { membersUnread: true })),
  );
  renderInWindow(
    <ClassProvider>
      <Today />
    </ClassProvider>,
    { api: { getClassNotices } },
  );
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  await pass(0);
  // Only the retry gets this answer. If it fails, the first title stays; if it succeeds, its title
  // takes over. Neither leads to a third read.
  getClassNotices.mockResolvedValueOnce(second);
  await pass(61_000);
  expect(classButton()).toHaveTextContent(shown);
  await pass(600_000);
  expect(getClassNotices).toHaveBeenCalledTimes(2);
});
