import { defineConfig } from '@playwright/test';

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results',
  workers: 3,
  fullyParallel: false,
  // A busy machine must not fail a test that only waits for its turn.
  timeout: 180_000,
  expect: { timeout: 60_000 },
  reporter: 'line',
  forbidOnly: Boolean(process.env['CI']),
});
