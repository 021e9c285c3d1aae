import { setImmediate as nextTurn } from 'node:timers/promises';
import type { RepositoryItem } from '../../../bridge/courses';
import { parseWrittenDate, todayInBerlin } from '../berlin';
import type { Page } from '../page';
import { textOf } from '../pageText';
import { extensionOf, readFileProperties, shownDay } from './fileProperties';
import { eachListedObject, type ListedObject } from './listedObjects';
import { resolveUrl } from './objectLinks';
import { objectWord } from './objectType';

const properties =
  '.il_ItemProperties .il_ItemProperty, .il-item-properties .il-item-property-value, ' +
  '.il-item-properties .property-item, .il-item-property';
const download = /cmd=sendfile|target=file|goto\.php\/file\//;
const learnSpaceWords = ['learnspace', 'unterrichtsgebäude', 'tricat'];
/** The platform's own link to the virtual classroom. */
const learnSpaceRefId = '8771207';

const longestStretchMs = 50;

type Writable<Value> = { -readonly [Name in keyof Value]: Value[Name] };

interface Reader {
  readonly origin: string;
  readonly parentId: string;
  /** "2024-03-05": what the platform's "Heute" means. */
  readonly today: string;
}

/** What a course, group or folder holds, in the platform's order. */
export function parseRepositoryContents(
  page: Page,
  origin: string,
  parentId: string,
  today = todayInBerlin(),
): readonly RepositoryItem[] {
  const items = new Map<string, RepositoryItem>();
  const reader = { origin, parentId, today };
  for (const object of eachListedObject(page)) takeItem(items, reader, object);
  return [...items.values()];
}

/** The same for pages that may be long: clicks and keys, which pass through this process, get their turn in between. */
export async function readRepositoryContents(
  page: Page,
  origin: string,
  parentId: string,
): Promise<readonly RepositoryItem[]> {
  const items = new Map<string, RepositoryItem>();
  const reader = { origin, parentId, today: todayInBerlin() };
  let since = performance.now();
  for (const object of eachListedObject(page)) {
    takeItem(items, reader, object);
    if (performance.now() - since < longestStretchMs) continue;
    await nextTurn();
    since = performance.now();
  }
  return [...items.values()];
}

function takeItem(items: Map<string, RepositoryItem>, reader: Reader, object: ListedObject): void {
  if (!object.title) return;
  const id = object.linkedId ?? object.listId ?? `gen_${items.size}`;
  if (!items.has(id)) items.set(id, readItem(reader, object, id));
}

/** The title of a meeting begins with its day. "Morgen" is true only today, and the list may be on screen for longer. */
const datedTitle = (title: string, today: string): string =>
  title.replace(/^(?:heute|gestern|morgen|today|yesterday|tomorrow)(?=,)/i, (word) => {
    const day = parseWrittenDate(word, today)?.date;
    return day === undefined ? word : shownDay(day);
  });

function readItem({ origin, parentId, today }: Reader, object: ListedObject, id: string): RepositoryItem {
  const { type } = object;
  const title = type === 'sess' ? datedTitle(object.title, today) : object.title;
  const url = resolveUrl(origin, addressOf(object, id));
  const item: Writable<RepositoryItem> = { id, parentId, type, title, url, downloadAdvertised: false };
  const description = textOf(object.first('.il-item-description, .il_Description'));
  if (description) item.description = description;
  if (object.titleKind === 'text') item.locked = true;

  const { word, ...shown } = readFileProperties(object.all(properties).map(textOf), today);
  Object.assign(item, shown);
  if (type === 'webr' && isLearnSpace(`${title} ${description}`, url)) item.type = '3dspace';
  if (type !== 'file') return item;

  const mimeType = word ?? extensionOf(title);
  if (mimeType !== undefined) item.mimeType = mimeType;
  const advertised = object.all('a').find(({ attribs }) => download.test(attribs['href'] ?? ''))?.attribs['href'];
  item.downloadAdvertised = advertised !== undefined;
  if (item.locked) return item;
  const built = `ilias.php?baseClass=ilRepositoryGUI&cmd=sendfile&ref_id=${id}`;
  item.downloadUrl = resolveUrl(origin, advertised ?? built);
  return item;
}

/** A title that opens another window shows a script or nothing; the platform's permanent link leads to the same place. */
function addressOf(object: ListedObject, id: string): string {
  const scripted = /^javascript:/i.test(object.href);
  if (object.href !== '' && !scripted) return object.href;
  return scripted || object.titleKind === 'button' ? `goto.php?target=${objectWord(object) ?? 'webr'}_${id}` : '';
}

function isLearnSpace(words: string, url: string): boolean {
  const written = words.normalize('NFC').toLowerCase();
  return learnSpaceWords.some((word) => written.includes(word)) || url.includes(learnSpaceRefId);
}
