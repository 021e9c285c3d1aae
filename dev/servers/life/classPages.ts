import type { Repository } from './repository';

/** What the trainers write on a class's own page. */
export interface ClassPage {
  /** Lines in a section of the kind "Confirmation". */
  readonly facts: string[];
  /** Notices in a section of the kind "Mnemonic", each of some paragraphs. */
  readonly notices: string[][];
}

/** The classes' pages, by the group's ref id. */
export class ClassPages {
  readonly #pages = new Map<string, ClassPage>();

  write(refId: string, page: ClassPage): void {
    this.#pages.set(refId, page);
  }

  of(refId: string): ClassPage | undefined {
    return this.#pages.get(refId);
  }
}

export function fillClassPages(pages: ClassPages, repository: Repository): void {
  pages.write(repository.titled('FISI 25-A').refId, {
    facts: ['Kursvertretung: Merve Çelik,', 'Daniel Richter', 'Kursbetreuung: Katrin Brandt'],
    notices: [
      ['Am Donnerstag findet der Unterricht in Raum 2.14 statt. Bitte bringt euer Laborprotokoll mit.'],
      ['Berichtshefte gebt ihr jede Woche bis Freitag ab.', 'Bei Fragen hilft die Kursbetreuung.'],
      ['Krankmeldungen bitte vor 8 Uhr über das Lernzeitkonto.'],
    ],
  });
  pages.write(repository.titled('FIAE 25-B').refId, { facts: ['Kurssprecher', 'Carla Bauer'], notices: [] });
}
