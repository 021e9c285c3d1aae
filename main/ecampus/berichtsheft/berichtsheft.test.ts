import { beforeEach, expect, test, vi } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { html, pageResponse } from '../../../dev/servers/html';
import { fillReports, Reports, type WeekReport } from '../../../dev/servers/life/reports';
import type { IliasClient } from '../client';
import {
  berichtsheftNumbersRead,
  fetchBerichtsheftArchive,
  fetchBerichtsheftReportFile,
  getBerichtsheft,
  getBerichtsheftReport,
  lastBerichtsheftListing,
  previousBerichtsheftNumber,
  saveBerichtsheftReport,
  submitBerichtsheftReport,
} from './berichtsheft';

const servers = await serversForTests();
const { world, faults, arrivals } = servers;
const amira = world.people.named('azeidler');
let client: IliasClient;
let reports: Reports;
/** This week's report, still empty, and the one before. */
let week: WeekReport;
let lastWeek: WeekReport;

beforeEach(async () => {
  reports = new Reports();
  fillReports(reports, world.people);
  // Whatever a test saves, the hours are complete.
  for (const day of reports.weeks.flatMap(({ days }) => days)) day.hours ||= '0';
  Object.assign(world, { reports });
  const [first, second] = reports.of(amira);
  [week, lastWeek] = [first ?? expect.fail(), second ?? expect.fail()];
  faults.clear();
  client = await signedInClient(servers, amira.login, { activeRateLimitMs: 0 });
  return () => client.stopKeepAlive();
});

/** How often the platform was asked meanwhile, and what it was asked for. */
async function asked(work: () => Promise<unknown>): Promise<readonly string[]> {
  const before = arrivals.length;
  await work();
  return arrivals.slice(before).map(({ url }) => /cmd=([\w.]+)/.exec(url)?.[1] ?? url);
}

test('lists all weeks, whichever page was looked at last', async () => {
  for (const offset of [0, 10, 20]) {
    reports.turn(amira, { ascending: false, offset });
    const rows = await getBerichtsheft(client);
    expect(rows.map(({ requestId }) => requestId)).toEqual(
      reports
        .of(amira)
        .map(({ id }) => id)
        .reverse(),
    );
  }
  reports.pageLength = 100;
  reports.turn(amira, { by: 'status', ascending: true, offset: 0 });
  expect(
    await asked(async () => {
      const days = (await getBerichtsheft(client)).map(({ periodStart }) => periodStart);
      expect(days).toEqual(days.toSorted());
    }),
  ).toEqual(['reportsstudent.list']);
  Object.assign(reports, { takesRows: false, pageLength: 1 });
  await expect(getBerichtsheft(client)).rejects.toThrow('more than 20 pages');
  Object.assign(reports, { pageLength: 10, repeatsFirstPage: true });
  await expect(getBerichtsheft(client)).rejects.toThrow('unexpected page');
  expect(lastBerichtsheftListing(client)?.entries).toHaveLength(reports.of(amira).length);
});

test('asks for all weeks at once, and turns the pages where the platform keeps to ten', async () => {
  const weeks = reports.of(amira);
  const pagesRead = async () => {
    const steps = await asked(async () => expect(await getBerichtsheft(client)).toHaveLength(weeks.length));
    return steps.filter((step) => step === 'reportsstudent.list').length;
  };
  expect(await pagesRead()).toBe(2);
  // The platform remembers the number of rows.
  expect(await pagesRead()).toBe(1);
  Object.assign(reports, { takesRows: false, pageLength: 10 });
  expect(await pagesRead()).toBe(1 + Math.ceil(weeks.length / 10));
});

test('opens a listed week with one request, also after the platform has numbered its pages anew', async () => {
  await getBerichtsheft(client);
  expect(await asked(() => getBerichtsheftReport(client, lastWeek.id))).toEqual(['reportsstudent.edit']);
  expect(berichtsheftNumbersRead(client)).toEqual(new Map([[lastWeek.id, lastWeek.number]]));
  expect(previousBerichtsheftNumber(client, week.id)).toBe(lastWeek.number);
  world.controls.renumber();
  expect(await getBerichtsheftReport(client, week.id)).toMatchObject({ requestId: week.id, canSubmit: true });
  const accepted = reports.of(amira).at(-1)?.id ?? '';
  await expect(getBerichtsheftReport(client, accepted)).rejects.toThrow('cannot be edited (Angenommen)');
  // Handed in on another computer after it was listed.
  week.state = 'submitted';
  await expect(saveBerichtsheftReport(client, week.id, { remarks: 'Neu' })).rejects.toMatchObject({
    reason: 'report-closed',
  });
});

test('saves what has changed, and leaves the rest as it is', async () => {
  const [monday = expect.fail()] = lastWeek.days;
  const before = structuredClone(lastWeek);
  await getBerichtsheft(client);
  reports.writesPoints = true;
  const changes = { remarks: 'Erste Zeile\nZweite Zeile', days: [{ date: monday.date, hours: '7,5' }] };
  const steps = await asked(async () => {
    expect((await saveBerichtsheftReport(client, lastWeek.id, changes)).days[0]?.hours).toBe('7.5');
  });
  // Of the list, the page with the week is enough.
  expect(steps).toEqual(['reportsstudent.list', 'reportsstudent.edit', 'post', 'reportsstudent.edit']);
  expect(reports.received[0]?.fields['remarks']).toBe('Erste Zeile\r\nZweite Zeile');
  expect(lastWeek).toMatchObject({ number: before.number, section: before.section, state: 'in-progress' });
  expect(lastWeek.days.map(({ lines }) => lines)).toEqual(before.days.map(({ lines }) => lines));
  // Where the week has moved to another page, all are read.
  Object.assign(reports, { takesRows: false, pageLength: 4 });
  await saveBerichtsheftReport(client, lastWeek.id, { number: '9' });
  expect(lastWeek.number).toBe('9');
});

