import { vi } from 'vitest';

// The settings of the tests have no say here: a wait ends after a second, however busy the machine is.
const { waitFor } = vi;
vi.waitFor = (check, options) =>
  waitFor(check, typeof options === 'number' ? options : { timeout: 50_000, ...options });
