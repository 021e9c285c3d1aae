import { BrowserWindow, dialog, type FileFilter, type SaveDialogOptions, type WebContents } from 'electron';

interface Question {
  readonly title: string;
  /** The whole path. */
  readonly suggested: string;
  /** The kinds of file to choose from; any, unless given. */
  readonly filters?: FileFilter[];
}

/** Asks where to save a file, in front of the window that wants to know; nothing when the person cancels. */
export async function askWhereToSave(
  asking: WebContents,
  { title, suggested, filters }: Question,
): Promise<string | undefined> {
  const options: SaveDialogOptions = {
    title,
    defaultPath: suggested,
    ...(filters ? { filters } : {}),
    properties: ['showOverwriteConfirmation', 'dontAddToRecent'],
  };
  const parent = BrowserWindow.fromWebContents(asking);
  const { canceled, filePath } = await (parent
    ? dialog.showSaveDialog(parent, options)
    : dialog.showSaveDialog(options));
  return canceled || filePath === '' ? undefined : filePath;
}
