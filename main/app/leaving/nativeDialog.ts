import { dialog, type MessageBoxOptions } from 'electron';
import type { LeaveAction } from '../../../bridge';
import type { MainTexts } from '../../texts';

/** Asks about unsaved work where the window itself cannot. True when the student goes on without saving. */
export async function confirmWithoutRenderer(
  action: LeaveAction,
  signal: AbortSignal,
  { parent, texts }: { readonly parent: Electron.BrowserWindow | undefined; readonly texts: MainTexts },
): Promise<boolean> {
  const options: MessageBoxOptions = {
    type: 'warning',
    title: 'Tovilo',
    message: texts.t('system.unresponsiveTitle'),
    detail: texts.t(`system.unresponsiveText.${action}`),
    buttons: [texts.t('system.unresponsiveBack'), texts.t(`unsaved.discard.${action}`)],
    defaultId: 0,
    cancelId: 0,
    noLink: true,
    signal,
  };
  const { response } = await (parent ? dialog.showMessageBox(parent, options) : dialog.showMessageBox(options));
  return response === 1;
}
