import { useState } from 'react';
import type { MailboxViewProps } from '../MailboxView';

export type Provider = 'ecampus' | 'outlook';

type Requests = Pick<MailboxViewProps, 'composeRequest' | 'openRequest' | 'openOutlookRequest'>;

/** Whose mailbox is on screen; who is led to a mail or to Outlook gets there from the other one too. */
export function useProvider({ composeRequest, openRequest, openOutlookRequest }: Requests) {
  const [provider, setProvider] = useState<Provider>(openOutlookRequest > 0 ? 'outlook' : 'ecampus');
  const [followed, setFollowed] = useState({ composeRequest, openRequest, openOutlookRequest });
  const toOutlook = openOutlookRequest !== followed.openOutlookRequest;
  if (toOutlook || composeRequest !== followed.composeRequest || openRequest !== followed.openRequest) {
    setFollowed({ composeRequest, openRequest, openOutlookRequest });
    setProvider(toOutlook ? 'outlook' : 'ecampus');
  }
  return [provider, setProvider] as const;
}
