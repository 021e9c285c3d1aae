import type { TextKey, Translate } from '../../../texts';
import { dateFormat } from './formats';

const timeOfDay: Intl.DateTimeFormatOptions = { hour: '2-digit', minute: '2-digit' };
const dayAndMonth: Intl.DateTimeFormatOptions = { day: '2-digit', month: '2-digit' };
const fullDay: Intl.DateTimeFormatOptions = { ...dayAndMonth, year: 'numeric' };

const dayWords: Readonly<Record<'today' | 'yesterday', TextKey>> = {
  today: 'notifications.today',
  yesterday: 'notifications.yesterday',
};

/** When something came, in words that are short for the last two days. */
export function notificationTime(timestamp: number, now: Date, t: Translate, words = dayWords): string {
  const at = new Date(timestamp);
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1);
  const otherDay = dateFormat(at.getFullYear() === now.getFullYear() ? dayAndMonth : fullDay);
  const day =
    at.toDateString() === now.toDateString()
      ? t(words.today)
      : at.toDateString() === yesterday.toDateString()
        ? t(words.yesterday)
        : otherDay.format(at);
  return `${day}, ${dateFormat(timeOfDay).format(at)}`;
}
