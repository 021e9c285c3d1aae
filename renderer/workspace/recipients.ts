import type { ComposeRecipient, CourseMailRoles } from '../../bridge/members';
import type { RoleRecipient } from './handovers';

/** Whom a mail goes to: a login, or a role of a course. */
export type Recipient = string | RoleRecipient;

export const isRole = (recipient: Recipient): recipient is RoleRecipient => typeof recipient !== 'string';

/** As the main process takes it: of a role, only what stands for it, which a new sign-in may have changed. */
export const composeRecipientOf = (
  recipient: Recipient,
  handles: ReadonlyMap<string, string> = new Map(),
): ComposeRecipient =>
  isRole(recipient) ? { kind: 'role', handle: handles.get(recipient.handle) ?? recipient.handle } : recipient;

/** Roles of all courses are called alike, so that the course is part of the name. */
export const roleName = ({ label, course }: Pick<RoleRecipient, 'label' | 'course'>): string => `${label} · ${course}`;

/** The chosen ones of a course's roles, in the platform's order. */
export const chosenRoles = (
  { roles }: Pick<CourseMailRoles, 'roles'>,
  chosen: ReadonlySet<string>,
  course: Pick<RoleRecipient, 'course' | 'refId'>,
): readonly RoleRecipient[] => roles.filter(({ handle }) => chosen.has(handle)).map((role) => ({ ...role, ...course }));

/** The same for every way to name the same recipient. */
export const recipientKey = (recipient: Recipient): string =>
  isRole(recipient) ? `role:${recipient.handle}` : `login:${recipient.toLowerCase()}`;

export const sameRecipient = (one: Recipient, other: Recipient): boolean => recipientKey(one) === recipientKey(other);

/** The list with those added to it that it does not hold yet. */
export function withRecipients(list: readonly Recipient[], added: readonly Recipient[]): readonly Recipient[] {
  const recipients = [...list];
  for (const one of added) if (!recipients.some((known) => sameRecipient(known, one))) recipients.push(one);
  return recipients;
}
