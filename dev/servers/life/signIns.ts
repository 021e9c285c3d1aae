import { createHash, randomBytes } from 'node:crypto';
import type { Person } from './people';

/** The platform's sessions: each browser's cookie and who is signed in with it. */
export class SignIns {
  readonly #byCookie = new Map<string, Person>();

  start(person: Person): string {
    const cookie = randomBytes(16).toString('hex');
    this.#byCookie.set(cookie, person);
    return cookie;
  }

  personOf(cookie: string | undefined): Person | undefined {
    return cookie === undefined ? undefined : this.#byCookie.get(cookie);
  }

  /** Who signed in last and still is. */
  get latest(): Person | undefined {
    return [...this.#byCookie.values()].at(-1);
  }

  end(cookie: string): void {
    this.#byCookie.delete(cookie);
  }

  /** Ends a person's sign-ins, or everybody's, as the platform does after a while. */
  endAll(person?: Person): void {
    for (const [cookie, owner] of this.#byCookie) if (!person || owner.id === person.id) this.end(cookie);
  }

  /** The token that forms carry, so that nobody else can post them. */
  tokenOf(person: Person): string {
    return createHash('md5').update(person.id).digest('hex');
  }
}

/** What the single sign-on hands to somebody on the way back to the platform; each is good once. */
export class Passes {
  readonly #people = new Map<string, Person>();

  give(person: Person): string {
    const pass = randomBytes(12).toString('hex');
    this.#people.set(pass, person);
    return pass;
  }

  use(pass: string): Person | undefined {
    const person = this.#people.get(pass);
    this.#people.delete(pass);
    return person;
  }
}
