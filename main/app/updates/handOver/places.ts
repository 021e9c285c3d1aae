import path from 'node:path';
import { app } from 'electron';

/** Where the installed app keeps the bridge. */
export const installedBridge = (): string => path.join(process.resourcesPath, 'tovilo-update-bridge.exe');

/** Where it runs from, with its pictures and markers. */
export const bridgeFolder = (): string => path.join(app.getPath('temp'), 'tovilo-update');
