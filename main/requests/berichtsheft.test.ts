/*
 * Tests the report book's requests against a simulated platform: a test signs in, often changes
 * the simulated reports directly, and compares them with the answers. The servers start once and
 * are shared by the whole file, while reports, faults and the download folder are renewed before
 * each test. `arrivals` grows with the requests that reach the servers, so tests remember its
 * length to prove how much was asked, or that nothing was.
 */
import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { BerichtsheftListing, BerichtsheftReport, ReportDayPreview } from '../../bridge/berichtsheft';
import { serversForTests } from '../../dev/servers/forTests';
import { asking, signedIn } from '../../dev/servers/requests';
import { fillReports, Reports } from '../../dev/servers/life/reports';
import type { IliasClient } from '../ecampus/client';
import type { ReportLinesDay } from '../services/berichtsheft/fillDays';
import { RunningDownloads } from '../services/downloads/runningDownloads';
import { MainTexts } from '../texts';
import { berichtsheftAnswers } from './berichtsheft';

const servers = await serversForTests();
const { world, arrivals, faults } = servers;
const amira = world.people.named('azeidler');
let reports: Reports;
/**
 * Kept outside the tests so that the clean-up can stop its keep-alive, even after a test that
 * failed halfway.
 */
let client: IliasClient | undefined;
let folder: string;

beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-reports-'));
  reports = new Reports();
  fillReports(reports, world.people);
  // Whatever a test saves, the hours are complete.
  for (const day of reports.weeks.flatMap(({ days }) => days)) day.hours ||= '0';
  // The running servers share this `world` object, so the new reports have to be put into it;
  // assigning the variable alone would not reach them.
  Object.assign(world, { reports });
  faults.clear();
});
afterEach(async () => {
  client?.stopKeepAlive();
  await rm(folder, { recursive: true });
});

/** The report book's requests, with Amira signed in, whose class has done this. */
async function openReports(lines?: readonly ReportLinesDay[]) {
  const { sessions, workspace, wrappers, client: signedInAs } = await signedIn(servers);
  client = signedInAs;
  // Without an implementation it answers undefined, which stands for a save dialog that was closed
  // without a choice.
  const askWhereToSave = vi.fn<(asking: unknown, question: { suggested: string }) => Promise<string | undefined>>();
  const known = { lines: () => Promise.resolve(lines), cachedLines: () => Promise.resolve(lines) };
  const answers = berichtsheftAnswers(wrappers, {
    sessions,
    workspace,
    reportLines: known,
    texts: new MainTexts(),
    runningDownloads: new RunningDownloads(),
    downloadFolder: () => folder,
    askWhereToSave,
  });
  // The generation as it was right after signing in. Requests that carry it are refused with
  // 'session-changed' once it no longer fits.
  return { ask: asking(answers), sessions, workspace, askWhereToSave, generation: sessions.state.generation };
}

/**
 * Functions, not weeks, because `reports` is replaced before each test; a week looked up here
 * would be missing or out of date. Index 0 is the current week, 2 the one handed in.
 */
const [thisWeek, lastWeek, submitted] = [0, 1, 2].map((ago) => () => reports.of(amira)[ago] ?? expect.fail());
const fail = (): never => expect.fail();

test('the list tells what each week offers, and no addresses', async () => {
  const { ask, sessions, workspace } = await openReports();
  // The last check reads `workspace.record`, so the workspace is loaded before the list is asked
  // for.
  await workspace.loaded(sessions.lease());
  const listing = await ask<BerichtsheftListing>('getBerichtsheft');
  const entries = listing.ok ? listing.data.entries : [];
  expect(listing).toMatchObject({ ok: true, data: { archive: true } });
  // The keys are compared in order, so this also pins the order of the actions. The new week comes
  // last in the list, though it is first in the stored record.
  expect(entries.slice(-4).map(({ status, actions }) => [status, Object.keys(actions)])).toEqual([
    ['rejected', ['edit', 'submit', 'print']],
    ['submitted', ['revoke', 'print']],
    ['in_progress', ['edit', 'submit', 'print']],
    ['new', ['edit', 'submit']],
  ]);
  // Actions are named without the addresses behind them, and no user id gets out to the page.
  expect(JSON.stringify(listing)).not.toMatch(/ilias\.php|user_id/);
  expect(workspace.record?.berichtsheft?.reports[0]).toMatchObject({ requestId: thisWeek?.().id, status: 'new' });
});

