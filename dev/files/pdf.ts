interface PdfOptions extends FileOptions {
  /** Each page's heading and lines; or how many pages full of text. */
  readonly pages: number | readonly (readonly string[])[];
}

interface FileOptions {
  /** The font's name; nothing of the font is in the file. */
  readonly font?: string;
  /** Asks for a password to be opened. */
  readonly locked?: boolean;
}

const fullPage = (page: number): readonly string[] => [
  `Page ${page}`,
  ...Array.from({ length: 40 }, (_, line) => `${page}.${line + 1} Ein Netz verbindet Rechner, Drucker und Server.`),
];

/** Where the font has the signs that its encoding has not in common with Unicode. */
const places: Readonly<Record<string, string>> = { '„': '\x84', '“': '\x93', '”': '\x94', '–': '\x96', '—': '\x97' };
export const written = (text: string): string =>
  text.replace(/[„“”–—]/g, (sign) => places[sign] ?? sign).replace(/[\\()]/g, (sign) => `\\${sign}`);

/** A PDF of A4 pages with a large heading and small lines. Runs in Node and in the window. */
export function pdfOf({ pages, ...options }: PdfOptions): Uint8Array<ArrayBuffer> {
  const texts = typeof pages === 'number' ? Array.from({ length: pages }, (_, at) => fullPage(at + 1)) : pages;
  const contents = ([heading = '', ...lines]: readonly string[]): string =>
    `BT /F1 28 Tf 60 760 Td (${written(heading)}) Tj 0 -14 Td /F1 11 Tf ${lines
      .map((line) => `0 -16 Td (${written(line)}) Tj`)
      .join(' ')} ET`;
  return pdfOfDrawings(texts.map(contents), options);
}

/** A PDF of A4 pages, each from its drawing commands; "/F1" is the font. */
export function pdfOfDrawings(
  pages: readonly string[],
  { font = 'Helvetica', locked = false }: FileOptions = {},
): Uint8Array<ArrayBuffer> {
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, at) => `${4 + 2 * at} 0 R`).join(' ')}] >>`,
    `<< /Type /Font /Subtype /Type1 /BaseFont /${font} /Encoding /WinAnsiEncoding >>`,
    ...pages.flatMap((contents, at) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources << /Font << /F1 3 0 R >> >> /Contents ${5 + 2 * at} 0 R >>`,
      `<< /Length ${contents.length} >>\nstream\n${contents}\nendstream`,
    ]),
  ];

  let file = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    const offset = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return offset;
  });
  const table = file.length;
  const lock = locked
    ? ` /Encrypt << /Filter /Standard /V 1 /R 2 /P -4 /O <${'ab'.repeat(32)}> /U <${'cd'.repeat(32)}> >> /ID [<00> <00>]`
    : '';
  file += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`;
  file += offsets.map((offset) => `${String(offset).padStart(10, '0')} 00000 n \n`).join('');
  file += `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R${lock} >>\nstartxref\n${table}\n%%EOF\n`;
  return Uint8Array.from(file, (character) => character.charCodeAt(0));
}
