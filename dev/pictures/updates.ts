/*
 * Shows the stages of an update without one taking place. The messages the main process would send
 * are sent to the first window by send, and tell fills up a partial state from idleUpdate with a
 * fixed version. Places before the sign-in wait for a covering dialog or a button, the later ones
 * for a restart button or the version in the settings.
 */
import { notificationChannels, type NotificationName, type Notifications } from '../../bridge';
import { idleUpdate, type UpdateState } from '../../bridge/updates';
import { closeWelcome, type RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

/** Tells the window something in the main process's place. */
const send = <Name extends NotificationName>(
  { app }: RunningApp,
  name: Name,
  ...payload: Notifications[Name]
): Promise<void> =>
  app.evaluate(
    ({ BrowserWindow }, [channel, told]) => BrowserWindow.getAllWindows()[0]?.webContents.send(channel, ...told),
    [notificationChannels[name], payload] as const,
  );

const tell =
  (state: Partial<UpdateState>): GoTo =>
  (running) =>
    send(running, 'updateState', { ...idleUpdate, version: '2.8.0', ...state });

const covering =
  (state: Partial<UpdateState>): GoTo =>
  async (running) => {
    // The welcome is a dialog too, so left open it would satisfy the wait below before the
    // update's own dialog appears.
    await closeWelcome(running);
    await tell(state)(running);
    await running.page.getByRole('dialog').waitFor();
  };

export const beforeSignIn: Places = {
  'update-download': covering({ phase: 'applying', step: 'download', percent: 47, total: 84 * 1024 * 1024 }),
  'update-install': covering({ phase: 'applying', step: 'install' }),
  'update-failed': covering({ phase: 'failed' }),
  'update-required': async (running) => {
    await closeWelcome(running);
    await send(running, 'versionPolicyChanged', { status: 'update-required', minimumVersion: '2.8.0' });
    await running.page.getByRole('button', { name: /^(Nach Updates suchen|Check for updates)$/ }).waitFor();
  },
};

export const places: Places = {
  'update-ready': async (running) => {
    await tell({ phase: 'ready' })(running);
    await running.page.getByRole('button', { name: /^(Neu starten|Restart)$/ }).waitFor();
  },
  'update-loading': async (running) => {
    await chooseArea(running, 'settings');
    await running.page.getByRole('tab', { name: /^(Allgemein|General)$/ }).click();
    // The total is 84 * 1024 * 1024 = 88080384. It is sent once the tab is open, and the version
    // waited for next comes from tell.
    await tell({ phase: 'downloading', percent: 47, total: 84 * 1024 * 1024 })(running);
    await running.page.getByText('2.8.0').waitFor();
  },
};
