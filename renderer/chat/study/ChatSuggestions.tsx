/*
 * Draws what an empty conversation offers to begin with: up to two cards, a link to an earlier
 * conversation and the week's learning time, or three fixed starters when there is nothing to
 * suggest. ChatSuggestions gathers plan, exams, conversations and clock from hooks, and
 * chatSuggestions turns them into one ordered list. That list is split here by kind: resume
 * becomes the link, the others become cards. A card hands its prompt to chat.putShortcut, while
 * the link opens its conversation directly.
 */
import { useMemo } from 'react';
import type { ZuzChatSummary } from '../../../bridge/chat';
import type { ExamRecord } from '../../../bridge/exams';
import { ActionButton } from '../../kit/ActionButton';
import { learningDurationText } from '../../kit/texts/formats';
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import { useTexts } from '../../kit/texts/texts';
import { useMinuteClock } from '../../kit/page/useMinuteClock';
import { useWatched } from '../../kit/watched';
import { useLearningTime } from '../../workspace/learningTime';
import { dayOverview } from '../../workspace/plan/today';
import { studyContextOf } from '../../workspace/studyContext';
import { useProfile } from '../../workspace/useProfile';
import { useSnapshots } from '../../workspace/useSnapshots';
import type { Chat } from '../state/Chat';
import styles from './ChatSuggestions.module.css';
import { chatSuggestions, suggestionIcons, wordsOf } from './suggestions';

/**
 * Constants outside the component, because a new empty array at each render would change the
 * dependencies of useMemo and make it compute every time.
 */
const noExams: readonly ExamRecord[] = [];
const noChats: readonly ZuzChatSummary[] = [];
const mostCards = 2;
const shownFromSeconds = 60;

interface ChatSuggestionsProps {
  readonly chat: Chat;
  /** The platform keeps the conversations. */
  readonly history: boolean;
}

/** What an empty conversation could begin with. Nothing is sent by choosing it. */
export function ChatSuggestions({ chat, history }: ChatSuggestionsProps) {
  const t = useTexts();
  const now = useMinuteClock();
  const { schedule } = useProfile();
  // A missing learning time counts as 0, which is below shownFromSeconds, so the line about the
  // week is left out; it appears from 60 seconds on.
  const learned = useLearningTime()?.weekSeconds ?? 0;
  const exams = useSnapshots()?.exams.data?.exams ?? noExams;
  const listed = useWatched(chat.list.state).chats;
  // Without history an empty list goes in, whatever the list state holds. The hook above runs
  // either way, as hooks must be called in the same order at every render.
  const chats = history ? listed : noChats;
  const suggestions = useMemo(
    () => chatSuggestions({ module: studyContextOf(dayOverview(schedule, now))?.module ?? null, exams, chats, now }),
    [schedule, exams, chats, now],
  );
  if (suggestions.length === 0) return <ChatStarters onPick={chat.putShortcut} />;

  // The order of the suggestions decides which cards survive the cut. From exam, quiz, explain and
  // resume, the exam and the quiz become cards, explain falls away and resume becomes the link.
  const cards = suggestions.filter((suggestion) => suggestion.kind !== 'resume').slice(0, mostCards);
  const last = suggestions.find((suggestion) => suggestion.kind === 'resume')?.chat;
  return (
    <section className={styles.suggestions} aria-labelledby="chat-suggestions">
      <h2 id="chat-suggestions">{t('chatgpt.suggest.title')}</h2>
      {cards.length > 0 && (
        <div className={styles.cards}>
          {cards.map((suggestion) => {
            const { title, hint, prompt } = wordsOf(suggestion, t);
            const icon = suggestionIcons[suggestion.kind];
            return <Card key={suggestion.key} {...{ icon, title, hint }} onPick={() => chat.putShortcut(prompt)} />;
          })}
        </div>
      )}
      {last && (
        <ActionButton type="button" className={`ghost ${styles.last ?? ''}`} onClick={() => chat.open(last.id)}>
          <Icon name="chat" />
          <span>{t('chatgpt.suggest.resume.link', { title: last.title.trim() })}</span>
        </ActionButton>
      )}
      {learned >= shownFromSeconds && (
        <p className={styles.note}>{t('chatgpt.suggest.week', { duration: learningDurationText(learned, t) })}</p>
      )}
      <p className={styles.note}>{t('chatgpt.suggest.note')}</p>
    </section>
  );
}

/**
 * Each name is part of three text keys, for title, hint and prompt, so another entry needs all
 * three texts. The const assertion keeps the names literal, so the keys built from them stay
 * precise types.
 */
const starters = [
  ['explain', 'lightbulb'],
  ['quiz', 'question'],
  ['material', 'file'],
] as const;

/** Three ways to begin, for whoever has no plan, no exam and no conversation yet. */
export function ChatStarters({ onPick }: { readonly onPick: (prompt: string) => void }) {
  const t = useTexts();
  return (
    <section className={styles.suggestions} aria-labelledby="chat-suggestions">
      <h2 id="chat-suggestions">{t('chatgpt.emptyTitle')}</h2>
      <div className={styles.cards}>
        {starters.map(([name, icon]) => (
          <Card
            key={name}
            icon={icon}
            title={t(`chatgpt.starter.${name}.title`)}
            hint={t(`chatgpt.starter.${name}.hint`)}
            onPick={() => onPick(t(`chatgpt.starter.${name}.prompt`))}
          />
        ))}
      </div>
    </section>
  );
}

interface CardProps {
  readonly icon: IconName;
  readonly title: string;
  readonly hint: string;
  readonly onPick: () => void;
}

const Card = ({ icon, title, hint, onPick }: CardProps) => (
  <button type="button" className={styles.card} onClick={onPick}>
    <Icon name={icon} size={18} />
    <strong>{title}</strong>
    <span>{hint}</span>
  </button>
);
