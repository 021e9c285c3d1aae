import axios, { type AxiosInstance } from 'axios';
import { HttpsCookieAgent } from 'http-cookie-agent/http';
import { CookieJar } from 'tough-cookie';
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { startServers, type Servers } from '.';
import { reachServers } from './reach.cjs';

let servers: Servers;
let browser: AxiosInstance;

const membershipsPage = '/ilias.php?baseClass=ilDashboardGUI&cmd=jumpToMemberships';

beforeAll(async () => {
  servers = await startServers();
});
afterAll(() => servers.close());
beforeEach(() => {
  const agent = new HttpsCookieAgent({ cookies: { jar: new CookieJar() }, keepAlive: true, ...servers.agent });
  browser = axios.create({ baseURL: 'https://zudirav.test', httpsAgent: agent, responseType: 'text' });
});

async function signIn(login: string): Promise<void> {
  const { password = '' } = servers.world.people.named(login);
  const hop = await browser.get<string>('/openidconnect.php');
  expect(hop.data).toContain('ZUZ-Konto');
  const back = 'https://zudirav.test/openidconnect.php';
  await browser.post('https://login.test/authorize', new URLSearchParams({ account: login, password, back }));
}

const page = async (address: string): Promise<string> => (await browser.get<string>(address)).data;

describe('the local zUdirav', () => {
  test('signs people in over the other site and shows each their own courses', async () => {
    expect(await page(membershipsPage)).toContain('cmd[doStandardAuthentication]');
    await signIn('azeidler');
    expect(await page(membershipsPage)).toContain('Netzwerke planen und einrichten');
    expect(await page(membershipsPage)).not.toContain('Objektorientiert programmieren');
    expect(await page('/ilias.php?baseClass=ilMailGUI')).toMatch(/Posteingang[^]*ungelesen/);
  });

  test('opens folders and files to members only, and sends its start page for what it does not know', async () => {
    await signIn('azeidler');
    const { repository } = servers.world;
    const address = (title: string): string =>
      `/ilias.php?baseClass=ilRepositoryGUI&ref_id=${repository.titled(title).refId}&cmd=view`;
    expect(await page(address('VLAN und Routing'))).toContain('switch-1.txt');
    expect(await page(address('Klassen und Objekte'))).toContain('es ist ein Fehler aufgetreten');
    expect(await page(address('Musterlösungen'))).toContain('es ist ein Fehler aufgetreten');
    expect(await page('/ilias.php?baseClass=ilRepositoryGUI&ref_id=1&cmd=view')).toContain('target=root_1');
    const file = await browser.get<ArrayBuffer>(
      `/goto.php?target=file_${repository.titled('Subnetze berechnen – Arbeitsblatt 3').refId}_download&client_id=zuz50`,
      { responseType: 'arraybuffer' },
    );
    expect(Buffer.from(file.data).subarray(0, 5).toString()).toBe('%PDF-');
    const named = Buffer.from(String(file.headers['content-disposition']), 'latin1').toString();
    expect(named).toBe('inline; filename="Subnetze berechnen – Arbeitsblatt 3.pdf"');
  });

  test('ends a sign-in at any moment, as a redirect or with the form in place of the page', async () => {
    await signIn('azeidler');
    servers.world.signIns.endAll();
    const redirected = await browser.get(membershipsPage, { maxRedirects: 0, validateStatus: () => true });
    expect([redirected.status, redirected.headers['location']]).toEqual([302, expect.stringContaining('/login.php')]);
    servers.world.platform.signedOut = 'form';
    const inPlace = await browser.get<string>(membershipsPage, { maxRedirects: 0 });
    expect(inPlace.data).toContain('cmd[doStandardAuthentication]');
    servers.world.platform.signedOut = 'redirect';
  });

  test('signs in to the Lernzeitkonto, while simpleclub and Outlook ask for the account themselves', async () => {
    await signIn('azeidler');
    const link = '/ilias.php?baseClass=ilLinkResourceHandlerGUI&ref_id=8575627&cmd=calldirectlink';
    expect(await page(link)).toMatch(/Amira Zeidler[^]*Bisherige Abwesenheiten/);
    const { password = '' } = servers.world.people.named('joezdemir');
    for (const [domain, start] of [
      ['simpleclub.test', 'https://simpleclub.test/'],
      ['outlook.test', 'https://outlook.test/mail/'],
    ] as const) {
      const asked = await page(start);
      expect(asked).toContain('Konto');
      const answers = { account: 'joezdemir', password, back: start };
      await browser.post(`https://login.${domain}/`, new URLSearchParams(answers));
      expect(await page(start)).toContain('Jonas Özdemir');
    }
  });

  test('fails as it is told', async () => {
    const { faults } = servers;
    faults.status('/login.php', 500);
    await expect(page('/login.php')).rejects.toMatchObject({ response: { status: 500 } });
    faults.add('/login.php', { kind: 'break-off' });
    await expect(page('/login.php')).rejects.toMatchObject({ code: 'ECONNRESET' });
    faults.add('/login.php', { kind: 'break-off', after: 100 });
    await expect(page('/login.php')).rejects.toThrow('aborted');
    const held = faults.hold('/login.php');
    const waiting = page('/login.php');
    await held.arrived;
    held.release();
    expect(await waiting).toContain('Anmeldung');
  });

  test("is reached by this process's own connections when they are led there", async () => {
    const undo = reachServers(servers);
    try {
      const { data } = await axios.get<string>('https://zudirav.test/login.php');
      expect(data).toContain('Anmeldung');
    } finally {
      undo();
    }
  });
});
