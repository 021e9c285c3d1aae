/*
 * Builds the `api` object that the window sees. Entries of the request table become functions that
 * invoke their channel, and entries of the notification table become `on…` functions that
 * subscribe. The two requests written out by hand replace their generated versions, so they must
 * come after the spreads.
 */
import { contextBridge, ipcRenderer, webUtils } from 'electron';
import type { Api } from './api';
import { notificationChannels } from './notifications';
import { requestChannels } from './requests';

const mostDroppedFiles = 20;

const ask =
  (channel: string) =>
  (...args: unknown[]): Promise<unknown> =>
    ipcRenderer.invoke(channel, ...args);

const subscribe = (channel: string) => (callback: (...payload: unknown[]) => void) => {
  const listener = (_event: unknown, ...payload: unknown[]): void => callback(...payload);
  ipcRenderer.on(channel, listener);
  // Removes exactly the listener registered above; passing `callback` itself would remove nothing.
  return () => {
    ipcRenderer.off(channel, listener);
  };
};

function pathOf(file: unknown): string | undefined {
  try {
    return webUtils.getPathForFile(file as File) || undefined;
  } catch {
    // A value that is no file makes the lookup throw; the drop then skips it.
    return undefined;
  }
}

const requests = Object.fromEntries(Object.entries(requestChannels).map(([name, channel]) => [name, ask(channel)]));
const subscriptions = Object.fromEntries(
  Object.entries(notificationChannels).map(([name, channel]) => [
    `on${name.charAt(0).toUpperCase()}${name.slice(1)}`,
    subscribe(channel),
  ]),
);

// The two tables have an entry for every name (their types say so), which building by loop hides from the compiler.
const api = {
  ...requests,
  ...subscriptions,
  getCourseMembers: (refId: string, refresh?: boolean) =>
    ask(requestChannels.getCourseMembers)(refId, refresh === true),
  // The cut comes before the path lookup: of 25 entries 20 are looked up, and if 3 of those have
  // no path, 17 are sent.
  dropZuzChatFiles: (files: ArrayLike<unknown> | undefined, generation: number) =>
    ask(requestChannels.dropZuzChatFiles)(
      // A list of files crosses to this script without its length.
      Object.values(files ?? {})
        .slice(0, mostDroppedFiles)
        .flatMap((file) => pathOf(file) ?? []),
      generation,
    ),
} as unknown as Api;

contextBridge.exposeInMainWorld('api', api);
