/*
 * Answers the window's requests to download, open and follow what the courses list. A single file
 * goes from its ref id through the lease's listing to `downloadListedFile`, which saves it and
 * records the path, so that a later request can name the copy by its token. Whole folders take
 * another way, through a module loaded on demand, but both kinds of download run inside
 * `runningDownloads` with the lease's signal. Answers that open a course file after waiting check
 * the lease again first, so a session that changed meanwhile opens nothing.
 */
import path from 'node:path';
import type { Shell } from 'electron';
import type { FolderDownloadProgress } from '../../bridge/downloads';
import type { CoursesRequests } from '../../bridge/requests/courses';
import { sendTo } from '../app/window/sendTo';
import { clientOf, type ListedItem, type SessionLease, type SessionManager } from '../session';
import { AppError } from '../errors';
import type { Log } from '../log';
import type { BrowserDownloads } from '../services/downloads/browserDownloads';
import type { CourseDownloads } from '../services/downloads/courseDownloads';
import { canOpenCourseFile, openLocalCourseFile } from '../services/downloads/openLocalFile';
import type { RunningDownloads } from '../services/downloads/runningDownloads';
import type { NewFiles } from '../storage/newFiles';
import { isOn, parseUrl } from '../urls';
import { assertInput, listedItem } from './guards';
import { progressRelay } from './progressRelay';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly sessions: Pick<SessionManager, 'lease'>;
  /** The platform's origin. */
  readonly origin: string;
  readonly browserDownloads: Pick<BrowserDownloads, 'download'>;
  readonly courseDownloads: CourseDownloads;
  readonly runningDownloads: RunningDownloads;
  readonly newFiles: NewFiles;
  /** The app's folder among the person's downloads; made when it is missing. */
  readonly downloadFolder: () => string;
  readonly shell: Pick<Shell, 'openPath' | 'showItemInFolder'>;
  readonly openEcampusWindow: (url: string) => Promise<void>;
  readonly openExternal: (url: string) => Promise<void>;
  readonly log: Log;
}

type Answered = Pick<
  CoursesRequests,
  'openFile' | 'downloadFile' | 'openDownloadedFile' | 'downloadFolder' | 'showDownloads' | 'openLink'
>;

interface SavedCopy {
  readonly filePath: string;
  /**
   * Absent when recording gave no token: the file is saved all the same, but no later request can
   * name it.
   */
  readonly token?: string;
}

/** Saves a listed file among the person's downloads and remembers where. */
export async function downloadListedFile(
  lease: SessionLease,
  item: ListedItem,
  options: Pick<Options, 'origin' | 'browserDownloads' | 'courseDownloads' | 'runningDownloads'>,
): Promise<SavedCopy> {
  const { title, type, downloadUrl } = item;
  // Refuses before anything is fetched: a folder, an item without an address, or an address on
  // another origin. The assertion also narrows `downloadUrl` to a string, which the closure below
  // relies on.
  assertInput(
    type === 'file' && downloadUrl !== undefined && isOn(options.origin, downloadUrl),
    `"${title}" cannot be downloaded.`,
  );
  const filePath = await options.runningDownloads.run(lease.signal, (signal) =>
    options.browserDownloads.download(downloadUrl, signal),
  );
  // Recorded only once the download has finished, so a failed or cancelled one leaves no entry
  // behind.
  const token = await options.courseDownloads.record(lease.workspace, item, filePath);
  return { filePath, ...(token === undefined ? {} : { token }) };
}

export function fileAnswers(
  { handle, handleSession }: Pick<RequestWrappers, 'handle' | 'handleSession'>,
  options: Options,
): AnswersOf<Answered> {
  const { sessions, origin, courseDownloads, runningDownloads, newFiles, shell } = options;

  // Not async itself: `listedItem` throws at once for a bad or unlisted ref id, and the async
  // callers turn that into a rejection.
  const download = (lease: SessionLease, refId: unknown): Promise<SavedCopy> =>
    downloadListedFile(lease, listedItem(lease, refId), options);

  return {
    openFile: handleSession(async (lease, _event, refId) => {
      const { filePath } = await download(lease, refId);
      lease.assertCurrent();
      return openLocalCourseFile(filePath, shell);
    }),
    downloadFile: handleSession(async (lease, _event, refId) => {
      const { filePath, token } = await download(lease, refId);
      // Without a token `openDownloadedFile` would have nothing to look up, so `localCopy` is left
      // out as a whole; name and path are still answered.
      const localCopy = token === undefined ? undefined : { token, openable: canOpenCourseFile(filePath) };
      return { fileName: path.basename(filePath), filePath, ...(localCopy ? { localCopy } : {}) };
    }),
    openDownloadedFile: handle(async (_event, token) => {
      assertInput(typeof token === 'string' && token.length === 36, 'Invalid download token.');
      // `handle` passes no lease, so it is taken here. Only `signed-out` is refused; with any
      // other status the lease's workspace decides which copies the token can reach.
      const lease = sessions.lease();
      if (lease.status === 'signed-out') throw new AppError('forbidden', 'No download workspace.');
      const copy = await courseDownloads.byToken(lease.workspace, token);
      // Comes before the check for a missing copy, so a changed session is reported as that and
      // not as `not-found`.
      lease.assertCurrent();
      if (copy === undefined) throw new AppError('not-found', 'The downloaded copy is no longer available.');
      return openLocalCourseFile(copy, shell);
    }),
    downloadFolder: handleSession((lease, { sender }, folder, operationId) => {
      assertInput(typeof folder === 'string' && folder.trim() !== '', 'Invalid folder reference or URL.');
      const onProgress = progressRelay<FolderDownloadProgress>(lease, operationId, (progress) =>
        sendTo(sender, 'downloadProgress', progress),
      );
      const client = clientOf(lease);
      const target = options.downloadFolder();
      // The folder may be a URL or an id that was never listed; the title is then undefined and
      // the download goes ahead without it.
      const folderTitle = lease.listed(folder)?.title;
      return runningDownloads.run(lease.signal, async (signal) => {
        const { downloadFolder } = await import('../ecampus/files/folderDownload');
        return downloadFolder(client, folder, { target, newFiles, signal, folderTitle, onProgress, log: options.log });
      });
    }),
    showDownloads: handle(async () => {
      const problem = await shell.openPath(options.downloadFolder());
      // Electron's `openPath` does not reject on failure but resolves with the error text, so it
      // has to be thrown here.
      if (problem !== '') throw new Error(problem);
      return null;
    }),
    openLink: handleSession(async (lease, _event, refId) => {
      const { url } = listedItem(lease, refId);
      if (isOn(origin, url)) {
        await options.openEcampusWindow(url);
      } else {
        // Outside the platform only https leaves the app: an `http:` or `mailto:` address is
        // refused, and so is one that does not parse.
        assertInput(parseUrl(url)?.protocol === 'https:', 'This link cannot be opened.');
        await options.openExternal(url);
      }
      return null;
    }),
  };
}
