/*
 * Checks the name and the kind that reportFile gives a download. The content type claims a PDF in
 * every case, so only the first bytes can tell a zip or a page of HTML apart.
 */
import { expect, test } from 'vitest';
import { reportFile, type ReportFileKind } from './reportFile';

const pdf = '%PDF-1.4';
const zip = 'PK\x03\x04…';
const asked = (content: string, fileName: string | undefined, kinds: readonly ReportFileKind[] = ['pdf']) =>
  reportFile(
    {
      kind: 'file',
      data: Buffer.from(content, 'latin1'),
      contentType: 'application/pdf',
      ...(fileName ? { fileName } : {}),
    },
    { kinds, fallbackName: 'Bericht_2026-03-02' },
  );

// The ending follows the kind found in the bytes, which turns '.exe' into '.pdf'. In 'KW 9.2026'
// the year looks like an ending of up to five characters and is cut off.
test.each([
  ['../Bericht:KW 36.pdf', 'Bericht_KW 36.pdf'],
  ['C:\\Temp\\con.pdf', '_con.pdf'],
  ['Bericht \u202efdp.exe', 'Bericht _fdp.pdf'],
  [` . ${'a'.repeat(130)}.pdf`, `${'a'.repeat(120)}.pdf`],
  ['KW 9.2026', 'KW 9.pdf'],
  ['. . .', 'Bericht_2026-03-02.pdf'],
  [undefined, 'Bericht_2026-03-02.pdf'],
])('a report called %j is saved as %s', (fileName, name) => {
  expect(asked(pdf, fileName).name).toBe(name);
});

test('a file is what it begins with', () => {
  expect(asked(pdf, 'Archiv.zip', ['zip', 'pdf']).name).toBe('Archiv.pdf');
  expect(asked('PK\x05\x06', 'Archiv.zip', ['zip', 'pdf']).kind).toBe('zip');
  const unexpected = expect.objectContaining({ reason: 'berichtsheft-download-unexpected' }) as unknown;
  // The zip is recognised but was not asked for; the other two match no known beginning.
  for (const content of [zip, '<html>', '']) expect(() => asked(content, 'Bericht.pdf')).toThrow(unexpected);
});
