import { expect, test } from 'vitest';
import { outlookWebDestination } from './outlookWeb';
import { hostsNote, notedHosts, SiteSignIns } from './siteSignIns';
import { stageBounds } from './stageBounds';
import { windowCommand, zoomAfter } from './windowCommand';

const window = { width: 1280, height: 800 };

test.each([
  ['as it is', { x: 240.4, y: 64, width: 1000, height: 700 }, 1, { x: 240, y: 64, width: 1000, height: 700 }],
  ['too narrow', { x: 0, y: 0, width: 79, height: 400 }, 1, null],
  ['wide enough once zoomed', { x: 0, y: 0, width: 79, height: 400 }, 1.25, { x: 0, y: 0, width: 99, height: 500 }],
  ['cut', { x: -20, y: 100, width: 2000, height: 900 }, 1, { x: 0, y: 100, width: 1280, height: 700 }],
  ['outside', { x: 1300, y: 0, width: 200, height: 200 }, 1, null],
  ['at no zoom', { x: 10, y: 10, width: 100, height: 100 }, Number.NaN, { x: 10, y: 10, width: 100, height: 100 }],
  ['unreadable', { x: 0, y: 0, width: Infinity, height: 100 }, 1, null],
  ['half', { x: 0, y: 0, width: 100 }, 1, null],
  ['nothing', undefined, 1, null],
])('a stage %s', (_name, part, zoom, bounds) => {
  expect(stageBounds(part, zoom, window)).toEqual(bounds);
});

test.each([
  ['F5', 'reload'],
  ['Ctrl F5', 'reload'],
  ['Alt F5', null],
  ['Ctrl r', 'reload'],
  ['Ctrl Shift R', 'reload'],
  ['r', null],
  ['Ctrl +', 'zoom-in'],
  ['Ctrl Shift +', 'zoom-in'],
  ['Ctrl =', 'zoom-in'],
  ['Ctrl Shift =', null],
  ['Ctrl -', 'zoom-out'],
  ['Ctrl 0', 'zoom-reset'],
  ['Ctrl Alt 0', null],
  ['Ctrl c', null],
  ['Alt ArrowLeft', 'back'],
  ['Alt ArrowRight', 'forward'],
  ['Alt Shift ArrowLeft', null],
  ['Ctrl Meta r', null],
])('%s: %s', (pressed, command) => {
  const keys = pressed.split(' ');
  const key = keys.at(-1) ?? '';
  const held = (name: string): boolean => keys.slice(0, -1).includes(name);
  const input = { key, control: held('Ctrl'), alt: held('Alt'), shift: held('Shift'), meta: held('Meta') };
  expect(windowCommand({ type: 'keyDown', ...input })).toBe(command);
  expect(windowCommand({ type: 'keyUp', ...input })).toBeNull();
});

test.each([
  [0, 'zoom-in', 0.5],
  [5.8, 'zoom-in', 6],
  [6, 'zoom-in', 6],
  [-6, 'zoom-out', -6],
  [1.2, 'zoom-out', 0.5],
  [3, 'zoom-reset', 0],
  [1.2, 'reload', 1.2],
] as const)('from level %s, %s leads to %s', (level, command, after) => {
  expect(zoomAfter(level, command)).toBe(after);
});

test.each([
  ['https://mail.test/mail/', 'mail'],
  ['https://MAIL.test/', 'mail'],
  ['https://login.test/authorize?code=1', 'authentication'],
  ['https://mail.test:8443/mail/', 'unsupported'],
  ['https://somebody@mail.test/', 'unsupported'],
  ['http://mail.test/', 'unsupported'],
  ['https://sub.mail.test/', 'unsupported'],
  ['https://mail.test.elsewhere.test/', 'unsupported'],
  ['about:blank', 'unsupported'],
  ['nonsense', 'unsupported'],
])('to Outlook on the web, %s is %s', (address, destination) => {
  expect(outlookWebDestination(address, { mailHosts: ['mail.test'], signInHosts: ['login.test'] })).toBe(destination);
});

test('only hosts of the Lernzeitkonto itself are noted, the latest twelve', () => {
  const signIns = new SiteSignIns({
    addresses: {
      ecampus: 'https://platform.test',
      signInHosts: ['login.test'],
      simpleclub: { app: '', signIn: '', cookieDomain: '' },
      microsoftDomains: ['office.test'],
    },
  } as unknown as ConstructorParameters<typeof SiteSignIns>[0]);
  const hosts = [
    'konto.test',
    'konto.test:8443',
    'platform.test',
    'login.test',
    'login.office.test',
    'office.test',
    'localhost',
    '',
  ];
  expect(hosts.filter((host) => signIns.isSiteHost(host))).toEqual(['konto.test', 'konto.test:8443']);

  const twelve = Array.from({ length: 12 }, (_, number) => `h${number}.test`);
  expect(notedHosts(hostsNote(twelve, 'h3.test'))).toEqual(twelve);
  expect(notedHosts(hostsNote(twelve, 'new.test'))).toEqual([...twelve.slice(1), 'new.test']);
  expect(notedHosts('a.test||no host|b.test')).toEqual(['a.test', 'b.test']);
  expect(notedHosts(null)).toEqual([]);
});
