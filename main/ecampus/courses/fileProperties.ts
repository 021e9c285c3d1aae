import { parseWrittenDate } from '../berlin';

export interface FileProperties {
  /** The short word for the kind of file: "pdf". */
  readonly word?: string;
  readonly fileSizeHuman?: string;
  readonly fileSizeBytes?: number;
  readonly updatedAt?: string;
}

const unitBytes: Readonly<Record<string, number>> = { KB: 1024, MB: 1024 ** 2, GB: 1024 ** 3 };

/** Where both signs stand in a number, the first parts thousands; bytes have no fractions. */
function decimalOf(number: string, whole: boolean): string {
  if (whole) return number.replace(/[.,]/g, '');
  const [point, comma] = [number.lastIndexOf('.'), number.lastIndexOf(',')];
  if (point < 0 || comma < 0) return number.replace(',', '.');
  return point < comma ? number.replaceAll('.', '').replace(',', '.') : number.replaceAll(',', '');
}

export const parseFileSizeToBytes = (number: string, unit: string): number =>
  Math.round(
    Number.parseFloat(decimalOf(number, !(unit.toUpperCase() in unitBytes))) * (unitBytes[unit.toUpperCase()] ?? 1),
  );

/** "Skript.PDF" gives "pdf". */
export const extensionOf = (name: string): string | undefined => /\.([a-z\d]{2,5})$/i.exec(name)?.[1]?.toLowerCase();

const numberedDate = /\d{2}\.\d{2}\.\d{4}(?:\s+\d{2}:\d{2})?/;
/** Only where the property says nothing else: a period in which the object is available has dates too. */
const writtenDate = /^(?:\d{1,2}\.\s*\p{L}{3,}\.?\s+\d{4}|heute|gestern|today|yesterday)(?:,?\s+\d{1,2}:\d{2})?$/iu;

/** "2024-03-05" as lists show it. */
export const shownDay = (date: string): string => date.split('-').reverse().join('.');

function updatedAtOf(text: string, today: string): string | undefined {
  const numbered = numberedDate.exec(text)?.[0].replace(/\s+/, ' ');
  if (numbered !== undefined || !writtenDate.test(text)) return numbered;
  const moment = parseWrittenDate(text, today);
  if (!moment) return undefined;
  const day = shownDay(moment.date);
  return moment.time === undefined ? day : `${day} ${moment.time}`;
}

/** What the short texts beneath a file's title tell; they come in any order. Short tags stand behind the kind of file. */
export function readFileProperties(texts: readonly string[], today: string): FileProperties {
  const found: { -readonly [Name in keyof FileProperties]: FileProperties[Name] } = {};
  for (const text of texts) {
    if (/^[a-z\d]{2,5}$/i.test(text)) found.word ??= text.toLowerCase();
    const size = /(?<![\d.,])(?=[.,]*\d)([\d.,]+)\s*(KB|MB|GB|Bytes)/i.exec(text);
    if (size) {
      found.fileSizeHuman = size[0];
      found.fileSizeBytes = parseFileSizeToBytes(size[1] ?? '', size[2] ?? '');
    }
    const updatedAt = updatedAtOf(text, today);
    if (updatedAt !== undefined) found.updatedAt = updatedAt;
  }
  return found;
}
