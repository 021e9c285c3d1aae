/*
 * Builds the whole app from the command line, for people with `--people`.
 */
import { buildApp } from '../build/build';

try {
  await buildApp({ people: process.argv.includes('--people') });
} catch (failure) {
  process.stderr.write(`${failure instanceof Error ? failure.message : String(failure)}\n`);
  process.exitCode = 1;
}
