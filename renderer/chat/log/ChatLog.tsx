import { useRef, type ReactNode } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { zuzChatErrorText } from '../../kit/texts/errorText';
import { StateMessage } from '../../kit/StateMessage';
import { useTexts } from '../../kit/texts/texts';
import { useMinuteClock } from '../../kit/page/useMinuteClock';
import { useWatched } from '../../kit/watched';
import { questionOf, waitsForSignIn, type ChatEntry } from '../model/conversation';
import type { Chat } from '../state/Chat';
import styles from './ChatLog.module.css';
import { ChatMessage } from './ChatMessage';
import { HeardAnswer } from './HeardAnswer';
import { useLogScroll } from './useLogScroll';

interface ChatLogProps {
  readonly chat: Chat;
  readonly active: boolean;
  /** An answer runs. */
  readonly streaming: boolean;
  /** The platform keeps the conversations. */
  readonly history: boolean;
  /** What an empty conversation could begin with. */
  readonly suggestions: ReactNode;
}

/** The conversation on screen. */
export function ChatLog({ chat, active, streaming, history, suggestions }: ChatLogProps) {
  const t = useTexts();
  const today = useMinuteClock().toDateString();
  const scroller = useRef<HTMLDivElement>(null);
  const conversation = useWatched(chat.conversation.state);
  useLogScroll(scroller, conversation, active);
  const { chatId, entries, complete, loading, failure } = conversation;

  const content = () => {
    if (loading === 'first') return <LogSkeleton />;
    if (failure && entries.length === 0) {
      const waits = waitsForSignIn(failure);
      return (
        <StateMessage
          tone="error"
          icon={waits ? 'lock' : 'alert'}
          text={t('chatgpt.messagesFailed')}
          detail={zuzChatErrorText(failure)}
          action={waits ? undefined : { label: t('common.retry'), onClick: chat.reopen }}
        />
      );
    }
    if (entries.length === 0) {
      return (
        suggestions ?? (
          <StateMessage
            icon="chat"
            text={t('chatgpt.emptyTitle')}
            detail={t(history ? 'chatgpt.emptyHistory' : 'chatgpt.emptyNoHistory')}
          />
        )
      );
    }
    const canAskAgain = (entry: ChatEntry) => !streaming && entry.role === 'assistant' && entry.status === 'failed';
    return (
      // `HeardAnswer` tells what is new.
      <div
        className={styles.messages}
        role="log"
        aria-live="off"
        aria-label={t('chatgpt.messages')}
        aria-busy={streaming}
      >
        {chatId !== null && !complete && (
          <ActionButton
            type="button"
            className={`ghost ${styles.older ?? ''}`}
            disabled={loading === 'older'}
            onClick={() => void chat.loadOlder()}
          >
            <BusyIcon busy={loading === 'older'} icon="chevronUp" />
            {t('chatgpt.older')}
          </ActionButton>
        )}
        {failure && (
          <p className={styles.problem} role="alert">
            {zuzChatErrorText(failure)}
          </p>
        )}
        {entries.map((entry) => (
          <ChatMessage
            key={entry.key}
            entry={entry}
            today={today}
            question={canAskAgain(entry) ? questionOf(entries, entry) : undefined}
            onAskAgain={chat.putQuestionBack}
          />
        ))}
      </div>
    );
  };

  return (
    <div ref={scroller} className={styles.log}>
      {content()}
      <HeardAnswer answer={entries.findLast((entry) => entry.role === 'assistant')} />
    </div>
  );
}

const LogSkeleton = () => (
  <div className={styles.skeletons} aria-hidden>
    <span className={`skeleton ${styles.asked ?? ''}`} />
    <span className="skeleton is-line" />
    <span className="skeleton is-line" />
    <span className="skeleton is-line is-short" />
  </div>
);
