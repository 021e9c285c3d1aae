/*
 * Builds sample files in memory as the module loads, each with a name, a media type and its bytes.
 * Some are plain cases, such as a PDF of 200 pages or a Markdown text. Others test a limit or a
 * false claim: a PDF that asks for a password, a .docx whose document part is 17 MiB of zero
 * bytes, a text with the single byte 0x96 for its dash, and a .jpg that holds a PNG.
 */
import type { StoredFile } from '../servers/life/repository';
import { pdfOf } from './pdf';
import { pngOf } from './png';
import { deleted, inserted, paragraph, picture, table, text, wordOf } from './word';
import { zipOf } from './zip';

/**
 * Shared by both .docx entries, so the type alone doesn't tell the readable one from the other.
 */
const word = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';

const markdown = `# VLANs einrichten

Ein VLAN trennt ein Netz auf **Schicht 2**. Zwischen zwei VLANs vermittelt ein Router.

## Schritte

1. VLAN anlegen: \`vlan 10\`
2. Ports zuordnen
3. Trunk zum Router einrichten

| VLAN | Abteilung | Netz |
| ---- | --------- | ---- |
| 10 | Verwaltung | 192.168.40.0/26 |
| 20 | Lager | 192.168.40.64/27 |

\`\`\`
interface g0/0.10
 encapsulation dot1Q 10
\`\`\`

> Erst planen, dann stecken.
`;

/**
 * Holds a tracked change, 'zwei' deleted and 'drei' inserted, so a reader must decide which of
 * them to show. The picture at the end needs the list of pictures that is handed to wordOf along
 * with this text.
 */
const report = [
  paragraph(text('Laborbericht'), 'heading1'),
  paragraph(
    text('Der Aufbau bestand aus ') +
      deleted('zwei') +
      inserted(text('drei')) +
      text(' Switches und ') +
      text('einem Router', '<w:b/>') +
      text('.'),
  ),
  paragraph(text('Messwerte'), 'heading2'),
  table([
    ['Strecke', 'Länge', 'Dämpfung'],
    ['Raum 2.14 – Verteiler', '38 m', '7,1 dB'],
    ['Verteiler – Serverraum', '61 m', '11,8 dB'],
  ]),
  paragraph(picture(0, 'Der Aufbau')),
].join('');

/** Files as teachers upload them, and some that nobody should: to be read in the window, or refused. */
export const filesToRead: readonly StoredFile[] = [
  { name: 'Netzwerktechnik.pdf', mediaType: 'application/pdf', data: pdfOf({ pages: 200 }) },
  { name: 'Klausur.pdf', mediaType: 'application/pdf', data: pdfOf({ pages: 1, locked: true }) },
  {
    name: 'Laborbericht.docx',
    mediaType: word,
    data: wordOf(report, {
      pictures: [{ extension: 'png', data: pngOf(320, 120, (x) => (x % 80 < 60 ? 0x334155 : 0xffffff)) }],
    }),
  },
  {
    name: 'Archiv.docx',
    mediaType: word,
    data: zipOf([{ name: 'word/document.xml', data: new Uint8Array(17 * 1024 * 1024) }]),
  },
  {
    name: 'Öffnungszeiten.txt',
    mediaType: 'text/plain',
    data: Buffer.from(
      'Öffnungszeiten der Werkstatt\r\n\r\nMontag bis Freitag, 8 – 16 Uhr\r\n'.replace('–', '\x96'),
      'latin1',
    ),
  },
  { name: 'Anleitung.md', mediaType: 'text/markdown', data: Buffer.from(markdown) },
  {
    name: 'Netzplan.png',
    mediaType: 'image/png',
    data: pngOf(640, 400, (x, y) => (((x >> 6) + (y >> 6)) % 2 ? 0xc2410c : 0xffffff)),
  },
  { name: 'Foto.jpg', mediaType: 'image/jpeg', data: pngOf(4, 4) },
  {
    name: 'Konfigurationen.zip',
    mediaType: 'application/zip',
    data: zipOf([{ name: 'router.cfg', data: 'hostname router' }]),
  },
];
