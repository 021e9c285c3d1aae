import { deviceName } from '../../ecampus/files/fileNames';
import type { FetchedFile } from '../../ecampus/files/fetchFile';
import { AppError } from '../../errors';

export type ReportFileKind = 'pdf' | 'zip';

export interface ReportFile {
  readonly name: string;
  readonly kind: ReportFileKind;
  readonly data: Uint8Array;
}

const beginnings: readonly (readonly [ReportFileKind, string])[] = [
  ['pdf', '%PDF-'],
  ['zip', 'PK\x03\x04'],
  ['zip', 'PK\x05\x06'],
];

/** What a file is by its first bytes, whatever it is called. */
const reportFileKindOf = (data: Uint8Array): ReportFileKind | undefined => {
  const beginning = Buffer.from(data.subarray(0, 5)).toString('latin1');
  return beginnings.find(([, bytes]) => beginning.startsWith(bytes))?.[0];
};

const longestName = 120;

/** A name that every system takes; nothing when too little of it is left. */
function safeName(name: string, extension: string): string | undefined {
  const last = name.split(/[/\\]/).at(-1) ?? '';
  const base = last
    .normalize('NFC')
    // Marks that turn the direction of writing would hide the ending.
    .replace(/[\u0000-\u001f\u007f<>:"|?*\u200e\u200f\u202a-\u202e\u2066-\u2069]/g, '_')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/\.[A-Za-z0-9]{1,5}$/, '')
    .replace(/^[. ]+|[. ]+$/g, '')
    .slice(0, longestName)
    .replace(/[\uD800-\uDBFF]$/, '')
    .trim();
  if (!/[\p{L}\p{N}]/u.test(base)) return undefined;
  return `${deviceName.test(base) ? '_' : ''}${base}.${extension}`;
}

interface Expected {
  readonly kinds: readonly ReportFileKind[];
  /** Where the platform gives the file no name of use. */
  readonly fallbackName: string;
}

/** A download of the Berichtsheft under a name of its own; fails when it is not what was asked for. */
export function reportFile(download: FetchedFile, { kinds, fallbackName }: Expected): ReportFile {
  if (download.kind === 'too-large') {
    throw new AppError('ecampus-unavailable', 'The Berichtsheft download is larger than Tovilo takes.', {
      reason: 'berichtsheft-download-too-large',
    });
  }
  const { data, fileName = '' } = download;
  const kind = reportFileKindOf(data);
  if (!kind || !kinds.includes(kind)) {
    throw new AppError('ecampus-unavailable', `ZUZ sent no ${kinds.join(' or ')} for this download.`, {
      reason: 'berichtsheft-download-unexpected',
    });
  }
  return { name: safeName(fileName, kind) ?? safeName(fallbackName, kind) ?? `Berichtsheft.${kind}`, kind, data };
}
