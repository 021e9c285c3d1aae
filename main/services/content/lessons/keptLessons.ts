import { errorDetail } from '../../../errors';
import type { Log } from '../../../log';
import type { Era } from '../era';
import { sha256Of } from '../feed/files';
import type { KeptVersion } from '../keptVersion';
import type { FileContentCache } from './contentCache';
import { emptyContentIndex, readContentIndex, type ContentIndex, type KeptPack } from './contentIndex';

interface Options {
  readonly cache: FileContentCache;
  readonly era: Era;
  readonly log: Log;
  readonly now: () => number;
  readonly maxCacheBytes: number;
  /** The pack is not kept any longer. */
  readonly onForget: (sha256: string) => void;
}

/** What stays of the packs whose revisions these name, whatever else goes. */
interface Wanted {
  /** Those that the catalog names; all, as long as there is none. */
  readonly published: ReadonlySet<string> | undefined;
  readonly inUse: (sha256: string) => boolean;
}

/** The lessons on this computer, with the index that says what they are. */
export class KeptLessons {
  #index = emptyContentIndex;

  constructor(private readonly options: Options) {}

  get catalog(): KeptVersion | null {
    return this.#index.catalog;
  }

  get packs(): ReadonlyMap<string, KeptPack> {
    return new Map(Object.entries(this.#index.packs));
  }

  /** Reads the index; answers the catalog's bytes when they are the ones that it means. */
  async load(): Promise<Uint8Array | undefined> {
    const { cache, era } = this.options;
    const isOver = era.begin();
    await cache.sweep();
    const index = readContentIndex(await cache.readIndex());
    const bytes = await cache.readCatalog();
    if (isOver()) return undefined;
    const isSame = bytes !== undefined && sha256Of(bytes) === index.catalog?.sha256;
    this.#index = isSame ? index : { ...index, catalog: null };
    return isSame ? bytes : undefined;
  }

  forgetAll(): void {
    this.#index = emptyContentIndex;
  }

  /** What is known of the catalog from now on. */
  note(catalog: KeptVersion | null): void {
    this.#index = { ...this.#index, catalog };
  }

  async read(sha256: string): Promise<Uint8Array | undefined> {
    try {
      return await this.options.cache.readPack(sha256);
    } catch (failure) {
      this.options.log(`A kept day pack could not be read: ${errorDetail(failure)}`);
      return undefined;
    }
  }

  /** The pack was of use just now. */
  touch(sha256: string): void {
    const pack = this.packs.get(sha256);
    if (pack) this.#set(sha256, { ...pack, usedAt: this.options.now() });
  }

  /** Answers whether it could be kept. */
  async store(
    sha256: string,
    bytes: Uint8Array,
    about: Omit<KeptPack, 'size' | 'storedAt' | 'usedAt'>,
  ): Promise<boolean> {
    const isOver = this.options.era.begin();
    try {
      await this.options.cache.writePack(sha256, bytes);
    } catch (failure) {
      this.options.log(`A day pack could not be kept: ${errorDetail(failure)}`);
      return false;
    }
    if (isOver()) return false;
    const now = this.options.now();
    this.#set(sha256, { ...about, size: bytes.byteLength, storedAt: now, usedAt: now });
    return true;
  }

  async forget(sha256: string): Promise<void> {
    this.#set(sha256, undefined);
    this.options.onForget(sha256);
    await this.options.cache
      .removePack(sha256)
      .catch((failure: unknown) => this.options.log(`A day pack could not be removed: ${errorDetail(failure)}`));
  }

  /** Makes index and folder agree, and lets go what is published no longer, or was not used for longest. */
  async evict({ published, inUse }: Wanted): Promise<void> {
    const isOver = this.options.era.begin();
    const files = new Set(await this.options.cache.listPacks());
    if (isOver()) return;
    for (const sha256 of this.packs.keys()) if (!files.has(sha256)) this.#set(sha256, undefined);
    const known = this.packs;
    for (const sha256 of files) {
      const stays = known.has(sha256) && (published?.has(sha256) ?? true);
      if (!stays && !inUse(sha256)) await this.forget(sha256);
    }
    const byUse = [...this.packs].toSorted(([, one], [, other]) => one.usedAt - other.usedAt);
    let total = byUse.reduce((sum, [, { size }]) => sum + size, 0);
    for (const [sha256, { size }] of byUse) {
      if (total <= this.options.maxCacheBytes) break;
      if (inUse(sha256)) continue;
      total -= size;
      await this.forget(sha256);
    }
    if (!isOver()) await this.write();
  }

  write(): Promise<void> {
    const { cache, log } = this.options;
    return cache
      .writeIndex(this.#index)
      .catch((failure: unknown) => log(`The learning content's index could not be written: ${errorDetail(failure)}`));
  }

  #set(sha256: string, pack: KeptPack | undefined): void {
    const packs = this.packs as Map<string, KeptPack>;
    if (pack) packs.set(sha256, pack);
    else packs.delete(sha256);
    this.#index = { ...this.#index, packs: Object.fromEntries(packs) } satisfies ContentIndex;
  }
}
