/**
 * Why a file is not shown: no preview for its type, more than a preview takes, not what its name says, or locked with a
 * password. The last only shows when the window opens the file.
 */
export type PreviewReason = 'type' | 'too-large' | 'malformed' | 'protected';

/** A raster image whose bytes are of the type they claim. */
export interface ImagePreview {
  readonly contentType: string;
  readonly width: number;
  readonly height: number;
  readonly dataUrl: string;
}

export type TextEncoding = 'utf-8' | 'utf-16le' | 'utf-16be' | 'windows-1252';

/** What the window shows of a file; nothing in it needs further parsing of the file itself. */
export type FilePreview =
  | { readonly kind: 'pdf'; readonly byteLength: number; readonly data: Uint8Array }
  | {
      readonly kind: 'docx';
      readonly byteLength: number;
      readonly html: string;
      readonly images: readonly ImagePreview[];
      readonly omittedImages: number;
    }
  | {
      readonly kind: 'text';
      readonly byteLength: number;
      readonly format: 'plain' | 'markdown';
      readonly text: string;
      readonly encoding: TextEncoding;
      /** Nothing in the file says or proves its encoding. */
      readonly encodingGuessed: boolean;
    }
  | ({ readonly kind: 'image'; readonly byteLength: number } & ImagePreview)
  | { readonly kind: 'unsupported'; readonly reason: PreviewReason };

export type PreviewOf<Kind extends FilePreview['kind']> = Extract<FilePreview, { readonly kind: Kind }>;

export type PreviewFormat = 'pdf' | 'docx' | 'text' | 'markdown' | 'image';

const formats: ReadonlyMap<string, PreviewFormat> = new Map([
  ['pdf', 'pdf'],
  ['docx', 'docx'],
  ['txt', 'text'],
  ['md', 'markdown'],
  ['markdown', 'markdown'],
  ['png', 'image'],
  ['jpg', 'image'],
  ['jpeg', 'image'],
  ['gif', 'image'],
  ['webp', 'image'],
]);

const MiB = 1024 * 1024;
export const PREVIEW_MAX_BYTES: Readonly<Record<PreviewFormat, number>> = {
  pdf: 40 * MiB,
  docx: 20 * MiB,
  text: 2 * MiB,
  markdown: 2 * MiB,
  image: 15 * MiB,
};

/** How a file with this extension is previewed, if at all. */
export const previewFormatOf = (extension: string | undefined): PreviewFormat | undefined =>
  formats.get(extension?.toLowerCase() ?? '');

/** What the previews need of an item that the platform listed. */
export interface PreviewItem {
  readonly id: string;
  readonly type: string;
  readonly title: string;
  readonly downloadUrl?: string | undefined;
  /** The platform's short word for the file's type, such as "pdf". */
  readonly mimeType?: string | undefined;
  readonly fileSizeBytes?: number | undefined;
  readonly fileSizeHuman?: string | undefined;
  readonly updatedAt?: string | undefined;
}

/** Names a file as it was listed: when somebody has replaced it, what was loaded before is no longer its preview. */
export const versionOf = ({ id, updatedAt, fileSizeHuman }: PreviewItem): string =>
  [id, updatedAt, fileSizeHuman].join(' ');

export function listedExtension({ mimeType, title }: Pick<PreviewItem, 'mimeType' | 'title'>): string | undefined {
  const listed = mimeType?.trim().toLowerCase() ?? '';
  return /^[a-z0-9]{1,8}$/.test(listed) ? listed : /\.([a-z0-9]{1,8})$/i.exec(title)?.[1]?.toLowerCase();
}

/** Whether the listed size already rules a preview out; it is rounded, so it may be a tenth too high. */
export const listedTooLarge = (format: PreviewFormat, size: number | undefined): boolean =>
  size !== undefined && Number.isFinite(size) && size > PREVIEW_MAX_BYTES[format] * 1.1;

/** The format in which a listed item can be previewed; only files with an address of their own can. */
export function previewFormatOfItem(item: PreviewItem): PreviewFormat | undefined {
  const previewable = item.type === 'file' && /^\d+$/.test(item.id) && Boolean(item.downloadUrl);
  return previewable ? previewFormatOf(listedExtension(item)) : undefined;
}
