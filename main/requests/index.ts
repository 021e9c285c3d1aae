import { ipcMain } from 'electron';
import { requestChannels, type RequestName, type Requests } from '../../bridge';
import type { Unbuilt } from '../../bridge/contract';
import { AppError } from '../errors';
import type { Answering, AnswersOf, RequestWrappers } from './wrappers';

/** The requests of features that are not built yet. */
type UnbuiltName = { [Name in RequestName]: Unbuilt extends Requests[Name] ? Name : never }[RequestName];

/** Answers for everything that is not there yet; any other request must be answered by its feature. */
export function unbuilt({ handle }: Pick<RequestWrappers, 'handle'>): Readonly<Record<UnbuiltName, Answering<never>>> {
  const answer = handle((): never => {
    throw new AppError('not-found', 'This is not there yet.');
  });
  return Object.fromEntries(Object.keys(requestChannels).map((name) => [name, answer])) as Record<
    RequestName,
    Answering<never>
  >;
}

/** Connects every request of the window with its answer; once, at start-up. */
export function registerIpcHandlers(answers: AnswersOf<Requests>): void {
  for (const name of Object.keys(requestChannels) as RequestName[]) {
    ipcMain.handle(requestChannels[name], answers[name].listener(name));
  }
}
