/**
 * The platform takes two saves for the same one sent twice when their pages were made in the same second. Each save
 * therefore carries a time that is newer than the last one's.
 */
export class FormStamps {
  #last = 0;

  /** What the form says in place of the second in which its page was made. */
  next(stamp: string): string {
    this.#last = Math.max(Number(stamp), this.#last + 1);
    return String(this.#last);
  }
}
