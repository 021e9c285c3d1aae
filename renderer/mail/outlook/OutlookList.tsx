/*
 * Shows the messages of the chosen Outlook folder with a heading, a search field, placeholders and
 * a button that loads more. It keeps no mail state: typing and loading call methods of `mails`,
 * and the results come back through `state` and `rows`, which the parent derives from that state.
 * Opening a row goes up through `onOpen`. After loading more, focus moves to the first added row,
 * so the list element is read directly.
 */
import { useMemo, useRef, type Ref } from 'react';
import type { MailSummary } from '../../../bridge/mail';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { classWords } from '../../kit/classWords';
import { CountBadge } from '../../kit/CountBadge';
import { SearchInput } from '../../kit/SearchInput';
import { StateMessage } from '../../kit/StateMessage';
import { queryTerms } from '../../kit/texts/searchWords';
import { useTexts } from '../../kit/texts/texts';
import paneStyles from '../list/MailList.module.css';
import { MailRow } from '../list/MailRow';
import { useListTime } from '../list/useListTime';
import { MailSkeletons } from '../list/MailSkeletons';
import styles from './OutlookMailbox.module.css';
import type { OutlookMails, OutlookMailsState } from './OutlookMails';
import { namesRecipients, type OutlookRow } from './outlookRows';

interface OutlookListProps {
  readonly mails: OutlookMails;
  readonly state: OutlookMailsState;
  /** What the search leaves of the messages. */
  readonly rows: readonly OutlookRow[];
  /**
   * The heading takes focus from scripts through `tabIndex={-1}`, so the parent can send focus
   * here when the element that had it disappears.
   */
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly onOpen: (mail: MailSummary, byKeyboard: boolean) => void;
}

/** The loaded messages of the folder on screen. */
export function OutlookList({ mails, state, rows, headingRef, onOpen }: OutlookListProps) {
  const t = useTexts();
  const { folders, folderId, messages, more, open, search, loading } = state;
  const now = useListTime(state.readAt);
  // Undefined until the folders are read. The heading then shows a general title, and the
  // empty-folder message is held back.
  const folder = folders.find(({ id }) => id === folderId);
  const terms = useMemo(() => queryTerms(search), [search]);
  // One row is marked reachable: the open message, or the first row when the search hides the open
  // one or none is open. Without rows it is undefined.
  const reachable = rows.find(({ message }) => message.id === open?.id) ?? rows[0];

  const list = useRef<HTMLDivElement>(null);
  const loadMore = async (button: HTMLElement) => {
    // Taken before the wait, as `mails.loadMore()` appends. With 20 rows shown, index 20 is the
    // first added one. If a search lets none of the new messages through, that index is past the
    // end and focus stays put.
    const known = rows.length;
    await mails.loadMore();
    // One reads on with the first of them: the button is gone now, or stands behind them all.
    requestAnimationFrame(() => {
      const { activeElement } = document;
      // Whoever has moved focus elsewhere during the loading keeps it there.
      if (activeElement !== document.body && activeElement !== button) return;
      list.current?.querySelectorAll<HTMLElement>('[data-mail-id]')[known]?.focus();
    });
  };

  return (
    <section className={classWords('mail-list-pane', paneStyles.pane)} aria-labelledby="outlook-list-heading">
      <header className={classWords(paneStyles.head, styles.listHead)}>
        <h2 id="outlook-list-heading" ref={headingRef} tabIndex={-1}>
          {folder?.name ?? t('outlook.folders')}{' '}
          {messages.length > 0 && (
            <CountBadge>{terms.length > 0 ? `${rows.length} / ${messages.length}` : (folder?.total ?? '')}</CountBadge>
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
      <div ref={list} className={paneStyles.rows}>
        {rows.map(({ message, mail }) => (
          <MailRow
            key={message.id}
            message={mail}
            terms={terms}
            now={now}
            selected={message.id === open?.id}
            reachable={message === reachable?.message}
            namesRecipients={namesRecipients(state)}
            onOpen={onOpen}
          />
        ))}
        {rows.length === 0 && loading && <MailSkeletons />}
        {rows.length === 0 && folder && !loading && state.error === null && (
          <StateMessage icon={search ? 'search' : 'inbox'} text={t(search ? 'outlook.noMatch' : 'outlook.empty')} />
        )}
        {more && (
          <ActionButton
            type="button"
            className={styles.more}
            disabled={loading}
            onClick={({ currentTarget }) => void loadMore(currentTarget)}
          >
            {loading && <BusyIcon busy icon="refresh" />}
            {t('outlook.loadMore')}
          </ActionButton>
        )}
      </div>
    </section>
  );
}
