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

/** The platform's own word for an object, from the first place that tells it. */
export function objectWord(icon: ObjectIcon, href: string, actions: string): string | undefined {
  const isWord = (word: string | undefined): word is string => word !== undefined && typeOfWord.has(word);
  const places: readonly (() => string | undefined)[] = [
    () => /icon_([a-z]+)\.(?:svg|png|gif)/i.exec(icon.src)?.[1],
    () => icon.class.split(/\s+/).find((name) => isWord(name.toLowerCase())),
    () => gotoType(href),
    () => wordOfController.get(/cmdClass=ilobj([a-z]+)gui/i.exec(href)?.[1]?.toLowerCase() ?? ''),
    () => (/ilLinkResourceHandlerGUI/i.test(href) ? 'webr' : undefined),
    () => (sendsFile(href) ? 'file' : undefined),
    () => /[?&]type=([a-z]+)/i.exec(actions)?.[1],
    () => gotoType(actions),
  ];
  for (const place of places) {
    const word = place()?.toLowerCase();
    if (isWord(word)) return word;
  }
  return undefined;
}

/** What an object is; what nothing tells is a link. */
export function determineObjectType(icon: ObjectIcon, href: string, actions: string): ObjectType {
  const word = objectWord(icon, href, actions);
  const type = word === undefined ? undefined : typeOfWord.get(word);
  return type ?? typeOfLabel.find(([label]) => label.test(icon.alt))?.[1] ?? 'webr';
}
