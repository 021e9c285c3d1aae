import { readFileSync, rmSync } from 'node:fs';
import path from 'node:path';
import { root } from '../runningApp';

export interface Count {
  readonly passed: number;
  readonly failed: number;
  /** The tests that failed, where their runner names them. */
  readonly names?: readonly string[];
}

export const sum = (counts: readonly Count[]): Count => ({
  passed: counts.reduce((total, { passed }) => total + passed, 0),
  failed: counts.reduce((total, { failed }) => total + failed, 0),
});

/** A run that went wrong has failed, even when no single test says so: a file did not load, or nothing ran at all. */
export const honest = (count: Count, code: number): Count => ({
  ...count,
  failed: code === 0 ? count.failed : Math.max(count.failed, 1),
});

interface UnitReport {
  readonly numPassedTests: number;
  readonly numFailedTests: number;
  readonly testResults: readonly {
    readonly name: string;
    readonly status: string;
    readonly assertionResults: readonly { readonly fullName: string; readonly status: string }[];
  }[];
}

/** What the unit tests' runner reports. A file that did not load names no test, and stands for itself. */
export function readUnitReport(report: unknown): Count {
  const { numPassedTests, numFailedTests, testResults } = report as UnitReport;
  const names = testResults.flatMap(({ name, status, assertionResults }) => {
    const file = path.relative(root, name);
    const failed = assertionResults.filter((test) => test.status === 'failed');
    if (failed.length === 0 && status === 'failed') return [file];
    return failed.map(({ fullName }) => `${file}: ${fullName.trim()}`);
  });
  return { passed: numPassedTests, failed: numFailedTests, names };
}

interface Suite {
  readonly specs?: readonly { readonly title: string; readonly file: string; readonly ok: boolean }[];
  readonly suites?: readonly Suite[];
}

interface EndToEndReport extends Suite {
  readonly stats: { readonly expected: number; readonly unexpected: number; readonly flaky: number };
}

const brokenSpecs = ({ specs = [], suites = [] }: Suite): readonly string[] => [
  ...specs.filter(({ ok }) => !ok).map(({ file, title }) => `e2e/${file}: ${title}`),
  ...suites.flatMap(brokenSpecs),
];

/** What the end-to-end tests' runner reports. */
export function readEndToEndReport(report: unknown): Count {
  const { stats, ...suites } = report as EndToEndReport;
  return { passed: stats.expected, failed: stats.unexpected + stats.flaky, names: brokenSpecs(suites) };
}

/**
 * The options of the end-to-end tests' runner, which takes one list of reports only: what somebody asks for stands in it
 * beside the one that is counted.
 */
export function besideOwnReport(options: readonly string[]): readonly string[] {
  const others: string[] = [];
  let wanted = 'line';
  for (let at = 0; at < options.length; at++) {
    const option = options[at] ?? '';
    if (option === '--reporter') wanted = options[++at] ?? wanted;
    else if (option.startsWith('--reporter=')) wanted = option.slice('--reporter='.length);
    else others.push(option);
  }
  return [`--reporter=${wanted},json`, ...others];
}

/** The report that a test runner leaves beside its output for people. */
export class Report {
  readonly file: string;

  constructor(name: string) {
    this.file = path.join(root, 'out', `${name}-${process.pid}.json`);
  }

  /** Reads the report and removes it; a runner that broke down leaves none. */
  take(read: (report: unknown) => Count): Count {
    try {
      return read(JSON.parse(readFileSync(this.file, 'utf8')));
    } catch {
      return { passed: 0, failed: 0 };
    } finally {
      rmSync(this.file, { force: true });
    }
  }
}
