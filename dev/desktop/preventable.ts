/** An event whose listeners can keep from happening what it announces. */
export interface Preventable {
  readonly defaultPrevented: boolean;
  preventDefault(): void;
}

export function preventable<Details extends object>(details?: Details): Preventable & Details {
  let prevented = false;
  const event = {
    get defaultPrevented() {
      return prevented;
    },
    preventDefault: () => {
      prevented = true;
    },
  };
  return Object.assign(event, details);
}

/** A command to a page that has just been closed fails, as expected; anything else is worth a line. */
export function reportUnlessClosed(error: unknown): void {
  const text = error instanceof Error ? error.message : String(error);
  if (!/closed|not found|cannot find context|no target|not attached|detached|crashed/i.test(text))
    process.stderr.write(`[desktop] ${text}\n`);
}
