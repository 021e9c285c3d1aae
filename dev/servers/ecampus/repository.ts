/*
 * Answers requests for the repository: listings of courses and other containers, file downloads,
 * weblinks, and redirects for tests and permanent links. A request enters at `repositoryPages`,
 * which looks the object up by the id in its address, checks that it is open to the person, and
 * then picks the answer by kind. A container's page shows its children as list rows or tiles, and
 * the links in them come from `addressOf`, whose file, weblink and container addresses lead back
 * to `repositoryPages`. Nothing is kept between requests; all state comes from the visit's world.
 */
import { html, redirect, type Html } from '../html';
import type { RepositoryObject } from '../life/repository';
import { authored } from './classPage';
import { startPage } from './dashboard';
import { platformDate, platformSize } from './dates';
import { framed, iconAddress } from './frame';
import type { Pages, Visit } from './visit';

/**
 * The record's type demands a label for every kind, so a new kind in the repository fails type
 * checking until it is named here.
 */
const labels: Readonly<Record<RepositoryObject['kind'], string>> = {
  crs: 'Kurs',
  grp: 'Gruppe',
  fold: 'Ordner',
  file: 'Datei',
  tst: 'Test',
  webr: 'Weblink',
  sess: 'Sitzung',
  lm: 'Lernmodul ILIAS',
  exc: 'Übung',
};

export const viewAddress = (refId: string): string => `ilias.php?baseClass=ilRepositoryGUI&ref_id=${refId}&cmd=view`;

/**
 * The results have no leading slash, so that pages can use them as relative links; a redirect has
 * to put the slash in front. Kinds without a branch of their own get the plain view address.
 */
export function addressOf({ world }: Visit, { kind, refId }: RepositoryObject): string {
  // This has the form of a permanent link: for ref id 12 the target is `file_12_download`, from
  // which `askedFor` reads 12 again.
  if (kind === 'file') return `goto.php?target=file_${refId}_download&client_id=zuz50`;
  if (kind === 'webr') return `ilias.php?baseClass=ilLinkResourceHandlerGUI&ref_id=${refId}&cmd=calldirectlink`;
  if (kind === 'tst')
    return world.controls.address(['ilRepositoryGUI', 'ilObjTestGUI'], { ref_id: refId, cmd: 'infoScreen' });
  return viewAddress(refId);
}

/**
 * The type is what follows the last dot: `notes.tar.gz` gives `gz`, and a name without a dot gives
 * the whole name. An object without a file has no properties.
 */
const propertiesOf = ({ file, updatedAt }: RepositoryObject): readonly string[] =>
  file ? [file.name.split('.').at(-1) ?? '', platformSize(file.data.length), platformDate(updatedAt)] : [];

/** The list id holds the object's own ref id; the menu names other addresses too. */
const listId = ({ refId }: RepositoryObject): string => `lg_div_${refId}_pref_${refId}`;

const infoAddress = ({ refId }: RepositoryObject): string =>
  `ilias.php?baseClass=ilRepositoryGUI&ref_id=${refId}&cmd=infoScreen`;

/** Whether a listing leads to it: not to a test outside the period for which the trainer has opened it. */
const isOpen = ({ world, person }: Visit, object: RepositoryObject): boolean =>
  world.repository.isOpenTo(person, object) && (object.kind !== 'tst' || world.exams.isAccessible(object.refId));

/**
 * A closed object stays in the list, but its title is plain text without a link. The row calls
 * itself for the materials of a session, which therefore get the same links, menus and checks as
 * rows of their own.
 */
function listRow(visit: Visit, object: RepositoryObject): Html {
  const { world } = visit;
  const open = isOpen(visit, object);
  const title = open
    ? html`<a
        href="${addressOf(visit, object)}"
        class="il_ContainerItemTitle"
        ${object.kind === 'webr' && html` target="_blank" rel="noopener"`}
        >${object.title}</a
      >`
    : html`<span class="il_ContainerItemTitle">${object.title}</span>`;
  // Sessions alone show their contents within the row; a folder's stay behind its link. The
  // materials keep the order in which the repository gives them, as `sorted` is applied just to
  // the page's own children.
  const materials = object.kind === 'sess' ? world.repository.inside(object.refId) : [];
  return html`<div class="ilContainerListItemOuter" id="${listId(object)}" data-list-item-id="${listId(object)}">
    <div class="ilContainerListItem">
      <div class="ilContainerListItemIcon">
        <img
          src="${iconAddress(object.kind)}"
          class="ilListItemIcon"
          alt="${labels[object.kind]}"
          title="${labels[object.kind]}"
        />
      </div>
      <div class="ilContainerListItemContent">
        <div class="ilFloatRight">
          <div class="btn-group">
            <button type="button" class="btn btn-default dropdown-toggle" aria-label="Aktionen für ${object.title}">
              <span class="caret"></span>
            </button>
            <ul class="dropdown-menu pull-right" role="menu">
              <li><a href="${infoAddress(object)}">Info</a></li>
            </ul>
          </div>
        </div>
        <div class="il_ContainerListItem">
          <h3 class="il_ContainerItemTitle form-inline">${title}</h3>
          ${object.description !== undefined && html`<div class="ilListItemSection il_Description">${object.description}</div>`}
          <div class="ilListItemSection il_ItemProperties">
            ${propertiesOf(object).map((property) => html`<span class="il_ItemProperty"> ${property}&nbsp;&nbsp;</span>`)}
          </div>
          ${materials.length > 0 && html`<div class="ilContainerListItemInner">${materials.map((material) => listRow(visit, material))}</div>`}
        </div>
      </div>
    </div>
  </div>`;
}

