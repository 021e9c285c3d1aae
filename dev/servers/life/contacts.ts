import type { People, Person } from './people';
import type { Repository, RepositoryObject } from './repository';

const standardRows = 10;

/** What the platform's address book remembers and shows. */
export class Contacts {
  /** People whom no group's list of members names, by login. */
  readonly unlisted = new Set<string>();
  readonly #rows = new Map<string, number>();

  constructor(
    private readonly repository: Repository,
    private readonly people: People,
  ) {}

  groupsOf(person: Person): readonly RepositoryObject[] {
    return this.repository.membershipsOf(person).filter(({ kind }) => kind === 'grp');
  }

  /** In the order of their logins. */
  membersOf({ members = [] }: RepositoryObject): readonly Person[] {
    const ids = new Set(members.map(({ id }) => id));
    return this.people.all
      .filter(({ id, login }) => ids.has(id) && !this.unlisted.has(login))
      .sort((one, other) => one.login.localeCompare(other.login));
  }

  /** How many rows a table shows; what somebody chose holds for their later sign-ins too. */
  rowsOf(person: Person, table: string, chosen: string | null): number {
    const key = `${person.id}:${table}`;
    if (chosen !== null) this.#rows.set(key, Number(chosen) || standardRows);
    return this.#rows.get(key) ?? standardRows;
  }
}
