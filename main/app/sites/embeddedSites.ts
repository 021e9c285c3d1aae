import type { EmbeddedSite } from '../../../bridge/sites';
import { Turns } from '../turns';

/** A site's view, as far as opening and closing it goes. */
export interface Surface {
  isDestroyed(): boolean;
  destroy(): void;
}

interface Host {
  /** Whose sign-ins the sites keep: the mark of an account, or null. */
  owner(): Promise<string | null>;
  setOwner(mark: string): Promise<void>;
  clearOwner(): Promise<void>;
  forgetSignIns(): Promise<void>;
  /** Ends when nothing is left of the site's last view that the next one must not find. */
  cleared(site: EmbeddedSite): Promise<void>;
  createSurface(site: EmbeddedSite): Surface;
}

/** Opens sites and closes them. Their sign-ins belong to one account: before another one sees a site, they are gone. */
export class EmbeddedSites {
  readonly #surfaces = new Map<EmbeddedSite, Surface>();
  readonly #opening = new Map<EmbeddedSite, Promise<boolean>>();
  readonly #turns = new Turns();
  #workspace: number | null = null;

  constructor(private readonly host: Host) {}

  current(site: EmbeddedSite): Surface | null {
    const surface = this.#surfaces.get(site);
    return surface && !surface.isDestroyed() ? surface : null;
  }

  /** Answers whether the site is open; it is not when nobody wanted it any longer. Without a mark the account is unknown. */
  open(site: EmbeddedSite, mark: string | null, stillWanted: () => boolean): Promise<boolean> {
    if (this.current(site)) return Promise.resolve(true);
    const shared = this.#opening.get(site);
    if (shared) return shared;
    const opening = this.#turns
      .run(() => this.#openNew(site, mark, stillWanted))
      .finally(() => {
        if (this.#opening.get(site) === opening) this.#opening.delete(site);
      });
    this.#opening.set(site, opening);
    return opening;
  }

  close(site: EmbeddedSite): void {
    this.#surfaces.get(site)?.destroy();
    this.#surfaces.delete(site);
  }

  closeAll(): void {
    for (const site of this.#surfaces.keys()) this.close(site);
  }

  /** What is open belongs to one workspace. */
  follow(workspace: number): void {
    if (workspace === this.#workspace) return;
    this.#workspace = workspace;
    this.#opening.clear();
    this.closeAll();
  }

  async #openNew(site: EmbeddedSite, mark: string | null, stillWanted: () => boolean): Promise<boolean> {
    const { host } = this;
    if (this.current(site)) return true;
    const owner = await host.owner();
    if (!stillWanted()) return false;
    if (mark === null || mark !== owner) {
      this.closeAll();
      // Whatever fails from here on, the next opening begins with this again.
      await host.clearOwner();
      await host.forgetSignIns();
      if (!stillWanted()) return false;
    }
    if (mark !== null) await host.setOwner(mark);
    await host.cleared(site);
    if (!stillWanted()) return false;
    this.#surfaces.set(site, host.createSurface(site));
    return true;
  }
}
