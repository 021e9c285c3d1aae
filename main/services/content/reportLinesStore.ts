import { isSha256 } from './feed/values';
import { fieldsOf } from '../values';
import type { Validators } from './contentClient';
import { KeptFolder } from './keptFolder';

/** What is known of the lines that are kept. */
export interface ReportLinesIndex extends Validators {
  readonly format: 1;
  /** Of the file as it was served. */
  readonly sha256: string | null;
  readonly checkedAt: number | null;
}

export const emptyIndex: ReportLinesIndex = {
  format: 1,
  sha256: null,
  etag: null,
  lastModified: null,
  checkedAt: null,
};

export function readReportLinesIndex(value: unknown): ReportLinesIndex {
  const { format, sha256, etag, lastModified, checkedAt } = fieldsOf(value) ?? {};
  if (format !== 1 || !isSha256(sha256)) return emptyIndex;
  const header = (text: unknown): string | null =>
    typeof text === 'string' && text.length >= 1 && text.length <= 200 ? text : null;
  return {
    format,
    sha256,
    etag: header(etag),
    lastModified: header(lastModified),
    checkedAt: typeof checkedAt === 'number' && Number.isFinite(checkedAt) && checkedAt > 0 ? checkedAt : null,
  };
}

export class FileReportLinesStore extends KeptFolder {
  readLines(): Promise<Uint8Array | undefined> {
    return this.read('report-lines.json');
  }

  /** The index comes last: lines that it does not know are not used. */
  async writeLines(bytes: Uint8Array, index: ReportLinesIndex): Promise<void> {
    await this.write('report-lines.json', bytes);
    await this.writeIndex(index);
  }
}
