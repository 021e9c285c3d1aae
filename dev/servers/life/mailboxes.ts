import { MailWriting } from './mailWriting';
import type { Person } from './people';

export type MailFolderKind = 'inbox' | 'trash' | 'drafts' | 'sent' | 'local' | 'user';

export interface MailFolder {
  readonly id: string;
  readonly owner: string;
  readonly kind: MailFolderKind;
  readonly title: string;
}

export interface MailAttachment {
  readonly name: string;
  readonly data: Uint8Array;
}

export interface Mail {
  readonly id: string;
  folder: string;
  readonly from: Person;
  /** The platform itself has written it: it names nobody, and nobody can answer. */
  readonly fromSystem?: boolean;
  readonly to: readonly Person[];
  readonly cc?: readonly Person[];
  readonly subject: string;
  readonly text: string;
  readonly at: Date;
  read: boolean;
  readonly attachments: readonly MailAttachment[];
  /** Only of drafts: the recipients as they were typed. */
  readonly typed?: Readonly<Record<'to' | 'cc' | 'bcc', string>>;
}

const folderKinds: readonly (readonly [MailFolderKind, string])[] = [
  ['inbox', 'Posteingang'],
  ['trash', 'Papierkorb'],
  ['drafts', 'Entwürfe'],
  ['sent', 'Gesendet'],
  ['local', 'Eigene Ordner'],
];

export type MailColumn = 'send_time' | 'from' | 'rcp_to' | 'm_subject';

/** How somebody looks at a folder. The platform keeps it, also for later sign-ins. */
export interface FolderView {
  rows: number;
  sortedBy: MailColumn;
  ascending: boolean;
  /** The columns that can be switched off. */
  attachments: boolean;
  picture: boolean;
}

/** What somebody has narrowed the listings to. It goes with the sign-in. */
export interface MailFilter {
  text?: string;
  onlyUnread?: boolean;
  /** Days as they are typed: "31.12.2026". */
  start?: string;
  end?: string;
}

type New = Pick<Mail, 'from' | 'subject' | 'text' | 'at'> & Partial<Omit<Mail, 'id' | 'folder'>>;

/** Everybody's mail folders and what lies in them. */
export class Mailboxes {
  readonly folders: MailFolder[] = [];
  mails: Mail[] = [];
  /** The platform has two forms of its listings, and each knows only its own addresses. */
  form: 'table' | 'data' = 'table';
  /** False while the platform answers to a marking as always, but keeps nothing of it. */
  keepsMarks = true;
  readonly writing = new MailWriting();
  readonly #views = new Map<string, FolderView>();
  readonly #filters = new Map<string, MailFilter>();
  #nextMail = 5_310_020;

  open(owner: Person): void {
    for (const [kind, title] of folderKinds) this.addFolder(owner, kind, title);
  }

  addFolder(owner: Person, kind: MailFolderKind, title: string): MailFolder {
    const folder = { id: String(71_200 + this.folders.length), owner: owner.id, kind, title };
    this.folders.push(folder);
    return folder;
  }

  foldersOf(owner: Person): readonly MailFolder[] {
    return this.folders.filter((folder) => folder.owner === owner.id);
  }

  folderOf(owner: Person, kind: MailFolderKind): MailFolder {
    const found = this.foldersOf(owner).find((folder) => folder.kind === kind);
    if (!found) throw new Error(`${owner.login} has no mailbox.`);
    return found;
  }

  viewOf(folder: MailFolder): FolderView {
    const view = this.#views.get(folder.id) ?? {
      rows: 10,
      sortedBy: 'send_time',
      ascending: false,
      attachments: false,
      picture: true,
    };
    this.#views.set(folder.id, view);
    return view;
  }

  filterOf(signIn: string): MailFilter {
    const filter = this.#filters.get(signIn) ?? {};
    this.#filters.set(signIn, filter);
    return filter;
  }

  /** A folder's mails, the newest first. */
  in(folder: MailFolder): readonly Mail[] {
    return this.mails
      .filter((mail) => mail.folder === folder.id)
      .sort((one, other) => other.at.getTime() - one.at.getTime() || Number(other.id) - Number(one.id));
  }

  /** Puts a mail into the recipient's inbox. */
  deliver(to: Person, mail: New): Mail {
    return this.put(this.folderOf(to, 'inbox'), { to: [to], ...mail });
  }

  /** Puts a mail into any folder, or in the place of another one. */
  put(folder: MailFolder, mail: New, inPlaceOf?: string): Mail {
    this.mails = this.mails.filter(({ id }) => id !== inPlaceOf);
    const put: Mail = {
      to: [],
      read: false,
      attachments: [],
      ...mail,
      id: inPlaceOf ?? String((this.#nextMail += 3)),
      folder: folder.id,
    };
    this.mails.push(put);
    return put;
  }
}
