/*
 * Checks how a file's type is told by its content and by the extension of its name. For each type,
 * the table lists contents that must be recognised and near misses that must not.
 */
import { expect, test } from 'vitest';
import { acceptedTypesOf, extensionOf, hasContentOf, typeOfName } from './fileTypes';

const office = 'application/vnd.openxmlformats-officedocument';
const odt = 'application/vnd.oasis.opendocument.text';
const zip = (rest: string): string => `PK\x03\x04${rest}`;
const after = (count: number, text: string): string => ' '.repeat(count) + text;
/**
 * The first eight bytes are the size and 'ftyp', so brands start at 8. The size is a single
 * character here and must stay below 256.
 */
const avif = (brands: string, size = 8 + brands.length): string => `\0\0\0${String.fromCharCode(size)}ftyp${brands}`;

// The numbers sit on the edges: 1019 spaces and the five characters of '%PDF-' just fill the 1024
// bytes searched. Four bytes of zip and 26 more put 'mimetype' at 30, where it is expected.
test.each<readonly [type: string, is: readonly string[], isNot: readonly string[]]>([
  ['application/pdf', ['%PDF-1.7', after(1019, '%PDF-')], [after(1020, '%PDF-'), 'PDF']],
  [
    `${office}.wordprocessingml.document`,
    [zip('…[Content_Types].xml…word/document.xml')],
    [zip('[Content_Types].xml ppt/presentation.xml'), '[Content_Types].xml word/document.xml'],
  ],
  [odt, [zip(after(26, `mimetype${odt}`))], [zip(after(25, `mimetype${odt}`))]],
  ['application/rtf', ['{\\rtf1 Hallo}'], ['{rtf']],
  ['text/plain', ['Grüße'], ['a\0b', '']],
  ['image/png', ['\x89PNG\r\n\x1a\n…'], ['\x89PNG\n']],
  ['image/webp', ['RIFF\0\0\0\0WEBPVP8 '], ['RIFF\0\0\0\0WAVE']],
  ['image/bmp', [`BM${after(24, '')}`], ['BM']],
  // The version after the first brand is none, whatever it spells.
  [
    'image/avif',
    [avif('avif\0\0\0\0'), avif('mif1\0\0\0\0avis')],
    [avif('mif1avif'), avif('mif1\0\0\0\0', 16) + 'avif'],
  ],
  ['application/x-msdownload', [], ['MZ']],
])('a file of type %s is known by its content', (type, is, isNot) => {
  // In latin1 each character up to \xff becomes exactly one byte, so the positions in the samples
  // hold.
  const test = (content: string): boolean => hasContentOf(type, Buffer.from(content, 'latin1'));
  expect(is.map(test)).toEqual(is.map(() => true));
  expect(isNot.map(test)).toEqual(isNot.map(() => false));
});

test('only types that can be checked are taken, by the extension of the name', () => {
  // Only pdf remains: exe has a type without a content test, 'a.b' is no plain extension, and 5 is
  // no text.
  const types = acceptedTypesOf({
    pdf: 'Application/PDF',
    exe: 'application/x-msdownload',
    'a.b': 'text/plain',
    txt: 5,
  });
  expect([...types]).toEqual([['pdf', 'application/pdf']]);
  expect(typeOfName('C:\\Unterlagen.alt\\Blatt.PDF', types)).toBe('application/pdf');
  expect(['.profile', 'Ordner.d/Datei', 'a.tar.GZ'].map(extensionOf)).toEqual(['profile', '', 'gz']);
  expect([acceptedTypesOf(undefined).size, acceptedTypesOf(['text/plain']).size]).toEqual([0, 0]);
});
