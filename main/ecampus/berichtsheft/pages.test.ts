import { describe, expect, test } from 'vitest';
import type { ReportChanges } from '../../../bridge/berichtsheft';
import { readPage } from '../page';
import { labelOf, readForm } from '../forms/labelledForm';
import { isStored } from '../forms/isStored';
import { berichtsheftFormValues } from './formValues';
import { parseBerichtsheftArchiveUrl, parseBerichtsheftEntries, parseBerichtsheftTablePage } from './listPage';
import { parseBerichtsheftReport } from './weekPage';

const place = { baseUrl: 'https://zudirav.test', today: '2026-03-02' };
const reports = 'baseClass=ilUIPluginRouterGUI&cmdClass=ildigitalreportsgui';

const listOf = (rows: string, headers = '<th>Status</th><th>Zeitraum</th><th>Bemerkungen</th><th>Aktionen</th>') =>
  readPage(`<table><tr><td>Zeitraum</td></tr></table>
    <table><thead><tr>${headers}</tr></thead><tbody>${rows}</tbody></table>`);
const row = (period: string, { status = 'Neu', remarks = '', actions = '' } = {}): string =>
  `<tr><td>${status}</td><td>${period}</td><td>${remarks}</td><td>${actions}</td></tr>`;

describe('the list of weeks', () => {
  test.each([
    ['01.09.2025 - 05.09.2025', '2025-09-01', '2025-09-05', 36, 2025],
    ['1. Sep. 2025 bis 5. Sep. 2025', '2025-09-01', '2025-09-05', 36, 2025],
    ['01.09.2025–05.09.2025', '2025-09-01', '2025-09-05', 36, 2025],
    ['29.12.2025-02.01.2026', '2025-12-29', '2026-01-02', 1, 2026],
    ['30. Dez 2024 - 3. Jan 2025', '2024-12-30', '2025-01-03', 1, 2025],
    ['23. Feb 2026 - Gestern', '2026-02-23', '2026-03-01', 9, 2026],
    ['01.01.2027', '2027-01-01', '2027-01-01', 53, 2026],
    ['31.02.2025 - 05.03.2025', undefined, '2025-03-05', 10, 2025],
    ['Woche 3', undefined, undefined, undefined, undefined],
  ])('reads the period %s', async (period, periodStart, periodEnd, calendarWeek, calendarWeekYear) => {
    const [entry] = parseBerichtsheftEntries(await listOf(row(period)), place);
    const { periodStart: from, periodEnd: to, calendarWeek: week, calendarWeekYear: year } = entry ?? {};
    expect([entry?.periodLabel, from, to, week, year]).toEqual([
      period,
      periodStart,
      periodEnd,
      calendarWeek,
      calendarWeekYear,
    ]);
  });

  test.each([
    ['Nicht angenommen', 'rejected'],
    ['Angenommen', 'accepted'],
    ['Eingereicht am 3.', 'submitted'],
    ['In Bearbeitung', 'in_progress'],
    ['neu', 'new'],
    ['Neu (2)', 'unknown'],
  ])('takes the status %s for %s', async (status, expected) => {
    const entries = parseBerichtsheftEntries(await listOf(row('Woche 1', { status })), place);
    expect(entries.map((entry) => entry.status)).toEqual([expected]);
  });

  test('finds what a row links to by command, else by title', async () => {
    const actions = `
      <a href="ilias.php?cmd=reportsstudent.edit&amp;request_id=77&amp;user_id=5#top">Öffnen</a>
      <a href="ilias.php?cmd=reportsstudent.edit&amp;request_id=79">Bearbeiten</a>
      <button data-action="ilias.php?request_id=78">Drucken</button>
      <a href="ilias.php?request_id=1">Hilfe</a>`;
    const rows = [
      row('', { actions }),
      row('Woche 1', { remarks: 'Bitte\n ergänzen:<br>Mittwoch', actions }),
      '<tr></tr>',
    ];
    expect(parseBerichtsheftEntries(await listOf(rows.join('')), place)).toEqual([
      {
        periodLabel: 'Woche 1',
        dueDateLabel: '',
        status: 'new',
        statusLabel: 'Neu',
        remarks: 'Bitte ergänzen:\nMittwoch',
        requestId: '77',
        actions: {
          edit: 'https://zudirav.test/ilias.php?cmd=reportsstudent.edit&request_id=77&user_id=5#top',
          print: 'https://zudirav.test/ilias.php?request_id=78',
        },
      },
    ]);
  });

  test('knows its columns by what they are sorted by, and is no list without a period', async () => {
    const sorted = (key: string, title: string): string =>
      `<th><a href="ilias.php?x_table_nav=${key}:asc:0">${title}</a></th>`;
    const headers = sorted('status', 'État') + sorted('period', 'Période') + sorted('remarks', 'Notes') + '<th></th>';
    const page = await listOf(row('01.09.2025 - 05.09.2025'), headers);
    expect(parseBerichtsheftEntries(page, place)).toMatchObject([{ statusLabel: 'Neu', periodEnd: '2025-09-05' }]);
    expect(parseBerichtsheftTablePage(page)).toEqual({ navParameter: 'x_table_nav' });
    const other = await listOf(row('01.09.2025 - 05.09.2025'), '<th>Status</th><th>Titel</th>');
    expect([parseBerichtsheftEntries(other, place), parseBerichtsheftTablePage(other)]).toEqual([[], undefined]);
  });

  test('offers the archive of the platform, and none from elsewhere', async () => {
    const link = (origin: string, cmd: string, query = reports): string =>
      `<a href="${origin}/ilias.php?cmd=${cmd}&amp;${query.replace('&', '&amp;')}">Archiv</a>`;
    const own = link('', 'reportsstudent.downloadArchive');
    const others = [
      link('https://elsewhere.test', 'archive'),
      link('', 'reportsstudent.list'),
      link('', 'archive', 'baseClass=ilMailGUI'),
      '<a href="https://:cmd=archive">Archiv</a>',
    ].join('');
    expect(parseBerichtsheftArchiveUrl(await readPage(others + own), place)).toBe(
      `https://zudirav.test/ilias.php?cmd=reportsstudent.downloadArchive&${reports}`,
    );
    expect(parseBerichtsheftArchiveUrl(await readPage(others), place)).toBeUndefined();
  });
});

