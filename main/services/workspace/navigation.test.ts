/*
 * Checks the way of a target from its text form to a request for the window, and through the
 * arguments of a desktop notification and back. A target that the record does not know still has
 * to lead to its area, and a click has to show the window even when nothing can be sent to it.
 */
import { expect, test, vi } from 'vitest';
import { parseTarget, targetText, type Target } from '../../../bridge/navigation';
import { emptyAccountRecord, type AccountRecord } from './accountRecord';
import { launchArguments, parseLaunchArguments, resolve } from './navigation';
import { openFromToast } from './openFromToast';
import { SourceSnapshots } from './sourceSnapshots';

test.each(['mail:123456789012', 'class:1', 'learn:summary:2026-03-02|NET_1|12'])('%s is a target', (text) => {
  const target = parseTarget(text);
  expect(target && targetText(target)).toBe(text);
});

// An id of 12 digits passes above and one of 13 fails here; capitals and spaces are not forgiven
// either.
test.each([
  'mail:1234567890123',
  'Mail:1',
  'mail: 1',
  'mail:1 ',
  'page:1',
  'learn:summary:2026-03-02|1NET|12',
  'learn:trainer:2026-03-02|NET|0',
  'learn:video:2026-03-02|NET|1',
  12,
])('%j is no target', (text) => {
  expect(parseTarget(text)).toBeUndefined();
});

const step = { refId: '1', title: 'Netze', type: 'crs' } as const;
/**
 * Knows folder 7, report 8 and class 9, so the id 5 stands for the unknown one of each in the
 * cases below.
 */
const record: AccountRecord = {
  ...emptyAccountRecord,
  folders: { 7: { title: 'Woche 1', type: 'fold', path: [step] } },
  berichtsheft: { readAt: 1, reports: [{ requestId: '8', status: 'new' }] },
  classPage: {
    refId: '9',
    title: '',
    buildings: {},
    noticesFingerprint: '',
    noticesChangedAt: null,
    noticesParts: [],
    noticesChangedParts: [],
    readAt: 1,
  },
};

// Mail and exam open with any id, because they are not looked up; a learn target gives its section
// alone.
test.each<[Target['kind'], string, object]>([
  ['mail', '5', { section: 'mail', target: { kind: 'mail', mailId: '5' } }],
  ['exam', '5', { section: 'exams', target: { kind: 'exam', refId: '5' } }],
  [
    'folder',
    '7',
    {
      section: 'courses',
      target: { kind: 'folder', refId: '7', path: [step, { refId: '7', title: 'Woche 1', type: 'fold' }] },
    },
  ],
  ['folder', '5', { section: 'courses' }],
  ['class', '9', { section: 'today', target: { kind: 'class', refId: '9' } }],
  ['class', '5', { section: 'today' }],
  ['report', '8', { section: 'berichtsheft', target: { kind: 'report', requestId: '8' } }],
  ['report', '5', { section: 'berichtsheft' }],
  ['learn', 'summary:2026-03-02|NET|1', { section: 'learn' }],
])('the %s %s opens as far as it is known', (kind, id, request) => {
  const sources = new SourceSnapshots({ now: () => 1, onChange: () => undefined });
  expect(resolve({ sources, record }, { kind, id })).toEqual(request);
});

// The folder target overrules the section beside it, mail becoming courses. A report is no target
// for a notification, so there the section decides, and today is no section that a notification
// may name.
test.each([
  ['section=mail&target=folder%3A5', { section: 'courses', target: { kind: 'folder', id: '5' } }],
  ['section=mail&target=report%3A5', { section: 'mail' }],
  ['section=today', {}],
  [undefined, {}],
])('a click on a notification with %j', (launch, asked) => {
  expect(parseLaunchArguments(launch)).toEqual(asked);
});

// This holds because exams is the area of the exam target; another section would come back
// replaced.
test('a notification hands its target back', () => {
  const launch = { section: 'exams', target: { kind: 'exam', id: '5' } } as const;
  expect(parseLaunchArguments(launchArguments(launch))).toEqual(launch);
});

test.each([
  [{ section: 'mail' }, { section: 'mail' }],
  [{ section: 'courses', target: { kind: 'folder', id: '5' } }, { section: 'courses' }],
  [{}, undefined],
] as const)('a click on %j brings the window forward', (launch, request) => {
  const shown = vi.fn();
  const sent = vi.fn();
  const sources = new SourceSnapshots({ now: () => 1, onChange: () => undefined });
  const click = (listening: boolean): void =>
    openFromToast(launch, { show: shown, send: sent, listeningPage: listening }, { sources, record });
  // While no page listens the window is shown, but the request is neither sent nor kept for later.
  click(false);
  expect([shown.mock.calls.length, sent.mock.calls]).toEqual([1, []]);
  // The first click sent nothing, so the calls recorded now are those of this click.
  click(true);
  expect(sent.mock.calls).toEqual(request ? [['navigate', request]] : []);
});
