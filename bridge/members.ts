/** Someone in a course or group, as its member list shows them. */
export interface RosterMember {
  /** Stays the same for the same person. */
  readonly key: string;
  /** Null where the person does not share it. */
  readonly displayName: string | null;
  readonly username: string;
  readonly privacyRestricted: boolean;
  /** Mail can be written to the login. */
  readonly canMail: boolean;
}

export interface MemberRoster {
  /** In the platform's order. */
  readonly members: readonly RosterMember[];
  /** False when the platform has more of them on further pages. */
  readonly complete: boolean;
}

export interface CourseRosterAnswer extends MemberRoster {
  /** Roles of the course can be written to. */
  readonly roleMail: boolean;
}

/** A role of a course as someone to write to. Its address stays in the main process; the handle stands for it. */
export interface RoleReference {
  readonly kind: 'role';
  readonly handle: string;
}

export interface CourseMailRoles {
  /** In the platform's order. */
  readonly roles: readonly (RoleReference & { readonly label: string })[];
  /** How many more there are that cannot be told apart or addressed safely. */
  readonly withheld: number;
}

/** A login, or a role. */
export type ComposeRecipient = string | RoleReference;

/** A mail as the window hands it over. */
export interface ComposePayload {
  readonly to: readonly ComposeRecipient[];
  readonly cc: readonly ComposeRecipient[];
  readonly bcc: readonly ComposeRecipient[];
  readonly subject: string;
  readonly message: string;
}
