import { dialog } from 'electron';
import type { MainTexts } from '../../texts';

/**
 * A page wants to keep the person from leaving it. The answer cannot wait: the page is unloaded, or not, right after.
 * Without a question nothing would happen at all.
 */
export function askToLeave(window: Electron.BrowserWindow, { t }: Pick<MainTexts, 't'>): boolean {
  const leave = 0;
  const stay = 1;
  const answer = dialog.showMessageBoxSync(window, {
    type: 'question',
    title: 'Tovilo',
    message: t('embedded.leaveTitle'),
    detail: t('embedded.leaveText'),
    buttons: [t('embedded.leave'), t('embedded.stay')],
    defaultId: stay,
    cancelId: stay,
    noLink: true,
  });
  return answer === leave;
}