test('a week is saved only when the platform shows every value', async () => {
  const date = lastWeek.monday;
  const changes = { number: '77', days: [{ date, lines: ['Neu', 'Auch neu'] }] };
  reports.lostFields.add(`${date}_text2`);
  await expect(saveBerichtsheftReport(client, lastWeek.id, changes)).rejects.toMatchObject({
    reason: 'not-kept',
    message: `zUdirav did not keep ${date}_text2. The report may not be saved.`,
  });
  reports.lostFields.clear();
  reports.refusal = 'Der Zeitraum ist gesperrt.';
  await expect(saveBerichtsheftReport(client, lastWeek.id, changes)).rejects.toMatchObject({
    code: 'refused',
    ecampusMessage: 'Der Zeitraum ist gesperrt.',
  });
  const noHours = { days: [{ date, hours: '' }] };
  await expect(saveBerichtsheftReport(client, lastWeek.id, noHours)).rejects.toMatchObject({ code: 'refused' });
  await saveBerichtsheftReport(client, lastWeek.id, changes);
  // With a token that has run out the platform does nothing, and says nothing.
  const held = faults.hold('cmd=post');
  const late = saveBerichtsheftReport(client, lastWeek.id, { number: '78' });
  await held.arrived;
  const token = vi.spyOn(world.signIns, 'tokenOf').mockReturnValue('another');
  held.release();
  await expect(late).rejects.toMatchObject({ reason: 'not-kept' });
  token.mockRestore();
  expect(lastWeek.number).toBe('77');
});

test('a week is submitted once, and counts as submitted when the list shows it', async () => {
  await getBerichtsheft(client);
  const steps = await asked(async () => {
    expect(await submitBerichtsheftReport(client, lastWeek.id)).toMatchObject({ status: 'submitted' });
  });
  expect(steps).toEqual(['reportsstudent.list', 'reportsstudent.edit', 'post', 'reportsstudent.list']);
  expect(lastBerichtsheftListing(client)?.entries.find(({ requestId }) => requestId === lastWeek.id)?.status).toBe(
    'submitted',
  );
  expect(reports.received.map(({ button }) => button)).toEqual(['submit']);

  reports.showsSubmissions = false;
  await expect(submitBerichtsheftReport(client, week.id)).rejects.toMatchObject({ reason: 'unconfirmed' });
  reports.showsSubmissions = true;
  const rows = await getBerichtsheft(client);
  expect(rows.find(({ requestId }) => requestId === week.id)?.status).toBe('submitted');
  expect(reports.received).toHaveLength(2);
});

test.each([
  ['its words', () => undefined],
  // Another page, as in the browser, has shown them already.
  ['no word', () => faults.add('/error.php', { kind: 'answer', answer: () => pageResponse(html`<html></html>`) })],
])('an error page with %s behind a week says nothing of it: the platform is asked what it has', async (_, words) => {
  const ending = (acted: boolean) => {
    faults.errorPage('cmd=post', { acted });
    words();
  };
  const changes = { remarks: 'Neu' };
  ending(false);
  await expect(saveBerichtsheftReport(client, lastWeek.id, changes)).rejects.toMatchObject({ reason: 'not-kept' });
  ending(true);
  expect(await saveBerichtsheftReport(client, lastWeek.id, changes)).toMatchObject(changes);
  ending(false);
  await expect(submitBerichtsheftReport(client, lastWeek.id)).rejects.toMatchObject({ reason: 'unconfirmed' });
  ending(true);
  expect(await submitBerichtsheftReport(client, lastWeek.id)).toMatchObject({ status: 'submitted' });
});

test('what ends behind a submission leaves it unconfirmed, what ends before it does not', async () => {
  reports.refusal = 'Bitte zuerst die Nummer eintragen.';
  await expect(submitBerichtsheftReport(client, week.id)).rejects.not.toHaveProperty('reason');
  reports.afterForm = () => world.signIns.endAll();
  await expect(submitBerichtsheftReport(client, week.id)).rejects.toMatchObject({
    code: 'session-expired',
    reason: 'unconfirmed',
  });
  expect(week.state).toBe('submitted');
  await expect(submitBerichtsheftReport(client, lastWeek.id)).rejects.not.toHaveProperty('reason');
  expect(reports.received).toHaveLength(2);
});

test('downloads a week and the archive, and says when there is none', async () => {
  const options = { maxBytes: 1_000_000 };
  expect(await fetchBerichtsheftArchive(client, options)).toMatchObject({ contentType: 'application/zip' });
  expect(await asked(() => fetchBerichtsheftReportFile(client, lastWeek.id, options))).toEqual([
    'reportsstudent.print',
  ]);
  const unavailable = { code: 'not-found', reason: 'berichtsheft-download-unavailable' };
  await expect(fetchBerichtsheftReportFile(client, week.id, options)).rejects.toMatchObject(unavailable);
  reports.archive = undefined;
  await getBerichtsheft(client);
  await expect(fetchBerichtsheftArchive(client, options)).rejects.toMatchObject(unavailable);
});
