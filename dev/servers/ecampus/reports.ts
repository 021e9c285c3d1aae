import { addDays, todayInBerlin } from '../../../main/ecampus/berlin';
import { isoWeekOf } from '../../../main/ecampus/berichtsheft/isoWeek';
import { pdfOf } from '../../files/pdf';
import { zipOf } from '../../files/zip';
import { fieldOf, html, type Html } from '../html';
import { fullName } from '../life/people';
import type { ReceivedReport, ReportDay, ReportState, WeekReport } from '../life/reports';
import { platformDate } from './dates';
import { notice } from './exams';
import { framed } from './frame';
import type { Pages, Visit } from './visit';

const chain = ['ilUIPluginRouterGUI', 'ilDigitalReportsGUI'] as const;
const table = 'digrep_student';

const address = (visit: Visit, command: string, more: Readonly<Record<string, string>> = {}): string =>
  visit.world.controls.address(chain, { ...more, cmd: `reportsstudent.${command}` });

const weekAddress = (visit: Visit, { id, owner }: WeekReport, command: string): string =>
  address(visit, command, { request_id: id, user_id: owner.id });

const german = (day: string): string => day.split('-').reverse().join('.');
const sunday = ({ monday }: WeekReport): string => addDays(monday, 6) ?? monday;
const periodOf = (week: WeekReport): string => `${german(week.monday)} - ${german(sunday(week))}`;
/** The Friday after the week; the platform leaves the time out. */
const dueOf = ({ monday }: WeekReport): string =>
  platformDate(new Date(`${addDays(monday, 11) ?? monday}T12:00:00Z`)).replace(/,.*/, '');

const titles: Readonly<Record<ReportState, string>> = {
  new: 'Neu',
  'in-progress': 'In Bearbeitung',
  submitted: 'Eingereicht',
  accepted: 'Angenommen',
  rejected: 'Abgelehnt',
};

const open: readonly ReportState[] = ['new', 'in-progress', 'rejected'];
const commands: readonly (readonly [command: string, title: string, states: readonly ReportState[]])[] = [
  ['edit', 'Bearbeiten', open],
  ['submit', 'Einreichen', open],
  ['revoke', 'Zurückziehen', ['submitted']],
  ['print', 'Drucken', ['in-progress', 'submitted', 'accepted', 'rejected']],
];

const withBreaks = (text: string): readonly (Html | string)[] =>
  text.split('\n').flatMap((line, at) => (at === 0 ? [line] : [html`<br />`, line]));

function row(visit: Visit, week: WeekReport, at: number): Html {
  const state = visit.world.reports.shownState(week);
  return html`<tr class="tblrow${(at % 2) + 1}">
    <td class="std">${periodOf(week)}</td>
    <td class="std">${dueOf(week)}</td>
    <td class="std"><img src="./templates/default/images/scorm/${state}.svg" alt="" /> ${titles[state]}</td>
    <td class="std">${withBreaks(week.verdict)}</td>
    <td class="std">
      <div class="btn-group">
        <button type="button" class="btn btn-default dropdown-toggle">Aktionen<span class="caret"></span></button>
        <ul class="dropdown-menu pull-right" role="menu">
          ${commands
            .filter(([, , states]) => states.includes(state))
            .map(([command, title]) => html`<li><a href="${weekAddress(visit, week, command)}">${title}</a></li>`)}
        </ul>
      </div>
    </td>
  </tr>`;
}

