/*
 * Checks the two steps from a download's Content-Disposition header to a name on disk: reading the
 * name out of the header, then making it fit for Windows.
 */
import { expect, test } from 'vitest';
import { extractFilenameFromHeader, sanitizeFileName } from './fileNames';

/**
 * Gives one character per UTF-8 byte, as an undecoded header holds them: "Ü" becomes the two
 * characters C3 and 9C.
 */
const rawUtf8 = (text: string): string => Buffer.from(text).toString('latin1');

// A starred name wins over a plain one, but %E4 alone is no valid UTF-8, so there the plain name
// is taken.
test.each([
  ['attachment; filename="Ubung.pdf"; filename*=UTF-8\'\'%C3%9Cbung%201.pdf', 'Übung 1.pdf'],
  ["attachment; filename*=utf-8''%E4.pdf; filename=Blatt.pdf", 'Blatt.pdf'],
  [`attachment; filename="${rawUtf8('Übung – 1.pdf')}"`, 'Übung – 1.pdf'],
  ['attachment; filename="\u00dcbung.pdf"', 'Übung.pdf'],
  ['attachment; filename="Aufgaben; Teil 2.pdf"', 'Aufgaben; Teil 2.pdf'],
  ['attachment; filename=Skript.pdf ; size=3', 'Skript.pdf'],
  ['inline', undefined],
  [undefined, undefined],
])('the header %j names the file %j', (header, name) => {
  expect(extractFilenameFromHeader(header)).toBe(name);
});

// Direction signs are removed before device names are looked for, else nul.txt in the last row
// would pass unchanged.
test.each([
  ['a/b:c.txt', 'a_b_c.txt'],
  ['..\\..\\Autostart\\x.bat', '.._.._Autostart_x.bat'],
  ['Was? <Neu>\u0007.pdf', 'Was_ _Neu__.pdf'],
  [' Notes. . ', 'Notes'],
  ['CON.txt', '_CON.txt'],
  ['nul.tar.gz', '_nul.tar.gz'],
  ['Konsole.txt', 'Konsole.txt'],
  ['.gitignore', '.gitignore'],
  [' . . ', 'downloaded_file'],
  ['Rechnung\u202efdp.exe', 'Rechnungfdp.exe'],
  [`Bild.jpg${' '.repeat(150)}.exe`, 'Bild.jpg .exe'],
  ['\u2067nul.txt\u200f', '_nul.txt'],
])('Windows takes %j as %j', (name, allowed) => {
  expect(sanitizeFileName(name)).toBe(allowed);
});
