import { BrowserWindow, dialog, type OpenDialogOptions, type WebContents } from 'electron';
import type { ZuzChatAttachments } from '../../../bridge/chat';
import type { Translate } from '../../../texts';

/** Lets the person choose files that the chat takes; nothing when they choose none. */
export async function pickChatFiles(
  page: WebContents,
  { acceptedExtensions, multiple }: ZuzChatAttachments,
  t: Translate,
): Promise<readonly string[] | undefined> {
  const options: OpenDialogOptions = {
    title: t('system.chatFilesDialogTitle'),
    filters: [{ name: t('system.chatFilesDialogFilter'), extensions: [...acceptedExtensions] }],
    properties: ['openFile', 'dontAddToRecent', ...(multiple ? (['multiSelections'] as const) : [])],
  };
  const window = BrowserWindow.fromWebContents(page);
  const { canceled, filePaths } = await (window
    ? dialog.showOpenDialog(window, options)
    : dialog.showOpenDialog(options));
  return canceled || filePaths.length === 0 ? undefined : filePaths;
}