/** The list as it was last turned: the platform remembers that for the length of a sign-in. */
function listPage(visit: Visit, above?: Html): Response {
  const { reports } = visit.world;
  const nav = visit.url.searchParams.get(`${table}_table_nav`)?.split(':');
  const rows = Number(visit.url.searchParams.get(`${table}_trows`));
  if (rows > 0 && reports.takesRows) reports.pageLength = rows;
  if (nav) {
    const by = nav[0] === 'status' ? ({ by: 'status' } as const) : {};
    reports.turn(visit.person, { ...by, ascending: nav[1] === 'asc', offset: Number(nav[2] ?? 0) });
  }
  const { by = 'period', ascending, offset } = reports.turnedTo(visit.person);
  const key = (week: WeekReport): string => (by === 'status' ? titles[reports.shownState(week)] : week.monday);
  const sorted = reports.of(visit.person).toSorted((one, other) => key(one).localeCompare(key(other)));
  const weeks = ascending ? sorted : sorted.toReversed();
  const begin = reports.repeatsFirstPage ? 0 : offset;
  const shown = weeks.slice(begin, begin + reports.pageLength);
  const range = html`<span class="ilTableFootLight"
    >(${begin + 1} - ${begin + shown.length} von ${weeks.length})</span
  >`;
  const pageLink = (from: number, title: string | number): Html =>
    html`<a href="${address(visit, 'list', { [`${table}_table_nav`]: `${by}:${ascending ? 'asc' : 'desc'}:${from}` })}"
      >${title}</a
    >`;
  const header = (key: string, title: string): Html =>
    html`<th>
      <a
        class="tblheader"
        href="${address(visit, 'list', { [`${table}_table_nav`]: `${key}:asc:0` })}"
        title="Nach dieser Spalte sortieren"
        ><span>${title}</span></a
      >
    </th>`;
  return framed(visit, {
    title: 'Digitales Berichtsheft',
    above: html`${above}${
      reports.archive &&
      html`<div class="container-fluid ilToolbarContainer">
        <a class="btn btn-default" href="${address(visit, 'downloadArchive')}">Gesamtarchiv herunterladen</a>
      </div>`
    }`,
    center: html`<form
      id="form_${table}"
      class="form-inline"
      action="${address(visit, 'list', { rtoken: visit.world.signIns.tokenOf(visit.person) })}"
      method="post"
    >
      <div class="ilTableHeaderTitle"><h2 class="ilHeader">Meine Berichte</h2></div>
      <div class="ilTableNav yui-skin-sam">
        <table>
          <tbody>
            <tr class="hidden-print">
              <td class="ilLeft">${range}</td>
              <td class="ilRight">
                ${Array.from({ length: Math.ceil(weeks.length / reports.pageLength) }, (_, page) => pageLink(page * reports.pageLength, page + 1))}
              </td>
            </tr>
          </tbody>
        </table>
      </div>
      <div class="table-responsive">
        <table id="${table}" class="table table-striped fullwidth">
          <thead>
            <tr>
              ${header('period', 'Zeitraum')}${header('duedate', 'Abgabe bis')}${header('status', 'Status')}
              <th><span>Bemerkungen</span></th>
              <th><span>Aktionen</span></th>
            </tr>
          </thead>
          <tbody>
            ${shown.map((week, at) => row(visit, week, at))}
          </tbody>
        </table>
      </div>
      <div class="ilTableNav hidden-print"><div class="ilLeft">${range}</div></div>
    </form>`,
  });
}

const group = (name: string, label: string, control: Html, required = false): Html =>
  html`<div id="il_prop_cont_${name}" class="form-group">
    <label class="col-sm-3 control-label" for="${name}"
      >${label}${required && html`<span class="asterisk">*</span>`}</label
    >
    <div class="col-sm-9">${control}</div>
  </div>`;

const input = (name: string, value: string, maxLength: number): Html =>
  html`<input
    class="form-control"
    type="text"
    id="${name}"
    maxlength="${maxLength}"
    name="${name}"
    value="${value}"
  />`;

const buttons = html`<input
    type="submit"
    class="btn btn-default btn-sm"
    name="cmd[reportsstudent.save]"
    value="Speichern"
  />
  <input
    type="submit"
    class="btn btn-default btn-sm"
    name="cmd[reportsstudent.saveSubmit]"
    value="Speichern und Einreichen"
  />
  <input type="submit" class="btn btn-default btn-sm" name="cmd[reportsstudent.list]" value="Abbrechen" />`;

const section = (title: string, commandsBeside?: Html): Html =>
  html`<div class="ilFormHeader clearfix">
    <h2 class="ilHeader">${title}</h2>
    <div class="ilFormCmds">${commandsBeside}</div>
  </div>`;

const dayName = new Intl.DateTimeFormat('de-DE', { weekday: 'long', timeZone: 'UTC' });

const daySection = ({ date, lines, hours }: ReportDay): Html =>
  html`${section(`${dayName.format(new Date(`${date}T00:00:00Z`))}, ${german(date)}`)}
  ${lines.map((line, at) => group(`${date}_text${at + 1}`, `Tätigkeit ${at + 1}`, input(`${date}_text${at + 1}`, line, 90)))}
  ${group(`${date}_hours`, 'Stunden / UE', input(`${date}_hours`, hours, 5))}`;

const weekTitle = ({ monday }: WeekReport): string => {
  const { week, year } = isoWeekOf(monday);
  return `KW ${week}/${year}`;
};

const totalOf = ({ days }: WeekReport): number =>
  days.reduce((sum, { hours }) => sum + (Number(hours.replace(',', '.')) || 0), 0);

function formPage(visit: Visit, week: WeekReport, above?: Html): Response {
  const token = visit.world.signIns.tokenOf(visit.person);
  const action = visit.world.controls.address(chain, {
    request_id: week.id,
    cmd: 'post',
    fallbackCmd: 'reportsstudent.save',
    rtoken: token,
  });
  return framed(visit, {
    title: 'Digitales Berichtsheft',
    tabs: [{ id: 'tab_list', title: 'Zurück', href: address(visit, 'list') }],
    ...(above ? { above } : {}),
    center: html`<form
      id="form_"
      class="form-horizontal preventDoubleSubmission"
      enctype="multipart/form-data"
      action="${action}"
      method="post"
      novalidate="novalidate"
    >
      ${section(`Ausbildungsnachweis ${weekTitle(week)}`, buttons)}
      <input type="hidden" name="request_id" value="${week.id}" />
      <input type="hidden" name="user_id" value="${week.owner.id}" />
      ${group('number', 'Nummer', input('number', week.number, 6), true)}
      ${group('section', 'Ausbildungsabschnitt', input('section', week.section, 120), true)}
      ${group(
        'external',
        'Betriebliche Phase',
        week.external
          ? html`<input type="checkbox" id="external" name="external" value="1" checked="checked" />`
          : html`<input type="checkbox" id="external" name="external" value="1" />`,
      )}
      ${week.days.map(daySection)} ${section('Abschluss')}
      ${group('total_hours', 'Stunden gesamt', html`<input class="form-control" type="text" id="total_hours" name="total_hours" value="${String(totalOf(week)).replace('.', ',')}" readonly="readonly" />`)}
      ${group('remarks', 'Bemerkungen / Fußzeile', html`<textarea class="form-control noRTEditor" id="remarks" name="remarks" rows="3">${week.remarks}</textarea>`)}
      <div class="ilFormFooter clearfix">
        <div class="col-sm-6 ilFormRequired"><span class="asterisk">*</span> Erforderliche Angabe</div>
        <div class="col-sm-6 ilFormCmds">${buttons}</div>
      </div>
    </form>`,
  });
}

