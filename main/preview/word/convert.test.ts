/*
 * Builds Word files in memory and checks what convertDocx makes of them: HTML and pictures for a
 * good document, a PreviewProblem for a package it does not take. The refused ones mostly start
 * from one plain document in which a single detail is changed, so that just this detail can be the
 * cause. Each of them also goes through buildPreview, which has to turn the same problem into an
 * `unsupported` result.
 */
import { describe, expect, test } from 'vitest';
import { pngOf } from '../../../dev/files/png';
import { deleted, inserted, paragraph, picture, table, text, wordOf, wordParts } from '../../../dev/files/word';
import { zipOf, type ZipFile } from '../../../dev/files/zip';
import { buildPreview } from '../build';
import { convertDocx } from './convert';

/**
 * Shared by the tests; `changed` makes new lists and objects from it and leaves it as it is.
 */
const plain = wordParts(paragraph(text('Hallo')));
/** The plain document, with one of its files changed or added. */
const changed = (name: string, change: Partial<ZipFile>): ZipFile[] =>
  plain.some((file) => file.name === name)
    ? plain.map((file) => (file.name === name ? { ...file, ...change } : file))
    : [...plain, { name, data: '', ...change }];

describe('a Word document', () => {
  test('shows its headings, tables, tracked changes and formatting', async () => {
    const { html, omittedImages } = await convertDocx(
      wordOf(
        [
          paragraph(text('Netze'), 'Title'),
          paragraph(text('Aufbau'), 'heading2'),
          paragraph(''),
          paragraph(text('fett', '<w:b/>') + text(' unterstrichen', '<w:u w:val="single"/>')),
          paragraph(text('Ein ') + deleted('alter') + inserted(text('neuer')) + text(' Satz &lt;b&gt;')),
          table([['Schicht', 'Name']]),
        ].join(''),
      ),
    );
    // The empty paragraph and the deleted word are gone, the inserted word stays as ordinary text,
    // and `&lt;b&gt;` is still escaped, so text from the document cannot become markup.
    expect(html).toBe(
      '<h1>Netze</h1><h2>Aufbau</h2><p><strong>fett</strong><u> unterstrichen</u></p>' +
        '<p>Ein neuer Satz &lt;b&gt;</p>' +
        '<table><tr><td><p>Schicht</p></td><td><p>Name</p></td></tr></table>',
    );
    expect(omittedImages).toBe(0);
  });

  test('keeps pictures that can be shown and marks the others', async () => {
    const png = pngOf(4, 3);
    const { html, images, omittedImages } = await convertDocx(
      wordOf(paragraph(picture(0, 'Der Plan') + picture(1, 'Eine &quot;Formel&quot;')), {
        pictures: [
          { extension: 'png', data: png },
          { extension: 'emf', data: Buffer.from('no raster image') },
        ],
      }),
    );
    // The number in `data-docx-image` is the place in `images`; a picture that cannot be shown
    // gets an empty `data-image` instead. Both keep their description as text, with its quotation
    // marks escaped.
    expect(html).toBe(
      '<p><span data-docx-image="0">Der Plan</span><span data-image="">Eine &quot;Formel&quot;</span></p>',
    );
    expect(images).toEqual([
      { contentType: 'image/png', width: 4, height: 3, dataUrl: `data:image/png;base64,${png.toString('base64')}` },
    ]);
    expect(omittedImages).toBe(1);
  });

  test('keeps 200 pictures', async () => {
    // One more than is kept.
    const pictures = Array.from({ length: 201 }, () => ({ extension: 'png', data: pngOf(1, 1) }));
    const body = pictures.map((_, index) => picture(index, `Bild ${index}`)).join('');
    const preview = await convertDocx(wordOf(paragraph(body), { pictures }));
    expect([preview.images.length, preview.omittedImages]).toEqual([200, 1]);
    // Pictures are kept in the order of the document: 0 to 199 have a place in `images`, and the
    // last is marked as omitted.
    expect(preview.html).toContain('<span data-docx-image="199">Bild 199</span><span data-image="">Bild 200</span>');
  });

  test('may carry a comment in its package', async () => {
    // The comment stands behind the ZIP end record, so the record has to be searched for and not
    // expected in the last 22 bytes.
    expect((await convertDocx(zipOf(plain, 'Notiz'))).html).toBe('<p>Hallo</p>');
  });
});

/**
 * Main types that differ from an ordinary document's. Macros are refused as an unsupported `type`,
 * a template as `malformed`.
 */
