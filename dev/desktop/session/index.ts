/*
 * Hands out one Session per partition name, created on first request once the app is ready; the
 * empty name is the default session.
 */
import { app } from '../app/app';
import { Session } from './session';

const sessions = new Map<string, Session>();

export const session = {
  fromPartition(partition: string): Session {
    if (!app.isReady()) throw new Error('Session can only be received when app is ready');
    const known = sessions.get(partition);
    if (known) return known;
    const created = new Session(partition);
    // Stored before the event, so a listener asking for the same partition gets this session
    // instead of creating another.
    sessions.set(partition, created);
    app.emit('session-created', created);
    return created;
  },
  get defaultSession(): Session {
    return session.fromPartition('');
  },
};
