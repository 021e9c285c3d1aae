import { parseTarget } from '../../../bridge/navigation';
import { newsWords, type NewsItem, type NewsWords } from '../../../bridge/news';
import type { Language } from '../../../texts';
import type { MainTexts } from '../../texts';
import type { Launch } from '../workspace/navigation';
import { newsItems, type NewsEvent } from './newsEvents';

/** A notification on the desktop, with what a click on it opens. */
export interface DesktopNews extends NewsWords, Launch {}

type Texts = Pick<MainTexts, 't' | 'language'>;

/** More than these come as one. */
const mostAtOnce = 3;

const summaryTitles = {
  mail: 'news.mailSummaryTitle',
  exams: 'news.examSummaryTitle',
  materials: 'news.materialsTitle',
} as const satisfies Record<NewsItem['kind'], string>;

const locales: Readonly<Record<Language, string>> = { de: 'de-DE', en: 'en-US' };

function summaryOf(events: readonly NewsEvent[], items: readonly NewsItem[], { t, language }: Texts): DesktopNews {
  const count = (kind: NewsItem['kind']): number => events.filter((event) => event.kind === kind).length;
  const [mail, exams, files] = [count('mail'), count('exams'), count('materials')];
  const folders = items.filter(({ kind }) => kind === 'materials').length;
  const parts = [
    ...(mail > 0 ? [t('news.messages', { count: mail })] : []),
    ...(exams > 0 ? [t('news.results', { count: exams })] : []),
    ...(folders > 1 ? [t('news.filesInFolders', { count: files, folders })] : []),
    ...(folders === 1 ? [t('news.files', { count: files })] : []),
  ];
  const [first] = items;
  const only = first && items.every(({ kind }) => kind === first.kind) ? first : undefined;
  return {
    title: t(only ? summaryTitles[only.kind] : 'news.summaryTitle'),
    body: new Intl.ListFormat(locales[language], { type: 'conjunction' }).format(parts),
    ...(only ? { section: only.section } : {}),
  };
}

/** What one check's news say on the desktop: each by itself, or all as one when they are many or came while nobody looked. */
export function desktopNews(events: readonly NewsEvent[], catchUp: boolean, texts: Texts): readonly DesktopNews[] {
  const items = newsItems(events);
  if (items.length > (catchUp ? 1 : mostAtOnce)) return [summaryOf(events, items, texts)];
  return items.map((item) => {
    const target = parseTarget(item.target);
    return { ...newsWords(item, texts.t), section: item.section, ...(target ? { target } : {}) };
  });
}
