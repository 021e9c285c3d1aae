import { expect, test } from 'vitest';
import { readPage } from '../page';
import { parseAccountIdHint, parseTableUserId } from './accountPages';

const table = (id: string): string =>
  `<a href="ilias.php?baseClass=ilTablePropertiesStorage&amp;table=x&amp;user_id=${id}">`;
const news = (id: string): string => `<a href="ilias.php?pdnews_${id}_blnav=1">`;
const section = (id: string): string => `"ilias.php?cmdClass=ilaccordionpropertiesstoragegui&user_id=${id}"`;

test.each([
  ['a mail list', parseTableUserId, table('48213') + table('48213'), '48213'],
  ['a mail list with two ids', parseTableUserId, table('48213') + table('5'), undefined],
  [
    'another address after the table',
    parseTableUserId,
    '"?baseClass=ilTablePropertiesStorage" "?user_id=5"',
    undefined,
  ],
  ['a dashboard', parseAccountIdHint, news('48213') + section('48213'), '48213'],
  ['a dashboard with two ids', parseAccountIdHint, news('48213') + section('5'), undefined],
])('reads whose page it is from %s', async (_what, read, html, id) => {
  expect(read(await readPage(html))).toBe(id);
});
