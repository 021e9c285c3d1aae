import { unsavedWorkKinds, type UnsavedWorkSource, type UnsavedWorkStatus } from './unsavedWork';

interface PendingWork {
  readonly source: UnsavedWorkSource;
  readonly status: UnsavedWorkStatus;
}

/** Knows every screen that may hold unsaved work. */
export class UnsavedWorkRegistry {
  readonly #sources = new Set<UnsavedWorkSource>();
  readonly #listeners = new Set<() => void>();

  /** Answers the function that takes the source out again. */
  register(source: UnsavedWorkSource): () => void {
    this.#sources.add(source);
    this.changed();
    return () => {
      if (this.#sources.delete(source)) this.changed();
    };
  }

  readonly changed = (): void => {
    for (const listener of [...this.#listeners]) listener();
  };

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  /** What is not saved, in the order of its kinds. */
  pending(): readonly PendingWork[] {
    const order = ({ source }: PendingWork) => unsavedWorkKinds.indexOf(source.kind);
    return [...this.#sources]
      .map((source) => ({ source, status: source.status() }))
      .filter(({ status }) => status.state !== 'clean')
      .sort((one, other) => order(one) - order(other));
  }

  hasUnsaved(): boolean {
    return this.pending().length > 0;
  }
}
