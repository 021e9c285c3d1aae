import type { DownloadItem, Event, Session, WebContents } from 'electron';
import { isSignInUrl } from '../../ecampus/answers';
import { isStoredWebPage, sanitizeFileName } from '../../ecampus/files/fileNames';
import { AppError } from '../../errors';
import type { ArrivingFile, NewFiles } from '../../storage/newFiles';

interface Options {
  /** The browser session in which the person signed in. */
  readonly browser: () => Pick<Session, 'on' | 'downloadURL'>;
  /** Where the files go; made when it is missing. */
  readonly folder: () => string;
  readonly newFiles: NewFiles;
  /** The platform's origin. */
  readonly origin: string;
}

interface Waiter {
  readonly url: string;
  readonly take: (event: Event, item: DownloadItem) => void;
}

const startWithinMs = 30_000;

const normalised = (url: string): string => (URL.canParse(url) ? new URL(url).href : url);

/** Downloads files of the platform as its own pages do: by the browser, with the cookies of the sign-in. */
export class BrowserDownloads {
  #listening = false;
  /** The oldest first. */
  readonly #waiters = new Set<Waiter>();
  /** Addresses whose waiter has given up; their downloads may still start. */
  readonly #unwanted: string[] = [];

  constructor(private readonly options: Options) {}

  /** Saves the file behind an address and answers its path. The signal ends the download, and nothing of it stays. */
  download(address: string, signIn: AbortSignal): Promise<string> {
    return new Promise((resolve, reject) => {
      signIn.throwIfAborted();
      // Node takes many listeners on one signal for a leak.
      const signal = AbortSignal.any([signIn]);
      const browser = this.#listen();
      const url = normalised(address);
      const leave = (): void => {
        clearTimeout(timer);
        signal.removeEventListener('abort', end);
        this.#waiters.delete(waiter);
      };
      const giveUp = (failure: unknown): void => {
        leave();
        this.#unwanted.push(url);
        reject(failure instanceof Error ? failure : new AppError('cancelled', String(failure)));
      };
      const end = (): void => giveUp(signal.reason);
      const late = (): void => giveUp(new AppError('offline', 'The download did not start. Please try again.'));
      const waiter: Waiter = {
        url,
        take: (event, item) => {
          leave();
          this.#save(event, item, signal).then(resolve, reject);
        },
      };
      const timer = setTimeout(late, startWithinMs);
      signal.addEventListener('abort', end);
      this.#waiters.add(waiter);
      browser.downloadURL(url);
    });
  }

  #listen(): Pick<Session, 'downloadURL'> {
    const browser = this.options.browser();
    if (this.#listening) return browser;
    this.#listening = true;
    browser.on('will-download', (event, item, page: WebContents | null) => {
      // A download that a person started in a window of the platform is theirs.
      if (!page) this.#started(event, item);
    });
    return browser;
  }

  /** Each download goes to one waiter; one that nobody waits for any longer ends. */
  #started(event: Event, item: DownloadItem): void {
    const url = normalised(item.getURLChain()[0] ?? item.getURL());
    for (const waiter of this.#waiters) {
      if (waiter.url !== url) continue;
      waiter.take(event, item);
      return;
    }
    const late = this.#unwanted.indexOf(url);
    if (late < 0) return;
    this.#unwanted.splice(late, 1);
    event.preventDefault();
  }

  async #save(event: Event, item: DownloadItem, signal: AbortSignal): Promise<string> {
    const { folder, newFiles, origin } = this.options;
    let file: ArrivingFile;
    try {
      assertFile(item, origin);
      const name = item.getFilename().split(/[\\/]/).at(-1) ?? '';
      file = newFiles.begin(folder(), sanitizeFileName(name));
    } catch (failure) {
      event.preventDefault();
      throw failure;
    }
    // The browser asks for the path now or never.
    item.setSavePath(file.path);
    try {
      await completed(item, signal);
    } catch (failure) {
      await file.discard();
      throw failure;
    }
    return file.finish();
  }
}

function assertFile(item: DownloadItem, origin: string): void {
  if (!item.getMimeType().toLowerCase().startsWith('text/html') || isStoredWebPage(item.getContentDisposition()))
    return;
  if (isSignInUrl(item.getURLChain().at(-1) ?? '', origin)) {
    throw new AppError('session-expired', 'zUdirav sent its sign-in page instead of the file.');
  }
  throw new AppError('ecampus-unavailable', 'zUdirav sent a web page instead of the file.');
}

/** The browser removes what it has written of a download that is cancelled. */
function completed(item: DownloadItem, signal: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    const fail = (state: 'cancelled' | 'interrupted'): void =>
      reject(new AppError(state === 'cancelled' ? 'cancelled' : 'offline', `The download was ${state}.`));
    const cancel = (): void => item.cancel();
    signal.addEventListener('abort', cancel);
    item.on('updated', (_event, state) => {
      if (state !== 'interrupted') return;
      // The browser would wait for somebody to resume it.
      fail(state);
      item.cancel();
    });
    item.once('done', (_event, state) => {
      signal.removeEventListener('abort', cancel);
      if (state === 'completed') resolve();
      else fail(state);
    });
  });
}
