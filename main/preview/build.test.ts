/*
 * Feeds small handmade files to buildPreview, sniffImage and the checks on listed files, and
 * compares the results with what the window would get. Most inputs are strings in which each
 * character stands for one byte, so headers and broken encodings can be written out in place. Many
 * cases sit right at a limit, and their numbers have to change together with the limits in the
 * code.
 */
import { expect, test } from 'vitest';
import { listedExtension, listedTooLarge, previewFormatOf, PREVIEW_MAX_BYTES } from '../../bridge/preview';
import { pdfOf } from '../../dev/files/pdf';
import { pngOf } from '../../dev/files/png';
import { buildPreview } from './build';
import { imageWithinLimits, sniffImage } from './images';

/**
 * Characters up to \xff become the byte of the same number, so `\xff\xd8` is two bytes and not
 * their UTF-8 form.
 */
const latin1 = (text: string): Buffer => Buffer.from(text, 'latin1');

// A size in the type column, as `1,2 MB`, leaves the title's ending to decide. `valueOf` is a name
// that every plain object inherits, so a careless lookup by extension would find a function there.
test.each([
  [{ title: 'Skript.PDF' }, 'pdf'],
  [{ title: 'Skript', mimeType: ' PDF ' }, 'pdf'],
  [{ title: 'Skript.docx', mimeType: '1,2 MB' }, 'docx'],
  [{ title: 'Archiv.tar.gz' }, undefined],
  [{ title: 'Ohne Endung' }, undefined],
  [{ title: 'x.valueOf' }, undefined],
])('%o is previewed as %s', (item, format) => {
  expect(previewFormatOf(listedExtension(item))).toBe(format);
});

// The limit itself still passes and one byte more does not; a size that is missing or infinite
// rules nothing out.
test('a listed size rules a file out only when rounding cannot explain it', () => {
  const limit = 44 * 1024 * 1024;
  expect([limit, limit + 1, undefined, Infinity].map((size) => listedTooLarge('pdf', size))).toEqual([
    false,
    true,
    false,
    false,
  ]);
});

// Some cases miss by little: after 1020 spaces the five characters of `%PDF-` end one byte behind
// the 1024 that are searched, the GIF has 8 of the 10 bytes its size needs, and 2 control
// characters in 100 are more than one per cent.
test.each([
  ['an unknown type', 'zip', latin1('PK'), 'type'],
  ['too many bytes', 'txt', Buffer.alloc(PREVIEW_MAX_BYTES.text + 1, 'a'), 'too-large'],
  ['a PDF whose mark stands too late', 'pdf', latin1(`${' '.repeat(1020)}%PDF-1.4`), 'malformed'],
  ['a PNG named .jpg', 'jpg', pngOf(2, 2), 'malformed'],
  ['a GIF without a size', 'gif', latin1('GIF89a\x01\x00'), 'malformed'],
  ['an empty Word document', 'docx', Buffer.alloc(0), 'malformed'],
  ['text with a NUL', 'txt', latin1('a\0b'), 'malformed'],
  ['text full of control characters', 'md', latin1('\x07\x07'.padEnd(100, 'a')), 'malformed'],
  ['UTF-16 text with a NUL', 'txt', latin1('\xff\xfea\0\0\0'), 'malformed'],
])('%s is refused', async (_, extension, bytes, reason) => {
  expect(await buildPreview(extension, bytes)).toEqual({ kind: 'unsupported', reason });
});

test('a PDF is handed on as a copy', async () => {
  const file = Buffer.from(pdfOf({ pages: 1 }));
  const preview = await buildPreview('PDF', file);
  const before = file.toString('latin1');
  // Wiped after the preview was built: a preview that shared the file's memory would now hold
  // zeros.
  file.fill(0);
  expect(preview.kind === 'pdf' && Buffer.from(preview.data).toString('latin1')).toBe(before);
});

test('a picture becomes a data URL with its size', async () => {
  const file = pngOf(3, 2);
  expect(await buildPreview('png', file)).toEqual({
    kind: 'image',
    byteLength: file.length,
    contentType: 'image/png',
    width: 3,
    height: 2,
    dataUrl: `data:image/png;base64,${file.toString('base64')}`,
  });
});

