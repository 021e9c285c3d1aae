/*
 * Checks how wishes to go somewhere become navigation state. The table tests `withNavigation`
 * alone, as a pure function; the other tests drive a `Navigation` with a made-up scroller and read
 * its state after each step. The steps within a test build on each other, since request ids,
 * scroll offsets and counters carry over.
 */
import { expect, test, vi } from 'vitest';
import type { NavigationRequest } from '../../bridge/navigation';
import { Navigation } from './Navigation';
import { withNavigation, nothingOpen, type NavigationOptions } from '../workspace/openRequests';

const path = [{ refId: '7', title: 'Netze', type: 'crs' }] as const;

// Each row holds a request, its options and the entries expected to differ from `nothingOpen`.
// Every first request gets id 1. A day for the report comes through the options without a target,
// and a bare section opens nothing.
test.each<[NavigationRequest, NavigationOptions, object]>([
  [{ section: 'mail', target: { kind: 'mail', mailId: '5' } }, {}, { mail: { id: 1, mailId: '5' } }],
  [{ section: 'exams', target: { kind: 'exam', refId: '5' } }, {}, { exams: { id: 1, refId: '5' } }],
  [{ section: 'courses', target: { kind: 'folder', refId: '7', path } }, {}, { courses: { id: 1, path } }],
  [{ section: 'today', target: { kind: 'class', refId: '9' } }, {}, { today: { id: 1, refId: '9' } }],
  [
    { section: 'today', target: { kind: 'class', refId: '9' } },
    { focus: 'notices' },
    { today: { id: 1, refId: '9', focus: 'notices' } },
  ],
  [
    { section: 'berichtsheft', target: { kind: 'report', requestId: '3' } },
    {},
    { berichtsheft: { id: 1, requestId: '3' } },
  ],
  [{ section: 'berichtsheft' }, { reportDay: '2026-03-04' }, { berichtsheft: { id: 1, date: '2026-03-04' } }],
  [{ section: 'mail' }, {}, {}],
])('%j with %j', (request, options, opened) => {
  // Spreading over `nothingOpen` also proves that no other area's entry was touched.
  expect(withNavigation(nothingOpen, request, options)).toEqual({ ...nothingOpen, ...opened });
});

/**
 * The scroller is an object so that a test can move it later; `scrollTop` reads it at the moment
 * of the call. `scrollToTop` only records calls and does not change `top`.
 */
function opened() {
  const scroller = { top: 0 };
  const scrollToTop = vi.fn();
  return { scroller, scrollToTop, navigation: new Navigation({ scrollTop: () => scroller.top, scrollToTop }) };
}

test('each area keeps its place, and the same wish counts again', () => {
  const { navigation, scroller } = opened();
  const mail: NavigationRequest = { section: 'mail', target: { kind: 'mail', mailId: '5' } };
  // The offset is taken when the area changes: going to mail stores 300 for today. The second wish
  // stays in mail and stores nothing, and `show` then stores 20 for mail. Exams was never left, so
  // it gives 0.
  scroller.top = 300;
  navigation.goTo(mail);
  scroller.top = 20;
  navigation.goTo(mail, { refresh: false });
  navigation.show('today');
  expect([navigation.offsetOf('today'), navigation.offsetOf('mail'), navigation.offsetOf('exams')]).toEqual([
    300, 20, 0,
  ]);
  // The id counts both wishes, while `mailRefresh` stays at 1 because the second one asked for no
  // refresh.
  expect(navigation.state.get()).toMatchObject({ open: { mail: { id: 2 } }, mailRefresh: 1, current: 'today' });
  expect([...navigation.state.get().visited]).toEqual(['today', 'mail']);
});

test('choosing an open area leads to its top, and Today home from the page of the class', () => {
  const { navigation, scroller, scrollToTop } = opened();
  navigation.choose('today');
  expect(scrollToTop).toHaveBeenCalledTimes(1);
  expect(navigation.state.get().homeRequest).toBe(1);

  navigation.openClass('9', 'notices');
  // Stands in for Today's report that the class's page is showing. Without it, the next
  // `openClass` would send a new request instead of just scrolling up.
  navigation.classSectionChanged('notices');
  navigation.openClass('9');
  expect(scrollToTop).toHaveBeenCalledTimes(2);
  scroller.top = 500;
  navigation.choose('mail');
  navigation.openClass('9');
  // Coming from mail, the page is requested again, so the id is 2. No part was named, so the last
  // one shown, 'notices', is used.
  expect(navigation.state.get().open.today).toEqual({ id: 2, refId: '9', focus: 'notices' });
  navigation.choose('mail');
  navigation.choose('today');
  // The class's page still counts as open on Today, so choosing Today from mail also raises the
  // home request. The offset of 500 stored on leaving is set back to 0.
  expect(navigation.state.get().homeRequest).toBe(2);
  expect(navigation.offsetOf('today')).toBe(0);
});

test('a study draft asks before it takes the place of an unsent question', () => {
  const { navigation } = opened();
  const context = { module: 'Netze', day: null, topics: [] };
  const study = { handoff: { source: 'today', context }, generation: 4 } as const;
  navigation.studyInChat(study);
  expect(navigation.state.get()).toMatchObject({ current: 'chatgpt', study: { id: 1, mode: 'replace' } });

  // From here on the chat reports an unsent question. Before, no draft was followed, so the first
  // study went straight in as 'replace'.
  navigation.followChatDraft(() => 'edited');
  navigation.show('today');
  navigation.studyInChat(study);
  expect(navigation.state.get()).toMatchObject({ current: 'today', studyConflict: study, study: { id: 1 } });
  // Null drops the waiting study without using an id. It has to be sent again before 'keep' can
  // apply, and that one gets id 2.
  navigation.settleStudy(null);
  expect(navigation.state.get()).toMatchObject({ current: 'today', studyConflict: null });
  navigation.studyInChat(study);
  navigation.settleStudy('keep');
  expect(navigation.state.get()).toMatchObject({
    current: 'chatgpt',
    studyConflict: null,
    study: { id: 2, mode: 'keep', generation: 4 },
  });
});

test('the chat learns of a file while that is fetched, and opens with it, but not without it', async () => {
  const { navigation } = opened();
  const { state } = navigation;
  // Not awaited yet: an async function runs up to its first await at once, so `attachComing` can
  // be seen before the fetch ends.
  const failed = navigation.discussInChat(Promise.resolve(null));
  expect(state.get().attachComing).toBe(true);
  await failed;
  expect(state.get()).toMatchObject({ attachComing: false, attach: null, current: 'today' });
  const file = { token: 'a', name: 'Blatt.pdf', mime: 'application/pdf', extension: 'pdf', size: 1 };
  await navigation.discussInChat(Promise.resolve(file));
  // The failed fetch used no id, so the first real file gets 1.
  expect(state.get()).toMatchObject({ attachComing: false, attach: { id: 1, file }, current: 'chatgpt' });
});
