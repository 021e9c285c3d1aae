/*
 * Puts a news item into words, a title and a body, and keeps a table of icon and tint for each
 * kind.
 */
import type { NewsItem } from '../../../bridge/news';
import type { Translate } from '../../../texts';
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

/**
 * There is no default case: under strict null checks, a kind without a case stops the build.
 */
export function newsTexts(item: NewsItem, t: Translate): NewsTexts {
  switch (item.kind) {
    case 'mail': {
      // An empty sender gets the fallback too, which ?? would let through. The subject works
      // alike.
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
