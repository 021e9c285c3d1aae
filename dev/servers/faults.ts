/** What goes wrong with an answer. */
export type Fault =
  /** The answer waits for a promise, made when the request comes; one that never settles is silence. */
  | { readonly kind: 'wait'; readonly until: () => Promise<unknown> }
  /** The connection breaks, after so many bytes of the body have been sent; without a number before any answer. */
  | { readonly kind: 'break-off'; readonly after?: number }
  /** Another answer takes the place of the right one. */
  | { readonly kind: 'answer'; readonly answer: (request: Request) => Response }
  /** The platform leads to its error page, before it has done what was asked or after. */
  | { readonly kind: 'error-page'; readonly acted: boolean };

interface Planned {
  readonly where: string | RegExp;
  readonly fault: Fault;
  left: number;
}

/** Faults planned for addresses. The first that fits a request is used up by it. */
export class Faults {
  #planned: Planned[] = [];

  /** Plans a fault for requests whose address contains the text or matches the pattern. */
  add(where: string | RegExp, fault: Fault, times = 1): void {
    this.#planned.push({ where, fault, left: times });
  }

  /** Answers with an HTTP error, as a server in trouble does. */
  status(where: string | RegExp, status: number, times = 1): void {
    const answer = (): Response =>
      new Response(`<h1>${status}</h1>`, { status, headers: { 'Content-Type': 'text/html' } });
    this.add(where, { kind: 'answer', answer }, times);
  }

  /** One exception on the platform, as when its database is overloaded: whatever is asked for ends in its error page. */
  errorPage(where: string | RegExp, { times = 1, acted = false }: { times?: number; acted?: boolean } = {}): void {
    this.add(where, { kind: 'error-page', acted }, times);
  }

  /** Holds the next such request back until it is released; `arrived` tells that it is there. */
  hold(where: string | RegExp): { readonly arrived: Promise<void>; release(): void } {
    let release = (): void => undefined;
    let arrive = (): void => undefined;
    const released = new Promise<void>((resolve) => (release = resolve));
    const arrived = new Promise<void>((resolve) => (arrive = resolve));
    const until = (): Promise<void> => {
      arrive();
      return released;
    };
    this.add(where, { kind: 'wait', until });
    return { arrived, release };
  }

  clear(): void {
    this.#planned = [];
  }

  take(address: string): Fault | undefined {
    const found = this.#planned.find(({ where }) =>
      typeof where === 'string' ? address.includes(where) : where.test(address),
    );
    if (!found) return undefined;
    found.left -= 1;
    if (found.left <= 0) this.#planned = this.#planned.filter((planned) => planned !== found);
    return found.fault;
  }
}
