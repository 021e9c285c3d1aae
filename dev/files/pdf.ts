interface PdfOptions {
  readonly pages: number;
  /** What a page says, by its number. */
  readonly text?: (page: number) => string;
  /** The font's name; nothing of the font is in the file. */
  readonly font?: string;
  /** Asks for a password to be opened. */
  readonly locked?: boolean;
}

const escaped = (text: string): string => text.replace(/[\\()]/g, (character) => `\\${character}`);

/** A PDF of A4 pages with a line of large and forty lines of small text each. Runs in Node and in the window. */
export function pdfOf({
  pages,
  text = (page) => `Page ${page}`,
  font = 'Helvetica',
  locked = false,
}: PdfOptions): Uint8Array<ArrayBuffer> {
  const numbers = Array.from({ length: pages }, (_, index) => index + 1);
  const pageObject = (page: number): number => 2 + 2 * page;
  const contents = (page: number): string => {
    const lines = Array.from(
      { length: 40 },
      (_, line) => `0 -16 Td (${escaped(`${page}.${line + 1} Ein Netz verbindet Rechner, Drucker und Server.`)}) Tj`,
    );
    return `BT /F1 28 Tf 60 760 Td (${escaped(text(page))}) Tj /F1 11 Tf ${lines.join(' ')} ET`;
  };
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages} /Kids [${numbers.map((page) => `${pageObject(page)} 0 R`).join(' ')}] >>`,
    `<< /Type /Font /Subtype /Type1 /BaseFont /${font} >>`,
    ...numbers.flatMap((page) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources << /Font << /F1 3 0 R >> >> /Contents ${pageObject(page) + 1} 0 R >>`,
      `<< /Length ${contents(page).length} >>\nstream\n${contents(page)}\nendstream`,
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
