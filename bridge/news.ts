interface NewsBase {
  readonly id: string;
  /** A navigation target as text. */
  readonly target: string;
  /** In milliseconds. */
  readonly timestamp: number;
}

/** Something new on the platform, as the window's list of notifications gets it. */
export type NewsItem = NewsBase &
  (
    | { readonly kind: 'mail'; readonly section: 'mail'; readonly sender: string; readonly subject: string }
    | { readonly kind: 'exams'; readonly section: 'exams'; readonly exam: string }
    | { readonly kind: 'materials'; readonly section: 'courses'; readonly folder: string; readonly files: number }
  );

type NewsText = 'mailTitle' | 'mailBody' | 'unknownSender' | 'noSubject' | 'examTitle' | 'materialsTitle' | 'filesIn';

/** What of a translator the words of news need. */
type TranslateNews = (key: `news.${NewsText}`, values?: Readonly<Record<string, string | number>>) => string;

export interface NewsWords {
  readonly title: string;
  readonly body: string;
}

/** The words of one piece of news: the same on the desktop and in the window. */
export function newsWords(item: NewsItem, t: TranslateNews): NewsWords {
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
