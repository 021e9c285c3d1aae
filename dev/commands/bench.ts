import { parseArgs } from 'node:util';
import { measure, rowsFrom, type Result } from '../bench/rows';
import { buildApp } from '../build/build';
import { prepareRuntime } from './runtime';
import { takeFolder, takeTurn } from './turn';

const { values } = parseArgs({
  options: { json: { type: 'boolean', default: false }, only: { type: 'string', default: '' } },
});

const rows = await rowsFrom(values.only);
if (rows.length === 0) throw new Error(`No row begins with "${values.only}".`);

await takeFolder();
await Promise.all([prepareRuntime(), buildApp({ people: false })]);
await takeTurn();

const print = ({ name, value, unit, beside, ratio }: Result): void => {
  const yardstick = beside === null || ratio === null ? '' : `beside ${beside} ${unit}`.padEnd(20) + `× ${ratio}`;
  process.stdout.write(`${name.padEnd(24)}${`${value} ${unit}`.padStart(12)}   ${yardstick}\n`);
};

const results: Result[] = [];
for (const [name, row] of rows) {
  const result = await measure(name, row);
  results.push(result);
  if (!values.json) print(result);
}
if (values.json) process.stdout.write(`${JSON.stringify(results, undefined, 2)}\n`);
