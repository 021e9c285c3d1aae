import { SignIns } from './signIns';

/** Who is signed in to the sites beside the platform. */
export interface SiteSignIns {
  readonly simpleclub: SignIns;
  readonly lernzeitkonto: SignIns;
  readonly outlook: SignIns;
}

export const makeSiteSignIns = (): SiteSignIns => ({
  simpleclub: new SignIns(),
  lernzeitkonto: new SignIns(),
  outlook: new SignIns(),
});

/** A day or more that a trainee was away, as the Lernzeitkonto keeps it. */
export interface Absence {
  readonly from: string;
  readonly to: string;
  readonly reason: string;
  /** The name of the file that proves it; empty without one. */
  readonly proof: string;
}

/** Everybody's absences, by the person's id. */
export class Absences {
  readonly #byPerson = new Map<string, readonly Absence[]>();

  of(person: string): readonly Absence[] {
    return (
      this.#byPerson.get(person) ?? [{ from: '2026-03-02', to: '2026-03-03', reason: 'Krankheit', proof: 'AU.pdf' }]
    );
  }

  report(person: string, absence: Absence): void {
    this.#byPerson.set(person, [absence, ...this.of(person)]);
  }
}
