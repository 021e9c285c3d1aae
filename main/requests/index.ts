import { ipcMain } from 'electron';
import { requestChannels, type RequestName, type Requests } from '../../bridge';
import { AppError } from '../errors';
import type { Answering, AnswersOf, RequestWrappers } from './wrappers';

/** Answers for the requests of a feature that is not built yet. */
export function unbuilt<Name extends RequestName>(
  { handle }: Pick<RequestWrappers, 'handle'>,
  channels: Readonly<Record<Name, string>>,
): Readonly<Record<Name, Answering<never>>> {
  const answer = handle((): never => {
    throw new AppError('not-found', 'This is not there yet.');
  });
  return Object.fromEntries(Object.keys(channels).map((name) => [name, answer])) as Record<Name, Answering<never>>;
}

/** Connects every request of the window with its answer; once, at start-up. */
export function registerIpcHandlers(answers: AnswersOf<Requests>): void {
  for (const name of Object.keys(requestChannels) as RequestName[]) {
    ipcMain.handle(requestChannels[name], answers[name].listener(name));
  }
}