/**
 * The counterpart of `listRow` for the tile view. It shows neither description nor file
 * properties, and a session's materials do not appear in it.
 */
function tile(visit: Visit, object: RepositoryObject): Html {
  const open = isOpen(visit, object);
  const picture = html`<img
    src="./templates/default/images/cont_tile/cont_tile_default_${object.kind}.svg"
    class="img-standard"
    alt="${object.title}"
  />`;
  // What opens in a new window is a button here, without an address to read.
  const opensWindow = object.kind === 'webr' || object.kind === 'file';
  // Three cases: a closed object is bare text, an open file or weblink is a button that carries
  // just its ref id, and anything else that is open is an ordinary link.
  const title = !open
    ? html`${object.title}`
    : opensWindow
      ? html`<button class="btn btn-link" id="il_ui_fw_${object.refId}">${object.title}</button>`
      : html`<a href="${addressOf(visit, object)}">${object.title}</a>`;
  return html`<div class="col-xs-12 col-sm-6 col-md-4">
    <div class="il-card thumbnail" data-list-item-id="${listId(object)}">
      <div class="il-card-repository-head">
        <div>
          <img class="icon ${object.kind} medium" src="${iconAddress(object.kind)}" alt="${labels[object.kind]}" />
        </div>
        <div class="il-card-repository-dropdown">
          <div class="dropdown">
            <button class="btn btn-default dropdown-toggle" type="button" aria-label="Aktionen">
              <span class="caret"></span>
            </button>
            <ul class="dropdown-menu">
              <li><button class="btn btn-link" data-action="${infoAddress(object)}">Info</button></li>
            </ul>
          </div>
        </div>
      </div>
      <div class="il-card-image">
        ${open && !opensWindow ? html`<a href="${addressOf(visit, object)}">${picture}</a>` : picture}
      </div>
      <div class="card-no-highlight"></div>
      <div class="caption card-title">${title}</div>
    </div>
  </div>`;
}

/** The platform sorts by title, and groups by kind only where a course says so. */
const sorted = (objects: readonly RepositoryObject[]): readonly RepositoryObject[] =>
  [...objects].sort((one, other) => one.title.localeCompare(other.title, 'de'));

/** What somebody gets of a course who may see it, but not read it. */
function infoPage(visit: Visit, course: RepositoryObject): Response {
  // The breadcrumbs hold the course alone, not the path that `containerPage` shows, and the single
  // tab leads to the info address, since the contents are closed to this person.
  return framed(visit, {
    title: course.title,
    icon: course.kind,
    target: `${course.kind}_${course.refId}`,
    breadcrumbs: [{ title: course.title, href: viewAddress(course.refId) }],
    tabs: [{ id: 'tab_info_short', title: 'Info', href: infoAddress(course), active: true }],
    center: html`<div class="form-horizontal">
      <div class="ilFormHeader"><h2 class="ilHeader">Allgemein</h2></div>
      <div class="form-group">
        <div class="il_InfoScreenProperty control-label col-xs-3">Verfügbarkeit</div>
        <div class="il_InfoScreenPropertyValue col-xs-9">Nicht verfügbar</div>
      </div>
    </div>`,
  });
}

/**
 * Whether rows or tiles are drawn is a setting of the whole platform, not of the container. The
 * authored part, if there is one, comes before the listing, and a container without children gets
 * no listing block at all.
 */
