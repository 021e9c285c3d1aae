/*
 * Turns the current module, the exams and the chat list into a short, ordered list of things an
 * empty chat can offer, and gives the words for each card. The choice of an exam is made first,
 * because its distance in days decides whether it stands before or after the two module
 * suggestions. The kind of a suggestion settles which fields it carries, which icon it gets and
 * which text keys are built from it, so a new kind touches the union, the icon table and the words
 * together.
 */
import type { ZuzChatSummary } from '../../../bridge/chat';
import type { ExamRecord, ExamStatus } from '../../../bridge/exams';
import type { Translate } from '../../../texts';
import type { IconName } from '../../kit/icons';
import { compareTimes, daysUntil, liveStatus, startOf } from '../../workspace/examTimes';
import { oneLine } from '../../workspace/studyContext';

export type ChatSuggestion = { readonly key: string } & (
  | { readonly kind: 'quiz' | 'explain'; readonly title: string }
  | { readonly kind: 'exam'; readonly name: string; readonly days: number }
  | { readonly kind: 'resume'; readonly chat: ZuzChatSummary }
);

export const suggestionIcons: Readonly<Record<ChatSuggestion['kind'], IconName>> = {
  quiz: 'question',
  explain: 'lightbulb',
  exam: 'exam',
  resume: 'chat',
};

const longestName = 120;
const mostSuggestions = 4;
/** How many days ahead an exam is worth a suggestion, and from when it comes first. */
const examAhead = 14;
const examSoon = 3;

function examSuggestion(exams: readonly ExamRecord[], now: Date): Extract<ChatSuggestion, { kind: 'exam' }> | null {
  const withStatus = (status: ExamStatus) => exams.filter((exam) => liveStatus(exam, now.getTime()) === status);
  // Whoever sits an exam now needs no rehearsal of another.
  if (withStatus('open').length > 0) return null;
  // The earliest start wins. Without an upcoming exam the list is empty, `next` is undefined and
  // no exam is suggested.
  const [next] = withStatus('upcoming').toSorted((one, other) => compareTimes(startOf(one), startOf(other)));
  if (!next) return null;
  const start = startOf(next);
  if (start === undefined) return null;
  const days = daysUntil(start, now.getTime());
  const name = oneLine(next.moduleName ?? next.title, longestName);
  // Fourteen days ahead still counts, fifteen does not. When the nearest exam fails here, or its
  // name comes out empty, no later exam takes its place.
  return days >= 0 && days <= examAhead && name !== '' ? { kind: 'exam', key: `exam|${next.refId}`, name, days } : null;
}

interface Known {
  /** The module that is learned now. */
  readonly module: string | null;
  readonly exams: readonly ExamRecord[];
  /** The newest first. */
  readonly chats: readonly ZuzChatSummary[];
  readonly now: Date;
}

/** What an empty chat could begin with, the likeliest first. */
export function chatSuggestions({ module, exams, chats, now }: Known): readonly ChatSuggestion[] {
  const title = oneLine(module ?? '', longestName);
  // The module's title is part of the key, so another module gives other keys. An empty title is
  // sorted out below.
  const ofModule = (['quiz', 'explain'] as const).map((kind) => ({ kind, key: `${kind}|${title}`, title }));
  const exam = examSuggestion(exams, now);
  const last = chats.find((chat) => chat.title.trim() !== '');
  // An exam in 3 days comes before the quiz, one in 4 days after the explanation. The two spreads
  // below exclude each other, so it cannot appear twice.
  const soon = exam !== null && exam.days <= examSoon;
  // One exam, two module suggestions and one chat make four at most, which just fits the limit.
  // With a further kind, the cut would fall on the end of the list, where the resumed chat stands.
  return [
    ...(soon ? [exam] : []),
    ...(title === '' ? [] : ofModule),
    ...(exam && !soon ? [exam] : []),
    ...(last ? [{ kind: 'resume', key: `resume|${last.id}`, chat: last } as const] : []),
  ].slice(0, mostSuggestions);
}

interface SuggestionWords {
  readonly title: string;
  readonly hint: string;
  readonly prompt: string;
}

/** A suggestion's card; the last conversation has none, since it is a link. */
export function wordsOf(suggestion: Exclude<ChatSuggestion, { kind: 'resume' }>, t: Translate): SuggestionWords {
  if (suggestion.kind === 'exam') {
    const { name, days } = suggestion;
    return {
      title: t('chatgpt.suggest.exam.title', { name }),
      hint: days === 0 ? t('chatgpt.suggest.exam.today') : t('chatgpt.suggest.exam.inDays', { count: days }),
      prompt: t('chatgpt.suggest.exam.prompt', { name }),
    };
  }
  const { kind, title } = suggestion;
  return {
    title: t(`chatgpt.suggest.${kind}.title`, { title }),
    hint: t(`chatgpt.suggest.${kind}.hint`),
    prompt: t(`chatgpt.suggest.${kind}.prompt`, { title }),
  };
}
