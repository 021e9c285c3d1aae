import { pngOf } from '../../files/png';
import { html } from '../html';
import { framed } from './frame';
import type { Pages, Visit } from './visit';

const profilePage = (visit: Visit): Response => {
  const { firstName, lastName, login } = visit.person;
  const field = (name: string, label: string, value: string) =>
    html`<div id="il_prop_cont_${name}" class="form-group">
      <label class="col-sm-3 control-label" for="${name}">${label}<span class="asterisk">*</span></label>
      <div class="col-sm-9">
        <input id="${name}" class="form-control" type="text" name="${name}" value="${value}" />
      </div>
    </div>`;
  return framed(visit, {
    title: 'Profil und Datenschutz',
    icon: 'profile',
    center: html`<form id="form_" class="form-horizontal" action="ilias.php?baseClass=ilDashboardGUI" method="post">
      <h2 class="ilHeader">Persönliche Daten</h2>
      <span id="ne_un">${login}</span>
      ${field('usr_firstname', 'Vorname', firstName)} ${field('usr_lastname', 'Nachname', lastName)}
    </form>`,
  });
};

/** Sent for everyone whose picture is not there for the asking person. */
const placeholder = pngOf(32, 32, () => 0xdddddd);
/** A JPEG of one grey pixel. */
const photo = Buffer.from(
  '/9j/4AAQSkZJRgABAQEASABIAAD/2wBDAP//////////////////////////////////////////////////////////////////////////////////////wAALCAABAAEBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAACf/EABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAIAQEAAD8AVN//2Q==',
  'base64',
);

function userPicture({ person, world }: Visit, id: string): Response {
  const shown = world.people.all.find((one) => one.id === id);
  if (shown === person && !shown.hasPicture) return new Response(null, { status: 404 });
  const isShared = shown?.hasPicture && (shown === person || !shown.hidesName);
  return isShared
    ? new Response(photo, { headers: { 'Content-Type': 'image/jpeg' } })
    : new Response(Buffer.from(placeholder), { headers: { 'Content-Type': 'image/png' } });
}

/** What people tell of themselves. */
export const profilePages: Pages = (visit) => {
  const picture = /^\/data\/zuz50\/usr_images\/usr_(\d+)\.jpg$/.exec(visit.url.pathname)?.[1];
  if (picture !== undefined) return userPicture(visit, picture);
  const isProfile = visit.url.pathname === '/ilias.php' && visit.base === 'ildashboardgui';
  return isProfile && visit.command === 'jumptoprofile' ? profilePage(visit) : undefined;
};
