/*
 * Follows the one toast of a download through its texts and its button, with the bridge calls
 * faked. Covered are a saved copy that opens or is shown in its folder, a copy that is gone, and a
 * download that fails by answer or by exception.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Api } from '../../bridge';
import type { SavedFile } from '../../bridge/downloads';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { translate } from '../kit/texts/texts';
import { downloadCourseFile } from './downloadCourseFile';

const saved: SavedFile = { fileName: 'Plan (1).pdf', filePath: 'C:\\Plan (1).pdf' };

/**
 * Renders an empty window just for its toasts, and returns once the download itself is over; the
 * button can then be pressed.
 */
async function download(api: Partial<Api>) {
  const { toasts } = renderInWindow(null, { language: 'en', api });
  await downloadCourseFile({ id: '7', title: 'Plan.pdf' }, toasts, translate);
}

// The flag openable picks the button's label, while opened in the later answer picks the final
// text. Both are set from the same value here.
test.each([
  [true, 'Open file', 'Opened Plan (1).pdf'],
  [false, 'Show in folder', 'Plan (1).pdf shown in its folder'],
])('a saved copy can be opened once (opens: %s)', async (openable, action, text) => {
  const openDownloadedFile = vi.fn<Api['openDownloadedFile']>(() =>
    Promise.resolve({ ok: true, data: { ...saved, opened: openable } }),
  );
  const data = { ...saved, localCopy: { token: 'the-token', openable } };
  await download({ downloadFile: () => Promise.resolve({ ok: true, data }), openDownloadedFile });
  const button = await screen.findByRole('button', { name: action });
  expect(screen.getByText('Saved Plan (1).pdf')).toBeTruthy();
  fireEvent.click(button);
  // The second click must not open the file again, even if the button has not been redrawn yet.
  fireEvent.click(button);
  expect(await screen.findByText(text)).toBeTruthy();
  expect(openDownloadedFile).toHaveBeenCalledExactlyOnceWith('the-token');
  expect(screen.queryByRole('button', { name: action })).toBeNull();
});

test('a copy that is gone says so', async () => {
  const data = { ...saved, localCopy: { token: 'the-token', openable: true } };
  await download({ downloadFile: () => Promise.resolve({ ok: true, data }) });
  fireEvent.click(await screen.findByRole('button', { name: 'Open file' }));
  expect(await screen.findByText('The saved file Plan (1).pdf could not be opened.')).toBeTruthy();
});

// The two rows take different ways through the code, the failed result and the catch, and must end
// in the same message.
test.each<readonly [string, Api['downloadFile']]>([
  ['answers with a failure', () => Promise.resolve({ ok: false, code: 'offline', error: '' })],
  ['throws', () => Promise.reject(new Error('Gone.'))],
])('a download that %s is reported', async (_, downloadFile) => {
  await download({ downloadFile });
  await waitFor(() => expect(screen.getByText('Plan.pdf could not be downloaded.')).toBeTruthy());
});
