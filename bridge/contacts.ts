/** Whether mail can be written to a login. */
export const isMailLogin = (login: string): boolean => /^[A-Za-z0-9_.+*@!$%~-]+$/.test(login);

/** Someone of a group that the trainee belongs to, as the platform's address book shows them. */
export interface MailContact {
  readonly id: string;
  readonly login: string;
  /** The first name first; the login where the platform shows no name. */
  readonly name: string;
  readonly hasPublicName: boolean;
  /** The groups in which they were found. */
  readonly groups: readonly string[];
}
