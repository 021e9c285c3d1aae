import { html, type Html } from '../html';
import type { Person } from '../life/people';
import type { RepositoryObject } from '../life/repository';
import { framed, type Tab } from './frame';
import { mailTabs } from './mail';
import type { Pages, Visit } from './visit';

const contacts = ['ilMailGUI', 'ilContactGUI'] as const;
const groups = [...contacts, 'ilMailSearchGroupsGUI'] as const;

const subTabs = ({ world: { controls } }: Visit, active: string): readonly Tab[] =>
  (
    [
      ['my_contacts', 'Meine Kontakte', contacts],
      ['mail_my_courses', 'Meine Kurse', [...contacts, 'ilMailSearchCoursesGUI']],
      ['mail_my_groups', 'Meine Gruppen', groups],
    ] as const
  ).map(([id, title, chain]) => ({
    id: `subtab_${id}`,
    title,
    href: controls.address(chain),
    active: id === active,
  }));

/** The platform numbers a group once as an object and once for its place; the address book uses the first. */
const objectId = ({ refId }: RepositoryObject): string => String(Number(refId) - 8_000_000);

interface Table {
  readonly id: string;
  readonly title: string;
  /** The name by which addresses speak of the table. */
  readonly prefix: string;
  readonly parameters: Readonly<Record<string, string>>;
  /** The sort key and the title of each column. */
  readonly columns: readonly (readonly [string, string])[];
  readonly rows: readonly Html[];
}

function tablePage(visit: Visit, table: Table): Response {
  const { controls, contacts: book, signIns } = visit.world;
  const address = (more: Readonly<Record<string, string>>): string =>
    controls.address(groups, { ...table.parameters, ...more });
  const shown = book.rowsOf(visit.person, table.id, visit.url.searchParams.get(`${table.prefix}_trows`));
  const rows = table.rows.slice(0, shown);
  return framed(visit, {
    title: 'Kontakte',
    icon: 'mail',
    tabs: mailTabs(visit, 'mail_addressbook'),
    subTabs: subTabs(visit, 'mail_my_groups'),
    center: html`<form
      class="form-inline preventDoubleSubmission"
      action="${address({ cmd: 'post', rtoken: signIns.tokenOf(visit.person) })}"
      method="post"
    >
      <div class="ilTableHeaderTitle">
        <h2 class="ilHeader ilTableHeaderTitle"><a id="il_table_top" class="ilAccAnchor">${table.title}</a></h2>
      </div>
      <div class="ilTableNav yui-skin-sam">
        <span class="ilTableFootLight">(1 - ${rows.length} von ${table.rows.length})</span>
        ${rows.length < table.rows.length && html`<span class="ilTableFootLight">zurück</span><a href="${address({ [`${table.prefix}_table_nav`]: `${table.columns[0]?.[0]}:asc:${shown}` })}">weiter</a>`}
        <ul class="dropdown-menu pull-right" role="menu">
          ${[0, 5, 10, 20, 100, 800].map(
            (count) =>
              html`<li>
                <a role="menuitem" href="${address({ [`${table.prefix}_trows`]: String(count) })}"
                  ><span>${count || 'Standard (10)'}</span></a
                >
              </li>`,
          )}
        </ul>
      </div>
      <div class="table-responsive">
        <table id="${table.id}" class="table table-striped fullwidth">
          <thead>
            <tr>
              <th><img src="./templates/default/images/spacer.png" alt="Aktion" /></th>
              ${table.columns.map(
                ([key, title]) =>
                  html`<th>
                    <a class="tblheader" href="${address({ [`${table.prefix}_table_nav`]: `${key}:asc:0` })}"
                      ><span>${title}</span></a
                    >
                  </th>`,
              )}
              <th><span>Aktionen</span></th>
            </tr>
          </thead>
          <tbody>
            ${rows}
          </tbody>
        </table>
      </div>
    </form>`,
  });
}

const row = (input: string, id: string, cells: readonly string[], action: string, label: string): Html =>
  html`<tr class="tblrow1">
    <td class="std"><input type="checkbox" name="${input}" value="${id}" /></td>
    ${cells.map((cell) => html`<td class="std">${cell}</td>`)}
    <td class="std">
      <ul class="dropdown-menu pull-right" role="menu">
        <li>
          <a role="menuitem" href="${action}"><span>${label}</span></a>
        </li>
      </ul>
    </td>
  </tr>`;

function groupsPage(visit: Visit): Response {
  const { contacts: book, controls } = visit.world;
  return tablePage(visit, {
    id: 'search_grps_tbl',
    title: 'Meine Gruppen',
    prefix: 'search_grp',
    parameters: {},
    columns: [
      ['CRS_NAME', 'Meine Gruppen'],
      ['CRS_PATH', 'Pfad'],
      ['CRS_NO_MEMBERS', 'Anzahl der Mitglieder'],
    ],
    rows: book.groupsOf(visit.person).map((group) => {
      const id = objectId(group);
      const members = controls.address(groups, { search_grp: id, view: 'mygroups', cmd: 'showMembers' });
      const cells = [group.title, `Pfad: ILIAS -> ${group.title}`, String(book.membersOf(group).length)];
      return row('search_grp[]', id, cells, members, 'Mitglieder auflisten');
    }),
  });
}

const listedName = ({ hidesName, firstName, lastName }: Person): string =>
  hidesName ? '' : `${lastName}, ${firstName}`.replace(/^, /, '');

function membersPage(visit: Visit, group: RepositoryObject): Response {
  const id = objectId(group);
  const parameters = { view: 'grp_members', search_grp: id, cmd: 'showMembers' };
  return tablePage(visit, {
    id: `grp_cml_${id}`,
    title: 'Mitglieder',
    prefix: `grp_cml_${id}`,
    parameters,
    columns: [
      ['members_login', 'Benutzername'],
      ['members_name', 'Name'],
      ['members_crs_grp', 'Gruppe'],
      ['status', 'Status'],
    ],
    rows: visit.world.contacts.membersOf(group).map((member) => {
      const mail = visit.world.controls.address(groups, { ...parameters, search_members: member.id, cmd: 'mail' });
      const cells = [member.login, listedName(member), group.title, 'Nicht vernetzt'];
      return row('search_members[]', member.id, cells, mail, 'Mail an Mitglied');
    }),
  });
}

const contactsPage = (visit: Visit): Response =>
  framed(visit, {
    title: 'Kontakte',
    icon: 'mail',
    tabs: mailTabs(visit, 'mail_addressbook'),
    subTabs: subTabs(visit, 'my_contacts'),
    center: html`<h2>Beziehungen zu anderen Benutzern</h2>
      <p>Keine Einträge</p>`,
  });

/** The mail's address book: whom one can write to, by the groups that one belongs to. */
export const contactsPages: Pages = (visit) => {
  if (visit.url.pathname !== '/ilias.php' || visit.base !== 'ilmailgui') return undefined;
  if (visit.control === 'ilcontactgui') return contactsPage(visit);
  if (visit.control !== 'ilmailsearchgroupsgui') return undefined;
  const asked = visit.url.searchParams.get('search_grp');
  const group = visit.world.contacts.groupsOf(visit.person).find((one) => objectId(one) === asked);
  return visit.command === 'showmembers' && group ? membersPage(visit, group) : groupsPage(visit);
};
