/** What a mail folder is for; "local" is the one that holds a person's own folders. */
export const mailFolderTypes = ['inbox', 'trash', 'drafts', 'sent', 'local', 'user'] as const;
export type MailFolderType = (typeof mailFolderTypes)[number];

export interface MailFolder {
  readonly id: string;
  readonly title: string;
  readonly type: MailFolderType;
  readonly url: string;
}

/** A mail as its folder lists it. */
export interface MailSummary {
  readonly id: string;
  readonly folderId: string;
  /** Who wrote it; the recipients in folders of what one has written oneself. Empty for the platform's own mails. */
  readonly sender: string;
  readonly senderLogin?: string;
  readonly subject: string;
  /** As the platform writes it: "Heute, 09:15". */
  readonly dateLabel: string;
  /** The moment in UTC, where the label could be read. */
  readonly date?: string;
  readonly isRead: boolean;
  /** Only where the folder shows it. */
  readonly hasAttachments?: boolean;
}

/** A folder's mails, the newest first. */
export interface MailListing {
  readonly folderId: string;
  /** What the folder offers to do with chosen mails: "markMailsRead", "moveMails_" and a folder's id, … */
  readonly commands: readonly string[];
  readonly title?: string;
  readonly total: number;
  readonly unread: number;
  readonly messages: readonly MailSummary[];
  readonly folders: readonly MailFolder[];
}

/** One mail with its text. */
export interface MailDetail {
  readonly id: string;
  readonly folderId: string;
  readonly sender: string;
  readonly senderLogin?: string;
  readonly to: string;
  readonly cc?: string;
  readonly bcc?: string;
  readonly subject: string;
  readonly dateLabel: string;
  readonly date?: string;
  /** Plain text. */
  readonly body: string;
  /** Only where the folder's list does not tell. */
  readonly hasAttachments?: boolean;
}

/** Where the mails go that somebody gets: into the platform's inbox, to their own address, or both. */
export const incomingTypes = ['local', 'email', 'both'] as const;
export type IncomingType = (typeof incomingTypes)[number];

export interface MailIncomingOption {
  readonly type: IncomingType;
  readonly label: string;
  /** What the platform adds, such as the address. */
  readonly info?: string;
  readonly disabled?: true;
}

export interface MailSettings {
  readonly incomingType?: IncomingType;
  readonly incomingOptions: readonly MailIncomingOption[];
  /** After how many characters the platform wraps the lines of what is sent. */
  readonly linebreak?: number;
  readonly linebreakOptions: readonly number[];
  readonly signature: string;
}

export type MailSettingsChanges = Partial<Pick<MailSettings, 'incomingType' | 'linebreak' | 'signature'>>;

export interface MailSendResult {
  /** What the platform said. */
  readonly confirmation?: string;
}
