/*
 * Shows the kept conversations as a grouped list that can be searched, refreshed, extended and
 * deleted from. The conversations come from `chat.list`, the state of deletions from
 * `chat.removals` and the id on screen from `chat.conversation`; the search text alone is local.
 * Loaded conversations pass through `filterChats` and then `groupChats` to the rows, whose presses
 * go to methods of `chat`. Locks derived from these states keep opening, deleting and refreshing
 * from crossing a running answer or removal.
 */
import { useState } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { classWords } from '../../kit/classWords';
import { zuzChatErrorText } from '../../kit/texts/errorText';
import { IconButton } from '../../kit/IconButton';
import { RefreshButton } from '../../kit/RefreshButton';
import { SearchInput } from '../../kit/SearchInput';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { useMinuteClock } from '../../kit/page/useMinuteClock';
import { useWatched } from '../../kit/watched';
import { groupChats } from '../model/chats';
import { waitsForSignIn } from '../model/conversation';
import { filterChats } from '../model/filterChats';
import type { Chat } from '../state/Chat';
import { useChosen } from '../useChosen';
import { ChatRow } from './ChatRow';
import styles from './ChatSidebar.module.css';
import { DeleteAll } from './DeleteAll';
import { RemovalNote } from './RemovalNote';

interface ChatSidebarProps {
  readonly chat: Chat;
  /** An answer runs: no other conversation can be opened or deleted. */
  readonly locked: boolean;
}

/** The conversations that the platform keeps. */
export function ChatSidebar({ chat, locked }: ChatSidebarProps) {
  const t = useTexts();
  const now = useMinuteClock();
  const [query, setQuery] = useState('');
  const { chats, complete, loaded, loading, failure } = useWatched(chat.list.state);
  const removals = useWatched(chat.removals.state);
  const openId = useChosen(chat.conversation.state, ({ chatId }) => chatId);
  const { asking, removal, counting, note } = removals;
  // Blocks the delete buttons and the refresh while an answer or a removal runs, or while the
  // count for deleting all is under way. Loading more does not use it and stays possible during an
  // answer.
  const rowsLocked = locked || removal !== null || counting;
  // Looks at all loaded conversations, not at those found. Otherwise a search without a match
  // would take away the very field in which it can be changed.
  const listed = loaded && chats.length > 0;
  // Gets the same text that a row shows for an empty title. Only loaded conversations are
  // searched, so until the list is complete a match may still be among those to come.
  const found = filterChats(chats, query, t('chatgpt.untitled'));

  // Chooses what stands in the list's place. It is called as a plain function during rendering, so
  // it must not use hooks of its own once it returns early.
  const body = () => {
    if (!loaded) {
      // Before the first load the skeleton stands unless there is a failure. Retry is offered only
      // if the failure is not a missing sign-in. A failure after the first load leaves the rows in
      // place and appears below them.
      if (!failure) return <ListSkeleton />;
      return (
        <div className={styles.state} role="alert">
          <strong>{t('chatgpt.listFailed')}</strong>
          <p>{zuzChatErrorText(failure)}</p>
          {!waitsForSignIn(failure) && (
            <ActionButton type="button" onClick={chat.list.refresh}>
              {t('common.retry')}
            </ActionButton>
          )}
        </div>
      );
    }
    // Nothing found means either that there are no conversations or that the search matches none,
    // and the text tells which.
    if (found.length === 0) {
      return (
        <p className={styles.state}>{t(chats.length === 0 ? 'chatgpt.noConversations' : 'chatgpt.searchEmpty')}</p>
      );
    }
    // One `now` serves the groups and the times in the rows, so they agree. During an answer the
    // conversation on screen can still be pressed while the others are closed; counting alone
    // locks deletion but not opening. The handlers are passed as they are, since a new arrow
    // function per render would defeat the `memo` of the rows.
    return groupChats(found, now).map(({ group, chats: inGroup }) => (
      <section key={group} aria-labelledby={`chats-${group}`}>
        <h3 id={`chats-${group}`} className={styles.group}>
          {t(`chatgpt.groups.${group}`)}
        </h3>
        <ul>
          {inGroup.map((one) => (
            <ChatRow
              key={one.id}
              chat={one}
              now={now}
              current={one.id === openId}
              locked={rowsLocked}
              closed={one.id !== openId && (locked || removal !== null)}
              asked={asking === one.id}
              deleting={removal?.kind === 'one' && removal.chatId === one.id}
              onOpen={chat.open}
              onAsk={chat.removals.ask}
              onDelete={chat.removals.deleteOne}
              onKept={chat.focus.toDeleteButton}
            />
          ))}
        </ul>
      </section>
    ));
  };

  // The refresh button shows itself busy only after the first load, as the skeleton stands for
  // that one. `count` is the number loaded so far, and `complete` tells `DeleteAll` whether that
  // is all of them.
  return (
    <nav className={classWords('chat-sidebar', styles.sidebar)} aria-label={t('chatgpt.conversations')}>
      <div className={styles.head}>
        <h2>{t('chatgpt.conversations')}</h2>
        {listed && (
          <IconButton
            icon="trash"
            size="sm"
            label={t('chatgpt.delete.all')}
            data-delete="all"
            busy={counting}
            disabled={rowsLocked || loading || asking === 'all'}
            onClick={() => void chat.removals.askDeleteAll()}
          />
        )}
        <RefreshButton busy={loaded && loading} disabled={loading || rowsLocked} onClick={chat.refreshList} />
      </div>
      {listed && (
        <div className={styles.search}>
          <SearchInput
            label={t('chatgpt.search')}
            placeholder={t('chatgpt.search')}
            clearLabel={t('chatgpt.clearSearch')}
            value={query}
            onChange={setQuery}
          />
        </div>
      )}
      <div className={styles.list}>
        <DeleteAll chat={chat} count={chats.length} complete={complete} />
        {note && <RemovalNote note={note} />}
        {body()}
        {loaded && failure && (
          <p className={styles.problem} role="alert">
            {zuzChatErrorText(failure)}
          </p>
        )}
        {loaded && !complete && (
          <ActionButton
            type="button"
            className={`ghost ${styles.more ?? ''}`}
            disabled={loading || removal !== null || counting}
            onClick={chat.list.more}
          >
            {loading && <Spinner />}
            {t('chatgpt.more')}
          </ActionButton>
        )}
      </div>
    </nav>
  );
}

/**
 * Four placeholder lines, whatever the number to come. They are hidden from screen readers, for
 * which they would mean nothing.
 */
const ListSkeleton = () => (
  <div className={styles.skeletons} aria-hidden>
    {[1, 2, 3, 4].map((row) => (
      <span key={row} className="skeleton is-line" />
    ))}
  </div>
);
