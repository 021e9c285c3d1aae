import type { MarkdownBlock } from './model';

export interface MarkdownReading {
  /** The text's blocks, or null when they did not come in time. */
  readonly blocks: Promise<readonly MarkdownBlock[] | null>;
  readonly stop: () => void;
}

/** What reads the text: the worker of the window, or a test's. */
export interface MarkdownWorker {
  onmessage: ((event: MessageEvent<unknown>) => void) | null;
  onerror: ((event: ErrorEvent) => void) | null;
  postMessage(text: string): void;
  terminate(): void;
}

const startWorker = (): MarkdownWorker =>
  new Worker(new URL('../workers/markdown.ts', import.meta.url), { type: 'module' });

/** Reads a file's text in a thread of its own, which never outlives the limit. */
export function readMarkdown(text: string, limitMs = 3000, createWorker = startWorker): MarkdownReading {
  const worker = createWorker();
  let stop = (): void => undefined;
  const blocks = new Promise<readonly MarkdownBlock[] | null>((resolve) => {
    const settle = (read: readonly MarkdownBlock[] | null): void => {
      clearTimeout(timer);
      worker.terminate();
      resolve(read);
    };
    stop = () => settle(null);
    const timer = setTimeout(stop, limitMs);
    worker.onmessage = ({ data }: MessageEvent<unknown>) =>
      settle(Array.isArray(data) ? (data as readonly MarkdownBlock[]) : null);
    worker.onerror = stop;
  });
  worker.postMessage(text);
  return { blocks, stop };
}
