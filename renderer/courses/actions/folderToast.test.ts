import { beforeEach, expect, test } from 'vitest';
import type { FolderDownloadResult } from '../../../bridge/downloads';
import { startTexts, translate } from '../../kit/texts/texts';
import { resultToast } from './folderToast';

beforeEach(() => {
  localStorage.setItem('tovilo_language', 'en');
  startTexts();
});

const saved = 'Saved in C:\\Tovilo\\Week 1';
const skipped = '2 subfolders could not be opened.';

test.each<readonly [Partial<FolderDownloadResult>, string, string, string | undefined]>([
  [{ total: 3, downloaded: 3 }, 'success', 'Folder downloaded: all 3 files saved.', saved],
  [{ total: 3, downloaded: 2, failedCount: 1 }, 'info', 'Downloaded 2 of 3 files (1 failed).', saved],
  [
    { total: 1, downloaded: 1, skippedFolderCount: 2 },
    'info',
    'Folder downloaded: 1 file saved.',
    `${skipped} ${saved}`,
  ],
  [{ total: 2, failedCount: 2 }, 'error', 'Download failed: none of the 2 files could be loaded.', undefined],
  [{ skippedFolderCount: 2 }, 'info', 'No files found in the folder or its subfolders.', skipped],
])('tells of %j honestly', (result, tone, text, detail) => {
  const nothing: FolderDownloadResult = {
    total: 0,
    downloaded: 0,
    failedCount: 0,
    files: [],
    destinationDir: 'C:\\Tovilo\\Week 1',
    folderCount: 3,
    skippedFolderCount: 0,
  };
  expect(resultToast({ ...nothing, ...result }, translate)).toEqual({ tone, text, detail });
});
