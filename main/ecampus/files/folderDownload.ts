import { stat } from 'node:fs/promises';
import path from 'node:path';
import type { FolderDownloadProgress, FolderDownloadResult, FolderFile } from '../../../bridge/downloads';
import { AppError, errorCode } from '../../errors';
import type { Log } from '../../log';
import { longestForExcel, shortened } from '../../storage/downloads';
import { markFromInternet } from '../../storage/markFromInternet';
import type { NewFiles } from '../../storage/newFiles';
import type { IliasClient } from '../client';
import type { FileLink } from '../courses/downloadPage';
import { extensionOf } from '../courses/fileProperties';
import { refIdOf } from '../courses/objectLinks';
import { absolutize } from '../urls';
import { extractFilenameFromHeader, sanitizeFileName } from './fileNames';
import { FolderCrawl, joinPath, throwIfOver, type CrawledFolder } from './folderCrawl';
import { isWebPage } from './webPage';

interface Options {
  /** Where the folder goes on this computer. */
  readonly target: string;
  readonly newFiles: NewFiles;
  /** Ends the download; what has arrived whole stays. */
  readonly signal: AbortSignal;
  /** The folder's title, where it is known already. */
  readonly folderTitle?: string | undefined;
  readonly onProgress?: (progress: FolderDownloadProgress) => void;
  readonly log: Log;
}

/** The ref id of a folder that is named by it or by an address of the platform. */
function folderRefId(client: IliasClient, folder: string): string {
  if (/^\d+$/.test(folder)) return folder;
  const url = absolutize(`${client.baseUrl}/`, folder);
  const refId = client.isEcampusUrl(url) ? refIdOf(url) : undefined;
  if (refId !== undefined) return refId;
  throw new Error('downloadFolder needs a folder ref_id or an zUdirav folder URL that contains one.');
}

/** Saves a folder of the platform with everything in it. Only the end of the sign-in ends it early. */
export async function downloadFolder(
  client: IliasClient,
  reference: string,
  { target, newFiles, signal, folderTitle = '', onProgress = () => undefined, log }: Options,
): Promise<FolderDownloadResult> {
  client.assertAuthenticated();
  const crawl = new FolderCrawl({
    client,
    signal,
    log,
    onFolder: ({ title, path: place }, total) =>
      onProgress({ phase: 'scanning', current: 0, total, fileName: title, path: place, percent: 0 }),
  });
  await crawl.read(folderRefId(client, reference), { title: folderTitle.trim(), path: '' });

  const folders = new LocalFolders(target, newFiles, roomBelow(crawl.files.map(({ folder }) => folder)));
  const files: FolderFile[] = [];
  let failedCount = 0;
  const total = crawl.files.length;
  for (const [done, { link, folder }] of crawl.files.entries()) {
    signal.throwIfAborted();
    const report = (fileName: string, place: string, finished: number): void =>
      onProgress({
        phase: 'downloading',
        current: done + 1,
        total,
        fileName,
        path: place,
        percent: Math.round((finished / total) * 100),
      });
    const name = link.filename ?? (link.title || `file_${done + 1}`);
    report(name, joinPath(folder.path, sanitizeFileName(name)), done);
    try {
      const filePath = await saveFile(client, link, { name, newFiles, signal, folder: () => folders.ensure(folder) });
      const saved = await describe(filePath, folders.start ?? target);
      files.push(saved);
      report(saved.fileName, saved.relativePath, done + 1);
    } catch (failure) {
      throwIfOver(signal, failure);
      log(`A file download failed (${errorCode(failure)}).`);
      failedCount += 1;
    }
  }
  const { folderCount, skippedFolderCount } = crawl;
  const destinationDir = folders.start ?? target;
  return { total, downloaded: files.length, failedCount, files, destinationDir, folderCount, skippedFolderCount };
}

async function describe(filePath: string, start: string): Promise<FolderFile> {
  const { size } = await stat(filePath);
  const relativePath = path.relative(start, filePath).split(path.sep).join('/');
  return { fileName: path.basename(filePath), filePath, fileSizeBytes: size, relativePath };
}

/**
 * With so many signs, a name still says what it is, also of many alike, as "16 signs or more (12).xlsx". Its folder may
 * have such a number, too.
 */
const shortName = 31;

/** How much of a path each folder leaves to what lies in it, when everything there has a short name. */
function roomBelow(foldersWithFiles: Iterable<CrawledFolder>): ReadonlyMap<CrawledFolder, number> {
  const rooms = new Map<CrawledFolder, number>();
  for (const inner of foldersWithFiles) {
    let room = 1 + shortName;
    for (let folder: CrawledFolder | undefined = inner; folder; folder = folder.parent) {
      rooms.set(folder, Math.max(room, rooms.get(folder) ?? 0));
      room += 1 + Math.min(sanitizeFileName(folder.title).length, shortName);
    }
  }
  return rooms;
}

/** The folders on this computer; each is made for the first file that goes there. */
class LocalFolders {
  readonly #made = new Map<CrawledFolder, string>();
  /** That of the folder that is being downloaded. */
  start: string | undefined;

  constructor(
    private readonly target: string,
    private readonly newFiles: NewFiles,
    private readonly roomBelow: ReadonlyMap<CrawledFolder, number>,
  ) {}

  async ensure(folder: CrawledFolder): Promise<string> {
    const known = this.#made.get(folder);
    if (known !== undefined) return known;
    const parent = folder.parent ? await this.ensure(folder.parent) : this.target;
    // Its name is shortened only where the files in it would have none left.
    const room = longestForExcel - parent.length - 1 - (this.roomBelow.get(folder) ?? 0);
    const made = await this.newFiles.makeFolder(parent, shortened(sanitizeFileName(folder.title), room));
    this.#made.set(folder, made);
    if (!folder.parent) this.start = made;
    return made;
  }
}

/** The server knows the file's name best; what it leaves out comes from the page. */
function localName(header: string | undefined, { filename = '' }: FileLink, fallback: string): string {
  const name = sanitizeFileName(extractFilenameFromHeader(header) ?? fallback);
  return extensionOf(name) === undefined ? name + path.extname(filename) : name;
}

interface Place {
  /** Where the server names the file no better. */
  readonly name: string;
  readonly folder: () => Promise<string>;
}

async function saveFile(
  client: IliasClient,
  link: FileLink,
  { name: fallback, folder, newFiles, signal }: Place & Pick<Options, 'newFiles' | 'signal'>,
): Promise<string> {
  const answer = await client.requestStream({ url: link.url, headers: { Accept: '*/*' }, signal });
  try {
    if (await isWebPage(client, answer)) {
      throw new AppError('ecampus-unavailable', 'zUdirav sent a web page instead of the file.');
    }
    const name = localName(answer.headers['content-disposition'], link, fallback);
    const filePath = await newFiles.write(await folder(), name, answer.body);
    await markFromInternet(filePath, client.baseUrl);
    return filePath;
  } finally {
    answer.body.close();
  }
}
