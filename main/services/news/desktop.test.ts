import { EventEmitter } from 'node:events';
import { expect, test, vi } from 'vitest';
import { MainTexts } from '../../texts';
import type { Launch } from '../workspace/navigation';
import { DesktopNotifications, notificationXml } from './desktopNotifications';
import { desktopNews } from './desktopTexts';
import type { NewsEvent } from './newsEvents';

const mail = (id: number, sender = 'Jonas', subject = `Aufgabe ${id}`): NewsEvent => ({
  id: `mail:${id}`,
  kind: 'mail',
  sender,
  subject,
  target: { kind: 'mail', id: `${id}` },
  timestamp: 1,
});
const file = (id: number, folder: string): NewsEvent => ({
  id: `material:${id}`,
  kind: 'materials',
  file: `Blatt ${id}`,
  folder: { id: folder, title: `Woche ${folder}` },
  target: { kind: 'folder', id: folder },
  timestamp: 1,
});
const result: NewsEvent = {
  id: 'exam:5:1:passed:1',
  kind: 'exams',
  exam: 'LF05 · Netzwerke',
  target: { kind: 'exam', id: '5' },
  timestamp: 1,
};
const inOneFolder = [1, 2, 3, 4, 5].map((id) => file(id, '7'));
const inTwoFolders = [1, 2, 3, 4, 5].map((id) => file(id, id < 3 ? '7' : '8'));

test.each([
  {
    name: 'three mails',
    events: [mail(1), mail(2, '', ''), mail(3)],
    de: [
      'Neue Nachricht: Von Jonas: Aufgabe 1',
      'Neue Nachricht: Von unbekannt: (Kein Betreff)',
      'Neue Nachricht: Von Jonas: Aufgabe 3',
    ],
    en: [
      'New message: From Jonas: Aufgabe 1',
      'New message: From unknown: (No subject)',
      'New message: From Jonas: Aufgabe 3',
    ],
  },
  {
    name: 'four mails',
    events: [1, 2, 3, 4].map((id) => mail(id)),
    de: ['Neue Nachrichten: 4 neue Nachrichten'],
    en: ['New messages: 4 new messages'],
  },
  {
    name: 'files in one folder',
    events: inOneFolder,
    de: ['Neues Unterrichtsmaterial: 5 neue Dateien in: Woche 7'],
    en: ['New course material: 5 new files in: Woche 7'],
  },
  {
    name: 'files in two folders',
    events: inTwoFolders,
    de: [
      'Neues Unterrichtsmaterial: 2 neue Dateien in: Woche 7',
      'Neues Unterrichtsmaterial: 3 neue Dateien in: Woche 8',
    ],
    en: ['New course material: 2 new files in: Woche 7', 'New course material: 3 new files in: Woche 8'],
  },
  {
    name: 'files in two folders while the app was closed',
    catchUp: true,
    events: inTwoFolders,
    de: ['Neues Unterrichtsmaterial: 5 neue Dateien in 2 Ordnern'],
    en: ['New course material: 5 new files in 2 folders'],
  },
  {
    name: 'everything while the app was closed',
    catchUp: true,
    events: [mail(1), result, file(1, '7')],
    de: ['Neues in zUdirav: 1 neue Nachricht, 1 neues Prüfungsergebnis und 1 neue Datei'],
    en: ['New in zUdirav: 1 new message, 1 new exam result, and 1 new file'],
  },
])('$name', ({ catchUp = false, events, de, en }) => {
  const texts = new MainTexts();
  const said = () => desktopNews(events, catchUp, texts).map(({ title, body }) => `${title}: ${body}`);
  expect(said()).toEqual(de);
  texts.setLanguage('en');
  expect(said()).toEqual(en);
});

test('a summary opens the area of its news, if they have one in common', () => {
  const opens = (...events: readonly NewsEvent[]) =>
    desktopNews(events, true, new MainTexts()).map(({ section, target }) => [section, target?.id]);
  expect(opens(mail(1))).toEqual([['mail', '1']]);
  expect(opens(mail(1), mail(2))).toEqual([['mail', undefined]]);
  expect(opens(mail(1), result)).toEqual([[undefined, undefined]]);
});

test('what the platform wrote cannot break what Windows reads', () => {
  expect(notificationXml({ title: 'A & "B"\u0007', body: "<x>'\n", section: 'mail' })).toBe(
    '<toast launch="section=mail"><visual><binding template="ToastGeneric">' +
      '<text>A &amp; &quot;B&quot;</text><text>&lt;x&gt;&apos;\n</text></binding></visual></toast>',
  );
});

class Shown extends EventEmitter {
  readonly show = vi.fn();
  readonly close = vi.fn();
}

function desktop() {
  const shown: Shown[] = [];
  const opened: Launch[] = [];
  const clock = { now: 0 };
  const log = vi.fn();
  const notifications = new DesktopNotifications({
    supported: () => true,
    create: () => {
      const notification = new Shown();
      shown.push(notification);
      return notification as unknown as Electron.Notification;
    },
    carriesLaunch: true,
    open: (launch) => opened.push(launch),
    log,
    clock: () => clock.now,
  });
  return { clock, log, notifications, opened, shown };
}

test('a click opens its place once, however often the system tells of it', () => {
  const { clock, notifications, opened, shown } = desktop();
  const launch = { section: 'mail', target: { kind: 'mail', id: '1' } } as const;
  notifications.show({ title: '', body: '', ...launch });
  notifications.activated('section=mail');
  shown[0]?.emit('click');
  notifications.activated('section=mail&target=mail%3A1');
  expect(opened).toEqual([{ section: 'mail' }, launch]);
  clock.now += 1000;
  notifications.activated('target=mail%3A1');
  expect(opened).toHaveLength(3);
});

test("another workspace takes the last one's notifications back, as far as they are still there", () => {
  const { log, notifications, shown } = desktop();
  notifications.keepOnly(1);
  for (let at = 0; at < 4; at++) notifications.show({ title: '', body: '' });
  shown[0]?.emit('click');
  shown[1]?.emit('failed', {}, 'no service');
  shown[2]?.close.mockImplementation(() => {
    throw new Error('gone');
  });
  notifications.keepOnly(1);
  notifications.keepOnly(2);
  expect(shown.map(({ close }) => close.mock.calls.length)).toEqual([0, 0, 1, 1]);
  expect(log.mock.calls.flat()).toEqual(['Could not show a toast: no service', 'Could not take a toast back: gone']);
});
