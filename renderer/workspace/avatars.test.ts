/*
 * Checks that concurrent and later calls share one request for a user, and that a failed request
 * is forgotten.
 */
import { expect, test, vi } from 'vitest';
import type { IpcResult } from '../../bridge';
import { fakeApi } from '../kit/testing/fakeApi';
import { avatarLoader } from './avatars';

test('a picture is asked for once, unless that failed', async () => {
  const fetchImage = vi
    .fn<() => Promise<IpcResult<string | null>>>()
    .mockResolvedValueOnce({ ok: false, code: 'offline', error: '' })
    .mockResolvedValue({ ok: true, data: 'data:image/jpeg;base64,AA==' });
  fakeApi({ fetchImage });
  const load = avatarLoader();
  expect(await load('12')).toBeNull();
  // Both calls start before an answer is in, so they share the second request.
  await Promise.all([load('12'), load('12')]);
  expect(await load('12')).toBe('data:image/jpeg;base64,AA==');
  expect(fetchImage).toHaveBeenCalledTimes(2);
});