function containerPage(visit: Visit, container: RepositoryObject): Response {
  const { repository, platform } = visit.world;
  const objects = sorted(repository.inside(container.refId));
  const page = visit.world.classPages.of(container.refId);
  const content =
    platform.view === 'tiles'
      ? html`<div class="il-deck">
          <div class="row row-eq-height">${objects.map((object) => tile(visit, object))}</div>
        </div>`
      : html`<div class="ilContainerItemsContainer">${objects.map((object) => listRow(visit, object))}</div>`;
  const tabs = [{ id: 'tab_view_content', title: 'Inhalt', href: viewAddress(container.refId), active: true }];
  // It is the presence of a member list that counts, not its length: an empty array is truthy and
  // still brings the tab.
  if (container.members) {
    const members = visit.world.controls.address(['ilRepositoryGUI', 'ilUsersGalleryGUI'], {
      ref_id: container.refId,
      cmd: 'view',
    });
    tabs.push({ id: 'tab_members', title: 'Mitglieder', href: members, active: false });
  }
  // The target has the form of a permanent link, such as `crs_12`, which `askedFor` can read.
  return framed(visit, {
    title: container.title,
    icon: container.kind,
    target: `${container.kind}_${container.refId}`,
    breadcrumbs: repository.pathOf(container).map(({ title, refId }) => ({ title, href: viewAddress(refId) })),
    tabs,
    center: html`${page && authored(page)}
    ${
      objects.length > 0 &&
      html`<form class="form-inline">
        <div class="ilContainerBlock container-fluid">
          <div class="ilContainerBlockHeader"><h2>Inhalt</h2></div>
          ${content}
        </div>
      </form>`
    }`,
  });
}

/**
 * The name is turned into one character per UTF-8 byte because header values cannot hold
 * characters above 255: `ü` becomes the two characters for C3 and BC.
 */
function fileResponse({ file }: RepositoryObject): Response | undefined {
  // `repositoryPages` passes this undefined on, which to its caller means that the visit is for
  // another feature.
  if (!file) return undefined;
  // The name's own bytes, which a header's reader takes letter by letter.
  const name = Buffer.from(file.name).toString('latin1');
  // The pattern is tied to the start alone, so `image/png` and `application/pdf; version=1` are
  // shown in the browser, while `text/plain` is offered for download.
  const how = /^(?:image\/|application\/pdf)/.test(file.mediaType) ? 'inline' : 'attachment';
  return new Response(Buffer.from(file.data), {
    headers: {
      'Content-Type': file.mediaType,
      'Content-Length': String(file.data.length),
      'Content-Disposition': `${how}; filename="${name}"`,
    },
  });
}

/** The object that an address names, by ref id or by permanent link. */
function askedFor({ url }: Visit): string | undefined {
  // The digits after the first underscore count and the rest is ignored: `crs_12_abc` gives 12.
  // The kind in front is not compared with the object's.
  const link = /^[a-z]+_(\d+)/.exec(url.searchParams.get('target') ?? '')?.[1];
  const path = /^\/goto\.php\/[a-z]+\/(\d+)/.exec(url.pathname)?.[1];
  // `ref_id` wins over both forms of permanent link, even when it is empty, because `??` passes
  // over null and undefined only.
  return url.searchParams.get('ref_id') ?? link ?? path;
}

/**
 * The order of the steps matters: first whether the address belongs here, then whether the object
 * exists, then whether it is open to the person, and last the answer for its kind.
 */
export const repositoryPages: Pages = (visit) => {
  const { repository } = visit.world;
  const permanent = visit.url.pathname.startsWith('/goto.php');
  // In lower case because `visitOf` lowers the base class; the second one is what `addressOf` uses
  // for weblinks.
  const bases = ['ilrepositorygui', 'illinkresourcehandlergui'];
  if (!permanent && !(visit.url.pathname === '/ilias.php' && bases.includes(visit.base))) return undefined;
  // Other controllers inside a course (members, mail to members) are pages of their own.
  if (!permanent && visit.control !== '' && visit.control !== 'ilrepositorygui') return undefined;
  const object = repository.get(askedFor(visit) ?? '');
  // The platform answers its start page for what it does not know, at the address that was asked for.
  if (!object) return startPage(visit);
  // This has to come before the answers below, since `fileResponse` and `containerPage` do not
  // check the object they are given.
  if (!repository.isOpenTo(visit.person, object)) {
    // An object without a member list yields undefined here, which the comparison turns into
    // false.
    const isMember = object.members?.some(({ id }) => id === visit.person.id) === true;
    if (isMember && visit.world.platform.closedCourses === 'seen') return infoPage(visit, object);
    return redirect(
      object.kind === 'file' ? '/ilias.php?baseClass=ilDashboardGUI&cmd=jumpToSelectedItems' : '/error.php',
    );
  }
  // Files must be answered before the redirect for permanent links: `addressOf` gives a file a
  // `goto.php` address, so redirecting it would lead to the same place again and again.
  if (object.kind === 'file') return fileResponse(object);
  if (object.kind === 'webr') return redirect(object.link ?? '/');
  // A permanent link to a course becomes its view address under `/ilias.php`, which is no longer
  // permanent and so reaches `containerPage` on the next request.
  if (permanent || object.kind === 'tst') return redirect(`/${addressOf(visit, object)}`);
  return containerPage(visit, object);
};