test('an empty number gets a proposal that counts on from the last one seen', async () => {
  const { ask } = await openReports();
  const [week, before] = [(thisWeek ?? fail)(), (lastWeek ?? fail)()];
  // The current week is the last of all, so its position equals their number.
  const place = reports.of(amira).length;
  expect(await ask('getBerichtsheftReport', week.id)).toMatchObject({
    data: { number: '', numberHint: { basis: 'position', position: place } },
  });
  // This read matters for the next one: it shows the app the number of the week before. Until then
  // the proposal rests on the position alone; afterwards it counts one week on. With 12 weeks, the
  // week before has number 11 and the proposal is '012'.
  expect(await ask('getBerichtsheftReport', before.id)).toMatchObject({ data: { numberHint: null } });
  expect(await ask('getBerichtsheftReport', week.id)).toMatchObject({
    data: { numberHint: { basis: 'counted', weeks: 1, value: String(place).padStart(3, '0') } },
  });
});

test('proposals come for each day, and those that were deleted are marked from then on', async () => {
  const week = (thisWeek ?? fail)();
  const [monday = '', tuesday = '', wednesday = ''] = week.days.map(({ date }) => date);
  const lesson = (date: string): ReportLinesDay => ({ date, module: 'Netzwerke', lines: ['VLANs eingerichtet'] });
  const { ask, generation } = await openReports([lesson(monday), lesson(tuesday)]);
  await ask('getBerichtsheft');
  const changes = { days: [{ date: tuesday, lines: ['Selbst geschrieben'] }] };
  // Both days are named as emptied, but Tuesday is saved with a line of its own. So only Monday
  // comes back as declined below.
  expect(await ask('saveBerichtsheftReport', week.id, changes, [monday, tuesday])).toMatchObject({ ok: true });
  // Asked out of order on purpose: the answer keeps the order of the question, and a day without
  // lessons is 'missing' instead of left out. `module: undefined` takes the lesson's field out of
  // the comparison, since `toEqual` ignores undefined properties.
  expect(await ask('getReportFillSources', week.id, [wednesday, monday, tuesday], generation)).toEqual({
    ok: true,
    data: {
      available: true,
      previousNumber: null,
      days: [
        { date: wednesday, status: 'missing', lines: [], moduleCode: null, moduleName: null },
        {
          ...lesson(monday),
          module: undefined,
          status: 'found',
          moduleCode: null,
          moduleName: 'Netzwerke',
          declined: true,
        },
        { ...lesson(tuesday), module: undefined, status: 'found', moduleCode: null, moduleName: 'Netzwerke' },
      ],
    },
  });
  // Declining a day directly marks it as well, with no save involved.
  await ask('declineReportLines', [tuesday], generation);
  expect(await ask('getReportFillSources', week.id, [tuesday], generation)).toMatchObject({
    data: { days: [{ declined: true }] },
  });
  // One generation back stands for a page that still belongs to an earlier sign-in.
  expect(await ask('declineReportLines', [tuesday], generation - 1)).toMatchObject({ code: 'session-changed' });
});

