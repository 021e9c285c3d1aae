import { describe, expect, test } from 'vitest';
import { readPage } from '../page';
import { parseInboxList } from './listingPage';
import { parseMailMessages, readMailForm } from '../forms/mailForm';
import { parseMailPage, parsePrintMail } from './mailPages';
import { parseFolderHeader, splitRecipientLabel, splitSenderLabel } from './mailTable';
import { mailTablePagingQuery, parseMailTableActions } from './tableActions';

const origin = 'https://zudirav.test';
const today = '2026-03-04';

test.each([
  ['Kursleitung (kleitung)', { sender: 'Kursleitung', senderLogin: 'kleitung' }],
  ['Service, Kurs  ( kservice )', { sender: 'Service, Kurs', senderLogin: 'kservice' }],
  ['(kleitung)', { sender: 'kleitung', senderLogin: 'kleitung' }],
  ['Team (Berlin Mitte)', { sender: 'Team (Berlin Mitte)' }],
])('the sender %j', (label, sender) => expect(splitSenderLabel(label)).toEqual(sender));

test.each([
  ['Lena Müller [lmueller]', { sender: 'Lena Müller', senderLogin: 'lmueller' }],
  ['Lena Müller [lmueller], Piotr Nowak [pnowak]', { sender: 'Lena Müller [lmueller], Piotr Nowak [pnowak]' }],
  ['Nicht vorhanden', { sender: '' }],
  ['ahartwig', { sender: 'ahartwig', senderLogin: 'ahartwig' }],
  ['#member@[Netze]', { sender: '#member@[Netze]' }],
])('the recipients %j', (label, sender) => expect(splitRecipientLabel(label)).toEqual(sender));

test.each([
  ['Posteingang: 12 Mails (3 Ungelesen)', { title: 'Posteingang', total: 12, unread: 3 }],
  ['LF 5: Netze: 1 Mail', { title: 'LF 5: Netze', total: 1 }],
  ['Posteingang', undefined],
])('the header %j', (text, header) => expect(parseFolderHeader(text)).toEqual(header));

describe('a listing', () => {
  const listing = async (html: string) => parseInboxList(await readPage(html), origin, today);

  test('is read where the table says little', async () => {
    const read = await listing(`<h2 id="il_table_top">Papierkorb: 0 Mails</h2>
      <form action="ilias.php?mobj_id=7&amp;cmd=post"><table><thead><tr><th></th><th>Betreff</th></tr></thead><tbody>
        <tr><td><input name="mail_id[]" value="5"></td><td><a href="?mobj_id=8">Plan</a>
          <span class="sr-only">ungelesen</span></td><td>03.03.2026 10:15</td></tr>
        <tr><td><input name="mail_id[]" value="x"></td></tr>
      </tbody></table></form>`);
    expect(read).toMatchObject({ folderId: '7', title: 'Papierkorb', total: 0, unread: 1 });
    expect(read?.messages).toEqual([
      {
        id: '5',
        folderId: '7',
        sender: '',
        subject: 'Plan',
        dateLabel: '03.03.2026 10:15',
        date: '2026-03-03T09:15:00.000Z',
        isRead: false,
      },
    ]);
  });

  test.each([
    ['from', 'Absender', 'Lena Müller (lmueller)'],
    ['rcp_to', 'Empfänger', 'Lena Müller [lmueller]'],
  ])('keeps its names where it is sorted by them (%s)', async (key, title, person) => {
    const sorted = `<span>${title}</span><span class="sr-only">Aufsteigend</span>`;
    const table = (head: string): string =>
      `<table id="mail_folder_tbl_7"><thead><tr><th></th><th>${head}</th><th>Betreff</th></tr></thead><tbody>
        <tr><td><input name="mail_id[]" value="5"></td><td>${person}</td><td>Plan</td></tr></tbody></table>`;
    for (const head of [`<a href="?mtable_table_nav=${key}:desc:0">${sorted}</a>`, sorted]) {
      expect((await listing(table(head)))?.messages).toMatchObject([
        { sender: 'Lena Müller', senderLogin: 'lmueller' },
      ]);
    }
  });

  test('is nothing where the page lists no mails', async () => {
    expect(await listing('<table><tr><td>Kurse</td></tr></table>')).toBeUndefined();
  });
});

test('a printed mail keeps its lines, and the addresses that the page does not escape', async () => {
  const row = (title: string, value: string): string =>
    `<tr><td id="x"><strong>${title}</strong></td><td>${value}</td></tr>`;
  const page = await readPage(`<table>${row('Von:', 'Lena Müller (lmueller)')}
    ${row('An:', 'Lena <lmueller@zudirav.test>, joezdemir')}</table>
    <table><tr><td><strong>Nachricht:</strong></td></tr>
    <tr><td><br>\n<br>\nHallo&nbsp; <br>\n<br>\n  Gruß<br>\n<br></td></tr></table>`);
  expect(parsePrintMail(page, { id: '1', folderId: '7' }, today)).toEqual({
    id: '1',
    folderId: '7',
    sender: 'Lena Müller',
    senderLogin: 'lmueller',
    to: 'Lena <lmueller@zudirav.test>, joezdemir',
    subject: '',
    dateLabel: '',
    body: 'Hallo\n\n  Gruß',
  });
  expect(parsePrintMail(await readPage('<td>Fehler</td>'), { id: '1', folderId: '' }, today)).toBeUndefined();
});

