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
  readonly to: readonly Person[];
  readonly subject: string;
  readonly text: string;
  readonly at: Date;
  read: boolean;
  readonly attachments: readonly MailAttachment[];
}

const folderKinds: readonly (readonly [MailFolderKind, string])[] = [
  ['inbox', 'Posteingang'],
  ['trash', 'Papierkorb'],
  ['drafts', 'Entwürfe'],
  ['sent', 'Gesendet'],
  ['local', 'Eigene Ordner'],
];

/** Everybody's mail folders and what lies in them. */
export class Mailboxes {
  readonly folders: MailFolder[] = [];
  mails: Mail[] = [];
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

  /** A folder's mails, the newest first. */
  in(folder: MailFolder): readonly Mail[] {
    return this.mails
      .filter((mail) => mail.folder === folder.id)
      .sort((one, other) => other.at.getTime() - one.at.getTime() || Number(other.id) - Number(one.id));
  }

  /** Puts a mail into the recipient's inbox. */
  deliver(
    to: Person,
    mail: Pick<Mail, 'from' | 'subject' | 'text' | 'at'> & Partial<Pick<Mail, 'to' | 'read' | 'attachments'>>,
  ): Mail {
    const delivered: Mail = {
      to: [to],
      read: false,
      attachments: [],
      ...mail,
      id: String((this.#nextMail += 3)),
      folder: this.folderOf(to, 'inbox').id,
    };
    this.mails.push(delivered);
    return delivered;
  }
}
