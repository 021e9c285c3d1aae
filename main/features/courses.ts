/*
 * Serves the course, file and preview requests from one set of objects. A single CourseDownloads
 * is asked first when `localCopy` wants a file; if it has none, the file is downloaded with the
 * `saving` bundle and the new path is returned. The previews turn Word files into something
 * viewable in a worker and fetch their bytes through a module imported on demand.
 */
import { session } from 'electron';
import { partitions } from '../app/pages/partitions';
import { logAs } from '../log';
import { convertDocxInWorker, createDocxWorker } from '../preview/word/inWorker';
import { coursesAnswers } from '../requests/courses';
import { downloadListedFile, fileAnswers } from '../requests/files';
import { previewAnswers } from '../requests/preview';
import { BrowserDownloads } from '../services/downloads/browserDownloads';
import { CourseDownloads } from '../services/downloads/courseDownloads';
import { MaterialPreviews } from '../services/preview/materialPreviews';
import type { ListedItem, SessionLease } from '../session';
import type { Ground } from './ground';

/** Courses with their files: listed, opened, saved and previewed. */
export function coursesFeature(ground: Ground) {
  const { downloadFolder, newFiles, origin, wrappers } = ground;
  const downloads = new CourseDownloads();
  const browserDownloads = new BrowserDownloads({
    // A function, because Electron hands out sessions only once the app is ready; building the
    // feature does not need one yet.
    browser: () => session.fromPartition(partitions.ecampus),
    folder: downloadFolder,
    newFiles,
    origin,
  });
  // The file handlers and `localCopy` both save with this bundle, so they work with the same
  // record of downloads.
  const saving = { ...ground, browserDownloads, courseDownloads: downloads };
  const log = logAs('[Preview]');
  const previews = new MaterialPreviews({
    convertDocx: (bytes, signal) => convertDocxInWorker(createDocxWorker, bytes, { signal, log }),
    log,
  });
  return {
    downloads,
    previews,
    /** Where a listed file lies on this computer; it is downloaded when there is no unchanged copy. */
    localCopy: async (lease: SessionLease, item: ListedItem): Promise<string> =>
      (await downloads.local(lease.workspace, item)) ?? (await downloadListedFile(lease, item, saving)).filePath,
    answers: {
      ...coursesAnswers(wrappers, ground),
      ...fileAnswers(wrappers, { ...saving, log: logAs('[IliasClient]') }),
      ...previewAnswers(wrappers, {
        previews,
        // A repeated import returns the module already loaded, so only the first fetch waits for
        // it.
        fetchFile: async (...file) => (await import('../ecampus/files/fetchFile')).fetchFile(...file),
      }),
    },
  };
}
