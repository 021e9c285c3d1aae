import type { ObjectType } from '../../../bridge/courses';
import { gotoType, sendsFile } from './objectLinks';

export interface ObjectIcon {
  readonly src: string;
  readonly class: string;
  readonly alt: string;
}

/** The platform's words for its kinds of objects. */
const typeOfWord: ReadonlyMap<string, ObjectType> = new Map<string, ObjectType>([
  ['crs', 'crs'],
  ['crsr', 'crs'],
  ['grp', 'grp'],
  ['grpr', 'grp'],
  ['fold', 'fold'],
  ['cat', 'fold'],
  ['catr', 'fold'],
  ['file', 'file'],
  ['tst', 'tst'],
  ['webr', 'webr'],
  ['lm', 'lm'],
  ['htlm', 'lm'],
  ['sahs', 'sahs'],
  ['exc', 'exc'],
  ['glo', 'glo'],
  ['sess', 'sess'],
]);

/** The words in the names of the platform's page controllers. */
const wordOfController: ReadonlyMap<string, string> = new Map([
  ['folder', 'fold'],
  ['group', 'grp'],
  ['course', 'crs'],
  ['category', 'cat'],
  ['file', 'file'],
  ['test', 'tst'],
  ['linkresource', 'webr'],
  ['learningmodule', 'lm'],
  ['sahslearningmodule', 'sahs'],
  ['exercise', 'exc'],
  ['glossary', 'glo'],
]);

const typeOfLabel: readonly (readonly [RegExp, ObjectType])[] = [
  [/\b(?:ordner|folder|kategorie|category)\b/i, 'fold'],
  [/\b(?:gruppe|group)\b/i, 'grp'],
  [/\b(?:kurs|course)\b/i, 'crs'],
  [/\b(?:datei|file)\b/i, 'file'],
  [/\bweblink\b/i, 'webr'],
  [/\btest\b/i, 'tst'],
  [/\b(?:sitzung|session)\b/i, 'sess'],
];

/** What tells the kind of an object. */
export interface ObjectSigns {
  readonly icon: ObjectIcon;
  /** The address of its title. */
  readonly href: string;
  /** All addresses in its menus and links. */
  readonly actions: string;
}

/** Where an object's word may stand, the surest place first. */
const wordPlaces: readonly ((signs: ObjectSigns) => string | undefined)[] = [
  ({ icon }) => /icon_([a-z]+)\.(?:svg|png|gif)/i.exec(icon.src)?.[1],
  ({ icon }) => icon.class.split(/\s+/).find((name) => typeOfWord.has(name.toLowerCase())),
  ({ href }) => gotoType(href),
  ({ href }) => wordOfController.get(/cmdClass=ilobj([a-z]+)gui/i.exec(href)?.[1]?.toLowerCase() ?? ''),
  ({ href }) => (/ilLinkResourceHandlerGUI/i.test(href) ? 'webr' : undefined),
  ({ href }) => (sendsFile(href) ? 'file' : undefined),
  ({ actions }) => /[?&]type=([a-z]+)/i.exec(actions)?.[1],
  ({ actions }) => gotoType(actions),
];

/** The platform's own word for an object. */
export function objectWord(signs: ObjectSigns): string | undefined {
  for (const place of wordPlaces) {
    const word = place(signs)?.toLowerCase();
    if (word !== undefined && typeOfWord.has(word)) return word;
  }
  return undefined;
}

/** What an object is; what nothing tells is a link. */
export function determineObjectType(signs: ObjectSigns): ObjectType {
  const word = objectWord(signs);
  const type = word === undefined ? undefined : typeOfWord.get(word);
  return type ?? typeOfLabel.find(([label]) => label.test(signs.icon.alt))?.[1] ?? 'webr';
}