const macros = 'application/vnd.ms-word.document.macroEnabled.main+xml';
const template = 'application/vnd.openxmlformats-officedocument.wordprocessingml.template.main+xml';
/**
 * Zeros deflate to very little, so a small file can declare an enormous size.
 */
const zeros = (size: number): Uint8Array => new Uint8Array(size);

/** The second file's directory entry leads into the first one's data, where its header stands as well. */
function overlapping(): Buffer {
  // Stored without compression, its header, name and data take 30 + 1 + 1 = 32 bytes; these are
  // what the outer file carries as its data, without the directory behind them.
  const inner = { name: 'b', data: 'x', stored: true };
  // The first file's own header and name take 31 bytes, so the copy of the header of `b` begins at
  // byte 31.
  const file = zipOf([{ name: 'a', data: zipOf([inner]).subarray(0, 32), stored: true }, inner]);
  // The last directory entry is that of `b`, and 42 bytes into it stands the offset of its header.
  // Pointed at 31, it finds a header that matches, so nothing but the shared bytes is wrong.
  file.writeUInt32LE(31, file.lastIndexOf('PK\x01\x02') + 42);
  return file;
}

// Cutting 30 bytes takes away the 22-byte end record. The declared sizes 20 and 9999 lie on either
// side of the real one, and `WORD/document.xml` differs from an existing name in case alone. A
// single entry is refused at 16 MiB and one byte; the four of 13 MiB each stay below that, so it
// is their sum of 52 MiB that is too large.
test.each<readonly [string, Buffer, string, string]>([
  ['with macros', wordOf('', { mainType: macros }), 'type', 'macro-enabled'],
  ['that is a template', wordOf('', { mainType: template }), 'malformed', 'not a Word document'],
  ['that is any other package', zipOf([{ name: 'mimetype', data: 'text' }]), 'malformed', 'no Word document'],
  [
    'with a DTD',
    zipOf(changed('word/document.xml', { data: '<!DOCTYPE a [<!ENTITY b "c">]><a>&b;</a>' })),
    'malformed',
    'declares a DTD',
  ],
  ['cut short', zipOf(plain).subarray(0, -30), 'malformed', 'No ZIP end record'],
  ['with something behind its end', Buffer.concat([zipOf(plain, 'Notiz'), Buffer.from('x')]), 'malformed', 'follows'],
  [
    'that inflates to more than it declares',
    zipOf(changed('word/document.xml', { declaredSize: 20 })),
    'malformed',
    'does not inflate to its declared size',
  ],
  [
    'that inflates to less than it declares',
    zipOf(changed('word/document.xml', { declaredSize: 9999 })),
    'malformed',
    'is not its declared size',
  ],
  ['with a wrong checksum', zipOf(changed('word/document.xml', { crc: 1 })), 'malformed', 'fails its checksum'],
  ['with an encrypted entry', zipOf(changed('word/x', { flags: 1 })), 'malformed', 'Encrypted'],
  ['with an entry of two names', zipOf(changed('word/x', { localName: 'word/y' })), 'malformed', 'named otherwise'],
  ['with a path that goes up', zipOf(changed('word/../../x', {})), 'malformed', 'goes up'],
  ['with a path on a drive', zipOf(changed('C:/x', {})), 'malformed', 'absolute'],
  ['with a backslash in a path', zipOf(changed('word\\x', {})), 'malformed', 'unusable name'],
  ['with one name twice', zipOf(changed('WORD/document.xml', {})), 'malformed', 'appears twice'],
  ['whose entries share bytes', overlapping(), 'malformed', 'overlap'],
  [
    'with too many entries',
    zipOf(Array.from({ length: 2001 }, (_, at) => ({ name: `${at}`, data: '' }))),
    'too-large',
    '2001 entries',
  ],
  ['that is a bomb', zipOf(changed('word/x', { data: zeros(16 * 1024 * 1024 + 1) })), 'too-large', 'declares 16777217'],
  [
    'that is a bomb in many entries',
    zipOf(Array.from({ length: 4 }, (_, at) => ({ name: `${at}`, data: zeros(13 * 1024 * 1024) }))),
    'too-large',
    'more bytes than a preview takes',
  ],
])('a document %s is not shown', async (_, file, reason, message) => {
  // The message is checked as well because many cases share the reason `malformed`; without it a
  // document refused on other grounds would pass unnoticed.
  await expect(convertDocx(file)).rejects.toMatchObject({
    reason,
    message: expect.stringContaining(message) as string,
  });
  // The message is lost on this path; the reason is what remains.
  expect(await buildPreview('docx', file)).toEqual({ kind: 'unsupported', reason });
});
