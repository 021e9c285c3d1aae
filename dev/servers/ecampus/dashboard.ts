import { html, type Html } from '../html';
import type { RepositoryObject } from '../life/repository';
import { framed, iconAddress } from './frame';
import type { Pages, Visit } from './visit';

const address = ({ kind, refId }: RepositoryObject): string => `goto.php?target=${kind}_${refId}&client_id=zuz50`;

/** Memberships are courses and groups; favourites can be folders and files too. */
const kinds = [
  { kind: 'crs', label: 'Kurs', plural: 'Kurse' },
  { kind: 'grp', label: 'Gruppe', plural: 'Gruppen' },
  { kind: 'fold', label: 'Ordner', plural: 'Ordner' },
  { kind: 'file', label: 'Datei', plural: 'Dateien' },
] as const;
const label = (object: RepositoryObject): string => kinds.find(({ kind }) => kind === object.kind)?.label ?? '';

const isFavourite = ({ person }: Visit, object: RepositoryObject): boolean =>
  object.favouriteOf?.includes(person.login) === true;

const linked = (object: RepositoryObject, content: Html | string): Html =>
  html`<a href="${address(object)}">${content}</a>`;

function actions(visit: Visit, object: RepositoryObject): Html {
  const favourite = isFavourite(visit, object);
  const command = favourite ? 'removeFromDesk' : 'addToDesk';
  return html`<div class="dropdown">
    <button class="btn btn-default dropdown-toggle" type="button" aria-label="Aktionen">
      <span class="caret"></span>
    </button>
    <ul class="dropdown-menu">
      <li>
        <button
          class="btn btn-link"
          data-action="ilias.php?baseClass=ilDashboardGUI&amp;cmd=${command}&amp;item_ref_id=${object.refId}"
        >
          ${favourite ? 'Von Favoriten entfernen' : 'Zu Favoriten hinzufügen'}
        </button>
      </li>
    </ul>
  </div>`;
}

function item(visit: Visit, object: RepositoryObject): Html {
  const isOpen = visit.world.repository.isOpenTo(visit.person, object);
  return html`<li class="il-std-item-container">
    <div class="il-item il-std-item ">
      <div class="media">
        <div class="media-left">
          <img class="icon ${object.kind} medium" src="${iconAddress(object.kind)}" alt="${label(object)}" />
        </div>
        <div class="media-body">
          <div class="il-item-title">${isOpen ? linked(object, object.title) : object.title}</div>
          ${actions(visit, object)}
          ${object.description !== undefined && html`<div class="il-item-description">${object.description}</div>`}
        </div>
      </div>
    </div>
  </li>`;
}

const card = (visit: Visit, object: RepositoryObject): Html =>
  html`<div class="col-xs-12 col-sm-6 col-md-4 il-card-col">
    <div class="il-card thumbnail">
      <div class="il-card-repository-head">
        <div><img class="icon ${object.kind} medium" src="${iconAddress(object.kind)}" alt="${label(object)}" /></div>
        <div class="il-card-repository-dropdown">${actions(visit, object)}</div>
      </div>
      <div class="il-card-image">
        ${linked(
          object,
          html`<img
            src="./templates/default/images/cont_tile/cont_tile_default_${object.kind}.svg"
            class="img-standard"
            alt="${object.title}"
          />`,
        )}
      </div>
      <div class="card-no-highlight"></div>
      <div class="caption card-title">${linked(object, object.title)}</div>
      ${object.description !== undefined && html`<div class="caption">${object.description}</div>`}
    </div>
  </div>`;

const panel = (title: string, content: Html): Html =>
  html`<div class="panel il-panel-listing-std-container clearfix">
    <h2>${title}</h2>
    ${content}
  </div>`;

function listing(visit: Visit, objects: readonly RepositoryObject[], view = visit.world.platform.view): Html {
  if (objects.length === 0) return html`<p>Sie haben noch keine Einträge.</p>`;
  if (view === 'tiles')
    return html`<div class="il-deck">
      <div class="row row-eq-height">${objects.map((object) => card(visit, object))}</div>
    </div>`;
  const groups = kinds
    .map(({ kind, plural }) => ({ plural, group: objects.filter((object) => object.kind === kind) }))
    .filter(({ group }) => group.length > 0);
  return html`${groups.map(
    ({ group, plural }) =>
      html`<div class="il-item-group">
        <h3>${plural}</h3>
        <div class="il-item-group-items">
          <ul>
            ${group.map((object) => item(visit, object))}
          </ul>
        </div>
      </div>`,
  )}`;
}

/** What stands beside the courses: made of the same elements, and none of them a course. */
const news = html`<div class="panel panel-secondary">
  <div class="panel-heading"><h2>Neuigkeiten</h2></div>
  <div class="panel-body">
    <div class="il-item-group">
      <div class="il-item il-std-item">
        <div class="il-item-title">
          <a href="ilias.php?baseClass=ilDashboardGUI&amp;cmd=jumpToNews&amp;news_ref_id=8412307">Neue Datei im Kurs</a>
        </div>
      </div>
    </div>
  </div>
</div>`;

/** The start page after signing in: favourites, then everything the person belongs to. */
export function startPage(visit: Visit): Response {
  const { platform, repository } = visit.world;
  const all = repository
    .membershipsOf(visit.person)
    .filter((course) => platform.closedCourses === 'seen' || repository.isOpenTo(visit.person, course));
  const favourites = repository.favouritesOf(visit.person);
  return framed(visit, {
    title: 'Dashboard',
    icon: 'dshs',
    center: html`${panel('Favoriten', listing(visit, favourites, visit.world.platform.favourites))}${panel('Meine Kurse und Gruppen', listing(visit, all))}`,
    right: news,
  });
}

const commands = ['', 'show', 'jumptoselecteditems', 'jumptomemberships'];

export const dashboardPages: Pages = (visit) =>
  visit.url.pathname === '/ilias.php' && visit.base === 'ildashboardgui' && commands.includes(visit.command)
    ? startPage(visit)
    : undefined;
