import { ipcMain } from 'electron';
import { requestChannels, type RequestName, type Requests } from '../../bridge';
import type { AnswersOf } from './wrappers';

/** Connects every request of the window with its answer; once, at start-up. */
export function registerIpcHandlers(answers: AnswersOf<Requests>): void {
  for (const name of Object.keys(requestChannels) as RequestName[]) {
    ipcMain.handle(requestChannels[name], answers[name].listener(name));
  }
}
