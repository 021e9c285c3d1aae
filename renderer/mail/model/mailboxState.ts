import type { IpcFailure, IpcResult } from '../../../bridge';
import type { MailDetail, MailFolder, MailListing, MailSummary } from '../../../bridge/mail';

/** What the mailbox shows, and what it is doing. */
export interface MailboxState {
  /** The folder on screen; null while its first reading is on its way, or has failed. */
  readonly listing: MailListing | null;
  /** The folders beside it, also while another one loads. */
  readonly folders: readonly MailFolder[];
  /** The chosen folder; undefined for the inbox. */
  readonly folderId: string | undefined;
  readonly loading: boolean;
  readonly loadFailure: IpcFailure | null;
  /** When the folder was last read. */
  readonly readAt: Date;
  /** The texts of mails that were opened in this folder. */
  readonly details: ReadonlyMap<string, IpcResult<MailDetail>>;
  readonly selectedId: string | null;
  readonly query: string;
  readonly favourites: ReadonlySet<string>;
  readonly favouritesOnly: boolean;
  /** Something is being changed on the platform; until that is over, nothing else is. */
  readonly busy: boolean;
  readonly changeFailure: IpcFailure | null;
  /** How many changes the list has seen. */
  readonly changes: number;
}

export const emptyMailbox = (now: Date): MailboxState => ({
  listing: null,
  folders: [],
  folderId: undefined,
  loading: true,
  loadFailure: null,
  readAt: now,
  details: new Map(),
  selectedId: null,
  query: '',
  favourites: new Set(),
  favouritesOnly: false,
  busy: false,
  changeFailure: null,
  changes: 0,
});

/** The same mailbox with nothing of its folder on screen, before it shows another. */
export const leftFolder = (state: MailboxState, folderId: string | undefined): MailboxState => ({
  ...state,
  folderId,
  listing: null,
  loadFailure: null,
  loading: true,
  selectedId: null,
  details: new Map(),
});

/** The mails after the platform has told how they are now; those that wait for an answer of their own stay. */
export function withReadStates(
  listing: MailListing,
  isReadNow: (mail: MailSummary) => boolean | undefined,
): MailListing {
  const messages = listing.messages.map((mail) => {
    const isRead = isReadNow(mail) ?? mail.isRead;
    return isRead === mail.isRead ? mail : { ...mail, isRead };
  });
  return { ...listing, messages };
}

/** What a mail's row tells of its text: saving a draft anew changes it. */
const stateOf = ({ date, dateLabel, sender, subject }: MailSummary): string =>
  [date ?? dateLabel, sender, subject].join('\n');

/** The texts that are still those of the listed mails: a draft may have been continued in the browser. */
export function textsThatHold({ details, listing }: MailboxState, now: MailListing): MailboxState['details'] {
  const rowIn = (list: MailListing | null, id: string) => list?.messages.find((mail) => mail.id === id);
  const holds = ([id]: readonly [id: string, ...unknown[]]): boolean => {
    const [before, after] = [rowIn(listing, id), rowIn(now, id)];
    return !before || !after || stateOf(before) === stateOf(after);
  };
  return new Map([...details].filter(holds));
}

export const folderOf = ({ listing, folders }: MailboxState): MailFolder | undefined =>
  folders.find(({ id }) => id === listing?.folderId);

const folderOfType = ({ folders }: MailboxState, type: MailFolder['type']): MailFolder | undefined =>
  folders.find((folder) => folder.type === type);

/** What the folder on screen offers for a mail in it. */
export interface MailOffers {
  readonly unread: boolean;
  /** Where the Trash takes it, and where it goes back to from there. */
  readonly trash: MailFolder | undefined;
  readonly restore: MailFolder | undefined;
  readonly delete: boolean;
}

export function offersOf(state: MailboxState): MailOffers {
  const commands = state.listing?.commands ?? [];
  const isTrash = folderOf(state)?.type === 'trash';
  const reachable = (folder: MailFolder | undefined): MailFolder | undefined =>
    folder && commands.includes(`moveMails_${folder.id}`) ? folder : undefined;
  return {
    unread: commands.includes('markMailsUnread'),
    trash: isTrash ? undefined : reachable(folderOfType(state, 'trash')),
    restore: isTrash ? reachable(folderOfType(state, 'inbox')) : undefined,
    delete: isTrash && commands.includes('deleteMails'),
  };
}
