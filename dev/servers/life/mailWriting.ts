import type { Person } from './people';

/** What the platform may do with a mail that is posted, other than what it usually does. */
export type PostAnswer =
  /** The form once more and no word, as for a token that it doesn't know. */
  | 'form'
  /** It cannot resolve a role. */
  | 'unresolved-role'
  /** The mail is taken, and the mailbox comes without a word. */
  | 'no-word'
  /** The mail is taken, and some other page comes. */
  | 'elsewhere'
  /** The mail is taken, and no answer ever comes. */
  | 'silence';

export interface MailSettings {
  /** 0: into the inbox, 1: to the person's address, 2: both. */
  incoming: '0' | '1' | '2';
  linebreak: string;
  signature: string;
  notification: boolean;
}

/** How mails are written on the platform, and what it remembers of each sign-in meanwhile. */
export class MailWriting {
  subjectLimit: number | undefined;
  /** What the next posts get, one each. */
  readonly nextAnswers: PostAnswer[] = [];
  /** Nobody may change where their mails go. */
  incomingLocked = false;
  /** The settings are switched off. */
  withoutSettings = false;
  /** A setting that is taken and not kept. */
  loses: keyof MailSettings | undefined;
  readonly #settings = new Map<string, MailSettings>();
  /** By sign-in: the draft that was last opened, and what the next page says. */
  readonly #drafts = new Map<string, string>();
  readonly #words = new Map<string, Words>();

  settingsOf({ id }: Person): MailSettings {
    const settings = this.#settings.get(id) ?? { incoming: '0', linebreak: '60', signature: '', notification: true };
    this.#settings.set(id, settings);
    return settings;
  }

  openDraft(signIn: string, mailId: string): void {
    this.#drafts.set(signIn, mailId);
  }

  /** The draft in whose place the next one is saved; it is forgotten with that. */
  takeOpenDraft(signIn: string): string | undefined {
    const id = this.#drafts.get(signIn);
    this.#drafts.delete(signIn);
    return id;
  }

  say(signIn: string, words: Words): void {
    this.#words.set(signIn, words);
  }

  takeWords(signIn: string): Words | undefined {
    const words = this.#words.get(signIn);
    this.#words.delete(signIn);
    return words;
  }
}

interface Words {
  readonly kind: 'success' | 'info';
  readonly text: string;
}
