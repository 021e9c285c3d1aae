import { buildApp } from '../build/build';

await buildApp({ people: process.argv.includes('--people') });
