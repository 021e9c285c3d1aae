/*
 * Turns a file's bytes into the preview that the window shows. buildPreview picks the format from
 * the extension, holds the bytes against that format's limit, and hands them to the builder for
 * it. Builders report a file they cannot show by throwing PreviewProblem, which becomes an
 * `unsupported` result at this one place; other errors go on to the caller.
 */
import {
  PREVIEW_MAX_BYTES,
  previewFormatOf,
  type FilePreview,
  type PreviewFormat,
  type PreviewOf,
} from '../../bridge/preview';
import { bufferOf } from './bytes';
import { imageDataUrl, imageWithinLimits, sniffImage } from './images';
import { PreviewProblem, unsupported } from './problem';
import { decodeText } from './text';

export interface BuildOptions {
  /** Converts Word documents elsewhere; without it they are converted in this thread. */
  readonly convertDocx?: ((bytes: Uint8Array) => Promise<FilePreview>) | undefined;
}

/**
 * Imported at the first call, so the converter is not loaded for other formats or where
 * `convertDocx` is given.
 */
const convertHere = async (bytes: Uint8Array): Promise<FilePreview> =>
  (await import('./word/convert')).convertDocx(bytes);

function pdfPreview(bytes: Uint8Array): PreviewOf<'pdf'> {
  // The mark may stand behind other bytes, but must end within the first 1024.
  if (!bufferOf(bytes).toString('latin1', 0, 1024).includes('%PDF-')) {
    throw new PreviewProblem('malformed', 'The file is no PDF.');
  }
  // Copies, unlike bufferOf, so the preview keeps its content when the caller changes or reuses
  // the bytes.
  return { kind: 'pdf', byteLength: bytes.length, data: new Uint8Array(bytes) };
}

const textPreview = (bytes: Uint8Array, format: 'plain' | 'markdown'): PreviewOf<'text'> => ({
  kind: 'text',
  byteLength: bytes.length,
  format,
  ...decodeText(bytes),
});

function imagePreview(bytes: Uint8Array, extension: string): PreviewOf<'image'> {
  const name = extension.toLowerCase();
  const facts = sniffImage(bytes);
  // `jpg` is the one name that differs from its type. Without readable facts the left side is
  // undefined, so this refuses unrecognised images too.
  if (facts?.contentType !== `image/${name === 'jpg' ? 'jpeg' : name}`) {
    throw new PreviewProblem('malformed', 'The image is not of the type its name says.');
  }
  // The size comes from the header, so an enormous picture is refused before anything decodes it.
  if (!imageWithinLimits(facts)) {
    throw new PreviewProblem('too-large', 'The image has more pixels than a preview decodes.');
  }
  return { kind: 'image', byteLength: bytes.length, ...facts, dataUrl: imageDataUrl(facts.contentType, bytes) };
}

function previewAs(
  format: PreviewFormat,
  extension: string,
  bytes: Uint8Array,
  { convertDocx = convertHere }: BuildOptions,
): FilePreview | Promise<FilePreview> {
  // Without a default, so that a new format lacking its case is a type error.
  switch (format) {
    case 'pdf':
      return pdfPreview(bytes);
    case 'docx':
      return convertDocx(bytes);
    case 'text':
      return textPreview(bytes, 'plain');
    case 'markdown':
      return textPreview(bytes, 'markdown');
    case 'image':
      return imagePreview(bytes, extension);
  }
}

/** The preview of a file's bytes; a file that cannot be shown is a result, not a failure. */
export async function buildPreview(
  extension: string | undefined,
  bytes: Uint8Array,
  options: BuildOptions = {},
): Promise<FilePreview> {
  const format = previewFormatOf(extension);
  if (!extension || !format) return unsupported('type');
  if (bytes.length > PREVIEW_MAX_BYTES[format]) return unsupported('too-large');
  try {
    // The `await` is needed: a promise returned as it is would reject outside this `try`, and a
    // refused Word document would become a failure.
    return await previewAs(format, extension, bytes, options);
  } catch (problem) {
    if (problem instanceof PreviewProblem) return unsupported(problem.reason);
    throw problem;
  }
}
