/*
 * Turns the bytes of a DOCX into sanitized HTML and a separate list of pictures. The ZIP is opened
 * and checked first, then mammoth reads its parts through a narrow file object, and each picture
 * it meets goes to a collector that answers with a numbered placeholder. Sanitizing comes last,
 * because it needs the final count of kept pictures to tell a valid placeholder from a made-up
 * one.
 */
import type { ImagePreview, PreviewOf } from '../../../bridge/preview';
import { imageDataUrl, imageWithinLimits, sniffImage } from '../images';
import { PreviewProblem } from '../problem';
import { imagePrefix, omittedImage, sanitizeDocxHtml } from './html';
import { assertWordDocument, packageFile, type PackageFile } from './package';
import { openZipPackage, type ZipLimits } from './zip';

const MiB = 1024 * 1024;
const packageLimits: ZipLimits = { entries: 2000, entryBytes: 16 * MiB, totalBytes: 48 * MiB };
const maxImages = 200;
const maxImageBytes = 8 * MiB;
const maxImagesBytes = 16 * MiB;
const maxHtmlLength = 4_194_304;

/**
 * Mammoth ignores underlining unless a rule asks for it. The German heading names come on top of
 * its default map, and `:fresh` opens a new element for each paragraph, so two titles in a row do
 * not merge.
 */
const styleMap = [
  'u => u',
  "p[style-name='Title'] => h1:fresh",
  "p[style-name='Subtitle'] => h2:fresh",
  ...[1, 2, 3, 4, 5, 6].map((level) => `p[style-name='Überschrift ${level}'] => h${level}:fresh`),
];

/** The pictures of one document, as far as a preview keeps them. */
class DocumentImages {
  readonly kept: ImagePreview[] = [];
  omitted = 0;
  #bytes = 0;

  /** Takes a picture; answers the source that stands for it in the converted text. */
  async take(read: () => Promise<Uint8Array>): Promise<string> {
    // A picture that cannot be read counts as omitted; it does not fail the whole document.
    const bytes = await read().catch(() => undefined);
    const facts = bytes && sniffImage(bytes);
    if (
      !facts ||
      this.kept.length >= maxImages ||
      !imageWithinLimits(facts) ||
      bytes.length > maxImageBytes ||
      this.#bytes + bytes.length > maxImagesBytes
    ) {
      this.omitted += 1;
      return omittedImage;
    }
    // `push` answers the new length, so one less is the index: the first picture kept becomes
    // number 0.
    this.#bytes += bytes.length;
    return `${imagePrefix}${this.kept.push({ ...facts, dataUrl: imageDataUrl(facts.contentType, bytes) }) - 1}`;
  }
}

async function convertToHtml(file: PackageFile, images: DocumentImages): Promise<string> {
  const { default: mammoth } = await import('mammoth');
  // The converter takes a package of ours, which its types do not say; an empty path means none.
  const input = { path: '', file };
  try {
    const { value } = await mammoth.convertToHtml(input, {
      styleMap,
      includeDefaultStyleMap: true,
      includeEmbeddedStyleMap: false,
      externalFileAccess: false,
      ignoreEmptyParagraphs: true,
      convertImage: mammoth.images.imgElement(async (image) => ({
        src: await images.take(async () => new Uint8Array(await image.readAsArrayBuffer())),
      })),
    });
    return value;
  } catch (failure) {
    // Refusals thrown while mammoth reads a part come back through its promise; passing them on
    // unchanged keeps their reason, such as 'too-large'.
    if (failure instanceof PreviewProblem) throw failure;
    const message = failure instanceof Error ? failure.message : String(failure);
    throw new PreviewProblem('malformed', `The document could not be converted (${message}).`);
  }
}

/** Converts a Word document in this thread. */
export async function convertDocx(bytes: Uint8Array): Promise<PreviewOf<'docx'>> {
  const zip = openZipPackage(bytes, packageLimits);
  assertWordDocument(zip);
  const images = new DocumentImages();
  const html = await convertToHtml(packageFile(zip), images);
  // Counted in UTF-16 units, not bytes, and before the sanitizer has to parse the text.
  if (html.length > maxHtmlLength) {
    throw new PreviewProblem('too-large', 'The document converts to more text than a preview takes.');
  }
  return {
    kind: 'docx',
    byteLength: bytes.length,
    html: sanitizeDocxHtml(html, images.kept.length),
    images: images.kept,
    omittedImages: images.omitted,
  };
}
