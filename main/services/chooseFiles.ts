import { BrowserWindow, dialog, type OpenDialogOptions, type WebContents } from 'electron';

/** Lets the person choose files in the system's dialog, above the window that asks; none when they close it. */
export async function chooseFiles(asking: WebContents, options: OpenDialogOptions): Promise<readonly string[]> {
  const window = BrowserWindow.fromWebContents(asking);
  const { canceled, filePaths } = await (window
    ? dialog.showOpenDialog(window, options)
    : dialog.showOpenDialog(options));
  return canceled ? [] : filePaths;
}
