import { useMemo, type Ref } from 'react';
import type { OutlookMessage } from '../../../bridge/outlook';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { classWords } from '../../kit/classWords';
import { CountBadge } from '../../kit/CountBadge';
import { SearchInput } from '../../kit/SearchInput';
import { StateMessage } from '../../kit/StateMessage';
import { fold, matchesAll, queryTerms } from '../../kit/texts/searchWords';
import { useTexts } from '../../kit/texts/texts';
import paneStyles from '../list/MailList.module.css';
import { MailRow } from '../list/MailRow';
import { MailSkeletons } from '../list/MailSkeletons';
import { asMail } from './asMail';
import styles from './OutlookMailbox.module.css';
import type { OutlookMails, OutlookMailsState } from './OutlookMails';

interface OutlookListProps {
  readonly mails: OutlookMails;
  readonly state: OutlookMailsState;
  readonly address: string;
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly onOpen: (message: OutlookMessage) => void;
}

const ownFolders: readonly unknown[] = ['drafts', 'sentitems'];

/** The loaded messages of the folder on screen. */
export function OutlookList({ mails, state, address, headingRef, onOpen }: OutlookListProps) {
  const t = useTexts();
  const { folders, folderId, messages, more, open, search, loading, readAt } = state;
  const folder = folders.find(({ id }) => id === folderId);
  const namesRecipients = ownFolders.includes(folder?.kind);
  const terms = useMemo(() => queryTerms(search), [search]);
  const rows = useMemo(
    () => messages.map((message) => ({ message, mail: asMail(message, address, namesRecipients) })),
    [messages, address, namesRecipients],
  );
  const found = useMemo(
    () =>
      terms.length === 0 ? rows : rows.filter(({ mail }) => matchesAll(fold(`${mail.sender} ${mail.subject}`), terms)),
    [rows, terms],
  );
  const reachable = found.find(({ message }) => message.id === open?.id) ?? found[0];
  const byId = useMemo(() => new Map(messages.map((message) => [message.id, message])), [messages]);

  return (
    <section className={classWords('mail-list-pane', paneStyles.pane)} aria-labelledby="outlook-list-heading">
      <header className={classWords(paneStyles.head, styles.listHead)}>
        <h2 id="outlook-list-heading" ref={headingRef} tabIndex={-1}>
          {folder?.name ?? t('outlook.folders')}{' '}
          {messages.length > 0 && (
            <CountBadge>{terms.length > 0 ? `${found.length} / ${messages.length}` : (folder?.total ?? '')}</CountBadge>
          )}
        </h2>
        <div className={styles.search}>
          <SearchInput
            label={t('outlook.search')}
            placeholder={t('outlook.search')}
            clearLabel={t('mail.clearSearch')}
            value={search}
            onChange={mails.search}
          />
          {search !== '' && <p>{t('outlook.searchScope')}</p>}
        </div>
      </header>
      <div className={paneStyles.rows}>
        {found.map(({ message, mail }) => (
          <MailRow
            key={message.id}
            message={mail}
            terms={terms}
            now={readAt}
            selected={message.id === open?.id}
            reachable={message === reachable?.message}
            namesRecipients={namesRecipients}
            onOpen={({ id }) => {
              const chosen = byId.get(id);
              if (chosen) onOpen(chosen);
            }}
          />
        ))}
        {found.length === 0 && loading && <MailSkeletons />}
        {found.length === 0 && !loading && state.error === null && (
          <StateMessage icon={search ? 'search' : 'inbox'} text={t(search ? 'outlook.noMatch' : 'outlook.empty')} />
        )}
        {more && (
          <ActionButton type="button" className={styles.more} disabled={loading} onClick={() => void mails.loadMore()}>
            {loading && <BusyIcon busy icon="refresh" />}
            {t('outlook.loadMore')}
          </ActionButton>
        )}
      </div>
    </section>
  );
}
