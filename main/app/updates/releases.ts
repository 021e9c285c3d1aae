import { readFile } from 'node:fs/promises';
import path from 'node:path';
import type { Addresses } from '../../addresses';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import { fetchSmallJson } from '../../network/smallJson';
import type { Installer } from './installer';
import { updateKeysOf, verifyDownloadedUpdate } from './signedFiles';
import { updateFeedUrl } from './updateFeedUrl';
import type { UpdateCheck } from './updateFlow';

interface Options {
  /** Only an installed app can replace itself. */
  readonly installed: boolean;
  /** Where the build left the feed's address. */
  readonly resources: string;
  readonly keys: Addresses['updateKeys'];
  readonly onProgress: (percent: number, total: number) => void;
  /** Takes what the updater itself says of its failures. */
  readonly log: Log;
}

interface Release {
  readonly version: string;
  readonly files: readonly { readonly url: string }[];
}

/** The updater adds answers and whole traces to what it says first. */
const firstLine = (failure: unknown): string => errorDetail(failure).split('\n', 1)[0] ?? '';

/** The maker's releases: finds a newer one, downloads it and starts its installer. */
export class Releases {
  #installer: Promise<Installer> | undefined;
  #found: Release | undefined;

  constructor(private readonly options: Options) {}

  async check(): Promise<UpdateCheck> {
    if (!this.options.installed) return { status: 'inactive' };
    const installer = await this.#ready();
    const answer = await installer.checkForUpdates().catch((failure: unknown) => {
      throw new Error(firstLine(failure), { cause: failure });
    });
    if (!answer) return { status: 'inactive' };
    this.#found = answer.isUpdateAvailable ? answer.updateInfo : undefined;
    return this.#found ? { status: 'available', version: this.#found.version } : { status: 'none' };
  }

  /** Downloads the release that was found last; ends when its signature is checked. */
  async download(log: Log): Promise<void> {
    const { keys, resources } = this.options;
    const installer = await this.#ready();
    const paths = await installer.downloadUpdate().catch((failure: unknown) => {
      throw new Error(firstLine(failure), { cause: failure });
    });
    const release = this.#found;
    if (!release) throw new Error('No checked release to verify the download against.');
    const { version } = release;
    await verifyDownloadedUpdate(
      { app: 'de.tovilo.desktop', version, files: release.files.map(({ url }) => url), paths },
      {
        keys: updateKeysOf(keys),
        feed: updateFeedUrl(await readFile(path.join(resources, 'app-update.yml'), 'utf8')),
        fetchSignature: (address) =>
          fetchSmallJson(address, { timeoutMs: 15_000, mostCharacters: 4096, label: 'signature' }),
      },
    );
    log(`Version ${version} is signed with a known key.`);
  }

  /** Starts what was downloaded last; fails when it does not start, and can then be asked again. */
  async startInstaller(): Promise<void> {
    await (await this.#ready()).run();
  }

  /** Reads the updater when it is first needed: it is large. */
  #ready(): Promise<Installer> {
    this.#installer ??= this.#load();
    return this.#installer;
  }

  async #load(): Promise<Installer> {
    const { log, onProgress } = this.options;
    const { Installer } = await import('./installer');
    const installer = new Installer();
    installer.on('download-progress', ({ percent, total }) => onProgress(percent, total));
    // A proxy that asks for a name gets none: without an answer, the request would never end.
    installer.on('login', (_proxy, answer) => void Reflect.apply(answer, undefined, []));
    installer.on('error', (failure) => log(firstLine(failure)));
    return installer;
  }
}
