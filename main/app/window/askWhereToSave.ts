import { BrowserWindow, dialog, type SaveDialogOptions, type WebContents } from 'electron';

/** Asks where to save a file, in front of the window that wants to know; nothing when the person cancels. */
export async function askWhereToSave(
  asking: WebContents,
  { title, suggested }: { readonly title: string; readonly suggested: string },
): Promise<string | undefined> {
  const options: SaveDialogOptions = {
    title,
    defaultPath: suggested,
    properties: ['showOverwriteConfirmation', 'dontAddToRecent'],
  };
  const parent = BrowserWindow.fromWebContents(asking);
  const { canceled, filePath } = await (parent
    ? dialog.showSaveDialog(parent, options)
    : dialog.showSaveDialog(options));
  return canceled || filePath === '' ? undefined : filePath;
}