async function takeForm(visit: Visit, week: WeekReport): Promise<Response> {
  const { reports } = visit.world;
  const form = await visit.request.formData();
  const button: ReceivedReport['button'] = form.has('cmd[reportsstudent.saveSubmit]') ? 'submit' : 'save';
  if (button === 'save' && !form.has('cmd[reportsstudent.save]')) return listPage(visit);
  const fields = Object.fromEntries([...form.keys()].map((name) => [name, fieldOf(form, name)]));
  reports.received.push({ id: week.id, button, fields });
  const refusal = reports.refuses(fields);
  if (refusal !== undefined) {
    reports.afterForm();
    return formPage(visit, week, notice('danger', html`${refusal}`));
  }
  reports.take(week, button, fields);
  reports.afterForm();
  if (button === 'save') return formPage(visit, week, notice('success', html`Der Bericht wurde gespeichert.`));
  return listPage(
    visit,
    reports.showsSubmissions ? notice('success', html`Der Bericht wurde eingereicht.`) : undefined,
  );
}

const fileResponse = (data: Uint8Array, name: string, mediaType: string): Response =>
  new Response(Buffer.from(data), {
    headers: {
      'Content-Type': mediaType,
      'Content-Length': String(data.length),
      'Content-Disposition': `attachment; filename="${name}"`,
    },
  });

const printOf = (week: WeekReport): Uint8Array =>
  pdfOf({
    pages: [
      [
        `Ausbildungsnachweis ${weekTitle(week)}`,
        fullName(week.owner),
        `Nummer ${week.number}, ${week.section}`,
        ...week.days.flatMap(({ date, lines, hours }) => [`${german(date)}: ${hours} UE`, ...lines.filter(Boolean)]),
      ],
    ],
  });

function printFile(visit: Visit, week: WeekReport): Response {
  const name = `Ausbildungsnachweis_${weekTitle(week).replace(/\W+/g, '_')}.pdf`;
  switch (visit.world.reports.printed) {
    case 'file':
      return fileResponse(printOf(week), name, 'application/pdf');
    case 'web-page':
      return listPage(visit);
    case 'archive':
      return fileResponse(zipOf([{ name, data: printOf(week) }]), name, 'application/pdf');
    case 'too-large':
      return fileResponse(new Uint8Array(26 * 1024 * 1024), name, 'application/pdf');
  }
}

function archiveFile({ world: { reports }, person }: Visit): Response | undefined {
  const weeks = reports.of(person);
  const name = `Berichtsheft_${person.lastName}_${todayInBerlin()}`;
  if (reports.archive === 'pdf') {
    const latest = weeks[0];
    return latest && fileResponse(printOf(latest), `${name}.pdf`, 'application/pdf');
  }
  const files = weeks.map((week) => ({ name: `${week.monday}.pdf`, data: printOf(week) }));
  return reports.archive && fileResponse(zipOf(files), `${name}.zip`, 'application/zip');
}

/** The weekly reports: their list, the form of each, and what can be printed. */
export const reportPages: Pages = async (visit) => {
  const { url, base, control, command, request, world, person } = visit;
  if (url.pathname !== '/ilias.php' || base !== 'iluipluginroutergui' || control !== 'ildigitalreportsgui') {
    return undefined;
  }
  const week = world.reports.get(url.searchParams.get('request_id'), person);
  const isOpen = week !== undefined && open.includes(world.reports.shownState(week));
  if (command === 'post') return week && isOpen && request.method === 'POST' ? takeForm(visit, week) : listPage(visit);
  switch (week && command) {
    case 'reportsstudent.edit':
      return week && isOpen ? formPage(visit, week) : listPage(visit);
    case 'reportsstudent.submit':
      if (week && isOpen) world.reports.submit(week);
      return listPage(visit);
    case 'reportsstudent.revoke':
      if (week?.state === 'submitted') week.state = 'in-progress';
      return listPage(visit);
    case 'reportsstudent.print':
      return week && printFile(visit, week);
    default:
      return (command === 'reportsstudent.downloadarchive' ? archiveFile(visit) : undefined) ?? listPage(visit);
  }
};
