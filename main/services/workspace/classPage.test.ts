/*
 * Follows one record through successive readings of a class page, each built on the record before,
 * and pins the fingerprints themselves, since stored ones are compared with new ones.
 */
import { expect, test } from 'vitest';
import { emptyAccountRecord } from './accountRecord';
import { classPageOf, withClassPage } from './classPage';

const page = (announcements: string[], names: string[] = ['Kim'], title = 'Klasse', refId = '9') =>
  classPageOf({
    group: { refId, title },
    buildings: { classroom: '7' },
    announcements,
    representatives: names.map((name) => ({ name })),
  });

test('other notices of the same class are news, with the announcements that are new', () => {
  const first = withClassPage(emptyAccountRecord, page(['Montag frei']), 1);
  expect(first).toMatchObject({ attention: [], classPage: { noticesChangedAt: null, noticesChangedParts: [] } });
  // The title is no part of the fingerprint, so an empty one is no news, and the earlier title
  // stays.
  const same = withClassPage(first, page(['Montag frei'], ['Kim'], ''), 2);
  expect(same).toMatchObject({ attention: [], classPage: { title: 'Klasse', readAt: 2 } });

  // A part depends on the text of its announcement alone, so a page with nothing else on it gives
  // the expected value.
  const [added] = page(['Dienstag Prüfung']).noticesParts;
  const changed = withClassPage(same, page(['Montag frei', 'Dienstag Prüfung']), 3);
  expect(changed.classPage).toMatchObject({ noticesChangedAt: 3, noticesChangedParts: [added] });
  // Only the representative differs: that is news, but no announcement is new, and the item of
  // time 3 gives way to this one.
  const again = withClassPage(changed, page(['Montag frei', 'Dienstag Prüfung'], ['Lou']), 4);
  expect(again.classPage).toMatchObject({ noticesChangedAt: 4, noticesChangedParts: [] });
  expect(again.attention).toEqual([
    { id: `notices:${again.classPage?.noticesFingerprint}`, kind: 'notices', target: 'class:9', firstSeen: 4 },
  ]);

  // Without an earlier reading of class 10 there is nothing to compare, so nothing counts as
  // changed.
  const other = withClassPage(again, page(['Willkommen'], [], 'Neue Klasse', '10'), 5);
  expect(other.classPage).toMatchObject({ refId: '10', noticesChangedAt: null });
  // The page of the last class opens nowhere any more.
  expect(other.attention).toEqual([]);
});

// The window makes the same fingerprints to find what changed.
test('announcements are remembered as fingerprints', () => {
  expect(page(['<div>Prüfung in Raum 2.14 – bitte früh da sein</div>']).noticesParts).toEqual(['92e3e04730569252']);
  expect(page(['Montag frei'], [])).toMatchObject({
    noticesFingerprint: 'a0958d9c58b8a06b',
    noticesParts: ['cffa870cceacf4b1'],
  });
});
