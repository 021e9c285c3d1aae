import type { IpcFailure, IpcResult } from '../../bridge';
import type { MailListing, MailSummary } from '../../bridge/mail';
import { pendingOpen } from '../kit/page/pendingOpen';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { Watched } from '../kit/watched';
import { emptyMailbox, leftFolder, textsThatHold, withReadStates, type MailboxState } from './model/mailboxState';

interface Options {
  /** What is on screen could not be read afresh. */
  readonly onRefreshFailed: (failure: IpcFailure) => void;
  readonly onMarkReadFailed: (failure: IpcFailure) => void;
  /** A star could not be set or taken away. */
  readonly onFavouriteFailed: (failure: IpcFailure) => void;
}

/** What a change answers: the folder's listing, its mails, or nothing where nothing in the list has changed. */
type Changed = MailListing | readonly MailSummary[] | null;

const isListing = (changed: Changed): changed is MailListing => changed !== null && 'messages' in changed;

/**
 * The platform's mailbox as the window shows it. One change runs at a time; answers that come after the folder was left
 * are dropped.
 */
export class Mailbox {
  readonly state = new Watched<MailboxState>(emptyMailbox(new Date()));
  /** Rises with every folder that is left. */
  #folder = 0;
  /** Rises with every reading of a folder: only the last one counts. */
  #reading = 0;
  #loaded: Promise<unknown> = Promise.resolve();
  #loadsDone = 0;
  #favouritesKnown = false;
  #readingText = false;
  #texts: Promise<unknown> = Promise.resolve();
  #change: Promise<unknown> = Promise.resolve();
  readonly #marks = new Map<string, Promise<unknown>>();
  /** A mail that somebody wants to see and that is not in the list yet. */
  #wanted: { readonly mailId: string; readonly since: number } | null = null;

  constructor(private readonly options: Options) {}

  /** Reads the mailbox for the first time. */
  readonly start = (): void => this.#load();

  readonly refresh = (): void => this.#load();

  readonly chooseFolder = (id: string): void => {
    const { busy, listing, folders } = this.state.get();
    if (busy || id === listing?.folderId) return;
    const isInbox = folders.some((folder) => folder.id === id && folder.type === 'inbox');
    this.#leaveFolder(isInbox ? undefined : id);
    this.#update({ query: '' });
    this.#load();
  };

  /** Shows the inbox as it is now; someone came here from elsewhere, or signed in again. */
  readonly showInbox = (): void => {
    if (this.state.get().folderId !== undefined) this.#leaveFolder(undefined);
    this.#load();
  };

  /** Opens a mail of the inbox as soon as it is listed; one that is not there is given up after the next reading. */
  readonly openFromElsewhere = (mailId: string): void => {
    this.#wanted = { mailId, since: this.#loadsDone };
    const { folderId, loading, listing } = this.state.get();
    const isThere = folderId === undefined && listing?.messages.some(({ id }) => id === mailId);
    if (folderId !== undefined || (!isThere && !loading)) this.showInbox();
    this.#openWanted();
  };

