import { readdir } from 'node:fs/promises';
import path from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { pathToFileURL } from 'node:url';

/** One measurement: the figure itself, in the row's unit. */
type Measure = () => number | Promise<number>;

/** A row of the table. It measures the app and, in turns, the yardstick it is held against. */
export interface Row {
  readonly unit: 'ms' | 'MB' | 'requests';
  /** How often each is measured after a warm-up; the median counts. */
  readonly runs: number;
  prepare(): Promise<{ readonly value: Measure; readonly beside?: Measure; readonly close?: () => Promise<void> }>;
}

/** A feature's rows: `export const rows: Rows = { … }` in dev/bench/<feature>.ts. */
export type Rows = Readonly<Record<string, Row>>;

export interface Result {
  readonly name: string;
  readonly value: number;
  readonly unit: string;
  readonly beside: number | null;
  readonly ratio: number | null;
}

/** How long a piece of work takes, in milliseconds. */
export async function timed(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

function median(values: readonly number[]): number {
  const sorted = [...values].sort((one, other) => one - other);
  const middle = sorted.length >> 1;
  const upper = sorted[middle] ?? NaN;
  return sorted.length % 2 === 1 ? upper : ((sorted[middle - 1] ?? NaN) + upper) / 2;
}

const rounded = (value: number): number => Number(value.toPrecision(4));

const longestRowMs = 10 * 60_000;
const longestCloseMs = 30_000;

/** A wait that never ends would hold up every other run on the machine. */
async function within<Value>(ms: number, work: Promise<Value>): Promise<Value> {
  const done = new AbortController();
  const late = async (): Promise<never> => {
    await wait(ms, undefined, { signal: done.signal });
    throw new Error(`It did not end within ${ms / 1000} seconds.`);
  };
  try {
    return await Promise.race([work, late()]);
  } finally {
    done.abort();
  }
}

export const measure = (name: string, row: Row): Promise<Result> => within(longestRowMs, measureRow(name, row));

async function measureRow(name: string, row: Row): Promise<Result> {
  const { value, beside, close } = await row.prepare();
  try {
    const [values, others]: [number[], number[]] = [[], []];
    for (let run = -1; run < row.runs; run++) {
      const figure = await value();
      const other = await beside?.();
      // The first round only warms up.
      if (run < 0) continue;
      values.push(figure);
      if (other !== undefined) others.push(other);
    }
    const [own, yardstick] = [median(values), others.length > 0 ? median(others) : null];
    return {
      name,
      value: rounded(own),
      unit: row.unit,
      beside: yardstick === null ? null : rounded(yardstick),
      ratio: yardstick === null ? null : rounded(own / yardstick),
    };
  } finally {
    if (close) await within(longestCloseMs, close());
  }
}

/** Every row of every feature whose name begins with the prefix. */
export async function rowsFrom(prefix: string): Promise<readonly (readonly [string, Row])[]> {
  const files = (await readdir(import.meta.dirname)).filter((file) => file.endsWith('.ts') && file !== 'rows.ts');
  const features = await Promise.all(
    files
      .sort()
      .map(
        (file) => import(pathToFileURL(path.join(import.meta.dirname, file)).href) as Promise<{ readonly rows: Rows }>,
      ),
  );
  return features.flatMap(({ rows }) => Object.entries(rows)).filter(([name]) => name.startsWith(prefix));
}
