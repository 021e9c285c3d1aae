import type { MicrosoftAccount } from './microsoftAccounts';

export interface OutlookAddress {
  readonly name: string;
  readonly address: string;
}

export interface OutlookFile {
  readonly id: string;
  readonly name: string;
  readonly type: string | null;
  readonly data: Uint8Array;
  /** A picture in the text. */
  readonly inline: boolean;
}

export type OutlookFolderKind = 'inbox' | 'drafts' | 'sentitems' | 'deleteditems' | 'other';

export interface OutlookFolder {
  readonly id: string;
  readonly owner: string;
  readonly kind: OutlookFolderKind;
  readonly name: string;
}

export interface OutlookMail {
  /** Stays with a mail wherever it goes. */
  readonly number: number;
  /** The place of a mail has a number as well, and another one after each move. */
  place: number;
  owner: string;
  folder: string;
  from: OutlookAddress | null;
  to: readonly OutlookAddress[];
  cc: readonly OutlookAddress[];
  bcc: readonly OutlookAddress[];
  subject: string | null;
  /** What stands between the tags of the body. */
  html: string;
  at: Date;
  read: boolean;
  draft: boolean;
  files: readonly OutlookFile[];
  /** Rises with each change. */
  version: number;
}

type New = Pick<OutlookMail, 'subject' | 'html'> & Partial<Omit<OutlookMail, 'number' | 'place' | 'owner'>>;

const folderNames: readonly (readonly [OutlookFolderKind, string])[] = [
  ['inbox', 'Posteingang'],
  ['drafts', 'Entwürfe'],
  ['sentitems', 'Gesendete Elemente'],
  ['deleteditems', 'Gelöschte Elemente'],
  ['other', 'Archiv'],
  ['other', 'Bewerbungen'],
];

/** How long a mail that was sent still lies among the drafts. */
const transportMs = 150;

/** Everybody's mailbox at Microsoft. */
export class OutlookMailboxes {
  readonly folders: OutlookFolder[] = [];
  mails: OutlookMail[] = [];
  /** False while nothing that was sent is fetched. */
  transports = true;
  /** Requests that are being answered. */
  running = 0;
  readonly #accounts = new Map<string, MicrosoftAccount>();
  #next = 1000;

  open(account: MicrosoftAccount): void {
    this.#accounts.set(account.id, account);
    for (const [kind, name] of folderNames)
      this.folders.push({ id: `AAMkAGfolder-${this.#next++}=`, owner: account.id, kind, name });
  }

  foldersOf({ id }: MicrosoftAccount): readonly OutlookFolder[] {
    return this.folders.filter(({ owner }) => owner === id);
  }

  /** A folder by its kind or its id. */
  folderOf(account: MicrosoftAccount, place: string): OutlookFolder | undefined {
    return this.foldersOf(account).find((folder) => folder.kind === place || folder.id === place);
  }

  /** A folder's mails, the newest first. */
  in(account: MicrosoftAccount, place: string): readonly OutlookMail[] {
    const folder = this.folderOf(account, place);
    return this.mails
      .filter((mail) => mail.folder === folder?.id)
      .sort((one, other) => other.at.getTime() - one.at.getTime() || other.number - one.number);
  }

  put(account: MicrosoftAccount, place: string, mail: New): OutlookMail {
    const made: OutlookMail = {
      from: null,
      to: [],
      cc: [],
      bcc: [],
      at: new Date(),
      read: false,
      draft: false,
      files: [],
      ...mail,
      version: 1,
      number: this.#next++,
      place: this.#next++,
      owner: account.id,
      folder: this.folderOf(account, place)?.id ?? '',
    };
    this.mails.push(made);
    return made;
  }

  file(file: Omit<OutlookFile, 'id'>): OutlookFile {
    return { ...file, id: `AAMkAGfile-${this.#next++}=` };
  }

  change(mail: OutlookMail, changes: Partial<OutlookMail>): void {
    Object.assign(mail, changes, { version: mail.version + 1 });
  }

  move(mail: OutlookMail, folder: string): void {
    this.change(mail, { folder, place: this.#next++ });
  }

  remove(mail: OutlookMail): void {
    this.mails = this.mails.filter((one) => one !== mail);
  }

  /** Takes a draft for sending; it is fetched a moment later. */
  send(account: MicrosoftAccount, mail: OutlookMail): void {
    setTimeout(() => {
      if (this.transports) this.#carry(account, mail);
    }, transportMs).unref();
  }

  #carry(account: MicrosoftAccount, mail: OutlookMail): void {
    const from = { name: account.name, address: account.address };
    this.change(mail, { from, draft: false, read: true, at: new Date() });
    this.move(mail, this.folderOf(account, 'sentitems')?.id ?? '');
    const addresses = new Set([...mail.to, ...mail.cc, ...mail.bcc].map(({ address }) => address.toLowerCase()));
    for (const other of this.#accounts.values()) {
      if (!addresses.has(other.address.toLowerCase())) continue;
      const { to, cc, subject, html, files } = mail;
      this.put(other, 'inbox', { from, to, cc, subject, html, files });
    }
  }
}
