import { setTimeout as wait } from 'node:timers/promises';

/** A page that says nothing for so long is left without its consent, as in the browser. */
const longestWait = 5000;

/** What a page says when it is about to be left: whether it wants to keep the person from it. */
export class Objection {
  #said: boolean | undefined;
  #hear = (objects: boolean): void => {
    this.#said = objects;
  };

  told(objects: boolean): void {
    this.#hear(objects);
  }

  /** What the page said of the navigation that has just begun. */
  async toNavigation(): Promise<boolean> {
    const said = this.#said;
    this.#said = undefined;
    return said ?? this.#next();
  }

  /** Asks the page. */
  async toClosing(ask: () => void): Promise<boolean> {
    const answer = this.#next();
    ask();
    return answer;
  }

  async #next(): Promise<boolean> {
    const answered = new AbortController();
    const keep = this.#hear;
    const answer = new Promise<boolean>((resolve) => {
      this.#hear = resolve;
    });
    const silence = wait(longestWait, false, { signal: answered.signal }).catch(() => answer);
    try {
      return await Promise.race([answer, silence]);
    } finally {
      this.#hear = keep;
      answered.abort();
    }
  }
}
