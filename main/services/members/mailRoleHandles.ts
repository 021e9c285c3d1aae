import { randomUUID } from 'node:crypto';
import type { ComposePayload, CourseMailRoles } from '../../../bridge/members';
import type { MailRole, RoleList } from '../../ecampus/members/rolePage';
import { AppError } from '../../errors';
import type { SessionLease } from '../../session';
import { sameAccount, SignInAnswers } from './signInAnswers';

interface Issued {
  readonly role: MailRole;
  readonly refId: string;
  readonly generation: number;
  readonly account: string | undefined;
}

/** Whom a checked mail goes to: logins, and roles that the platform itself offered. */
type Recipient = string | MailRole;

export interface OutgoingPayload extends Pick<ComposePayload, 'subject' | 'message'> {
  readonly to: readonly Recipient[];
  readonly cc: readonly Recipient[];
  readonly bcc: readonly Recipient[];
}

/**
 * The mailboxes of roles never reach the window: it gets handles, which stand for them in the sign-in that gave them
 * out and nowhere else.
 */
export class CourseMailRoleHandles {
  readonly #answers = new SignInAnswers<CourseMailRoles>();
  readonly #issued = new Map<string, Issued>();

  get(lease: SessionLease, refId: string, read: () => Promise<RoleList>): Promise<CourseMailRoles> {
    return this.#answers.get(lease, refId, async () => {
      const { roles, withheld } = await read();
      lease.assertCurrent();
      const { generation } = lease;
      const account = lease.account();
      return {
        roles: roles.map((role) => {
          const handle = randomUUID();
          this.#issued.set(handle, { role, refId, generation, account });
          return { kind: 'role', handle, label: role.label };
        }),
        withheld,
      };
    });
  }

  resolve(lease: SessionLease, handle: string): MailRole | undefined {
    const issued = this.#issued.get(handle);
    const holds = issued?.generation === lease.generation && lease.isCurrent() && sameAccount(issued.account, lease);
    return holds ? issued.role : undefined;
  }

  /** The mail with the roles themselves in place of their handles. */
  outgoing(lease: SessionLease, { to, cc, bcc, subject, message }: ComposePayload): OutgoingPayload {
    const recipients = (list: ComposePayload['to']): readonly Recipient[] =>
      list.map((recipient) => {
        if (typeof recipient === 'string') return recipient;
        const role = this.resolve(lease, recipient.handle);
        if (role) return role;
        throw new AppError('not-found', 'A role recipient is not one of this sign-in.', {
          reason: 'role-recipient-expired',
        });
      });
    return { to: recipients(to), cc: recipients(cc), bcc: recipients(bcc), subject, message };
  }

  keepOnly(generation: number): void {
    this.#answers.keepOnly(generation);
    for (const [handle, issued] of this.#issued) if (issued.generation !== generation) this.#issued.delete(handle);
  }
}
