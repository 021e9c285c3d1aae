import { session } from 'electron';
import { addresses } from '../addresses';
import { partitions } from '../app/pages/partitions';
import { logAs } from '../log';
import { presenceAnswers } from '../requests/presence';
import { PresenceClient } from '../services/class/presence';
import { PresenceSwitch } from '../services/class/presenceSwitch';
import type { Ground } from './ground';

/** How many apps are online. */
export function presenceFeature({ files, send, wrappers }: Ground) {
  const client = new PresenceClient({
    endpoint: addresses.presence,
    fetch: (url, options) => session.fromPartition(partitions.presence).fetch(url, options),
    onChange: () => send('presenceUpdate', presence.state),
    log: logAs('[Presence]'),
  });
  const presence: PresenceSwitch = new PresenceSwitch({ file: files.path('presence.json'), client });
  return { presence, answers: presenceAnswers(wrappers, presence) };
}