  readonly open = (mail: MailSummary): void => {
    const { busy, details } = this.state.get();
    if (busy) return;
    this.#update({ selectedId: mail.id });
    // What failed before is asked for again.
    if (details.get(mail.id)?.ok === false) this.#forgetText(mail.id);
    this.#readTexts();
    if (!mail.isRead && !this.#marks.has(mail.id)) this.#markRead(mail);
    void window.api.markTargetSeen(`mail:${mail.id}`);
  };

  readonly close = (): void => this.#update({ selectedId: null });

  readonly readTextAgain = (): void => {
    const { selectedId } = this.state.get();
    if (selectedId === null) return;
    this.#forgetText(selectedId);
    this.#readTexts();
  };

  readonly search = (query: string): void => this.#update({ query });

  readonly showFavourites = (favouritesOnly: boolean): void => this.#update({ favouritesOnly });

  readonly toggleFavourite = async (id: string): Promise<void> => {
    const answer = await window.api.setMailFavorite(id, !this.state.get().favourites.has(id));
    if (answer.ok) this.#takeFavourites(answer.data);
    else this.options.onFavouriteFailed(answer);
  };

  readonly markUnread = (id: string): Promise<boolean> =>
    this.#run(async () => {
      // Reading a text may mark its mail as read, so it must not come after this.
      await this.#texts;
      return window.api.markMailsUnread([id]);
    });

  /** Answers whether the mail was moved. */
  readonly move = (id: string, targetId: string): Promise<boolean> =>
    this.#run(() => window.api.moveMail(id, targetId));

  readonly deleteForGood = (id: string): Promise<boolean> => this.#run(() => window.api.deleteMailPermanently(id));

  readonly saveAttachments = (id: string): Promise<boolean> =>
    this.#run(async () => {
      const answer = await window.api.downloadMailAttachments(id);
      return answer.ok ? { ok: true, data: null } : answer;
    });

  /** Moves a mail back. It may have to wait for a change that was begun meanwhile. */
  readonly undoMove = async (id: string, sourceId: string): Promise<void> => {
    while (this.state.get().busy) await this.#change;
    await this.move(id, sourceId);
  };

  #update(changes: Partial<MailboxState>): void {
    this.state.set({ ...this.state.get(), ...changes });
  }

  #leaveFolder(folderId: string | undefined): void {
    this.#folder += 1;
    this.state.set(leftFolder(this.state.get(), folderId));
  }

  /** Asks for them with each reading until there was an answer. */
  #readFavourites(): void {
    if (this.#favouritesKnown) return;
    void window.api.getMailFavorites().then((answer) => {
      // One that was marked meanwhile is in a newer answer.
      if (answer.ok && !this.#favouritesKnown) this.#takeFavourites(answer.data);
    });
  }

  #takeFavourites(ids: readonly string[]): void {
    this.#favouritesKnown = true;
    this.#update({ favourites: new Set(ids) });
  }

  /** A quiet reading says nothing when it fails: nobody has asked for it. */
  #load({ quiet = false } = {}): void {
    this.#readFavourites();
    const reading = ++this.#reading;
    this.#update({ loading: true });
    const load = async (): Promise<void> => {
      const answer = await window.api.getInbox(this.state.get().folderId);
      if (reading !== this.#reading) return;
      this.#loadsDone += 1;
      if (answer.ok) {
        const { selectedId, changes } = this.state.get();
        this.#take(answer.data);
        // With the mail on screen went what had the focus.
        if (quiet && selectedId !== this.state.get().selectedId) this.#update({ changes: changes + 1 });
        this.#goOn();
      } else {
        const isRefresh = this.state.get().listing !== null;
        this.#update({ loading: false, loadFailure: answer, readAt: new Date() });
        if (isRefresh && !quiet) this.options.onRefreshFailed(answer);
      }
      this.#openWanted();
    };
    this.#loaded = load();
  }

  #take(listing: MailListing): void {
    // A mail that is being marked as read may have been listed before that.
    const shown = withReadStates(listing, ({ id }) => (this.#marks.has(id) ? true : undefined));
    const { selectedId } = this.state.get();
    this.#update({
      listing: shown,
      folders: shown.folders,
      loading: false,
      loadFailure: null,
      readAt: new Date(),
      selectedId: shown.messages.some(({ id }) => id === selectedId) ? selectedId : null,
      details: textsThatHold(this.state.get(), shown),
    });
    this.#readTexts();
  }

  #openWanted(): void {
    const { busy, listing, folderId } = this.state.get();
    const wanted = this.#wanted;
    if (!wanted || !listing || folderId !== undefined || busy) return;
    const mail = listing.messages.find(({ id }) => id === wanted.mailId);
    const next = pendingOpen(mail !== undefined, this.#loadsDone - wanted.since);
    if (next === 'wait') return;
    this.#wanted = null;
    if (mail) this.open(mail);
  }

  /** The platform answers: what waited for a new sign-in has it now. */
  #goOn(): void {
    const { changeFailure, selectedId, details, listing } = this.state.get();
    if (awaitsSignIn(changeFailure)) this.#update({ changeFailure: null });
    const mail = listing?.messages.find(({ id }) => id === selectedId);
    if (mail && awaitsSignIn(details.get(mail.id))) this.open(mail);
  }

  #forgetText(id: string): void {
    const details = new Map(this.state.get().details);
    details.delete(id);
    this.#update({ details });
  }

  /** Reads one text at a time, and next that of the mail on screen: it never waits for those that were passed over. */
  #readTexts(): void {
    if (!this.#readingText) this.#texts = this.#readWanted();
  }

  async #readWanted(): Promise<void> {
    this.#readingText = true;
    try {
      for (;;) {
        const { selectedId: id, details } = this.state.get();
        if (id === null || details.has(id)) return;
        const folder = this.#folder;
        const answer = await window.api.getMailDetail(id);
        if (folder === this.#folder) this.#update({ details: new Map(this.state.get().details).set(id, answer) });
      }
    } finally {
      this.#readingText = false;
    }
  }

  #setRead(isReadNow: (mail: MailSummary) => boolean | undefined): void {
    const { listing } = this.state.get();
    if (listing) this.#update({ listing: withReadStates(listing, isReadNow) });
  }

  /** The mail counts as read at once, and as unread again when the platform does not take it. */
  #markRead({ id }: MailSummary): void {
    const folder = this.#folder;
    const mark = async (): Promise<void> => {
      const answer = await window.api.markMailsRead([id]);
      this.#marks.delete(id);
      if (folder !== this.#folder) return;
      if (answer.ok) {
        const rows = new Map(answer.data.map((mail) => [mail.id, mail.isRead]));
        this.#setRead((mail) => (this.#marks.has(mail.id) ? undefined : rows.get(mail.id)));
      } else {
        this.#setRead((mail) => (mail.id === id ? false : undefined));
        this.options.onMarkReadFailed(answer);
      }
    };
    this.#marks.set(id, mark());
    this.#setRead((mail) => (mail.id === id ? true : undefined));
  }

  /** Changes something on the platform, unless something is being changed already. Answers whether it was done. */
  async #run(change: () => Promise<IpcResult<Changed>>): Promise<boolean> {
    if (this.state.get().busy) return false;
    this.#update({ busy: true, changeFailure: null });
    const running = this.#changeWith(change);
    this.#change = running;
    try {
      return await running;
    } finally {
      this.#update({ busy: false });
      this.#openWanted();
    }
  }

  async #changeWith(change: () => Promise<IpcResult<Changed>>): Promise<boolean> {
    const folder = this.#folder;
    const isLeft = (): boolean => folder !== this.#folder;
    // A new sign-in knows the mails once they are listed, and a listing from before the change would undo it on screen.
    await Promise.all([this.#loaded, ...this.#marks.values()]);
    if (isLeft()) return false;
    const answer = await change();
    if (isLeft()) return answer.ok;
    if (!answer.ok) {
      this.#update({ changeFailure: answer });
      // The mail may have been moved or deleted in the browser: then every further try would fail as well.
      const canRead = answer.code !== 'session-expired' && answer.code !== 'offline';
      if (canRead && !this.state.get().loading) this.#load({ quiet: true });
      return false;
    }
    await this.#show(answer.data, isLeft);
    return true;
  }

  /** Shows the folder after a change: as the change has answered, or as it is listed when that was about another. */
  async #show(changed: Changed, isLeft: () => boolean): Promise<void> {
    const { listing, folderId } = this.state.get();
    if (changed === null || !listing) return;
    this.#reading += 1;
    const isShown = isListing(changed)
      ? changed.folderId === listing.folderId
      : changed.some((mail) => mail.folderId === listing.folderId);
    if (isShown) {
      this.#take(isListing(changed) ? changed : { ...listing, messages: changed });
    } else {
      const answer = await window.api.getInbox(folderId);
      if (isLeft()) return;
      if (!answer.ok) {
        this.#update({ changeFailure: answer, loading: false });
        return;
      }
      this.#take(answer.data);
    }
    this.#loadsDone += 1;
    this.#update({ changes: this.state.get().changes + 1 });
  }
}
