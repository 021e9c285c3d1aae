import type { Notifications } from './notifications';
import type { Requests } from './requests';
import type { IpcResult } from './result';

/** Requests whose arguments the preload script prepares before it sends them. */
interface Prepared {
  getCourseMembers(refId: string, refresh?: boolean): Promise<IpcResult<ReturnType<Requests['getCourseMembers']>>>;
  dropZuzChatFiles(
    files: ArrayLike<unknown> | undefined,
    generation: number,
  ): Promise<IpcResult<ReturnType<Requests['dropZuzChatFiles']>>>;
}

type RequestMethods = {
  [Name in Exclude<keyof Requests, keyof Prepared>]: (
    ...args: Parameters<Requests[Name]>
  ) => Promise<IpcResult<ReturnType<Requests[Name]>>>;
};

type Subscriptions = {
  [Name in keyof Notifications as `on${Capitalize<Name>}`]: (
    callback: (...payload: Notifications[Name]) => void,
  ) => () => void;
};

/** What the window's page finds as `window.api`. */
export type Api = Readonly<RequestMethods & Prepared & Subscriptions>;
