import type { Api } from '.';

declare global {
  interface Window {
    /** The bridge to the main process. */
    readonly api: Api;
  }
}
