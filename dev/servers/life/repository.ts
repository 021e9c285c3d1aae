import type { Person } from './people';

export type ObjectKind = 'crs' | 'grp' | 'fold' | 'file' | 'tst' | 'webr' | 'sess' | 'lm' | 'exc';

export interface StoredFile {
  /** With its extension, as a download names it. */
  readonly name: string;
  readonly mediaType: string;
  readonly data: Uint8Array;
}

export interface RepositoryObject {
  readonly refId: string;
  readonly parent: string | undefined;
  readonly kind: ObjectKind;
  title: string;
  description?: string;
  updatedAt: Date;
  file?: StoredFile;
  /** Where a web link leads. */
  link?: string;
  /** Courses and groups: who belongs to it. Everything inside is open to them alone. */
  members?: readonly Person[];
  /** Listed, but not to be opened yet. */
  locked?: boolean;
  /** On the person's desk, by login. */
  favouriteOf?: readonly string[];
}

export type NewObject = Omit<RepositoryObject, 'refId' | 'parent' | 'updatedAt'> & {
  readonly refId?: string;
  readonly updatedAt?: Date;
  readonly inside?: readonly NewObject[];
};

/** The platform's tree of courses, groups, folders and what lies in them. */
export class Repository {
  readonly #objects = new Map<string, RepositoryObject>();
  #next = 8_412_300;

  constructor(private readonly now: () => Date) {}

  add(
    { refId = String((this.#next += 7)), inside = [], updatedAt = this.now(), ...rest }: NewObject,
    parent?: string,
  ): RepositoryObject {
    const object: RepositoryObject = { ...rest, refId, parent, updatedAt };
    this.#objects.set(refId, object);
    for (const child of inside) this.add(child, refId);
    return object;
  }

  remove(refId: string): void {
    for (const child of this.inside(refId)) this.remove(child.refId);
    this.#objects.delete(refId);
  }

  get(refId: string): RepositoryObject | undefined {
    return this.#objects.get(refId);
  }

  titled(title: string): RepositoryObject {
    const found = [...this.#objects.values()].find((object) => object.title === title);
    if (!found) throw new Error(`Nothing is called "${title}".`);
    return found;
  }

  inside(refId: string): readonly RepositoryObject[] {
    return [...this.#objects.values()].filter(({ parent }) => parent === refId);
  }

  /** From the outermost course or group down to the object itself. */
  pathOf(object: RepositoryObject): readonly RepositoryObject[] {
    const above = object.parent === undefined ? undefined : this.get(object.parent);
    return above ? [...this.pathOf(above), object] : [object];
  }

  isOpenTo(person: Person, object: RepositoryObject): boolean {
    return this.pathOf(object).every(
      ({ locked, members }) => !locked && (!members || members.some(({ id }) => id === person.id)),
    );
  }

  /** The courses and groups that a person belongs to. */
  membershipsOf(person: Person): readonly RepositoryObject[] {
    return [...this.#objects.values()].filter(({ members }) => members?.some(({ id }) => id === person.id));
  }

  /** What a person has put on their desk and may still open. */
  favouritesOf(person: Person): readonly RepositoryObject[] {
    return [...this.#objects.values()].filter(
      (object) => object.favouriteOf?.includes(person.login) && this.isOpenTo(person, object),
    );
  }
}