test('Today gets the first lines of a day, and asks for no second list at once or within a minute', async () => {
  const [week, before, locked] = [(thisWeek ?? fail)(), (lastWeek ?? fail)(), (submitted ?? fail)()];
  const taught = { date: locked.monday, module: 'Netzwerke', lines: ['Eins', 'Zwei', 'Drei'] };
  const { ask, generation } = await openReports([taught]);
  const preview = (day: string) => ask<ReportDayPreview>('getBerichtsheftDayPreview', day, generation);
  // Blank lines are skipped and the rest trimmed before two are taken, so 'Erste' and 'Zweite'
  // remain and 'Dritte' is cut.
  Object.assign(before.days[0] ?? {}, { lines: ['', ' Erste ', '', 'Zweite', 'Dritte'] });
  const start = arrivals.length;
  // Both previews start together and both need the list of weeks, which is where a second fetch
  // could slip in.
  expect(await Promise.all([before.monday, locked.monday].map(preview))).toEqual([
    { ok: true, data: { kind: 'report', lines: ['Erste', 'Zweite'] } },
    { ok: true, data: { kind: 'suggestion', lines: ['Eins', 'Zwei'] } },
  ]);
  const lists = arrivals.slice(start).filter(({ url }) => url.includes('cmd=reportsstudent.list'));
  // The list may take several addresses, so the test counts repeats and not requests: a set as
  // large as the list means that none was fetched twice.
  expect(new Set(lists.map(({ url }) => url)).size).toBe(lists.length);
  const asked = arrivals.length;
  expect(await preview(week.monday)).toEqual({ ok: true, data: { kind: 'report', lines: [] } });
  // The one request is for the week's report; the list from before is used again.
  expect(arrivals.length - asked).toBe(1);
  // The submitted week's Monday has a lesson to suggest, but its second day has none, so all there
  // is to say is that it is locked. Neither this nor the unknown date costs a request.
  expect(await preview(locked.days[1]?.date ?? '')).toEqual({ ok: true, data: { kind: 'locked' } });
  expect(await preview('2020-01-01')).toEqual({ ok: true, data: { kind: 'missing' } });
  expect(arrivals.length - asked).toBe(1);
});

test('a submission that arrived before the sign-in ended is never called failed alone', async () => {
  const { ask, sessions } = await openReports();
  const week = (lastWeek ?? fail)();
  // Ends the sign-ins once the form is in: the platform has the report, but the app finds itself
  // signed out and cannot see that.
  reports.afterForm = () => world.signIns.endAll();
  const { data: seen } = (await ask('getBerichtsheftReport', week.id)) as { data?: unknown };
  expect(await ask('submitBerichtsheftReport', week.id, {}, seen)).toMatchObject({
    code: 'session-expired',
    reason: 'unconfirmed',
  });
  // The week did arrive although the answer is an error, which is why that error has to say
  // 'unconfirmed'.
  expect([week.state, sessions.state.status]).toEqual(['submitted', 'expired']);
});

test('what is not a change of a report is refused before the platform is asked', async () => {
  const { ask } = await openReports();
  const asked = arrivals.length;
  // Wrong in turn: a list instead of an object, a number that is no string, a word for `external`,
  // more days than a week has, a German date, a line that is no string, and hours given as a
  // number.
  for (const changes of [
    [],
    { number: 7 },
    { external: 'ja' },
    { days: Array(8).fill({ date: '2026-03-02' }) },
    { days: [{ date: '2.3.2026' }] },
    { days: [{ date: '2026-03-02', lines: [1] }] },
    { days: [{ date: '2026-03-02', hours: 8 }] },
  ]) {
    // The changes serve as the message, so a failure tells which of them got through.
    expect(await ask('saveBerichtsheftReport', '1', changes), JSON.stringify(changes)).toMatchObject({
      code: 'invalid-input',
    });
  }
  expect(arrivals.length).toBe(asked);
});

test('a week is handed in only by somebody who has seen all of it', async () => {
  const { ask } = await openReports();
  const week = (lastWeek ?? fail)();
  const { data } = (await ask('getBerichtsheftReport', week.id)) as { data: BerichtsheftReport };
  const [monday, ...others] = data.days;
  const asked = arrivals.length;
  // Each case spoils one part of a report that was really read and leaves the rest intact, so a
  // refusal can only come from that part.
  for (const seen of [
    undefined,
    { ...data, remarks: undefined },
    { ...data, days: undefined },
    { ...data, days: [{ ...monday, lines: undefined }, ...others] },
    { ...data, days: [{ ...monday, hours: 8 }, ...others] },
  ]) {
    expect(await ask('submitBerichtsheftReport', week.id, {}, seen)).toMatchObject({ code: 'invalid-input' });
  }
  // Checked before the next step, which does need the platform to find out that the report has
  // changed.
  expect(arrivals.length).toBe(asked);
  // Changes the week behind the app's back, as if it had been edited on another device. What was
  // seen is complete but out of date, and nothing may be handed in.
  Object.assign(week, { remarks: 'Am Handy' });
  expect(await ask('submitBerichtsheftReport', week.id, {}, data)).toMatchObject({ reason: 'report-changed' });
  expect(reports.received).toEqual([]);
});

