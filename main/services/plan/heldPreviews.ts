import type { CurriculumPreview } from '../../../bridge/plan';
import { AppError } from '../../errors';

/** A plan that waits for the trainee's word. It is never written. */
export interface HeldPreview {
  readonly account: string;
  /** The sign-in that asked for it. */
  readonly scope: string;
  readonly preview: CurriculumPreview;
  readonly bytes: Uint8Array<ArrayBuffer>;
  /** The fingerprint of what it would replace. */
  readonly baseline: string;
}

const most = 3;
const lifeMs = 10 * 60_000;

/** The latest previews, each for a while; only the sign-in that made one finds it. */
export class HeldPreviews {
  #held: readonly { readonly at: number; readonly held: HeldPreview }[] = [];

  constructor(private readonly now: () => number) {}

  add(held: HeldPreview): void {
    this.prune();
    this.#held = [...this.#held, { at: this.now(), held }].slice(-most);
  }

  get(account: string, scope: string, token: string): HeldPreview {
    this.prune();
    const found = this.#held.find(({ held }) => held.preview.token === token)?.held;
    if (found?.account === account && found.scope === scope) return found;
    throw new AppError('invalid-input', 'This curriculum preview is no longer available.');
  }

  has(preview: HeldPreview): boolean {
    return this.#held.some(({ held }) => held === preview);
  }

  drop(preview: HeldPreview): void {
    this.#held = this.#held.filter(({ held }) => held !== preview);
  }

  dropScope(scope: string): void {
    this.#held = this.#held.filter(({ held }) => held.scope !== scope);
  }

  clear(): void {
    this.#held = [];
  }

  prune(): void {
    this.#held = this.#held.filter(({ at }) => this.now() - at <= lifeMs);
  }
}
