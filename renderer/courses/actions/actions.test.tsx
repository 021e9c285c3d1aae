import { act, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api } from '../../../bridge';
import type { FolderDownloadResult } from '../../../bridge/downloads';
import { courseOf, itemOf } from '../testing/items';
import { holding, renderCourses } from '../testing/renderCourses';

beforeEach(() => page.viewport(1280, 800));

const items = [
  itemOf('11', 'file', 'Plan.pdf'),
  itemOf('12', 'file', 'Skript.pdf'),
  itemOf('13', 'webr', 'Handbuch'),
  itemOf('14', 'tst', 'Probetest'),
];

/** The course is open, and the main process answers like this. */
async function openCourse(api: Partial<Api>) {
  const shown = renderCourses({ courses: [courseOf('1', 'Netze')], contents: () => holding(...items), api });
  await userEvent.click(await screen.findByRole('option', { name: /Netze/ }));
  await screen.findByRole('option', { name: /Plan/ });
  return shown;
}
const choose = async (name: RegExp) =>
  userEvent.click((await screen.findAllByRole('option', { name })).at(-1) as Element);
const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }));

test('Enter opens a file once, and it is there again under the recently opened', async () => {
  let answer = (): void => undefined;
  const openFile = vi.fn<Api['openFile']>(
    () =>
      new Promise((resolve) => {
        answer = () => resolve({ ok: true, data: { fileName: 'Plan.pdf', filePath: 'C:\\Plan.pdf', opened: true } });
      }),
  );
  await openCourse({ openFile });
  await choose(/Plan/);
  await userEvent.keyboard('{Enter}');
  expect(await screen.findByText('Plan.pdf wird heruntergeladen…')).toBeVisible();
  await userEvent.keyboard('{Enter}');
  act(answer);
  expect(await screen.findByText('Plan.pdf geöffnet')).toBeVisible();
  expect(openFile.mock.calls).toEqual([['11']]);
  expect(await screen.findByRole('listbox', { name: 'Zuletzt geöffnet' })).toHaveTextContent('Plan.pdf');

  await choose(/Plan/);
  await press('Details schließen');
  await waitFor(() => expect(document.activeElement).toHaveAttribute('role', 'option'));
  expect(screen.getByRole('listbox', { name: 'Dateien' })).toContainElement(document.activeElement as HTMLElement);
});

test('a file that does not open says where it is', async () => {
  const data = { fileName: 'Skript.pdf', filePath: 'C:\\Skript.pdf', opened: false };
  await openCourse({ openFile: () => Promise.resolve({ ok: true, data }) });
  await choose(/Skript/);
  await press('Extern öffnen');
  expect(await screen.findByText('Skript.pdf gespeichert')).toBeVisible();
  expect(screen.getByText('C:\\Skript.pdf')).toBeVisible();
});

test('files are saved one after the other, and no press for the next one comes to nothing', async () => {
  let answer = (): void => undefined;
  const downloadFile = vi.fn<Api['downloadFile']>(
    () =>
      new Promise((resolve) => {
        answer = () => resolve({ ok: true, data: { fileName: 'Datei.pdf', filePath: 'C:\\Datei.pdf' } });
      }),
  );
  await openCourse({ downloadFile });
  await choose(/Plan/);
  await press('Herunterladen');
  await choose(/Skript/);
  const button = screen.getByRole('button', { name: 'Herunterladen' });
  expect(button).toBeDisabled();
  act(answer);
  await waitFor(() => expect(button).toBeEnabled());
  await userEvent.click(button);
  expect(downloadFile.mock.calls).toEqual([['11'], ['12']]);
});

test('links and tests open outside, or say why not', async () => {
  const openLink = vi.fn<Api['openLink']>(() => Promise.resolve({ ok: false, code: 'offline', error: '' }));
  await openCourse({ openLink });
  await choose(/Handbuch/);
  await press('Link öffnen');
  expect(await screen.findByText('Handbuch konnte nicht geöffnet werden.')).toBeVisible();
  await choose(/Probetest/);
  await press('In zUdirav öffnen');
  await waitFor(() => expect(openLink.mock.calls).toEqual([['13'], ['14']]));
});

test('a folder tells how far it is, and opens the downloads when there is something to see', async () => {
  const result: FolderDownloadResult = {
    total: 2,
    downloaded: 2,
    failedCount: 0,
    files: [],
    destinationDir: 'C:\\Netze',
    folderCount: 1,
    skippedFolderCount: 0,
  };
  const tell: Parameters<Api['onDownloadProgress']>[0][] = [];
  const onDownloadProgress: Api['onDownloadProgress'] = (callback) => {
    tell.push(callback);
    return () => undefined;
  };
  let finish = (): void => undefined;
  const downloadFolder = vi.fn<Api['downloadFolder']>(
    () => new Promise((resolve) => (finish = () => resolve({ ok: true, data: result }))),
  );
  const showDownloads = vi.fn<Api['showDownloads']>(() => Promise.resolve({ ok: true, data: null }));
  await openCourse({ onDownloadProgress, downloadFolder, showDownloads });
  const button = screen.getByRole('button', { name: /Alles herunterladen/ });
  expect(button).toHaveTextContent('2');
  await userEvent.click(button);
  await waitFor(() => expect(button).toBeDisabled());
  const operationId = downloadFolder.mock.calls[0]?.[1] ?? '';
  const progress = {
    phase: 'downloading',
    current: 1,
    total: 2,
    fileName: 'Plan.pdf',
    path: 'Plan.pdf',
    percent: 0,
  } as const;
  act(() => {
    for (const one of tell) {
      one({ ...progress, operationId, generation: 1 });
      one({ ...progress, current: 9, operationId: 'another', generation: 1 });
    }
  });
  expect(await screen.findByText('Ordner wird heruntergeladen: Datei 1 von 2…')).toBeVisible();
  act(finish);
  expect(await screen.findByText('Ordner heruntergeladen: Alle 2 Dateien gespeichert.')).toBeVisible();
  expect(showDownloads).toHaveBeenCalledOnce();
  await waitFor(() => expect(button).toBeEnabled());
});
