import type { Session } from 'electron';

export interface FreshRequest extends RequestInit {
  /** On a connection of its own: on one that was used before, the browser sends again by itself what got no answer. */
  readonly once?: boolean;
}

interface Options {
  readonly browser: () => Session;
  /** For what may be sent only once; nothing else may run in it meanwhile. */
  readonly changing: () => Session;
}

/** Asks as the system's browser does, but without cookies, and keeps no answer on disk. */
export const freshFetch =
  ({ browser, changing }: Options) =>
  async (url: string, { once = false, ...request }: FreshRequest): Promise<Response> => {
    const session = once ? changing() : browser();
    if (once) await session.closeAllConnections();
    return session.fetch(url, { ...request, credentials: 'omit', cache: 'no-store' });
  };
