/**
 * The platform names its page controllers by short node ids that it deals out itself. An address needs the ids of the
 * whole chain; after an update they are others.
 */
export class Controls {
  readonly #ids = new Map<string, string>();
  #next = 401;

  #idOf(control: string): string {
    const name = control.toLowerCase();
    const id = this.#ids.get(name) ?? (this.#next += 3).toString(36);
    this.#ids.set(name, id);
    return id;
  }

  renumber(): void {
    this.#ids.clear();
  }

  /** The address of a page, from its controllers, the base first. */
  address(chain: readonly string[], parameters: Readonly<Record<string, string>> = {}): string {
    const query = new URLSearchParams(parameters);
    const last = chain.at(-1);
    if (chain.length > 1 && last !== undefined) {
      query.set('cmdClass', last.toLowerCase());
      query.set('cmdNode', chain.map((control) => this.#idOf(control)).join(':'));
    }
    query.set('baseClass', chain[0] ?? '');
    // The platform leaves the colons between node ids as they are.
    return `ilias.php?${query.toString().replaceAll('%3A', ':')}`;
  }

  /** Whether an address names the ids of today; one without ids needs none. */
  areCurrent(query: URLSearchParams): boolean {
    const nodes = query.get('cmdNode')?.split(':');
    if (!nodes) return true;
    const [first, last] = [query.get('baseClass'), query.get('cmdClass')];
    return first !== null && last !== null && nodes[0] === this.#idOf(first) && nodes.at(-1) === this.#idOf(last);
  }
}
