import type { Person } from './people';
import type { RepositoryObject } from './repository';

interface Role {
  readonly label: string;
  readonly address: string;
}

/** How the platform shows the members of courses. */
export class Members {
  /** Another button stands beside "Mail an Mitglieder". */
  twoButtons = false;
  cardsOnPage = 800;
  /** The ref id of an object whose members are shown in place of the right ones. */
  showsInstead: string | undefined;
  readonly #roles = new Map<string, readonly Role[]>();

  of({ members = [] }: RepositoryObject): readonly Person[] {
    return [...members].sort((one, other) => one.login.localeCompare(other.login));
  }

  rolesOf({ refId, kind, title }: RepositoryObject): readonly Role[] {
    const what = kind === 'grp' ? 'Gruppen' : 'Kurs';
    return (
      this.#roles.get(refId) ?? [
        { label: 'Alle Mitglieder', address: `${what}mitglied <#member@[${title}]>` },
        { label: 'Alle Tutoren', address: `${what}tutor <#tutor@[${title}]>` },
        { label: 'Alle Administratoren', address: `${what}administrator <#admin@[${title}]>` },
      ]
    );
  }

  setRoles({ refId }: RepositoryObject, roles: readonly Role[]): void {
    this.#roles.set(refId, roles);
  }
}
