import { useEffect, useState } from 'react';
import type { Area } from '../../bridge/navigation';
import { IconButton } from '../kit/IconButton';
import { PageHeader } from '../kit/PageHeader';
import { Said } from '../kit/Said';
import { useTexts } from '../kit/texts/texts';
import { TopBarContent } from '../kit/TopBarContent';
import { useBackNavigation } from '../kit/page/useBackNavigation';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { useSessionGeneration } from '../kit/session/useSessionGeneration';
import { useWindowTitle } from '../kit/page/useWindowTitle';
import { useWatched } from '../kit/watched';
import { useUnsavedWork } from '../unsaved/useUnsavedWork';
import type { ChatAttachRequest, ChatStudyRequest } from '../workspace/handovers';
import styles from './ChatGptView.module.css';
import { ChatLayout } from './ChatLayout';
import { ChatConsent, ChatProblem } from './ChatNotice';
import { Chat, readyOf } from './state/Chat';
import { useChosen } from './useChosen';

interface ChatGptViewProps {
  readonly active: boolean;
  readonly attachRequest: ChatAttachRequest | null;
  /** Another area still fetches a file for the next question. */
  readonly attachComing: boolean;
  readonly studyRequest: ChatStudyRequest | null;
  /** Takes the function that tells whether a question of the person's own waits here. */
  readonly onDraft: (draft: () => 'edited' | null) => void;
  readonly onShow: (area: Area) => void;
}

/** ZUZ ChatGPT, asked with the trainee's own sign-in. */
export function ChatGptView({ active, attachRequest, attachComing, studyRequest, onDraft, onShow }: ChatGptViewProps) {
  const t = useTexts();
  const generation = useSessionGeneration();
  const [chat] = useState(() => new Chat(generation));
  const availability = useWatched(chat.availability);
  const streaming = useChosen(chat.answering.running, (stream) => stream !== null);
  const fromToday = useWatched(chat.cameFromToday);
  const title = useChatTitle(chat);
  const ready = readyOf(availability);

  useEffect(() => chat.follow(), [chat]);
  // Before the requests below, which belong to the new sign-in.
  useEffect(() => chat.signInChanged(generation), [chat, generation]);
  useRetryAfterSignIn(true, chat.resumed);
  useEffect(() => {
    if (active) chat.shown();
  }, [chat, active, generation]);
  useEffect(() => chat.files.expect(attachComing), [chat, attachComing]);
  useEffect(() => {
    if (attachRequest) chat.attach(attachRequest);
  }, [chat, attachRequest]);
  useEffect(() => {
    if (studyRequest) chat.study(studyRequest);
  }, [chat, studyRequest]);
  useEffect(() => {
    onDraft(() => (chat.draft.edited ? 'edited' : null));
    return () => onDraft(() => null);
  }, [chat, onDraft]);
  useEffect(() => {
    // The way back to Today ends with the visit.
    if (!active) chat.cameFromToday.set(false);
  }, [chat, active]);

  useWindowTitle(active, [...(ready ? [title] : []), t('nav.chatgpt')]);
  useBackNavigation(active, () => {
    if (chat.listOpen.get()) chat.listOpen.set(false);
    else if (chat.cameFromToday.get()) onShow('today');
    else return false;
    return true;
  });

  const content = () => {
    if (!availability) return <ChatSkeleton />;
    if (ready) return <ChatLayout chat={chat} ready={ready} active={active} streaming={streaming} title={title} />;
    const shared = { draftKept: !chat.draft.isBlank, onRecheck: () => void chat.recheck() };
    if (availability.ok) return <ChatConsent {...shared} />;
    return <ChatProblem failure={availability} draftKept={shared.draftKept} onRetry={shared.onRecheck} />;
  };

  return (
    <main className={styles.page}>
      <TopBarContent
        path={[
          ...(fromToday
            ? [{ key: 'today', label: t('nav.today'), icon: 'today', onSelect: () => onShow('today') } as const]
            : []),
          { key: 'chatgpt', label: t('nav.chatgpt'), icon: 'chat' },
        ]}
        actions={
          ready && <IconButton icon="plus" label={t('chatgpt.newTooltip')} disabled={streaming} onClick={chat.start} />
        }
      />
      {content()}
      <UnsentQuestion chat={chat} />
    </main>
  );
}

/** The name of the conversation on screen. */
function useChatTitle(chat: Chat): string {
  const t = useTexts();
  const id = useChosen(chat.conversation.state, ({ chatId }) => chatId);
  const title = useChosen(chat.list.state, ({ chats }) => chats.find((one) => one.id === id)?.title);
  return id === null ? t('chatgpt.newConversation') : title || t('chatgpt.untitled');
}

/** Keeps a written question and chosen files from being lost unasked. They cannot be saved. */
function UnsentQuestion({ chat }: { readonly chat: Chat }) {
  // Drawn again, and so reported, only when the answer changes.
  useChosen(chat.draft.state, () => chat.draft.isBlank);
  useChosen(chat.files.state, ({ held }) => held.length);
  useUnsavedWork(
    'chatgpt',
    () => {
      const { length } = chat.files.state.get().held;
      const unsaved = length > 0 || !chat.draft.isBlank;
      return {
        state: unsaved ? 'unsaved' : 'clean',
        autosave: false,
        canSave: false,
        ...(length > 0 && { changes: length }),
      };
    },
    () => Promise.resolve(false),
  );
  return null;
}

function ChatSkeleton() {
  const t = useTexts();
  return (
    <div className={styles.loading}>
      <PageHeader className="said" title={t('nav.chatgpt')} />
      <Said role="status">{t('chatgpt.loading')}</Said>
      <div className={styles.listShape} aria-hidden>
        {[1, 2, 3].map((row) => (
          <span key={row} className="skeleton is-line" />
        ))}
      </div>
      <div className={styles.logShape} aria-hidden>
        <span className="skeleton is-line is-short" />
        <span className="skeleton is-line" />
        <span className="skeleton is-line" />
      </div>
    </div>
  );
}
