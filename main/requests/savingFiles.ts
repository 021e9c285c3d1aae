import type { WebContents } from 'electron';
import type { RunningDownloads } from '../services/downloads/runningDownloads';

/** What it takes to ask somebody where a file belongs, and to save it there. */
export interface SavingFiles {
  readonly runningDownloads: RunningDownloads;
  /** The app's folder among the person's downloads; made when it is missing. */
  readonly downloadFolder: () => string;
  readonly askWhereToSave: (
    asking: WebContents,
    question: { readonly title: string; readonly suggested: string },
  ) => Promise<string | undefined>;
}
