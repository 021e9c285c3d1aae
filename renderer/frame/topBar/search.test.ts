/*
 * Checks the search of destinations by their German labels, and which key presses open the search
 * depending on where the focus is. The second part sends real keydown events through a small page,
 * so that the target is set by the DOM.
 */
import { beforeEach, expect, test } from 'vitest';
import { startTexts, translate } from '../../kit/texts/texts';
import { findDestinations, opensSearch } from './search';

beforeEach(() => {
  localStorage.setItem('tovilo_language', 'de');
  startTexts();
  // One element for each case: plain text, a text field, a checkbox, an element nested in editable
  // content, and a textbox by role only.
  document.body.innerHTML =
    '<main><p></p><input><input type="checkbox"><div contenteditable><b></b></div><i role="textbox"></i></main>';
});

// 'ein' also matches inside 'Posteingang', and ' KONTO ' is trimmed and lowercased first.
test.each([
  ['post', ['Posteingang']],
  ['ein', ['Posteingang', 'Einstellungen']],
  [' KONTO ', ['Lernzeitkonto']],
  ['xyz', []],
])('%j finds %j', (query, labels) => {
  expect(findDestinations(query, translate).map(({ label }) => label)).toEqual(labels);
});

test('an empty query lists every destination', () => {
  expect(findDestinations(' ', translate)).toHaveLength(11);
});

test.each([
  ['p', { ctrlKey: true, key: 'k' }, true],
  ['p', { metaKey: true, key: 'K' }, true],
  ['p', { key: 'k' }, false],
  ['p', { ctrlKey: true, key: 'j' }, false],
  ['input', { ctrlKey: true, key: 'k' }, false],
  ['[type=checkbox]', { ctrlKey: true, key: 'k' }, true],
  ['b', { ctrlKey: true, key: 'k' }, false],
  ['i', { ctrlKey: true, key: 'k' }, false],
])('in <%s>, %o opens the search: %s', (place, keys, opens) => {
  // If the selector found nothing, this would stay empty and the comparison would fail.
  const pressed: boolean[] = [];
  const listen = (event: KeyboardEvent) => pressed.push(opensSearch(event));
  window.addEventListener('keydown', listen, { once: true });
  document.querySelector(place)?.dispatchEvent(new KeyboardEvent('keydown', { ...keys, bubbles: true }));
  expect(pressed).toEqual([opens]);
});