// The odd last byte of UTF-16 is dropped, and 0x81 has no character in Windows-1252. The terminal
// output holds 2 escapes in 8 bytes, which would be too many if escape counted as a control
// character.
test.each([
  ['empty', '', '', 'utf-8', false],
  ['valid UTF-8', 'Gr\xc3\xbc\xc3\x9fe', 'Grüße', 'utf-8', false],
  ['marked as UTF-8 but wrong', '\xef\xbb\xbfGr\xfc', 'Gr�', 'utf-8', true],
  ['Windows-1252', 'Gr\xfc\xdfe \x93\x80\x94\x81', 'Grüße “€”�', 'windows-1252', true],
  ['UTF-16 with an odd byte', '\xff\xfeG\0\xfc\0x', 'Gü', 'utf-16le', false],
  ['UTF-16, the other way round', '\xfe\xff\0G\0\xfc', 'Gü', 'utf-16be', false],
  ['coloured output of a terminal', '\x1b[1m\x1b[0m', '\x1b[1m\x1b[0m', 'utf-8', false],
])('text that is %s is decoded', async (_, bytes, text, encoding, encodingGuessed) => {
  expect(await buildPreview('txt', latin1(bytes))).toMatchObject({ text, encoding, encodingGuessed });
});

/**
 * Walks jpegSize through each kind of step: a segment of length 4 leads from 2 to 8, a fill byte
 * to 9, the bare marker 0xd0 to 11, where the frame gives height 0x102 before width 0x304.
 */
const jpegHeader = '\xff\xd8\xff\xe0\x00\x04ab\xff\xff\xd0\xff\xc0\x00\x0b\x08\x01\x02\x03\x04\x03';
/**
 * The chunk name stands at byte 12 and `rest` begins at byte 20; the padding lifts the file over
 * the 30 bytes that webpSize asks for.
 */
const webp = (chunk: string, rest: string): string => `RIFF\0\0\0\0WEBP${chunk}\0\0\0\0${rest}`.padEnd(40, '\0');

// The lossy sizes have bits set above the lower 14, as 0xc005, which must be masked away to give
// 5. The other two WebP forms store one less than the size, so 4 and 6 mean 5 and 7.
test.each([
  ['JPEG', jpegHeader, 'image/jpeg', 0x304, 0x102],
  ['GIF', 'GIF87a\x01\x02\x03\x00', 'image/gif', 0x201, 3],
  ['lossy WebP', webp('VP8 ', '\0\0\0\x9d\x01\x2a\x05\xc0\x07\x40'), 'image/webp', 5, 7],
  ['lossless WebP', webp('VP8L', '\x2f\x04\x80\x01\x00'), 'image/webp', 5, 7],
  ['extended WebP', webp('VP8X', '\0\0\0\0\x04\0\0\x06\0\0'), 'image/webp', 5, 7],
])('the size of a %s is read from its header', (_, bytes, contentType, width, height) => {
  expect(sniffImage(latin1(bytes))).toEqual({ contentType, width, height });
});

// A segment's length counts its own two bytes, so 0 is impossible; the PNG has a readable header,
// but a width of 0.
test.each([
  ['scan data before a frame', '\xff\xd8\xff\xda\x00\x04ab\xff\xc0\x00\x0b\x08\x01\x02\x03\x04'],
  ['a segment that would loop', '\xff\xd8\xff\xe0\x00\x00\x00\x00'],
  ['a PNG of no width', '\x89PNG\r\n\x1a\n\0\0\0\x0dIHDR\0\0\0\0\0\0\0\x01'],
])('%s is no picture', (_, bytes) => {
  expect(sniffImage(latin1(bytes))).toBeUndefined();
});

// 16384 × 2197 is 35,995,648 and fits, one more row makes 36,012,032; the last picture has few
// pixels but too long a side.
test('a picture may have 36 million pixels, and 16384 on a side', () => {
  const within = (width: number, height: number) => imageWithinLimits({ contentType: 'image/png', width, height });
  expect([within(16384, 2197), within(16384, 2198), within(16385, 1)]).toEqual([true, false, false]);
});
