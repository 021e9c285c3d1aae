import { errorDetail } from '../../errors';
import type { SignInWipe } from '../signIn/signInWipe';
import { Turns } from '../turns';
import type { Surface } from './embeddedSites';

interface Host {
  create(): Surface;
  readonly wipe: Pick<SignInWipe, 'announce' | 'start' | 'ready'>;
  /** Whose sign-in the browser session keeps: the mark of an account, or null. */
  owner(): Promise<string | null>;
  setOwner(mark: string): Promise<void>;
  clearOwner(): Promise<void>;
}

/** The one view of Outlook on the web, and its sign-in, which belongs to one account of the platform at a time. */
export class OutlookWebAccess {
  #surface: Surface | undefined;
  #workspace = -1;
  readonly #turns = new Turns();

  constructor(private readonly host: Host) {}

  get current(): Surface | undefined {
    return this.#surface?.isDestroyed() === false ? this.#surface : undefined;
  }

  follow(workspace: number): void {
    if (workspace !== this.#workspace) this.close();
    this.#workspace = workspace;
  }

  /** Answers whether the view is there; it is not when nobody wanted it any longer. Without a mark the account is unknown. */
  open(mark: string | null, stillWanted: () => boolean): Promise<boolean> {
    return this.current ? Promise.resolve(true) : this.#turns.run(() => this.#openNew(mark, stillWanted));
  }

  /** The sign-in stays. */
  close(): void {
    this.#surface?.destroy();
    this.#surface = undefined;
  }

  /** Ends the view and removes the sign-in. */
  async clear(): Promise<void> {
    this.close();
    // Also when the app ends before this has its turn.
    this.host.wipe.announce();
    await this.#turns.run(() => this.#remove());
  }

  /** Answers what went wrong. */
  async signOut(): Promise<readonly string[]> {
    try {
      await this.clear();
      return [];
    } catch (failure) {
      return [errorDetail(failure)];
    }
  }

  async #openNew(mark: string | null, stillWanted: () => boolean): Promise<boolean> {
    const { host } = this;
    if (this.current) return true;
    if (!(await host.wipe.ready())) throw new Error('The Outlook Web sign-in could not be removed from this computer.');
    const owner = await host.owner();
    if (!stillWanted()) return false;
    if (mark === null || mark !== owner) {
      await this.#remove();
      if (!stillWanted()) return false;
    }
    if (mark !== null) await host.setOwner(mark);
    if (!stillWanted()) return false;
    this.#surface = host.create();
    return true;
  }

  async #remove(): Promise<void> {
    this.close();
    await this.host.clearOwner();
    const { clean, failures } = await this.host.wipe.start();
    if (!clean) throw new Error(`The Outlook Web sign-in was not removed: ${failures.join('; ')}`);
  }
}
