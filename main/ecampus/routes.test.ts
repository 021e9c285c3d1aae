/*
 * Checks how control ids are read from links, merged with known ones and joined into a query. The
 * HTML cases pass through `readPage` and `parseControlIds`; the others start from hand-made maps
 * with lower-case names, as the lookups expect.
 */
import { expect, test } from 'vitest';
import { readPage } from './page';
import { controlQuery, mergeControlIds, parseControlIds, routes } from './routes';

const link = (baseClass: string, cmdClass: string, cmdNode: string): string =>
  `<a href="ilias.php?cmdClass=${cmdClass}&amp;cmdNode=${cmdNode}&amp;baseClass=${baseClass}">x</a>`;
const folder = (nodes: string): string => link('ilMailGUI', 'ilMailFolderGUI', nodes);

// Each link votes for the first node as the base class's id and the last as the command class's,
// so the `x` in `12:x:ab` counts for neither. A tie yields no id. In the last case 12 beats 9 and
// `cd` beats `ab`, each by two votes to one.
test.each([
  [
    'the menu',
    `<nav class="il-maincontrols il-mainbar">${folder('12:ab')}</nav>`,
    { ilmailgui: '12', ilmailfoldergui: 'ab' },
  ],
  ['a tab', `<ul id="ilTab"><li>${folder('12:x:ab')}</li></ul>`, { ilmailgui: '12', ilmailfoldergui: 'ab' }],
  ['the text of a page', folder('12:ab'), {}],
  ['what an author put into a tab', `<ul id="ilSubTab"><li class="ilc_x">${folder('12:ab')}</li></ul>`, {}],
  ['a single id for two classes', `<ul id="ilTab">${folder('12')}</ul>`, {}],
  ['ids as no platform writes them', `<ul id="ilTab">${folder('12:AB')}</ul>`, {}],
  ['links that differ', `<ul id="ilTab">${folder('12:ab')}${folder('12:cd')}</ul>`, { ilmailgui: '12' }],
  [
    'most links',
    `<ul id="ilTab">${folder('12:ab')}${folder('12:cd')}${folder('9:cd')}</ul>`,
    { ilmailgui: '12', ilmailfoldergui: 'cd' },
  ],
])('learns from %s what it may', async (_where, html, ids) => {
  expect(Object.fromEntries(parseControlIds(await readPage(html)))).toEqual(ids);
});

test('builds the address of a page from its classes, all of which must be known', () => {
  const ids = new Map([
    ['ilmailgui', '12'],
    ['ilcontactgui', 'k3'],
    ['ilmailsearchgroupsgui', 'zz'],
  ]);
  expect(controlQuery(ids, routes.mailGroups)).toBe(
    'cmdClass=ilmailsearchgroupsgui&cmdNode=12:k3:zz&baseClass=ilMailGUI',
  );
  // The map lacks `ilmailfoldergui`, so there is no query rather than a partial one.
  expect(controlQuery(ids, routes.mailFolder)).toBeUndefined();
});

test('forgets all ids when the platform has numbered one anew', () => {
  const known = new Map([
    ['a', '1'],
    ['b', '2'],
  ]);
  expect([...mergeControlIds(known, new Map([['c', '3']])).keys()]).toEqual(['a', 'b', 'c']);
  // `b` went from 2 to 9, so `a` is dropped although nothing contradicts it.
  expect([...mergeControlIds(known, new Map([['b', '9']]))]).toEqual([['b', '9']]);
});
