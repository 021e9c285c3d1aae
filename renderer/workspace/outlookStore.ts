import { createContext, useContext } from 'react';
import type { IpcResult } from '../../bridge';
import type { OutlookStatus } from '../../bridge/outlook';
import { useWatched, Watched } from '../kit/watched';

/** The connection to the Outlook mailbox, as the window knows it. */
export class OutlookStore {
  readonly status = new Watched<OutlookStatus>({ state: 'disconnected', account: null });
  #configured = true;
  #changes = 0;
  /** Wishes to connect or to part that have no answer yet. */
  #wishes = 0;

  /** Takes the state that the app had when the window began. */
  initializeOutlook(status: OutlookStatus | null): void {
    this.#configured = status !== null && status.state !== 'unconfigured';
    const { account, state } = this.status.get();
    if (account || state === 'connecting') return;
    this.#take(status ?? { state: 'unconfigured', account: null });
  }

  /** The sign-in to the platform has changed, and with it the connection has ended. */
  followOutlookSession(workspaceStayed: boolean): void {
    const { account } = this.status.get();
    if (workspaceStayed && account) this.#take({ state: 'reconnect', account });
    else this.resetOutlook();
  }

  resetOutlook(): void {
    this.#take({ state: this.#configured ? 'disconnected' : 'unconfigured', account: null });
  }

  readonly readOutlook = async (): Promise<void> => {
    const change = this.#changes;
    const answer = await window.api.outlookStatus();
    // The answer to a wish comes later, and would no longer count.
    if (answer.ok && change === this.#changes && this.#wishes === 0) this.#take(answer.data);
  };

  readonly connectOutlook = async (): Promise<void> => {
    const { account, state } = this.status.get();
    if (state === 'connecting') return;
    await this.#ask({ state: 'connecting', account }, () => window.api.outlookConnect());
  };

  readonly disconnectOutlook = async (): Promise<void> => {
    await this.#ask(null, () => window.api.outlookDisconnect());
  };

  /** Ends a sign-in that waits for the browser; whoever was connected before stays known. */
  readonly giveUpOutlook = async (): Promise<void> => {
    const { account } = this.status.get();
    await this.#ask(account && { state: 'reconnect', account }, () => window.api.outlookDisconnect('sign-in'));
  };

  /** Any answer of the mailbox may say more of the connection than is known here. */
  readonly heardOutlook = (answer: IpcResult<unknown>): void => {
    if (!answer.ok || this.status.get().state !== 'connected') void this.readOutlook();
  };

  async #ask(meanwhile: OutlookStatus | null, ask: () => Promise<IpcResult<OutlookStatus>>): Promise<void> {
    if (meanwhile) this.#take(meanwhile);
    const { account } = this.status.get();
    const change = this.#changes;
    this.#wishes++;
    const answer = await ask().finally(() => this.#wishes--);
    if (change === this.#changes) this.#take(answer.ok ? answer.data : { state: 'reconnect', account });
  }

  #take(status: OutlookStatus): void {
    this.#changes++;
    this.status.set(status);
  }
}

/** One store for the whole page; a test may give its own. */
export const OutlookStoreContext = createContext(new OutlookStore());

export const useOutlookStore = (): OutlookStore => useContext(OutlookStoreContext);

export const useOutlook = (): OutlookStatus => useWatched(useOutlookStore().status);