const weekPage = readPage(`
  <form action="ilias.php?${reports}&cmd=list"><input type="hidden" name="page" value="1"></form>
  <form action="ilias.php?${reports}&cmd=post&fallbackCmd=save&rtoken=abc" method="POST">
    <div class="ilFormHeader"><h2 class="ilHeader">KW 36</h2></div>
    <input type="hidden" name="request_id" value="77">
    <div class="form-group"><label class="control-label" for="nr">Nummer <span class="asterisk">*</span></label>
      <input id="nr" name="number" maxlength="6"></div>
    <div class="form-group"><label class="control-label">Betrieb *</label><input type="checkbox" name="external" checked></div>
    <input name="total_hours" value="7,5" readonly>
    <div class="ilFormHeader"><h2 class="ilHeader">Montag</h2><input type="SUBMIT" name="cmd[save]" value="Speichern"></div>
    <div class="form-group"><input name="2025-09-01_text3" value="drei" maxlength="90"></div>
    <div class="form-group"><input name="2025-09-01_text1" value="eins" maxlength="80"></div>
    <div class="form-group"><input name="2025-09-01_hours" value="7,5"></div>
    <input name="2025-09-02_hours"><input name="gone" disabled><input type="file" name="file">
    <select name="kind"><option>a</option><option value="b" selected>B</option></select>
    <textarea name="remarks">Zeile 1
Zeile 2</textarea>
    <button name="cmd[save]">Speichern</button><button name="cmd[saveSubmit]">Speichern und Einreichen</button>
    <button name="cmd[list]">Abbrechen</button><button type="button" name="help">Hilfe</button>
  </form>`);

describe('the form of a week', () => {
  test('is read with its days, also where a line is missing', async () => {
    expect(parseBerichtsheftReport(await weekPage, place)?.report).toEqual({
      requestId: '77',
      title: 'KW 36',
      number: '',
      section: '',
      remarks: 'Zeile 1\nZeile 2',
      totalHours: '7,5',
      external: true,
      days: [
        { date: '2025-09-01', label: 'Montag', lines: ['eins', '', 'drei'], hours: '7,5', maxLineLength: 80 },
        { date: '2025-09-02', label: '2025-09-02', lines: [], hours: '' },
      ],
      canSubmit: true,
      maxLengths: { number: 6 },
    });
    expect(parseBerichtsheftReport(await readPage(`<form action="?${reports}"><input name="a"></form>`), place)).toBe(
      undefined,
    );
  });

  test('is read with all that it sends', async () => {
    const page = await weekPage;
    const element = page.all('form')[1] ?? expect.fail();
    const form = readForm(page, element, place.baseUrl);
    expect(form).toMatchObject({ method: 'post', rtoken: 'abc', fallbackCmd: 'save' });
    expect(form?.submitCommands.map(({ name, kind }) => [name, kind])).toEqual([
      ['cmd[save]', 'save'],
      ['cmd[saveSubmit]', 'submit'],
      ['cmd[list]', 'cancel'],
    ]);
    expect(form?.fields.filter(({ required }) => required).map(({ name, label }) => [name, label])).toEqual([
      ['number', 'Nummer'],
      ['external', 'Betrieb'],
    ]);
    expect(form?.fields.find(({ name }) => name === 'kind')?.value).toBe('b');
    const hours = page.first('[name="2025-09-02_hours"]') ?? expect.fail();
    expect(labelOf(page, element, hours)).toEqual({ required: false });
  });

  test.each<[ReportChanges, string | object]>([
    [
      { number: '041', external: false, days: [{ date: '2025-09-01', lines: ['neu'], hours: '8' }] },
      { number: '041', external: false, '2025-09-01_text1': 'neu', '2025-09-01_text3': '', '2025-09-01_hours': '8' },
    ],
    [
      { remarks: 'a\nb', days: [{ date: '2025-09-02', lines: [], hours: '0' }] },
      { remarks: 'a\nb', '2025-09-02_hours': '0' },
    ],
    [{ section: 'x' }, 'The report form has no field "section".'],
    [{ number: '1\n2' }, '"number" is a single line and cannot take line breaks.'],
    [{ number: '1234567' }, '"number" takes at most 6 characters, not 7.'],
    [{ days: [{ date: '2025-09-03', hours: '8' }] }, 'The report has no day 2025-09-03.'],
    [{ days: [{ date: '2025-09-01', lines: ['', '', ''] }] }, '2025-09-01 takes at most 2 lines, not 3.'],
  ])('takes the changes %o, or says why not', async (changes, expected) => {
    const { form } = parseBerichtsheftReport(await weekPage, place) ?? expect.fail();
    const values = (): unknown => Object.fromEntries(berichtsheftFormValues(form, changes));
    if (typeof expected === 'string') expect(values).toThrow(expected);
    else expect(values()).toEqual(expected);
  });

  test.each([
    ['Team ?', true],
    ['Team ????', true],
    ['Team', false],
    ['', false],
    ['Team ??', false],
    ['? ?', false],
  ])('with an emoji sent, %j is what was sent: %s', (stored, kept) => {
    expect(isStored(stored, 'Team 🎉')).toBe(kept);
  });
});
