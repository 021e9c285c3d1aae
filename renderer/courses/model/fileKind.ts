import type { RepositoryItem } from '../../../bridge/courses';
import type { TextKey } from '../../../texts';
import type { KmIconName } from '../listing/KmIcon';

export type TileKind = 'folder' | 'pdf' | 'doc' | 'ppt' | 'img' | 'zip' | 'neutral';

type TypeName = TextKey extends infer Key ? (Key extends `courses.km.types.${infer Name}` ? Name : never) : never;

export interface FileKind {
  readonly tile: TileKind;
  readonly glyph: KmIconName;
  readonly type: TypeName;
  /** A short form of the extension. */
  readonly ext?: string;
}

const kinds: readonly (readonly [extensions: string, tile: TileKind, glyph: KmIconName, type: TypeName])[] = [
  ['pdf', 'pdf', 'pdf', 'pdf'],
  ['doc docx odt rtf', 'doc', 'doc', 'word'],
  ['ppt pptx odp', 'ppt', 'ppt', 'powerpoint'],
  ['png jpg jpeg gif webp svg bmp avif tif tiff', 'img', 'img', 'image'],
  ['zip 7z rar tar gz', 'zip', 'zip', 'archive'],
  ['xls xlsx ods csv', 'neutral', 'file', 'excel'],
  ['txt log', 'neutral', 'file', 'text'],
  ['md', 'neutral', 'file', 'markdown'],
  ['mp3 wav m4a ogg flac aac opus', 'neutral', 'file', 'audio'],
  ['mp4 webm mov mkv avi', 'neutral', 'file', 'video'],
  ['sql js ts java py c cpp cs html htm css json xml php', 'neutral', 'file', 'code'],
];

const byExtension = new Map(
  kinds.flatMap(([extensions, tile, glyph, type]) =>
    extensions.split(' ').map((extension) => [extension, { tile, glyph, type }] as const),
  ),
);

function shortForm(extension: string, tile: TileKind): string {
  if (tile === 'doc' || tile === 'ppt') return tile.toUpperCase();
  return extension.slice(0, 4).toUpperCase();
}

/** What a file with this extension, in lower case, is. */
export function fileKindOf(extension: string | undefined): FileKind {
  const kind = byExtension.get(extension ?? '') ?? { tile: 'neutral', glyph: 'file', type: 'file' };
  return extension ? { ...kind, ext: shortForm(extension, kind.tile) } : kind;
}

/** The extension that the platform lists, else the one that the title ends with. */
export const fileExtension = ({ mimeType, title }: Pick<RepositoryItem, 'mimeType' | 'title'>): string | undefined =>
  (mimeType || /\.([a-z0-9]{2,5})$/i.exec(title)?.[1])?.toLowerCase();
