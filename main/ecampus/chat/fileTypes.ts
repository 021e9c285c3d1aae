type Test = (bytes: Buffer) => boolean;

const startsWith =
  (text: string, at = 0): Test =>
  (bytes) =>
    bytes.toString('latin1', at, at + text.length) === text;

const isZip = startsWith('PK\x03\x04');

const officeFile =
  (part: string): Test =>
  (bytes) =>
    isZip(bytes) && bytes.includes('[Content_Types].xml') && bytes.includes(part);

const openDocument = (type: string): readonly [string, Test] => [
  type,
  // The first file in it is its type, uncompressed.
  (bytes) => isZip(bytes) && startsWith(`mimetype${type}`, 30)(bytes),
];

const isText: Test = (bytes) => !bytes.includes(0);

/** The file's box of types begins with the one it is, its version follows, then those it is compatible with. */
const isAvif: Test = (bytes) => {
  if (bytes.length < 16 || !startsWith('ftyp', 4)(bytes)) return false;
  const end = Math.min(Math.max(bytes.readUInt32BE(0), 16), bytes.length, 4096);
  for (let at = 8; at + 4 <= end; at += 4) {
    if (at !== 12 && ['avif', 'avis'].includes(bytes.toString('latin1', at, at + 4))) return true;
  }
  return false;
};

const office = 'application/vnd.openxmlformats-officedocument';

/** By type, how a file's content shows that it really is one. */
const contentTests: ReadonlyMap<string, Test> = new Map<string, Test>([
  ['application/pdf', (bytes) => bytes.subarray(0, 1024).includes('%PDF-')],
  [`${office}.wordprocessingml.document`, officeFile('word/document.xml')],
  [`${office}.presentationml.presentation`, officeFile('ppt/presentation.xml')],
  [`${office}.spreadsheetml.sheet`, officeFile('xl/workbook.xml')],
  openDocument('application/vnd.oasis.opendocument.text'),
  openDocument('application/vnd.oasis.opendocument.spreadsheet'),
  ['application/rtf', startsWith('{\\rtf')],
  ['text/plain', isText],
  ['text/csv', isText],
  ['text/markdown', isText],
  ['image/png', startsWith('\x89PNG\r\n\x1a\n')],
  ['image/jpeg', startsWith('\xff\xd8\xff')],
  ['image/gif', (bytes) => startsWith('GIF87a')(bytes) || startsWith('GIF89a')(bytes)],
  ['image/webp', (bytes) => startsWith('RIFF')(bytes) && startsWith('WEBP', 8)(bytes)],
  ['image/bmp', (bytes) => bytes.length >= 26 && startsWith('BM')(bytes)],
  ['image/avif', isAvif],
]);

/** Whether this is written as the type of a file. */
export const isZuzChatType = (type: string): boolean => /^[a-z]+\/[a-z0-9][a-z0-9.+-]{0,126}$/.test(type);

/** Whether the app can tell by a file's content that it really is of this type. Only such files go to the assistant. */
export const isCheckableType = (type: string): boolean => contentTests.has(type);

export const hasContentOf = (type: string, bytes: Buffer): boolean =>
  bytes.length > 0 && contentTests.get(type)?.(bytes) === true;

/** File types by extension. */
export type ZuzChatFileTypes = ReadonlyMap<string, string>;

/** The types that the chat's page takes, as far as the app can check them. */
export function acceptedTypesOf(given: unknown): ZuzChatFileTypes {
  const entries = typeof given === 'object' && given !== null && !Array.isArray(given) ? Object.entries(given) : [];
  return new Map(
    entries.flatMap(([extension, value]: [string, unknown]) => {
      const type = typeof value === 'string' ? value.toLowerCase() : '';
      return /^[a-z0-9]{1,10}$/.test(extension) && isCheckableType(type) ? [[extension, type] as const] : [];
    }),
  );
}

/** The last part of a path, however it is written. */
export const fileNameOf = (path: string): string =>
  path.slice(Math.max(path.lastIndexOf('/'), path.lastIndexOf('\\')) + 1);

/** In lower case, without the dot; empty where there is none. */
export function extensionOf(path: string): string {
  const name = fileNameOf(path);
  const dot = name.lastIndexOf('.');
  return dot < 0 ? '' : name.slice(dot + 1).toLowerCase();
}

export const typeOfName = (name: string, types: ZuzChatFileTypes): string | undefined => types.get(extensionOf(name));
