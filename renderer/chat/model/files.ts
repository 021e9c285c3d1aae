import { dataUrlLength, type ZuzChatAttachments, type ZuzChatFile } from '../../../bridge/chat';
import type { Translate } from '../../../texts';
import { fileSizeText } from '../../kit/texts/formats';
import type { IconName } from '../../kit/icons';
import type { Tint } from '../../kit/look/tints';

const tints: readonly (readonly [extensions: string, tint: Tint])[] = [
  ['pdf', 'red'],
  ['doc docx odt rtf', 'blue'],
  ['xls xlsx ods csv', 'green'],
  ['ppt pptx odp', 'orange'],
  ['png jpg jpeg gif webp svg bmp avif', 'purple'],
  ['mp4 webm mov mp3 wav m4a', 'pink'],
];
const tintOf = new Map(
  tints.flatMap(([extensions, tint]) => extensions.split(' ').map((extension) => [extension, tint] as const)),
);

export const fileTint = (extension: string): Tint => tintOf.get(extension) ?? 'slate';

const icons: readonly (readonly [extensions: string, icon: IconName])[] = [
  ['pdf', 'filePdf'],
  ['mp3 wav m4a ogg flac aac opus', 'fileAudio'],
  ['zip 7z rar tar gz', 'fileZip'],
];

/** None for a type whose letters say more than a symbol does. */
export function fileIcon(extension: string): IconName | undefined {
  const icon = icons.find(([extensions]) => extension !== '' && extensions.split(' ').includes(extension))?.[1];
  return icon ?? (tintOf.has(extension) ? undefined : 'fileUnknown');
}

const wellKnown = ['pdf', 'docx', 'pptx', 'xlsx', 'odt', 'ods', 'rtf', 'txt', 'md', 'csv'];
const place = (extension: string): number => {
  const at = wellKnown.indexOf(extension);
  return at < 0 ? wellKnown.length : at;
};

/** The accepted types, those that trainees have most first. */
export function typeNames({ acceptedExtensions: accepted }: ZuzChatAttachments): readonly string[] {
  return accepted
    .filter((extension) => extension !== 'jpeg' || !accepted.includes('jpg'))
    .toSorted((one, other) => place(one) - place(other))
    .map((extension) => extension.toUpperCase());
}

const namedTypes = 3;

/** Which files may be added, in one line. */
export function filesLine(capability: ZuzChatAttachments, all: boolean, t: Translate): string {
  const names = typeNames(capability);
  const first = names.slice(0, namedTypes).join(', ');
  const more = names.length - namedTypes;
  const types = all ? names.join(', ') : more > 0 ? t('chatgpt.typesMore', { types: first, count: more }) : first;
  const { maxFileBytes } = capability;
  return maxFileBytes === null ? types : t('chatgpt.filesLine', { types, size: fileSizeText(maxFileBytes, t) });
}

/** Whether the files alone are more than the platform takes with one question. */
export function filesTooLarge(files: readonly ZuzChatFile[], { maxRequestBytes }: ZuzChatAttachments): boolean {
  const length = files.reduce((sum, { mime, size }) => sum + dataUrlLength(mime, size), 0);
  return maxRequestBytes !== null && length > maxRequestBytes;
}

/** Whether something that is dragged holds files. */
export const bringsFiles = ({ types }: Pick<DataTransfer, 'types'>): boolean =>
  types.some((type) => type.toLowerCase() === 'files');

export interface TakenFiles {
  readonly kept: readonly ZuzChatFile[];
  /** Nobody needs these any more. */
  readonly left: readonly ZuzChatFile[];
  /** There was no room for these. */
  readonly tooMany: readonly ZuzChatFile[];
}

const sameFile = (one: ZuzChatFile) => (other: ZuzChatFile) => one.name === other.name && one.size === other.size;

/**
 * Adds files to those that are held. One that is there already takes its own place: it is the newer copy, and the older
 * one may no longer be good.
 */
export function takenFiles(held: readonly ZuzChatFile[], prepared: readonly ZuzChatFile[], limit: number): TakenFiles {
  const last = prepared.filter((file, at) => !prepared.slice(at + 1).some(sameFile(file)));
  const renewed = held.map((file) => last.find(sameFile(file)) ?? file);
  const fresh = last.filter((file) => !held.some(sameFile(file)));
  // Where a question takes one file only, the next choice replaces it.
  const all = limit === 1 && fresh.length > 0 ? fresh.slice(-1) : [...renewed, ...fresh];
  const kept = fresh.length > 0 ? all.slice(0, limit) : renewed;
  return {
    kept,
    left: [...held, ...prepared].filter((file) => !kept.includes(file)),
    tooMany: all.slice(kept.length),
  };
}
