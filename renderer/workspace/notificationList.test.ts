import { expect, test } from 'vitest';
import type { NewsItem } from '../../bridge/news';
import { addNotifications, markAllNotificationsRead, markNotificationRead } from './notificationList';

const mail = (at: number): NewsItem => ({
  id: `mail-${at}`,
  kind: 'mail',
  section: 'mail',
  target: `mail:${at}`,
  timestamp: at,
  sender: 'Jana Vogt',
  subject: 'Termin',
});

test('news are listed once, the newest first, fifty at most', () => {
  const first = addNotifications([], [mail(2), mail(5), mail(2)]);
  expect(first.map(({ timestamp }) => timestamp)).toEqual([5, 2]);

  const read = markNotificationRead(first, 'mail-5');
  expect(addNotifications(read, [mail(5)])).toBe(read);
  expect(addNotifications(read, [mail(3)]).map(({ timestamp, read }) => [timestamp, read])).toEqual([
    [5, true],
    [3, false],
    [2, false],
  ]);

  const many = Array.from({ length: 51 }, (_, at) => mail(at + 100));
  expect(addNotifications(read, many).map(({ timestamp }) => timestamp)).toEqual(
    Array.from({ length: 50 }, (_, at) => 150 - at),
  );
});

test('marking what is read already changes nothing', () => {
  const all = markAllNotificationsRead(addNotifications([], [mail(1), mail(2)]));
  expect(all.every(({ read }) => read)).toBe(true);
  expect(markAllNotificationsRead(all)).toBe(all);
  expect(markNotificationRead(all, 'mail-1')).toBe(all);
});
