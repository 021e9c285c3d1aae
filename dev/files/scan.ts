import { pdfOfDrawings } from './pdf';

/** 128 by 128 grey pixels without a single detail. */
const jpeg2000 = [
  'ff4f ff51 0029 0000 00000080 00000080 00000000 00000000 00000080 00000080 00000000 00000000 0001 07 01 01',
  'ff52 000c 00 00 0001 00 00 04 04 00 01 ff5c 0004 40 40 ff90 000a 0000 0000000f 00 01 ff93 00 ffd9',
].join('');

/** A PDF whose only page is a grey picture in JPEG 2000, as some scanners write their pages. */
export function greyScan(): Uint8Array<ArrayBuffer> {
  const picture = jpeg2000.replaceAll(' ', '').replace(/../g, (byte) => String.fromCharCode(Number.parseInt(byte, 16)));
  return pdfOfDrawings([`q 595 0 0 842 0 0 cm BI /W 128 /H 128 /BPC 8 /CS /G /F /JPXDecode ID ${picture}\nEI Q`]);
}
