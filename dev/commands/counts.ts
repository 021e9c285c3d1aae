import { readFileSync, rmSync } from 'node:fs';
import path from 'node:path';
import { root } from '../runningApp';

export interface Count {
  readonly passed: number;
  readonly failed: number;
}

export const sum = (counts: readonly Count[]): Count => ({
  passed: counts.reduce((total, { passed }) => total + passed, 0),
  failed: counts.reduce((total, { failed }) => total + failed, 0),
});

/** A run that went wrong has failed, even when no single test says so: a file did not load, or nothing ran at all. */
export const honest = ({ passed, failed }: Count, code: number): Count => ({
  passed,
  failed: code === 0 ? failed : Math.max(failed, 1),
});

/** The report that a test runner leaves beside its output for people. */
export class Report {
  readonly file: string;

  constructor(name: string) {
    this.file = path.join(root, 'out', `${name}-${process.pid}.json`);
  }

  /** Reads the report and removes it; a runner that broke down leaves none. */
  take(read: (report: Readonly<Record<string, unknown>>) => Count): Count {
    try {
      return read(JSON.parse(readFileSync(this.file, 'utf8')) as Record<string, unknown>);
    } catch {
      return { passed: 0, failed: 0 };
    } finally {
      rmSync(this.file, { force: true });
    }
  }
}
