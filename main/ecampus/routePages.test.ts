/*
 * Checks how routes and the account id are learned from pages, against local servers started once
 * for the file. Each test signs in a client, calls the reading functions and counts requests in
 * `servers.arrivals`. That array is shared by the tests, so it is emptied before each one.
 */
import { beforeEach, expect, test } from 'vitest';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { getAccountId, knownAccountId } from './account/accountId';
import type { IliasClient } from './client';
import { getCourses } from './courses/dashboard';
import { fetchRoutePage } from './routePages';

const servers = await serversForTests();
beforeEach(() => void (servers.arrivals.length = 0));

/** The heading of the mailbox, or nothing when another page came. */
const mailboxTitle = (client: IliasClient): Promise<string | undefined> =>
  fetchRoutePage(client, 'mailFolder', {
    address: (query) => `${client.baseUrl}/ilias.php?${query}`,
    read: (page) => (page.first('table[id^="mail_folder_tbl_"]') ? page.$('#il_mhead_t_focus').text() : undefined),
  });

test('learns the way to a page once for all who ask, and anew when the platform has changed it', async () => {
  const client = await signedInClient(servers);
  const titles = await Promise.all([mailboxTitle(client), mailboxTitle(client)]);
  // Three requests: one shared page that teaches the route, then one mailbox page for each caller.
  expect([...titles, servers.arrivals.length]).toEqual([expect.any(String), titles[0], 3]);
  servers.arrivals.length = 0;
  servers.world.controls.renumber();
  expect(await mailboxTitle(client)).toBe(titles[0]);
  // At most the stale address, the teaching page and the new address; fewer when the stale answer
  // already taught the new ids.
  expect(servers.arrivals.length).toBeLessThanOrEqual(3);
});

test('finds out who is signed in, asking once', async () => {
  const client = await signedInClient(servers, 'joezdemir');
  expect(knownAccountId(client)).toBeUndefined();
  expect(await Promise.all([getAccountId(client), getAccountId(client)])).toEqual(['49102', '49102']);
  expect([await getAccountId(client), knownAccountId(client), servers.arrivals.length]).toEqual(['49102', '49102', 1]);
});

test('asks again after it could not find out', async () => {
  const client = await signedInClient(servers);
  servers.faults.status('ilMailGUI', 500);
  // The failure must not be kept, or the next call would reject too.
  await expect(getAccountId(client)).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  expect(await getAccountId(client)).toBe('48213');
});

test('knows who is signed in when another page has shown it', async () => {
  const client = await signedInClient(servers);
  // The link carries the account id within its `pdnews_48213_blnav` parameter.
  const html = '<html><a href="ilias.php?pdnews_48213_blnav=1">Neuigkeiten</a></html>';
  const answer = (): Response => new Response(html, { headers: { 'Content-Type': 'text/html' } });
  servers.faults.add('jumpToMemberships', { kind: 'answer', answer });
  await getCourses(client);
  expect(await getAccountId(client)).toBe('48213');
  // The one request is that of `getCourses`; the id cost none.
  expect(servers.arrivals).toHaveLength(1);
});
