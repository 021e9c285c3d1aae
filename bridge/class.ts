import type { MailContact } from './contacts';

/** Someone of the trainee's class. */
export interface ClassMember extends MailContact {
  readonly isSelf: boolean;
}

export interface ClassRepresentative {
  readonly name: string;
  /** Only where exactly one member has this name. */
  readonly member?: ClassMember;
  readonly isSelf: boolean;
}

/** What the class's page on the platform says. */
export interface ClassNotices {
  readonly group: { readonly refId: string; readonly title: string };
  readonly representatives: readonly ClassRepresentative[];
  /** Safe inline HTML, in the page's order. */
  readonly announcements: readonly string[];
  readonly members: readonly ClassMember[];
  /** Nobody stands in it because the list could not be read. */
  readonly membersUnread?: boolean;
  /** The ref ids of the class's rooms in the virtual classroom. */
  readonly buildings: { readonly classroom?: string; readonly tutor?: string };
}