test.each([
  ['\n\t\t\t\t\n\t\t\t\t\tHallo,<br />\n\tEins<br />\nZwei\n\t\t\t\t', 'Hallo,\n\tEins\nZwei'],
  ['\n\t\t\n\t\t  Hallo\n\t\t', '  Hallo'],
])('a mail on its own page begins where its writer began (%#)', async (text, body) => {
  const field = (title: string, value: string): string =>
    `<div class="form-group"><label>${title}</label><div>${value}</div></div>`;
  const asked = { id: '1', folderId: '7' };
  const page = await readPage(`${field('Betreff:', 'Plan')}${field('Nachricht:', text)}`);
  expect(parseMailPage(page, asked, today)).toMatchObject({ subject: 'Plan', body });
  const gone = await readPage(`${field('Betreff:', '')}${field('Datum:', 'Kein Datum')}`);
  expect(parseMailPage(gone, asked, today)).toBeUndefined();
});

test('a mail holds nobody up, whatever a classmate has filled it with', async () => {
  const [blanks, marks] = [' '.repeat(200_000), '\u0301'.repeat(100_000)];
  const page = await readPage(`<table><td headers="header-subject">e${marks}</td>
    <td headers="header-message">Hallo${blanks}du<br>e${marks}<a@b.test>${marks}</td>`);
  const before = process.cpuUsage();
  const mail = parsePrintMail(page, { id: '1', folderId: '7' }, today);
  // Milliseconds; where each blank is looked at anew, half a minute.
  expect(process.cpuUsage(before).user).toBeLessThan(5_000_000);
  const few = '\u0301'.repeat(30);
  expect(mail).toMatchObject({ subject: `e${few}`.normalize('NFC'), body: `Hallo${blanks}du\ne${few}` });
});

test('a mail that turns its direction without end is shown as far as a window can draw it', async () => {
  const page = await readPage(`<table><td headers="header-message">Hallo<br>${'Haus بيت '.repeat(50_000)}</td>`);
  const { body } = parsePrintMail(page, { id: '1', folderId: '7' }, today) ?? {};
  expect(body).toMatch(/^Hallo\nHaus بيت Haus .* …$/);
  expect(body?.length).toBeLessThan(50_000);
});

test('only actions that are what they are called count', async () => {
  const call = (name: string, query: string): string =>
    `t.registerAction('${name}', false, new il.UI.core.URLBuilder(new URL("${origin}/ilias.php?${query}"), 1));`;
  const page = await readPage(`<script>
    ${call('markRead', 'cmd=executeTableAction&amp;ilMailFolderGUI_action=markRead')}
    ${call('moveTo7', 'cmd=executeTableAction&ilMailFolderGUI_action=moveTo&ilMailFolderGUI_target_folder=8')}
    ${call('moveTo8', 'cmd=executeTableAction&ilMailFolderGUI_action=moveTo&ilMailFolderGUI_target_folder=8')}
    ${call('download', 'cmd=other&ilMailFolderGUI_action=download')}</script>`);
  expect([...parseMailTableActions(page, origin).keys()]).toEqual(['markRead', 'moveTo8']);
});

test.each([
  [[10, 50, 100], '100'],
  [[1000], '800'],
])('of the page sizes %j as many mails as possible are listed at once', (limits, size) => {
  const paging = {
    fields: [
      ['sort', 'date'],
      ['from', '50'],
      ['rows', '10'],
    ],
    offsetName: 'from',
    limitName: 'rows',
  } as const;
  expect(mailTablePagingQuery({ ...paging, limits }, 800)).toEqual([
    ['sort', 'date'],
    ['from', '0'],
    ['rows', size],
  ]);
});

test('a form gives what a browser would send, and its buttons apart', async () => {
  const page = await readPage(`<form id="f" method="POST" action="ilias.php?rtoken=t&fallbackCmd=show">
      <input name="a" value="1"><input name="b" disabled><input type="checkbox" name="c"><textarea name="d">\nx
 y</textarea><select name="e"><option>u<option value="v" selected>w</select><input type="file" name="g">
      <button name="cmd[save]">Speichern</button></form><input form="f" name="h" maxlength="5">
    <div class="alert alert-danger"><h5 class="ilAccHeadingHidden">Fehler</h5>Nicht gültig:<ul><li>a<li>b</ul></div>`);
  const [form] = page.all('form');
  const read = form && readMailForm(page, form, origin);
  expect(read).toMatchObject({ method: 'post', rtoken: 't', fallbackCmd: 'show' });
  expect(read?.fields.map(({ name, value, checked }) => [name, value, checked])).toEqual([
    ['a', '1', undefined],
    ['c', 'on', false],
    ['d', 'x\n y', undefined],
    ['e', 'v', undefined],
    ['h', '', undefined],
  ]);
  expect(read?.commands).toEqual([{ name: 'cmd[save]', command: 'save', label: 'Speichern' }]);
  expect(parseMailMessages(page)).toEqual({ success: [], failure: ['Nicht gültig: a; b'], info: [] });
});
