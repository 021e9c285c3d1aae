import { act, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { Api } from '../../bridge';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { ClassProvider } from './ClassProvider';
import { useClassData } from './useClassData';

afterEach(() => void vi.useRealTimers());

function Today() {
  const { notices, retryMissing } = useClassData();
  return (
    <button type="button" onClick={retryMissing}>
      {notices?.ok ? notices.data.group.title : 'Keine Klasse'}
    </button>
  );
}

test('a class that could not be read is tried again after a minute, then whenever somebody looks', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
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
  const look = () => act(() => screen.getByRole('button').click());
  // The first answer.
  await pass(0);
  await pass(59_000);
  look();
  expect(getClassNotices).toHaveBeenCalledTimes(1);
  await pass(2000);
  expect(getClassNotices).toHaveBeenCalledTimes(2);
  await pass(600_000);
  expect(getClassNotices).toHaveBeenCalledTimes(2);

  getClassNotices.mockResolvedValue({
    ok: true,
    data: {
      group: { refId: '7', title: 'FISI 25-A' },
      announcements: [],
      members: [],
      representatives: [],
      buildings: {},
    },
  });
  look();
  await pass(0);
  expect(screen.getByRole('button')).toHaveTextContent('FISI 25-A');
  await pass(600_000);
  look();
  expect(getClassNotices).toHaveBeenCalledTimes(3);
});
