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
