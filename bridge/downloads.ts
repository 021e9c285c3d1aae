/** A saved file that may be opened later; the window names it by its token, never by its path. */
export interface LocalCopy {
  readonly token: string;
  /** Files of other types are only shown in their folder. */
  readonly openable: boolean;
}

export interface SavedFile {
  readonly fileName: string;
  readonly filePath: string;
  readonly localCopy?: LocalCopy;
}

export interface OpenedFile {
  readonly fileName: string;
  readonly filePath: string;
  /** Otherwise it was shown in its folder. */
  readonly opened: boolean;
}

/** How far the download of a folder is: first its folders are looked through, then its files are fetched. */
export interface FolderDownloadProgress {
  readonly phase: 'scanning' | 'downloading';
  /** The file that is being fetched, counted from 1; 0 while scanning. */
  readonly current: number;
  /** While scanning, the files found so far. */
  readonly total: number;
  /** While scanning, the folder's title. */
  readonly fileName: string;
  /** From the downloaded folder on, with "/" between the names. */
  readonly path: string;
  readonly percent: number;
}

export interface FolderFile {
  readonly fileName: string;
  readonly filePath: string;
  readonly fileSizeBytes: number;
  /** From the downloaded folder on, with "/" between the names. */
  readonly relativePath: string;
}

export interface FolderDownloadResult {
  readonly total: number;
  readonly downloaded: number;
  readonly failedCount: number;
  readonly files: readonly FolderFile[];
  /** The new folder; where nothing was saved, the one in which it would be. */
  readonly destinationDir: string;
  readonly folderCount: number;
  /** Folders that could not be opened, or lay beyond the limits. */
  readonly skippedFolderCount: number;
}
