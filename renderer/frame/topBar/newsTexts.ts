import type { NewsItem } from '../../../bridge/news';
import type { Translate } from '../../../texts';
import { dateFormat } from '../../kit/formats';
import type { IconName } from '../../kit/icons';
import type { Tint } from '../../kit/tints';

interface NewsLook {
  readonly icon: IconName;
  readonly tint: Tint;
}

export const newsLooks: Readonly<Record<NewsItem['kind'], NewsLook>> = {
  mail: { icon: 'mail', tint: 'blue' },
  exams: { icon: 'exam', tint: 'indigo' },
  materials: { icon: 'folder', tint: 'amber' },
};

interface NewsTexts {
  readonly title: string;
  readonly body: string;
}

export function newsTexts(item: NewsItem, t: Translate): NewsTexts {
  switch (item.kind) {
    case 'mail': {
      const sender = item.sender || t('news.unknownSender');
      return {
        title: t('news.mailTitle'),
        body: t('news.mailBody', { sender, subject: item.subject || t('news.noSubject') }),
      };
    }
    case 'exams':
      return { title: t('news.examTitle'), body: item.exam };
    case 'materials':
      return { title: t('news.materialsTitle'), body: t('news.filesIn', { count: item.files, folder: item.folder }) };
  }
}

const timeOfDay: Intl.DateTimeFormatOptions = { hour: '2-digit', minute: '2-digit' };
const dayAndMonth: Intl.DateTimeFormatOptions = { day: '2-digit', month: '2-digit' };
const fullDay: Intl.DateTimeFormatOptions = { ...dayAndMonth, year: 'numeric' };

/** When something came, in words that are short for the last two days. */
export function newsTime(timestamp: number, now: Date, t: Translate): string {
  const at = new Date(timestamp);
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1);
  const otherDay = dateFormat(at.getFullYear() === now.getFullYear() ? dayAndMonth : fullDay);
  const day =
    at.toDateString() === now.toDateString()
      ? t('notifications.today')
      : at.toDateString() === yesterday.toDateString()
        ? t('notifications.yesterday')
        : otherDay.format(at);
  return `${day}, ${dateFormat(timeOfDay).format(at)}`;
}
