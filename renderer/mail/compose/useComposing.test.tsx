/*
 * Checks that useComposing asks for the signature again after a failed answer.
 */
import { waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Api } from '../../../bridge';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { newDraft } from './drafts';
import { useComposing } from './useComposing';

test('a signature that could not be read once is there for the next mail', async () => {
  const settings = { incomingOptions: [], linebreakOptions: [], signature: 'Amira' };
  // The first call fails; each later one gives the signature.
  const getMailSettings = vi
    .fn<Api['getMailSettings']>(() => Promise.resolve({ ok: true, data: settings }))
    .mockResolvedValueOnce({ ok: false, code: 'offline', error: '' });
  let composing: ReturnType<typeof useComposing> | undefined;
  // Hands out the hook's newest result on each render.
  const Screen = () => {
    composing = useComposing();
    return null;
  };
  renderInWindow(<Screen />, {
    api: { getMailSettings, getMailContacts: () => Promise.resolve({ ok: true, data: [] }) },
  });
  // The wait is needed: while the first request is still running, a second write would not send
  // another. The failed one shows as an empty signature.
  composing?.write(newDraft());
  await waitFor(() => expect(composing?.signature).toBe(''));
  composing?.close();
  composing?.write(newDraft());
  await waitFor(() => expect(composing?.signature).toBe('Amira'));
});
