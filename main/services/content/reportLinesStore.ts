import { fieldsOf } from '../values';
import { KeptFolder } from './keptFolder';
import { readKeptVersion, type KeptVersion } from './keptVersion';

/** What is known of the lines that are kept. */
export type ReportLinesIndex = KeptVersion & { readonly format: 1 };

export function readReportLinesIndex(value: unknown): ReportLinesIndex | undefined {
  const version = fieldsOf(value)?.['format'] === 1 && readKeptVersion(value);
  return version ? { format: 1, ...version } : undefined;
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
