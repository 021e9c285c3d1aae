import type { FolderStep } from '../../../bridge/navigation';
import { errorCode } from '../../errors';
import type { IliasClient } from '../client';
import { fetchDashboardCourses, iconType, isCourseOrGroup } from '../courses/dashboard';
import type { FolderListing } from '../courses/downloadPage';
import { displayTitle } from '../values';
import { fetchFolderListing, FolderNotOpenedError } from './folderListing';
import { maxScanDepth, maxScanFolders } from './scanLimits';

interface ScanFolder extends FolderStep {
  /** From the course at the top down to the folder's parent. */
  readonly path: readonly FolderStep[];
}

interface CourseFile {
  readonly refId: string;
  readonly title: string;
  /** Where it was met first. */
  readonly folder: ScanFolder;
}

export interface CourseFileScan {
  readonly files: readonly CourseFile[];
  readonly folderCount: number;
  /** Their files are missing. */
  readonly unreadFolders: readonly ScanFolder[];
  /** Closed to this person, or the platform was in trouble: it leads to the same page then. */
  readonly closedFolders: readonly ScanFolder[];
  /** The walk stopped at its limit. */
  readonly truncated: boolean;
}

/** Every file in the person's courses and groups. */
export async function getCourseFiles(client: IliasClient): Promise<CourseFileScan> {
  client.assertAuthenticated();
  client.throwIfEnded();
  const listed = await fetchDashboardCourses(client, true);
  const courses = listed.filter((course) => /^\d+$/.test(course.id) && isCourseOrGroup(course));
  if (courses.length === 0) throw new Error('zUdirav lists no course or group on the dashboard.');
  const scan = new Scan(client);
  for (const course of courses) {
    const type = iconType(course) || 'crs';
    await scan.read({ refId: course.id, title: displayTitle(course.title), type, path: [] }, 0);
  }
  return scan.result;
}

class Scan {
  readonly #files = new Map<string, CourseFile>();
  readonly #scanned = new Set<string>();
  readonly #unread: ScanFolder[] = [];
  readonly #closed: ScanFolder[] = [];
  #truncated = false;

  constructor(private readonly client: IliasClient) {}

  get result(): CourseFileScan {
    return {
      files: [...this.#files.values()],
      folderCount: this.#scanned.size,
      unreadFolders: this.#unread,
      closedFolders: this.#closed,
      truncated: this.#truncated,
    };
  }

  async read(folder: ScanFolder, depth: number): Promise<void> {
    this.client.throwIfEnded();
    if (this.#scanned.has(folder.refId)) return;
    if (this.#scanned.size >= maxScanFolders) {
      this.#truncated = true;
      return;
    }
    this.#scanned.add(folder.refId);
    const listing = await this.#list(folder);
    for (const { refId = '', title } of listing?.files ?? []) {
      if (!/^\d+$/.test(refId) || this.#files.has(refId)) continue;
      this.#files.set(refId, { refId, title: displayTitle(title), folder });
    }
    if (depth === maxScanDepth) return;
    const { path, ...step } = folder;
    for (const { refId, title, type } of listing?.subfolders ?? []) {
      // Groups are on the dashboard themselves.
      if (type !== 'fold') continue;
      await this.read({ refId, title: displayTitle(title), type, path: [...path, step] }, depth + 1);
    }
  }

  async #list(folder: ScanFolder): Promise<FolderListing | undefined> {
    try {
      return await fetchFolderListing(this.client, folder.refId);
    } catch (failure) {
      this.client.throwIfEnded();
      if (errorCode(failure) === 'session-expired') throw failure;
      (failure instanceof FolderNotOpenedError ? this.#closed : this.#unread).push(folder);
      return undefined;
    }
  }
}
