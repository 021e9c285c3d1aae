/*
 * Serves two pages about who belongs to a repository object: a gallery of member cards and a form
 * that picks the roles a mail goes to. memberPages checks the path, the base, the object and
 * whether the visitor may open it, and then lets the control alone choose the page. The two pages
 * link to each other through the node paths below: the gallery's toolbar leads to the form, and
 * the form's back tab to the gallery. Members, roles and display switches are read from the
 * visit's world on each request; nothing is kept here.
 */
import { html, type Html } from '../html';
import { fullName, type Person } from '../life/people';
import type { RepositoryObject } from '../life/repository';
import { framed, type Tab } from './frame';
import { viewAddress } from './repository';
import type { Pages, Visit } from './visit';

/**
 * The last name of each path, in lower case, is what memberPages compares with the control, so
 * renaming one here needs the same change there.
 */
const gallery = ['ilRepositoryGUI', 'ilUsersGalleryGUI'] as const;
const mailToMembers = ['ilRepositoryGUI', 'ilMailMemberSearchGUI'] as const;

const tabsOf = ({ world: { controls } }: Visit, { refId }: RepositoryObject): readonly Tab[] => [
  { id: 'tab_view_content', title: 'Inhalt', href: viewAddress(refId) },
  {
    id: 'tab_members',
    title: 'Mitglieder',
    href: controls.address(gallery, { ref_id: refId, cmd: 'view' }),
    active: true,
  },
];

/**
 * With twoButtons the addresses stand inside onclick scripts, so the toolbar has no href to
 * follow; otherwise the mail address is the href of a plain link and the list is not offered.
 */
function toolbar(visit: Visit, { refId }: RepositoryObject): Html {
  const { controls, members } = visit.world;
  // No cmd is needed to reach the role form, as memberPages picks it by its class.
  const mail = controls.address(mailToMembers, { ref_id: refId, back_cmd: 'jump2UsersGallery' });
  const list = controls.address(['ilRepositoryGUI', 'ilCourseMembershipGUI'], {
    ref_id: refId,
    cmd: 'printForMembersOutput',
  });
  const button = (address: string, title: string): Html =>
    html`<div class="navbar-form">
      <button class="btn btn-default" type="button" onclick="location.href='${address}'">${title}</button>
    </div>`;
  return html`<div class="container-fluid ilToolbarContainer">
    <nav class="ilToolbar navbar navbar-default">
      ${
        members.twoButtons
          ? [button(mail, 'Mail an Mitglieder'), button(list, 'Liste erstellen')]
          : html`<a class="btn btn-default" href="${mail}">Mail an Mitglieder</a>`
      }
    </nav>
  </div>`;
}

/**
 * A hidden name is replaced in the picture's alt text too, since both use the same variable. The
 * login is shown either way.
 */
const card = ({ login, ...person }: Person): Html => {
  const name = person.hidesName ? 'Nicht freigegeben' : fullName({ login, ...person });
  return html`<div class="col-xs-6 col-sm-3 col-md-3 col-lg-2">
    <div class="il-card thumbnail">
      <div class="il-card-image-container">
        <img src="./data/zuz50/usr_images/usr_${person.id}.jpg?t=90341" class="img-standard" alt="${name}" />
      </div>
      <div class="card-no-highlight"></div>
      <div class="caption card-title">${name}</div>
      <div class="caption">
        <dl>
          <dt>Benutzername</dt>
          <dd>${login}</dd>
        </dl>
      </div>
      <div class="caption"><button class="btn btn-default">Kontakt anfragen</button></div>
    </div>
  </div>`;
};

/**
 * Shows the first cardsOnPage members. With 3 members and 2 cards on a page, two cards appear and
 * the link to the next page follows.
 */
