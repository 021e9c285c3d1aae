/** How deep a scan for files goes; a course is at depth 0. */
export const maxScanDepth = 8;
/** Folder pages in one scan, of all courses together. */
export const maxScanFolders = 200;
