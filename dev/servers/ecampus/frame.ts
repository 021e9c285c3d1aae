/*
 * Builds the HTML shell that a signed-in page stands in. `framed` takes the visit and a `Content`,
 * lays main bar, breadcrumbs, heading, tab rows and columns into one body, wraps that with
 * `document` and hands the result to `pageResponse`. Parts that a `Content` leaves out reach the
 * templates as `false` or `undefined`. Nothing is kept between calls: a page depends on its two
 * arguments alone.
 */
import { fullName } from '../life/people';
import { html, pageResponse, type Html } from '../html';
import type { Visit } from './visit';

/**
 * One entry of a tab row. `id` becomes the id of its `li`, and a missing `active` counts as not
 * active; which tab is marked is up to the caller.
 */
export interface Tab {
  readonly id: string;
  readonly title: string;
  readonly href: string;
  readonly active?: boolean;
}

/**
 * Only `title` and `center` are required. `title` serves twice, in the browser's title and as the
 * heading of the page.
 */
export interface Content {
  readonly title: string;
  /** The object's own icon, by the platform's short word for its kind. */
  readonly icon?: string;
  /**
   * A missing list and an empty one come to the same: no `ul` is written for that row.
   */
  readonly tabs?: readonly Tab[];
  readonly subTabs?: readonly Tab[];
  /** Notices and buttons above the columns. */
  readonly above?: Html;
  /** What the page is about. */
  readonly center: Html;
  /** The column beside it: news, calendar. */
  readonly right?: Html;
  /** What the page's own permanent link names, as "crs_123". */
  readonly target?: string;
  /**
   * Shown in the order given. Without them the breadcrumb wrapper still stands, with no crumbs in
   * it.
   */
  readonly breadcrumbs?: readonly { readonly title: string; readonly href: string }[];
}

/**
 * The path is relative, so it resolves against the address of the page. The kind goes straight
 * into the file name: "mail" gives "./templates/default/images/icon_mail.svg".
 */
export const iconAddress = (kind: string): string => `./templates/default/images/icon_${kind}.svg`;

/** The bare page around everything, signed in or not. */
export const document = (title: string, body: Html): Html =>
  html`<!DOCTYPE html>
    <html lang="de" dir="ltr">
      <head>
        <meta charset="utf-8" />
        <title>${title}</title>
        <link rel="stylesheet" type="text/css" href="./templates/default/delos.css" />
      </head>
      <body class="std">
        ${body}
      </body>
    </html>`;

/**
 * Gives `false` for an empty list, so that no empty `ul` appears. The id doubles as a class:
 * "ilTab" gives `id="ilTab"` and `class="ilTab nav nav-tabs"`.
 */
const tabList = (id: string, tabs: readonly Tab[]): Html | false =>
  tabs.length > 0 &&
  html`<ul id="${id}" class="${id} nav nav-tabs">
    ${tabs.map(
      (tab) =>
        html`<li id="${tab.id}" class="${tab.active ? 'active' : ''}"><a href="${tab.href}">${tab.title}</a></li>`,
    )}
  </ul>`;

/**
 * The entries do not depend on the page shown. The last one asks `controls` for its address
 * because it names a path of two controls, while the others are fixed addresses.
 */
function mainBar({ world: { controls } }: Visit): Html {
  const entries: readonly (readonly [string, string])[] = [
    ['Dashboard', 'ilias.php?baseClass=ilDashboardGUI&cmd=jumpToSelectedItems'],
    ['Meine Kurse und Gruppen', 'ilias.php?baseClass=ilDashboardGUI&cmd=jumpToMemberships'],
    ['Mail', 'ilias.php?baseClass=ilMailGUI'],
    ['Berichtsheft', controls.address(['ilUIPluginRouterGUI', 'ilDigitalReportsGUI'])],
  ];
  return html`<nav class="il-maincontrols il-mainbar" aria-label="Hauptmenü">
    <ul class="il-mainbar-entries">
      ${entries.map(
        ([title, href]) =>
          html`<li>
            <a class="il-link link-bulky" href="${href}"><span class="bulky-label">${title}</span></a>
          </li>`,
      )}
    </ul>
  </nav>`;
}

/** A page of somebody who is signed in: menu, heading, tabs, what it is about, and what stands beside it. */
export function framed(visit: Visit, content: Content): Response {
  // The default applies only when `target` is undefined; the permanent link then ends in
  // "target=root_1&client_id=zuz50".
  const { center, right, title, icon, target = 'root_1' } = content;
  // Starts with the origin, unlike the relative links in the menu, because it is shown as text for
  // copying and must work outside this page.
  const permanent = `${visit.url.origin}/goto.php?target=${target}&client_id=zuz50`;
  // `right` decides two things that must agree: with it the centre takes 9 of 12 grid columns and
  // the right one 3, without it the centre takes all 12. An `Html` is an object, so even one with
  // empty markup counts as present.
  return pageResponse(
    document(
      `${title} - zUdirav`,
      html`<div class="il-layout-page">
        <header>
          <div class="header-inner">
            <div class="il-logo"><a href="ilias.php?baseClass=ilDashboardGUI&amp;cmd=show">zUdirav</a></div>
            <div class="il-maincontrols-metabar">
              <button class="btn btn-bulky" aria-label="${fullName(visit.person)}"></button
              ><a href="logout.php?lang=de">Abmelden</a>
            </div>
          </div>
        </header>
        ${mainBar(visit)}
        <div class="breadcrumbs">
          <nav aria-label="Brotkrumen" class="breadcrumb_wrapper">
            <div class="breadcrumb">
              ${content.breadcrumbs?.map(
                (crumb) => html`<span class="crumb"><a href="${crumb.href}">${crumb.title}</a></span>`,
              )}
            </div>
          </nav>
        </div>
        <main class="il-layout-page-content">
          <div id="mainspacekeeper" class="container-fluid">
            <div class="media il_HeaderInner">
              ${icon !== undefined && html`<div class="media-left"><img id="headerimage" class="media-object" src="${iconAddress(icon)}" alt="" /></div>`}
              <div class="media-body">
                <h1 class="media-heading ilHeader"><a id="il_mhead_t_focus" tabindex="-1">${title}</a></h1>
              </div>
            </div>
            ${tabList('ilTab', content.tabs ?? [])} ${tabList('ilSubTab', content.subTabs ?? [])} ${content.above}
            <div class="row">
              <div id="il_center_col" class="${right ? 'col-sm-9' : 'col-sm-12'}">${center}</div>
              ${right && html`<div id="il_right_col" class="col-sm-3">${right}</div>`}
            </div>
          </div>
        </main>
        <footer class="il-maincontrols-footer">
          <div class="il-footer-permanent-url">
            <label for="current_perma_link">Link zu dieser Seite</label
            ><input id="current_perma_link" type="text" value="${permanent}" readonly />
          </div>
          <div class="il-footer-text">powered by ILIAS (v7.18 2023-01-17)</div>
        </footer>
      </div>`,
    ),
  );
}
