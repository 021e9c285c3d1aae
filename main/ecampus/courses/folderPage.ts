import type { RepositoryItem } from '../../../bridge/courses';
import type { Page } from '../page';
import { textOf } from '../pageText';
import { extensionOf, readFileProperties } from './fileProperties';
import { linkedId, listedObjects, type ListedObject } from './listedObjects';
import { resolveUrl } from './objectLinks';
import { determineObjectType, objectWord } from './objectType';

const properties =
  '.il_ItemProperties .il_ItemProperty, .il-item-properties .il-item-property-value, ' +
  '.il-item-properties .property-item, .il-item-property';
const downloads = 'a[href*="cmd=sendfile"], a[href*="target=file"], a[href*="goto.php/file/"]';
const learnSpaceWords = ['learnspace', 'unterrichtsgebäude', 'tricat'];
/** The platform's own link to the virtual classroom. */
const learnSpaceRefId = '8771207';

interface Reader {
  readonly origin: string;
  readonly parentId: string;
  /** "2024-03-05": what the platform's "Heute" means. */
  readonly today?: string | undefined;
}

/** What a course, group or folder holds, in the platform's order. */
export function parseRepositoryContents(
  page: Page,
  origin: string,
  parentId: string,
  today?: string,
): readonly RepositoryItem[] {
  const items = new Map<string, RepositoryItem>();
  const reader = { origin, parentId, today };
  for (const object of listedObjects(page)) {
    if (!object.title) continue;
    const id = linkedId(object) ?? object.listId ?? `gen_${items.size}`;
    if (!items.has(id)) items.set(id, readItem(reader, object, id));
  }
  return [...items.values()];
}

function readItem({ origin, parentId, today }: Reader, object: ListedObject, id: string): RepositoryItem {
  const { title, titleKind } = object;
  const type = determineObjectType(object.icon, object.href, object.actions);
  const description = textOf(object.first('.il-item-description, .il_Description'));
  const url = resolveUrl(origin, object.href || windowAddress(object, id));
  const { word, ...shown } = readFileProperties(object.all(properties).map(textOf), today);
  const locked = titleKind === 'text';
  const item = {
    id,
    parentId,
    title,
    ...(description ? { description } : {}),
    url,
    ...(locked ? { locked } : {}),
    ...shown,
  };
  if (type !== 'file') {
    const room = type === 'webr' && isLearnSpace(`${title} ${description}`, url);
    return { ...item, type: room ? '3dspace' : type, downloadAdvertised: false };
  }
  const download = object.first(downloads)?.attribs['href'];
  const built = `ilias.php?baseClass=ilRepositoryGUI&cmd=sendfile&ref_id=${id}`;
  const mimeType = word ?? extensionOf(title);
  return {
    ...item,
    type,
    ...(locked ? {} : { downloadUrl: resolveUrl(origin, download ?? built) }),
    downloadAdvertised: download !== undefined,
    ...(mimeType === undefined ? {} : { mimeType }),
  };
}

/** A title that opens another window shows no address; the platform's permanent link leads to the same place. */
function windowAddress({ titleKind, icon, href, actions }: ListedObject, id: string): string {
  if (titleKind !== 'button') return '';
  return `goto.php?target=${objectWord(icon, href, actions) ?? 'webr'}_${id}`;
}

function isLearnSpace(words: string, url: string): boolean {
  const written = words.normalize('NFC').toLowerCase();
  return learnSpaceWords.some((word) => written.includes(word)) || url.includes(learnSpaceRefId);
}
