/*
 * Puts the mailbox's own frame around a page: the folders, a message if there is one, then the
 * content. `mailPage` fetches the folders once, draws them as a tree or a flat menu depending on
 * the mailboxes' form, and leaves the outer shell to the site's `framed`. A message comes from the
 * caller or, failing that, from what `mailboxes.writing` holds for this sign-in.
 */
import { html, type Html } from '../../html';
import type { MailFolder } from '../../life/mailboxes';
import { framed, iconAddress, type Tab } from '../frame';
import type { Visit } from '../visit';
import { folderAddress, signInOf } from './addresses';

/** What the platform says above a page. */
export interface Said {
  /**
   * Chooses both the colour class of the alert and its heading, so a new kind needs an entry in
   * `headings`.
   */
  readonly kind: 'success' | 'danger' | 'info' | 'warning';
  readonly text: string | Html;
}

/**
 * `active` is the id without its prefix: "compose" marks the tab whose id becomes "tab_compose".
 */
export const mailTabs = ({ world: { controls } }: Visit, active: string): readonly Tab[] =>
  (
    [
      ['fold', 'Ordner', 'ilMailFolderGUI', {}],
      ['compose', 'Erstellen', 'ilMailFormGUI', { type: 'new' }],
      ['mail_addressbook', 'Kontakte', 'ilContactGUI', {}],
      ['options', 'Einstellungen', 'ilMailOptionsGUI', {}],
    ] as const
  ).map(([id, title, control, more]) => ({
    id: `tab_${id}`,
    title,
    href: controls.address(['ilMailGUI', control], more),
    active: id === active,
  }));

/** A person's own folders lie in "Eigene Ordner" and have its icon. */
const iconOf = ({ kind }: MailFolder): string => iconAddress(kind === 'user' ? 'local' : kind);

/**
 * Folders of kind "user" are left out at the top level and appear only beneath one of kind
 * "local". `entry` calls itself for them, and the nesting ends there because they are not "local"
 * themselves.
 */
function tree(visit: Visit, folders: readonly MailFolder[]): Html {
  const own = folders.filter(({ kind }) => kind === 'user');
  const entry = (folder: MailFolder): Html =>
    html`<li class="il-tree-node node-simple" role="none">
      <span class="node-line"
        ><span class="node-label"
          ><img class="icon custom small" src="${iconOf(folder)}" alt="${folder.title}" /><a
            role="treeitem"
            href="${visit.url.origin}/${folderAddress(visit, folder)}"
            >${folder.title}</a
          ></span
        ></span
      >
      ${
        folder.kind === 'local' &&
        own.length > 0 &&
        html`<ul role="group">
          ${own.map(entry)}
        </ul>`
      }
    </li>`;
  return html`<ul class="il-tree" role="tree">
    ${folders.filter(({ kind }) => kind !== 'user').map(entry)}
  </ul>`;
}

/**
 * The flat counterpart of `tree`: here the person's own folders stand among the others, in the
 * order given.
 */
const menu = (visit: Visit, folders: readonly MailFolder[]): Html =>
  html`<div class="c-drilldown">
    <ul>
      ${folders.map(
        (folder) =>
          html`<li>
            <a class="il-link link-bulky" href="${visit.url.origin}/${folderAddress(visit, folder)}"
              ><img class="icon custom small" src="${iconOf(folder)}" alt="" /><span class="bulky-label"
                >${folder.title}</span
              ></a
            >
          </li>`,
      )}
    </ul>
  </div>`;

/**
 * The keys are the kinds of `Said`; a "warning" is headed as a question because
 * `askBeforeDeleting` uses it to ask.
 */
const headings = { success: 'Bestätigungsmeldung', danger: 'Fehlermeldung', info: 'Information', warning: 'Frage' };

/** A page of the mailbox: the folders, what is to be said, and what the page is about. */
export function mailPage(
  visit: Visit,
  { said, center, tab = 'fold' }: { readonly said?: Said | undefined; readonly center: Html; readonly tab?: string },
): Response {
  const { mailboxes } = visit.world;
  const folders = mailboxes.foldersOf(visit.person);
  // `takeWords` is called only when the caller says nothing itself, so a message waiting for this
  // sign-in is not fetched while another one is shown.
  const words = said ?? mailboxes.writing.takeWords(signInOf(visit));
  return framed(visit, {
    title: 'Mail',
    icon: 'mail',
    tabs: mailTabs(visit, tab),
    center: html`<div class="il-maincontrols-slate">
        ${mailboxes.form === 'table' ? tree(visit, folders) : menu(visit, folders)}
      </div>
      ${
        words &&
        html`<div class="alert alert-${words.kind}" role="alert">
          <h5 class="ilAccHeadingHidden"><a id="il_message_focus">${headings[words.kind]}</a></h5>
          ${words.text}
        </div>`
      }
      ${center}`,
  });
}
