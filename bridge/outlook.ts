/** The Microsoft account whose mailbox is connected. */
export interface OutlookAccount {
  readonly id: string;
  readonly address: string;
  readonly name: string;
}

export type OutlookState =
  | 'unconfigured'
  | 'disconnected'
  | 'connecting'
  | 'connected'
  | 'reconnect'
  | 'consent-required'
  | 'no-mailbox'
  | 'offline'
  | 'storage-unavailable';

export interface OutlookStatus {
  readonly state: OutlookState;
  /** Also while it has to sign in again. */
  readonly account: OutlookAccount | null;
  /** Somebody signed in with another account than the one whose drafts are still open. */
  readonly refusedOther?: true;
}

export interface OutlookFolder {
  readonly id: string;
  readonly name: string;
  readonly unread: number;
  readonly total: number;
  readonly kind: 'inbox' | 'drafts' | 'sentitems' | 'deleteditems' | 'other';
}

/** A file as people tell it from others. */
export interface OutlookFile {
  readonly name: string;
  readonly size: number;
}

export interface OutlookAttachment extends OutlookFile {
  readonly id: string;
  readonly type: string;
}

export interface OutlookMessage {
  readonly id: string;
  readonly folderId: string;
  readonly subject: string;
  readonly from: string;
  readonly fromAddress: string;
  /** As an ISO date; empty when nobody says. */
  readonly date: string;
  readonly read: boolean;
  readonly draft: boolean;
  readonly hasAttachments: boolean;
  readonly preview: string;
  readonly to: readonly string[];
  readonly cc: readonly string[];
  /** Only of drafts. */
  readonly bcc: readonly string[];
  /** The text, cleaned; lists of messages come without it. */
  readonly html?: string;
  readonly attachments?: readonly OutlookAttachment[];
}

export interface OutlookPage {
  readonly folderId: string;
  readonly messages: readonly OutlookMessage[];
  readonly more: boolean;
}

/** A message as it stands in the composer. */
export interface OutlookDraft {
  /** The composer's own; stays the same over all its saves. */
  readonly key: string;
  /** Rises with every edit. */
  readonly revision: number;
  /** The draft in the mailbox, once there is one. */
  readonly id?: string;
  readonly to: readonly string[];
  readonly cc: readonly string[];
  readonly bcc: readonly string[];
  readonly subject: string;
  readonly html: string;
}

export interface SavedOutlookDraft {
  readonly id: string;
  readonly revision: number;
}

export const outlookReplyKinds = ['reply', 'replyAll', 'forward'] as const;
export type OutlookReplyKind = (typeof outlookReplyKinds)[number];

export type OutlookAction =
  | { readonly kind: 'read'; readonly read: boolean }
  | { readonly kind: 'move'; readonly folderId: string }
  | { readonly kind: 'delete' };

export interface OutlookUpload {
  /** One for each chosen file, the same in every try. */
  readonly key: string;
  readonly name: string;
  readonly bytes: Uint8Array;
}

export const longestOutlookSubject = 255;
export const longestOutlookSignature = 4000;
/** Files must be smaller. */
export const outlookFileBytes = 3_000_000;

/** Whether mail can go to an address as somebody has written it. */
export const isMailAddress = (text: string): boolean =>
  text.length <= 254 && /^[^\s<>@,;]+@[^\s<>@,;]+\.[^\s<>@,;]+$/.test(text);

/** What is dropped from a mail's text with all it holds. The rest of a head is none of it: many are never closed. */
export const droppedFromMails: readonly string[] =
  'script style iframe object embed svg math template noscript title img video audio source input select button link meta base'.split(
    ' ',
  );

/** A bold that its own style switches off: some editors put one around all that they hold. */
export const isPlainBold = (tag: string, style: string | null | undefined): boolean =>
  /^(?:b|strong)$/i.test(tag) && /\bfont-weight:\s*(?:normal|400)\b/i.test(style ?? '');

/** A text with the blanks at which its lines are indented; a page draws only one of many. */
export const keepBlanks = (text: string): string => text.replace(/\t/g, '    ').replace(/(?<=\n) | (?= )/g, '\u00a0');