function galleryPage(visit: Visit, course: RepositoryObject): Response {
  const { members } = visit.world;
  const shown = members.of(course);
  const page = shown.slice(0, members.cardsOnPage);
  // This is false when every card fits. The link reads 2 but sends page=1, as the address counts
  // from 0.
  const more =
    page.length < shown.length &&
    html`<div class="il-viewcontrol-pagination">
      <a href="${visit.world.controls.address(gallery, { ref_id: course.refId, cmd: 'view', page: '1' })}">2</a>
    </div>`;
  // When showsInstead is set, the target names that object while title, tabs and toolbar stay
  // those of the course. The role form below has no such switch.
  return framed(visit, {
    title: course.title,
    icon: course.kind,
    target: `${course.kind}_${members.showsInstead ?? course.refId}`,
    tabs: tabsOf(visit, course),
    center: html`${toolbar(visit, course)}
    ${
      page.length > 0
        ? html`<div class="il-deck"><div class="row row-eq-height">${page.map(card)}</div></div>
            ${more}`
        : html`<div class="panel panel-default"><div class="panel-body">Keine Mitglieder sichtbar</div></div>`
    }`,
  });
}

/** The platform writes the addresses as they are, so that a title can break them. */
const roleRow = ({ label, address }: { readonly label: string; readonly address: string }, at: number): Html =>
  html`<div id="il_prop_cont_roles____" class="form-group">
    <label class="col-sm-3 control-label il_checkbox" for="roles____">${label}</label>
    <div class="col-sm-9 il_checkbox">
      <div class="checkbox">
        <label class="checkbox-inline"
          ><input id="roles____" type="checkbox" name="roles[]" value="${390 + at}"
        /></label>
      </div>
      <div class="help-block">${address}</div>
    </div>
  </div>`;

/**
 * The role boxes are made by map, which hands roleRow the index as its second argument: the first
 * box gets the value 390, the third 392.
 */
function rolePage(visit: Visit, course: RepositoryObject): Response {
  const { controls, members, signIns } = visit.world;
  // The token belongs to the visitor's sign-in, so the address differs from person to person.
  // fallbackCmd names the same command as the button "Weiter".
  const action = controls.address(mailToMembers, {
    ref_id: course.refId,
    cmd: 'post',
    fallbackCmd: 'nextMailForm',
    rtoken: signIns.tokenOf(visit.person),
  });
  return framed(visit, {
    title: course.title,
    icon: course.kind,
    target: `${course.kind}_${course.refId}`,
    tabs: [
      {
        id: 'tab_back',
        title: 'Zurück',
        href: controls.address(gallery, { ref_id: course.refId, cmd: 'view' }),
      },
    ],
    center: html`<form id="form_" class="form-horizontal preventDoubleSubmission" action="${action}" method="post">
      <h2 class="ilHeader">Mail an Mitglieder</h2>
      <div id="il_prop_cont_mail_member_type" class="form-group">
        <label class="col-sm-3 control-label">Auswahl der Empfänger</label>
        <div class="col-sm-9">
          <div id="mail_member_type">
            <div class="radio">
              <label class="radio-inline"
                ><input type="radio" name="mail_member_type" value="mail_sel_users" />Verschicke Mail an ausgewählte
                Benutzer</label
              >
            </div>
            <div class="radio">
              <label class="radio-inline"
                ><input type="radio" name="mail_member_type" value="mail_member_roles" checked="checked" />Verschicke
                Mail an folgende Rollen des Kurses</label
              >
            </div>
            <div class="ilSubForm">${members.rolesOf(course).map(roleRow)}</div>
          </div>
        </div>
      </div>
      <input class="btn btn-default btn-sm" type="submit" name="cmd[nextMailForm]" value="Weiter" />
      <input class="btn btn-default btn-sm" type="submit" name="cmd[cancel]" value="Abbrechen" />
    </form>`,
  });
}

/** Who is in a course or group, and mails to all of them. */
export const memberPages: Pages = (visit) => {
  // Undefined means that the request is not for these pages.
  if (visit.url.pathname !== '/ilias.php' || visit.base !== 'ilrepositorygui') return undefined;
  const { repository } = visit.world;
  const course = repository.get(visit.url.searchParams.get('ref_id') ?? '');
  // An unknown ref_id, an object without members and one that is closed to this person all end the
  // same way, so the answer here doesn't tell them apart.
  if (!course?.members || !repository.isOpenTo(visit.person, course)) return undefined;
  if (visit.control === 'ilusersgallerygui') return galleryPage(visit, course);
  return visit.control === 'ilmailmembersearchgui' ? rolePage(visit, course) : undefined;
};
