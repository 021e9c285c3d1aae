/*
 * Turns a folder's page into the files to download and the folders to look into next.
 * parseFolderListing goes through the listed objects first and then through the matching links
 * anywhere in the content. Files from both passes go through one FileLinks, where the first entry
 * for an address or ref id wins, so the order of the passes decides which title and address
 * remain.
 */
import type { Element } from 'domhandler';
import type { Page } from '../page';
import { textOf } from '../pageText';
import { repositoryViewPath } from '../urls';
import { extensionOf } from './fileProperties';
import { contentOf, listedObjects, type ListedObject } from './listedObjects';
import { gotoIdMatch, linkRefIdMatch, resolveUrl, sendsFile } from './objectLinks';

export interface FileLink {
  readonly url: string;
  readonly title: string;
  /**
   * Missing where neither the link nor the list entry tells it; the file is then known by its
   * address alone.
   */
  readonly refId?: string;
  /** The title, where it ends as a file name does. */
  readonly filename?: string;
}

export interface SubfolderLink {
  readonly url: string;
  readonly title: string;
  readonly refId: string;
  readonly type: 'fold' | 'grp';
}

/** What there is to download in a folder, and the folders to look into. */
export interface FolderListing {
  readonly title?: string;
  readonly files: readonly FileLink[];
  readonly subfolders: readonly SubfolderLink[];
}

const downloads = 'a[href*="cmd=sendfile"], a[href*="target=file_"], a[href*="goto.php/file/"]';
const titles = '.il_ContainerItemTitle, .il-item-title, h3, h4';
/**
 * Compared with whole class names, so that "il-item-title" does not pass for "il-item".
 */
const rows = ['ilContainerListItem', 'il-item', 'media'];

/**
 * Narrower than isFileLink: "target=file_9_download" passes, while "target=file_9" may lead to an
 * info page and does not.
 */
const givesFile = (address: string): boolean =>
  sendsFile(address) || /target=file_\d+_download|goto\.php\/file\/\d+\/download/i.test(address);

const sendFileAddress = (refId: string): string => `ilias.php?baseClass=ilRepositoryGUI&cmd=sendfile&ref_id=${refId}`;

const isFileLink = (address: string): boolean => /target=file_|goto\.php\/file\//i.test(address);

/** A folder's page, read for its files. */
export function parseFolderListing(page: Page, origin: string): FolderListing {
  const title = textOf(page.first('#il_mhead_t_focus')) || textOf(page.first('h1.ilHeader'));
  const files = new FileLinks();
  const subfolders = new Map<string, SubfolderLink>();
  // What is shown but not open yet has nothing to download.
  const objects = listedObjects(page).filter(({ titleKind }) => titleKind !== 'text');
  for (const object of objects) {
    const { type } = object;
    if (type === 'fold' || type === 'grp') {
      const folder = readSubfolder(object, type, origin);
      if (folder && !subfolders.has(folder.refId)) subfolders.set(folder.refId, folder);
    } else if (type === 'file' || holdsFile(object)) {
      files.add(readFile(object, origin));
    }
  }
  // This finds the links inside listed objects again. It has to run after them, or a file listed
  // as "Skript.pdf" would take the title "Skript" from a link in the text.
  for (const link of page.all(downloads, contentOf(page))) files.add(readBareLink(page, link, origin));
  return { ...(title ? { title } : {}), files: files.all, subfolders: [...subfolders.values()] };
}

/** Each file once, by its ref id and by its address. */
class FileLinks {
  readonly #taken = new Set<string>();
  readonly all: FileLink[] = [];

  add(file: Omit<FileLink, 'filename'> | undefined): void {
    if (!file) return;
    // Both keys share one set, so a file met again under another address is still recognised by
    // its ref id.
    const keys = file.refId === undefined ? [file.url] : [file.url, file.refId];
    if (keys.some((key) => this.#taken.has(key))) return;
    for (const key of keys) this.#taken.add(key);
    this.all.push(extensionOf(file.title) === undefined ? file : { ...file, filename: file.title });
  }
}

function readSubfolder(object: ListedObject, type: 'fold' | 'grp', origin: string): SubfolderLink | undefined {
  const linked = object.linkedId;
  const refId = linked ?? object.listId;
  // Two ids that disagree, such as 6 in the list and 7 in the link, leave open which folder is
  // meant, so none is returned.
  if (refId === undefined || (linked !== undefined && object.listId !== undefined && linked !== object.listId))
    return undefined;
  const title = object.title || textOf(object.first(titles)) || `Folder_${refId}`;
  return { url: origin + repositoryViewPath(refId), title, refId, type };
}

/**
 * Asked for objects whose type is neither file, folder nor group: their actions, icon address or
 * icon label may still point to a file.
 */
const holdsFile = ({ actions, icon }: ListedObject): boolean =>
  sendsFile(actions) || isFileLink(actions) || /icon_file/i.test(icon.src) || /datei|file/i.test(icon.alt);

function readFile(object: ListedObject, origin: string): Omit<FileLink, 'filename'> | undefined {
  const { href, actions, listId } = object;
  // The title's link goes before the actions, and the list id is the last resort.
  const refId = object.linkedId ?? gotoIdMatch(actions, 'file') ?? listId;
  const own = sendsFile(href) || isFileLink(href) ? href : undefined;
  const built = refId === undefined ? undefined : sendFileAddress(refId);
  // A download link within the object wins over the title's own link. An address built from the
  // ref id serves where the title leads elsewhere, as with "x.html".
  const address = object.first(downloads)?.attribs['href'] ?? own ?? built;
  if (address === undefined) return undefined;
  const named = refId === undefined ? {} : { refId };
  const title = object.title || textOf(object.first(titles)) || (refId === undefined ? 'File' : `File_${refId}`);
  return { url: resolveUrl(origin, address), title, ...named };
}

/** A file that an author has linked in the text of the page. */
function readBareLink(page: Page, link: Element, origin: string): Omit<FileLink, 'filename'> {
  const linked = resolveUrl(origin, link.attribs['href'] ?? '');
  const refId = linkRefIdMatch(linked) ?? gotoIdMatch(linked, 'file');
  // A link in a text often leads to the file's info page.
  const url = refId === undefined || givesFile(linked) ? linked : resolveUrl(origin, sendFileAddress(refId));
  const own = textOf(link) || (link.attribs['title'] ?? '').trim();
  // The pattern covers the whole text: "Download" alone says nothing about the file, but "Download
  // Skript" is kept as a title.
  const says = own !== '' && !/^(?:download|herunterladen)$/i.test(own);
  const title = says ? own : titleAround(page, link) || (refId === undefined ? 'Download' : `File_${refId}`);
  return { url, title, ...(refId === undefined ? {} : { refId }) };
}

/**
 * Climbs to the nearest table row, list item or list entry and stops there even if it holds no
 * title, so that a heading farther out is not taken for the file's name. Several titles in that
 * row are joined without a space.
 */
function titleAround(page: Page, link: Element): string {
  for (let node = link.parent; node; node = node.parent) {
    // The root of the document is a parent too, but has no attributes to read.
    if (!('attribs' in node)) continue;
    const classes = (node.attribs['class'] ?? '').split(/\s+/);
    if (node.name !== 'tr' && node.name !== 'li' && !rows.some((name) => classes.includes(name))) continue;
    return page.all(`${titles}, .title`, node).map(textOf).join('').trim();
  }
  return '';
}