test('a day that was emptied is known to stay so before the week is called saved', async () => {
  const { ask, workspace } = await openReports();
  const week = (lastWeek ?? fail)();
  const changes = { days: [{ date: week.monday, lines: [] }] };
  let written: () => void = () => undefined;
  // Saving the workspace hangs until `written` is called, which holds the request at the very step
  // under test.
  const keep = vi.spyOn(workspace, 'save').mockReturnValue(new Promise((resolve) => (written = resolve)));
  const answered = vi.fn();
  const saving = ask('saveBerichtsheftReport', week.id, changes, [week.monday]).then(answered);
  await vi.waitFor(() => expect(keep).toHaveBeenCalled());
  // Gives pending promises a full turn. Without it, an answer sent too early might not have shown
  // yet and the next line would pass for the wrong reason.
  await new Promise(setImmediate);
  expect(answered).not.toHaveBeenCalled();
  written();
  await saving;
  expect(answered.mock.lastCall).toMatchObject([{ ok: true }]);
});

test('a download replaces the old file as a whole, and comes to nothing with the sign-in', async () => {
  const { ask, sessions, askWhereToSave, generation } = await openReports();
  const week = (lastWeek ?? fail)();
  // No place was chosen, so nothing is saved; that is a success without data, not an error.
  expect(await ask('downloadBerichtsheftReport', week.id, generation)).toEqual({ ok: true, data: null });
  expect(path.basename(askWhereToSave.mock.calls[0]?.[1].suggested ?? '')).toMatch(/^Ausbildungsnachweis_KW_.*\.pdf$/);

  const file = path.join(folder, 'Archiv.zip');
  // The old content is a tell-tale: a download that wrote into the file before it was complete
  // would spoil it.
  await writeFile(file, 'old');
  askWhereToSave.mockResolvedValue(file);
  // The platform now sends something other than a fitting PDF, and each kind has to come back with
  // its own reason.
  for (const [printed, reason] of [
    ['archive', 'berichtsheft-download-unexpected'],
    ['too-large', 'berichtsheft-download-too-large'],
  ] as const) {
    reports.printed = printed;
    expect(await ask('downloadBerichtsheftReport', week.id, generation)).toMatchObject({ reason });
  }
  reports.printed = 'web-page';
  expect(await ask('downloadBerichtsheftReport', week.id, generation)).toMatchObject({ code: 'ecampus-unavailable' });
  // After three failed downloads the old file is still whole.
  expect(await readFile(file, 'utf8')).toBe('old');

  expect(await ask('downloadBerichtsheftArchive', generation)).toEqual({
    ok: true,
    data: { fileName: 'Archiv.zip', filePath: file },
  });
  // 'PK' begins a ZIP, so the new content has taken the place of 'old'.
  expect((await readFile(file)).subarray(0, 2).toString()).toBe('PK');
  // Removed first, so that whatever the folder holds at the end can only come from the last
  // download.
  await rm(file);
  // Signs out while the question of where to save is still open, so a place is chosen for a
  // session that has ended.
  askWhereToSave.mockImplementationOnce(() => {
    sessions.signOut();
    return Promise.resolve(file);
  });
  expect(await ask('downloadBerichtsheftArchive', generation)).toMatchObject({ code: 'session-changed' });
  // Empty means that neither the archive nor a partly written file was left behind.
  expect(await readdir(folder)).toEqual([]);
});
