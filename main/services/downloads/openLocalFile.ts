import path from 'node:path';
import type { Shell } from 'electron';
import type { OpenedFile } from '../../../bridge/downloads';

/** Files of these types open in their programs; others, such as programs themselves, are only shown. */
const openable: ReadonlySet<string> = new Set(
  (
    'pdf txt md csv rtf doc docx odt xls xlsx ods ppt pptx odp ' + 'png jpg jpeg gif webp mp3 m4a wav mp4 webm zip'
  ).split(' '),
);

export const canOpenCourseFile = (file: string): boolean => openable.has(path.extname(file).slice(1).toLowerCase());

/** Opens a saved file in its program, or shows it in its folder where that is not possible. */
export async function openLocalCourseFile(
  filePath: string,
  shell: Pick<Shell, 'openPath' | 'showItemInFolder'>,
): Promise<OpenedFile> {
  const opened = canOpenCourseFile(filePath) && (await shell.openPath(filePath)) === '';
  if (!opened) shell.showItemInFolder(filePath);
  return { fileName: path.basename(filePath), filePath, opened };
}
