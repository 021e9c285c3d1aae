/*
 * Ties the app to the trainee's Outlook mailbox. One OutlookAuth is built at once and returned,
 * and the handlers, loaded late, work with that same instance. Its requests go through two browser
 * sessions of the app, while pages for the person open outside it.
 */
import { session } from 'electron';
import { outlookChannels } from '../../bridge/requests/outlook';
import type { Text } from '../../texts/form';
import { addresses } from '../addresses';
import { partitions } from '../app/pages/partitions';
import { askWhereToSave } from '../app/window/askWhereToSave';
import { getAccountId } from '../ecampus/account/accountId';
import { logAs } from '../log';
import { freshFetch } from '../network/freshFetch';
import { OutlookAuth } from '../services/outlook/outlookAuth';
import { outlookConfig } from '../services/outlook/outlookConfig';
import type { SecureStorage } from '../storage/secureStorage';
import type { Ground } from './ground';

interface Needs {
  readonly storage: Pick<SecureStorage, 'isAvailable'>;
}

/** The trainee's mailbox at Microsoft, beside the platform's. */
export function outlookFeature(ground: Ground, { storage }: Needs) {
  const { files, openExternal, texts, wrappers } = ground;
  // A Text holds German first and English second, and a language other than 'en' gets the German:
  // ['Ja', 'Yes'] gives 'Yes' only for 'en'.
  const say = ([german, english]: Text): string => (texts.language === 'en' ? english : german);
  const auth = new OutlookAuth({
    config: outlookConfig(process.env),
    origins: addresses.outlook,
    files,
    canKeepSecrets: () => storage.isAvailable(),
    openBrowser: openExternal,
    say,
    send: freshFetch({
      browser: () => session.fromPartition(partitions.outlookMail),
      // Electron keeps cookies and cache per partition, so requests that change something stay
      // apart from the others.
      changing: () => session.fromPartition(partitions.outlookChanges),
    }),
    log: logAs('[Outlook]'),
  });
  return {
    auth,
    answers: wrappers.late(outlookChannels, async () => {
      const { outlookAnswers } = await import('../requests/outlook');
      // The ground must be spread first: its `origin` is the platform's, and the `origin` below
      // has to replace it.
      return outlookAnswers(wrappers, {
        ...ground,
        auth,
        say,
        readAccount: getAccountId,
        origin: addresses.outlook.graph,
        askWhereToSave,
      });
    }),
  };
}
