/*
 * Measures the rows chosen with `--only` one after another on a fresh local build, and prints each
 * as a line or, with `--json`, all as one array at the end. A row that fails is reported on stderr
 * and the rest still run, but the command then ends with code 1.
 */
import { parseArgs } from 'node:util';
import { measure, rowsFrom, type Result } from '../bench/rows';
import { buildApp } from '../build/build';
import { prepareRuntime } from './runtime';
import { takeFolder, takeTurn } from './turn';

const { values } = parseArgs({
  options: { json: { type: 'boolean', default: false }, only: { type: 'string', default: '' } },
});

const rows = await rowsFrom(values.only);
// Checked ahead of the build, so that a mistyped name fails without that wait.
if (rows.length === 0) throw new Error(`No row begins with "${values.only}".`);

await takeFolder();
await Promise.all([prepareRuntime(), buildApp({ people: false })]);
await takeTurn();

const print = ({ name, value, unit, beside, ratio }: Result): void => {
  const yardstick = beside === null || ratio === null ? '' : `beside ${beside} ${unit}`.padEnd(20) + `× ${ratio}`;
  process.stdout.write(`${name.padEnd(24)}${`${value} ${unit}`.padStart(12)}   ${yardstick}\n`);
};

const results: Result[] = [];
let failed = false;
// Each row is awaited before the next starts, so that two measurements don't compete for the
// machine.
for (const [name, row] of rows) {
  try {
    const result = await measure(name, row);
    results.push(result);
    if (!values.json) print(result);
  } catch (failure) {
    failed = true;
    process.stderr.write(`${name} failed: ${failure instanceof Error ? failure.message : String(failure)}\n`);
  }
}
if (values.json) process.stdout.write(`${JSON.stringify(results, undefined, 2)}\n`);
// What a row has left behind would keep the command from ending.
process.stdout.write('', () => process.exit(failed ? 1 : 0));
