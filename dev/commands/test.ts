import { buildApp } from '../build/build';
import { browserVersion, ensureBrowser } from './browser';
import { besideOwnReport, honest, readEndToEndReport, readUnitReport, Report, sum, type Count } from './counts';
import { run, type Program } from './processes';
import { prepareRuntime } from './runtime';
import { takeFolder, takeTurn } from './turn';

// The platform and its trainees live by Berlin's clock. Elsewhere it would be another day there for some hours.
process.env['TZ'] = 'Europe/Berlin';
// In the plain C locale, which LC_ALL forces on many build machines, Chromium cannot read a path with an umlaut.
process.env['LC_ALL'] = 'C.UTF-8';

/** `npm test -- e2e/mail.spec.ts -g Trash`: the parts to run, then options for their runner. */
const given = process.argv.slice(2);
const firstOption = given.findIndex((argument) => argument.startsWith('-'));
const parts = firstOption < 0 ? given : given.slice(0, firstOption);
const options = given.slice(parts.length);
const endToEnd = parts.filter((part) => /^(\.\/)?e2e\b/.test(part));
const units = parts.filter((part) => !endToEnd.includes(part));
const all = parts.length === 0;

async function check(program: Program, ...args: string[]): Promise<Count> {
  const code = await run(program, args, { quiet: true });
  return { passed: code === 0 ? 1 : 0, failed: code === 0 ? 0 : 1 };
}

async function unitTests(): Promise<Count> {
  ensureBrowser();
  const report = new Report('unit-tests');
  const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${report.file}`];
  const code = await run('vitest', ['run', ...reporters, ...units, ...options], {
    // Its configuration shares files with the build, which name their imports without endings.
    env: { VITE_CONFIG_NATIVE_IGNORE_WARNING: 'true' },
  });
  return honest(report.take(readUnitReport), code);
}

async function endToEndTests(): Promise<Count> {
  await takeFolder();
  await Promise.all([prepareRuntime(), buildApp({ people: false })]);
  await takeTurn();
  const report = new Report('end-to-end-tests');
  const code = await run('playwright', ['test', ...endToEnd, ...besideOwnReport(options)], {
    env: { PLAYWRIGHT_JSON_OUTPUT_FILE: report.file },
  });
  return honest(report.take(readEndToEndReport), code);
}

/** A part that cannot even run has failed, and the others still say how they went. */
async function part(name: string, work: () => Promise<Count>): Promise<Count & { readonly name: string }> {
  try {
    return { name, ...(await work()) };
  } catch (failure) {
    process.stdout.write(`${name}: ${failure instanceof Error ? failure.message : String(failure)}\n`);
    return { name, passed: 0, failed: 1 };
  }
}

// Types, lint and format run beside the unit tests; the end-to-end tests want the processor for themselves.
const counts = await Promise.all([
  ...(all
    ? ['.', 'renderer', 'dev', 'e2e'].map((folder) => part(`types of ${folder}`, () => check('tsc', '-p', folder)))
    : []),
  ...(all ? [part('lint', () => check('eslint', '--concurrency', '4', '.'))] : []),
  ...(all ? [part('format', () => check('prettier', '--log-level', 'warn', '--check', '.'))] : []),
  ...(all || units.length > 0 ? [part('unit tests', unitTests)] : []),
]);
if (all || endToEnd.length > 0) counts.push(await part('end-to-end tests', endToEndTests));

const { passed, failed } = sum(counts);
const broken = counts.filter((count) => count.failed > 0).map(({ name }) => name);
const names = counts.flatMap((count) => count.names ?? []);
if (broken.length > 0) process.stdout.write(`\n${[`Failed: ${broken.join(', ')}`, ...names].join('\n  ')}\n`);
process.stdout.write(`\nBrowser: ${await browserVersion()}\n`);
process.stdout.write(`\n${passed} passed, ${failed} failed\n`);
process.exitCode = failed > 0 ? 1 : 0;
