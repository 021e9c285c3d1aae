// What `require('electron')` gives the main process: what the app asks for, no more.
import { app } from './app/app';
import { ClientRequest } from './network/clientRequest';
import { navigationGate } from './page/navigationGate';
import { targets } from './page/targets';
import { WebContents } from './page/webContents';
import { session } from './session';
import { downloads } from './session/downloads';
import { nativeTheme } from './system/nativeTheme';
import { Protocol, registerSchemesAsPrivileged } from './session/schemes';

// When the theme changes, all open contents are told at once; none of them has to listen for
// itself.
nativeTheme.on('updated', () => {
  for (const contents of WebContents.getAllWebContents()) contents.followTheme();
});
// These are handed over as functions instead of being called here, because `browser.devTools`
// throws until the browser has been started. Downloads get a lookup from frame id to contents.
app.onBrowser.push(
  () => targets.watch(),
  () => navigationGate.watch(),
  () => downloads.watch((frameId) => WebContents.fromFrame(frameId)),
);

/**
 * The class itself is exported under Electron's lower-case name, so its static methods serve as
 * the module's functions.
 */
export { app, nativeTheme, session, WebContents as webContents };
export { ipcMain } from './page/ipcMain';
export { BrowserWindow } from './windows/browserWindow';
export { dialog } from './system/dialog';
export { Menu, MenuItem } from './system/menu';
export { nativeImage } from './system/nativeImage';
export { Notification } from './system/notification';
export { powerMonitor } from './system/powerMonitor';
export { safeStorage } from './system/safeStorage';
export { screen } from './system/screen';
export { shell } from './system/shell';
export { WebContentsView } from './windows/webContentsView';
export { Tray } from './system/tray';

/**
 * The default session is looked up inside the functions, at each call, so loading this module does
 * not need it yet.
 */
export const net = {
  request: (options: ConstructorParameters<typeof ClientRequest>[0]) => new ClientRequest(options),
  fetch: (input: string | Request, init?: RequestInit) => session.defaultSession.fetch(input, init),
  // A constant: the network is not asked, so an app that checks this first will go on to make its
  // request.
  isOnline: () => true,
};

/**
 * Handlers set here belong to the default session alone; other sessions have to be given their
 * own.
 */
export const protocol = {
  registerSchemesAsPrivileged,
  handle: (...args: Parameters<Protocol['handle']>) => session.defaultSession.protocol.handle(...args),
  unhandle: (scheme: string) => session.defaultSession.protocol.unhandle(scheme),
  isProtocolHandled: (scheme: string) => session.defaultSession.protocol.isProtocolHandled(scheme),
};
