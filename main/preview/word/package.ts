/*
 * Decides whether an opened ZIP is a plain Word document, and gives the converter a restricted
 * view of its parts. The check follows the package's own pointers: the root relationships name the
 * main part, and the content types say what it is. The view does not repeat that check, so
 * `assertWordDocument` has to run before the view is used.
 */
import { load } from 'cheerio/slim';
import { isTag, type Element } from 'domhandler';
import { PreviewProblem } from '../problem';
import { entryKey, type ZipPackage } from './zip';

const contentTypesPart = '[Content_Types].xml';
const relationshipsPart = '_rels/.rels';
const maxXmlBytes = 8 * 1024 * 1024;

const malformed = (message: string): PreviewProblem => new PreviewProblem('malformed', message);

function readXml(zip: ZipPackage, name: string): string {
  const bytes = zip.read(name);
  // Tighter than the 16 MiB that the conversion allows an entry, so a part can be fine as a
  // picture and still too large as XML.
  if (bytes.length > maxXmlBytes) {
    throw new PreviewProblem('too-large', `Part ${JSON.stringify(name)} is larger than a preview converts.`);
  }
  const text = new TextDecoder().decode(bytes);
  // A DTD can define entities that expand to far more text than the part holds. The string tested
  // is the one handed on, so no second decoding can read it differently.
  if (/<!(?:doctype|entity)/i.test(text)) throw malformed(`Part ${JSON.stringify(name)} declares a DTD.`);
  return text;
}

const isReadable = (name: string): boolean => {
  const key = entryKey(name);
  // The content types' name has capitals and needs folding before it can equal a key; the
  // relationships' name is lower case already.
  return key === entryKey(contentTypesPart) || key === relationshipsPart || key.startsWith('word/');
};

/** What the converter sees of the package. */
export interface PackageFile {
  exists(name: string): boolean;
  read(name: string, encoding?: string): Promise<Uint8Array | string>;
}

export function packageFile(zip: ZipPackage): PackageFile {
  const read = (name: string, encoding?: string): Uint8Array | string => {
    if (!isReadable(name)) throw malformed(`The converter asked for ${JSON.stringify(name)}, which is not read.`);
    // A copy, because the package keeps the buffer it answers and would give later readers any
    // change made to it.
    if (encoding === undefined) return new Uint8Array(zip.read(name));
    // Any encoding but base64 is taken as a request for XML and decoded as UTF-8.
    return encoding === 'base64' ? zip.read(name).toString('base64') : readXml(zip, name);
  };
  return {
    exists: (name) => isReadable(name) && zip.has(name),
    // The converter chains on the answer, so a refusal has to be one too.
    read: (name, encoding) =>
      new Promise((resolve) => {
        resolve(read(name, encoding));
      }),
  };
}

/** The elements of that name, whatever prefix the part gives them. */
function elementsOf(xml: string, name: string): readonly Element[] {
  return load(xml, { xml: true })('*')
    .toArray()
    .filter(isTag)
    .filter((element) => element.name.replace(/^.*:/, '') === name);
}

const mainDocumentRelationships: ReadonlySet<string | undefined> = new Set([
  'http://schemas.openxmlformats.org/officeDocument/2006/relationships/officeDocument',
  'http://purl.oclc.org/ooxml/officeDocument/relationships/officeDocument',
]);
const mainDocumentType = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml';
const withMacros = /^application\/vnd\.ms-word\.(?:document|template)\.macroenabled/;

function mainPartOf(zip: ZipPackage): string {
  // The first match wins. A missing `TargetMode` means internal; an external target lies outside
  // the package and cannot be its main part.
  const relationship = elementsOf(readXml(zip, relationshipsPart), 'Relationship').find(
    ({ attribs }) =>
      mainDocumentRelationships.has(attribs['Type']) && (attribs['TargetMode'] ?? 'Internal') === 'Internal',
  );
  // Targets may be written from the package root: '/word/document.xml' becomes
  // 'word/document.xml'. An empty target is refused like a missing one.
  const target = relationship?.attribs['Target']?.replace(/^\//, '');
  if (!target) throw malformed('The package names no main document.');
  return target;
}

function contentTypeOf(zip: ZipPackage, part: string): string {
  const xml = readXml(zip, contentTypesPart);
  // For 'word/document.xml' the extension is 'xml'. An Override for the part itself goes before
  // the Default for its extension, which usually says no more than that it is XML.
  const key = entryKey(part);
  const extension = key.slice(key.lastIndexOf('.') + 1);
  const declared =
    elementsOf(xml, 'Override').find(({ attribs }) => entryKey(attribs['PartName'] ?? '') === key) ??
    elementsOf(xml, 'Default').find(({ attribs }) => attribs['Extension']?.toLowerCase() === extension);
  return declared?.attribs['ContentType']?.toLowerCase() ?? '';
}

/** Refuses everything but a plain Word document, whatever the file is named. */
export function assertWordDocument(zip: ZipPackage): void {
  if (!zip.has(contentTypesPart) || !zip.has(relationshipsPart)) {
    throw malformed('The package has no content types or relationships: it is no Word document.');
  }
  const part = mainPartOf(zip);
  const type = contentTypeOf(zip, part);
  // Comes before the general comparison, which would refuse these too, but as malformed instead of
  // with the reason 'type'.
  if (withMacros.test(type)) throw new PreviewProblem('type', 'A macro-enabled Word document is not previewed.');
  if (type !== mainDocumentType) throw malformed(`The main part is ${type || 'untyped'}, not a Word document.`);
  if (!zip.has(part)) throw malformed('The main document part is missing.');
}
